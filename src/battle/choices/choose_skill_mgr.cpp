#include "battle/choices/choose_skill_mgr.h"

#include <algorithm>

#include "battle/battle.h"
#include "battle/choices/card_draw.h"
#include "battle/scene/level_buffs.h"
#include "battle/scene/party.h"
#include "battle/units/hero.h"
#include "battle/weapons/base_weapon.h"
#include "data/heroes/heroes.h"
#include "data/player/server_storage.h"
#include "engine/core/text.h"
#include "framework/skill_ids.h"
#include "inventory.pb.h"
#include "tables/hero_tables.h"
#include "tables/level_tables.h"
#include "tables/skill_tables.h"
#include "util/contains.h"
#include "util/debugger.h"
#include "util/random.h"
#include "util/table.h"

using Const::TableDefine::Skill::ValueCondition;

namespace {

constexpr int32_t kNoType = -1;
constexpr int32_t kAnyHero = -1;

// In the gold mine nobody attacks or calls others, and the thieves want to go up the field. The first card
// for hearts opens all others.
namespace Skill = Const::SkillType;
constexpr int32_t kNotInMine[] = {Skill::IceCannonNotSummon, Skill::GearEnemyAtkDown,
                                  Skill::MechaHeart,         Skill::SpikeTraRepel,
                                  Skill::ClawMachineHitBack, Skill::ClawMachineMoveDis};

std::string ListText(const IntList& ids) {
  std::string text;
  for (int32_t id : ids) text += std::to_string(id) + ",";
  return text;
}

DrawState CurrentDrawState(const IntList& owned) {
  const Battle& battle = TheBattle();
  DrawState state;
  for (int32_t id : owned) state.owned.Add(id, 1);
  for (const DRRole& row : Utils::Table::LoadAll<DRRole>()) {
    const auto role = Global<Heroes>().GetRole(row.Id);
    if (!role) continue;
    state.hero_levels.Set(row.Id, role->level());
    if (InBattle<Party>().Unwanted(row)) state.disabled.push_back(row.Id);
  }
  for (const Ref<Hero>& hero : battle.heroes) {
    if (!hero) continue;
    state.fielded.push_back(hero->roleTable->Id);
    const BaseWeapon* weapon = hero->FirstWeapon();
    if (!weapon) continue;
    for (int32_t type : weapon->DamageType()) state.damage_types.push_back(type);
    for (const DRSkill* card : Utils::Table::Group(&DRSkill::roleid, hero->roleTable->Id)) {
      const auto value = Utils::Table::Load<DRSkillValue>(card->Id);
      if (!value) continue;
      const bool out_of_place = battle.IsGoldMode() && Contains(kNotInMine, value->Type);
      if (out_of_place || !weapon->CardHelps(value->Type)) state.useless.push_back(card->Id);
    }
  }
  for (const std::string& text : battle.Level->LevelSkill)
    if (int32_t id = 0; engine::Parse(text, id)) state.level_skills.push_back(id);
  state.fail_times = Global<ServerStorage>().StorageData->fail_times;
  state.pick_two = battle.IsFourToTwoSkillMode();
  const bool nobody_yields =
      std::ranges::count(InBattle<LevelBuffs>().Datas, LevelBuffType::NeverRetreat, &LevelBuffData::type) > 0;
  state.pushing_helps = !nobody_yields && !battle.IsGoldMode();
  return state;
}

}  // namespace

void ChooseSkillMgr::Init() {
  have_skill_id_list.clear();
  have_skill_type_list.clear();
  picked_skill_id_list.clear();
  equip_skill_dic.clear();
  equip_skill_list.clear();
  OnChooseSkill.Clear();
  OnChooseHero.Clear();
}

void ChooseSkillMgr::ChooseSkill(int32_t skill_id, Action<> callBack) {
  const IntList offer = std::exchange(pick_up_list, {});
  const auto value = Utils::Table::Load<DRSkillValue>(skill_id);
  have_skill_id_list.push_back(skill_id);
  have_skill_type_list.push_back(value ? value->Type : kNoType);
  Utils::Debugger::Log("获得技能 ID：" + std::to_string(skill_id));

  if (value) {
    if (ValueCondition(value->Condition) == ValueCondition::RunSkill)
      picked_skill_id_list.push_back(skill_id);
    Utils::Debugger::Log("获得技能type：" + std::to_string(value->Type));
    OnChooseSkill.Raise(skill_id, value->Type);
    callBack();
    return;
  }
  const auto card = Utils::Table::Load<DRSkill>(skill_id);
  if (!card) {
    LogError("ChooseSkill ERROR.str_pick_up:" + ListText(offer) +
             " have_skill_id_list:" + ListText(have_skill_id_list));
    throw std::runtime_error("未找到英雄ID：" + std::to_string(skill_id));
  }
  Utils::Debugger::Log("获得英雄role id：" + std::to_string(card->roleid));
  OnChooseHero.Raise(card->roleid, callBack);
}

void ChooseSkillMgr::HandChooseSkill(int32_t skill_id) {
  last_hand_choose_skill_id = skill_id;
  ChooseSkill(skill_id);
}

void ChooseSkillMgr::GrantCard(int32_t skill_id, Action<> callBack) {
  IntList offer = pick_up_list;
  ChooseSkill(skill_id, std::move(callBack));
  pick_up_list = std::move(offer);
}

void ChooseSkillMgr::AddSkill(int32_t skill_id) {
  have_skill_id_list.push_back(skill_id);
  const auto value = Utils::Table::Load<DRSkillValue>(skill_id);
  OnChooseSkill.Raise(skill_id, value ? value->Type : kNoType);
}

int32_t ChooseSkillMgr::GetSkillCountById(int32_t skill_id) const {
  return int32_t(std::ranges::count(have_skill_id_list, skill_id));
}

bool ChooseSkillMgr::HasOffer() const {
  return std::ranges::any_of(pick_up_list, [](int32_t id) { return id != kNoCard; });
}

const IntList& ChooseSkillMgr::RandomSkills(int32_t RandomNum, bool isAd) {
  pick_up_list.clear();
  for (int32_t i = 0; i < RandomNum; ++i) pick_up_list.push_back(PickOneSkill(pick_up_list, kAnyHero, isAd));
  return pick_up_list;
}

std::vector<ChooseSkillMgr::HeroCard> ChooseSkillMgr::RandomSkillByRoles(const IntList& role_id_list,
                                                                         int32_t skill_count) {
  pick_up_list.clear();
  std::vector<HeroCard> cards;
  // Whoever can learn nothing more, such as a helper, leaves his turn to the next one.
  size_t turn = 0, passed = 0;
  while (std::ssize(cards) < skill_count && passed < role_id_list.size()) {
    const int32_t role_id = role_id_list[++turn % role_id_list.size()];
    const int32_t skill_id = PickOneSkill(pick_up_list, role_id, false);
    passed = skill_id == kNoCard ? passed + 1 : 0;
    if (skill_id == kNoCard) continue;
    pick_up_list.push_back(skill_id);
    cards.push_back({role_id, skill_id});
  }
  return cards;
}

int32_t ChooseSkillMgr::PickOneSkill(const IntList& pick_dic, int32_t role_id, bool isAd) const {
  try {
    DrawState state = CurrentDrawState(have_skill_id_list);
    state.offered = pick_dic;
    state.role_id = role_id;
    state.is_ad = isAd;
    const IntMap cards = CardWeights(Utils::Table::LoadAll<DRSkill>(), state);
    IntList weights;
    for (const auto& [id, weight] : cards) weights.push_back(weight);
    const auto index = Utils::RandomWeight(weights);
    const int32_t id = index ? cards.At(*index).first : kNoCard;
    Utils::Debugger::Log(index ? "出现的技能：" + std::to_string(id) : "权重随机-1");
    return id;
  } catch (const std::exception& error) {
    LogError(std::string("PickOneSkill ERROR:") + error.what());
    return kNoCard;
  }
}

void ChooseSkillMgr::AddEquipSkill(int32_t skill_id) {
  const DRSkillValue& value = *Utils::Table::Load<DRSkillValue>(skill_id);
  equip_skill_list.push_back(skill_id);
  equip_skill_dic.Add(value.Type, value.Param1);
}

void ChooseSkillMgr::AddEquipSkill(int32_t type, float value) { equip_skill_dic.Add(type, value); }

int32_t HeroCardOf(int32_t role_id) {
  for (const DRSkill* card : Utils::Table::Group(&DRSkill::roleid, role_id))
    if (card->PreSkillId.empty()) return card->Id;
  return kNoCard;
}

bool IsHeroCard(int32_t skill_id) {
  const auto card = Utils::Table::Load<DRSkill>(skill_id);
  return card && card->PreSkillId.empty();
}
