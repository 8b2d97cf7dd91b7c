/*
 * Carries cards, wall health and capsules from one ruins battle into the next. InitRunisData
 * gathers the cards from the save, the season's record or the party, then applies the early
 * capsules. RefreshRuinsSkill later counts levels from that same card list and applies the
 * remaining capsules, some of which scale with the levels. Sums go to ChooseSkillMgr, while single
 * parameters and buff ids land in the run's own public fields. GetCurRuinsClientData finally
 * builds the record from which the next battle starts.
 */
#include "battle/modes/ruins_run.h"

#include "battle/allies/war_machine.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/core/chance.h"
#include "battle/core/factors.h"
#include "battle/modes/enemy_effects.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/party.h"
#include "battle/units/equip_skill_data.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/weapons/weapon_types.h"
#include "data/challenges/ruins.h"
#include "framework/skill_ids.h"
#include "tables/hero_tables.h"
#include "tables/ruins_mode_tables.h"
#include "tables/skill_tables.h"
#include "tables/weapon_tables.h"
#include "user.pb.h"
#include "util/busy_scope.h"

using Utils::Table::Load;

namespace {

namespace Skill = Const::SkillType;

constexpr int32_t kMaxLevel = 10;
constexpr double kHeroRefreshDelay = 0.5;

// DRExploreCapsule::SkillType of capsules that the wall must find when it is built. Others wait for the
// cards.
constexpr int32_t kEarlyValue = 2, kEarlyBonus = 3;

// What a capsule's SkillValue row does beyond joining the run's skills.
struct CapsuleBonus {
  int32_t id = 0;
  int32_t key = Skill::Ruins_AllHeroAddDmg;  // this summed value gains Param1 ...
  int32_t RuinsRun::* level = nullptr;       // ... and Param2 for each of these levels
  float RuinsRun::* param2 = nullptr;
  int32_t RuinsRun::* percent2 = nullptr;  // Param2 as a chance in percent
  int32_t RuinsRun::* buff4 = nullptr;
  int32_t RuinsRun::* buff5 = nullptr;
};
// A row with only an id still adds its Param1 to the default key, the sum for all heroes.
constexpr CapsuleBonus kCapsuleBonuses[] = {
    {.id = Skill::Ruins_120008, .param2 = &RuinsRun::WallDmgDownParam},
    {.id = Skill::Ruins_120009, .level = &RuinsRun::curSkillTotalLevel},
    {.id = Skill::Ruins_120010, .buff4 = &RuinsRun::RuinsWallHpBuff1, .buff5 = &RuinsRun::RuinsWallHpBuff2},
    {.id = Skill::Ruins_120011,
     .param2 = &RuinsRun::TriggerRoaringFlameBuffParam,
     .buff5 = &RuinsRun::RoaringFlameBuffId},
    {.id = Skill::Ruins_120012, .key = Skill::FireDmgUp, .level = &RuinsRun::curFireSkillLevel},
    {.id = Skill::Ruins_120013, .buff5 = &RuinsRun::DisabiltyBuffId},
    {.id = Skill::Ruins_120014, .buff5 = &RuinsRun::RuinsVertigoBuffId},
    {.id = Skill::Ruins_120015, .key = Skill::EnergyDmgUp, .level = &RuinsRun::curEnergySkillLevel},
    {.id = Skill::Ruins_120016, .buff5 = &RuinsRun::WeakBuffId},
    {.id = Skill::Ruins_120017},
    {.id = Skill::Ruins_120018, .key = Skill::IceDmgUp, .level = &RuinsRun::curIceSkillLevel},
    {.id = Skill::Ruins_120019, .buff5 = &RuinsRun::FastLightningBuffId},
    {.id = Skill::Ruins_120020},
    {.id = Skill::Ruins_120021, .key = Skill::LightingDmgUp, .level = &RuinsRun::curLightingSkillLevel},
    {.id = Skill::Ruins_120022, .key = Skill::WindDmgUp, .level = &RuinsRun::curWindSkillLevel},
    {.id = Skill::Ruins_120023,
     .percent2 = &RuinsRun::HeavyHammerProba,
     .buff5 = &RuinsRun::HeavyHammerBuffId},
    {.id = Skill::Ruins_120024, .buff5 = &RuinsRun::RuinsCriticalHitBuffId},
};

constexpr std::pair<WeaponAttributeType, int32_t RuinsRun::*> kElementLevels[] = {
    {WeaponAttributeType::Energy, &RuinsRun::curEnergySkillLevel},
    {WeaponAttributeType::Ice, &RuinsRun::curIceSkillLevel},
    {WeaponAttributeType::Physical, &RuinsRun::curPhysicalSkillLevel},
    {WeaponAttributeType::Fire, &RuinsRun::curFireSkillLevel},
    {WeaponAttributeType::Lighting, &RuinsRun::curLightingSkillLevel},
    {WeaponAttributeType::Wind, &RuinsRun::curWindSkillLevel},
};

// The weapon of the hero to whom a card belongs.
Row<DRWeapon> WeaponOf(int32_t card) {
  // Goes from card to role to the first entry of the role's SkillStar, whose key is the weapon's
  // id. The result is empty if the role is not found or has no SkillStar.
  const auto skill = Load<DRSkill>(card);
  const auto role = Load<DRRole>(skill ? skill->roleid : 0);
  return role && !role->SkillStar.empty() ? Load<DRWeapon>(role->SkillStar.First().first) : Row<DRWeapon>();
}

}  // namespace

// Duplicates are kept, so a card gained twice counts twice in InitSkillLevel.
void RuinsRun::AddRuins4_2Skill(const IntList& skills) {
  curBattle4_2Skills.insert(curBattle4_2Skills.end(), skills.begin(), skills.end());
}

void RuinsRun::InitRunisData() {
  InitRuins4_2Skill();
  // This pass must not touch the capsules that scale with skill levels, because those are not
  // counted yet.
  InitRuinsBuffs(false);
  const Row<DRExploreLevel> cell = *Global<Ruins>().CurRuinsTable;
  InBattle<EnemyEffects>().RuinsRandomEnemyEffects(cell ? cell->BuffLevel : IntList{});
  // The ids are read when a save is made, not now, so the save gets the values of that moment.
  InBattle<FightSave>().OnSaveBattle.Add(*this, [](SaveFightData* data) {
    const Ruins& state = Global<Ruins>();
    data->RuinsLevelTableID = *state.CurRuinsTable ? (*state.CurRuinsTable)->Id : 0;
    data->RuinsDataTableID = *state.CurRuinsDataId;
  });
  // A fight resumed after the choices will not go through them again, so the late capsules are
  // applied here. If it was saved on the choice page, the choices are still open and this has to
  // wait.
  if (TheBattle().ContinueFight && !InBattle<FightSave>().Saved().IsIn4_2SkillPage) RefreshRuinsSkill(false);
}

void RuinsRun::InitRuins4_2Skill() {
  curBattle4_2Skills.clear();
  if (const auto setUp = Load<DRExploreData>(*Global<Ruins>().CurRuinsDataId))
    TheBattle().SelectSkillTimes = setUp->ChooseSkillTimes;
  const auto& record = Global<Ruins>().ruinsInfo->season().clientdata();
  RuinsHighestCount = record.challengesuccesscount();
  RuinsWallCurHp = record.hp();
  // The saved fight goes first, since it also knows the cards picked during the battle. The
  // season's record comes next, and only a record without cards falls back on the party's own
  // skills.
  if (TheBattle().ContinueFight) {
    AddRuins4_2Skill(InBattle<FightSave>().Saved().hero_skill_id_list);
    AddRuins4_2Skill(InBattle<FightSave>().Saved().picked_skill_id_list);
  } else if (record.skillids().empty()) {
    AddRuins4_2Skill(InBattle<Party>().GetHeroBattleSkills());
  } else {
    curBattle4_2Skills.assign(record.skillids().begin(), record.skillids().end());
  }
}

// Called twice with opposite flags, it handles each capsule in exactly one of the passes: types 2
// and 3 with false, all others with true.
void RuinsRun::InitRuinsBuffs(bool IsLoadHeroAfter) {
  ChooseSkillMgr& run = ChooseSkillMgr::Instance();
  const auto info = Global<Ruins>().ruinsInfo.Get();
  // A protobuf map has no fixed iteration order, hence InOrder.
  for (const auto& [id, count] : InOrder(info->season().baginfo().items())) {
    const auto capsule = Load<DRExploreCapsule>(id);
    const auto value = Load<DRSkillValue>(capsule ? capsule->SkillValueID : 0);
    if (!value) continue;
    const bool early = capsule->SkillType == kEarlyValue || capsule->SkillType == kEarlyBonus;
    if (early == IsLoadHeroAfter) continue;
    if (capsule->SkillType == kEarlyValue) {
      // Skipped if the run already has a bonus of this type; the other branches add theirs
      // regardless.
      if (!run.HasBonus(value->Type)) run.AddEquipSkill(value->Id);
    } else if (early || capsule->Repeat < 1) {
      // The count in the bag is ignored here: three of a capsule that does not repeat work like
      // one.
      ModifyRunisSkill(value->Id);
    } else {
      // Repeating capsules are added in one go: a Param1 of 0.05 and a count of 3 give 0.15.
      run.AddEquipSkill(value->Type, value->Param1 * float(count));
    }
  }
}

// The row itself always joins the run's skills; the table then decides whether it does more.
void RuinsRun::ModifyRunisSkill(int32_t skillValueId) {
  ChooseSkillMgr& run = ChooseSkillMgr::Instance();
  run.AddEquipSkill(skillValueId);
  const auto* bonus = std::ranges::find(kCapsuleBonuses, skillValueId, &CapsuleBonus::id);
  if (bonus == std::end(kCapsuleBonuses)) return;
  // InitRuinsBuffs passes the id of a row that it has just loaded, so the result is used without a
  // check.
  const DRSkillValue& value = *Load<DRSkillValue>(skillValueId);
  // With a Param1 of 0.1, a Param2 of 0.02 and six levels the sum gains 0.22; a row without a
  // level gains 0.1.
  run.AddEquipSkill(bonus->key,
                    value.Param1 + (bonus->level ? value.Param2 * float(this->*bonus->level) : 0));
  // These fields are assigned, not summed, so applying the same row again leaves them as they are.
  if (bonus->param2) this->*bonus->param2 = value.Param2;
  if (bonus->percent2) this->*bonus->percent2 = WholePercent(value.Param2);
  if (bonus->buff4) this->*bonus->buff4 = Trunc(value.Param4);
  if (bonus->buff5) this->*bonus->buff5 = Trunc(value.Param5);
}

// The levels must be counted first, because ModifyRunisSkill multiplies by them. A second call
// would add the sums of the late capsules once more.
void RuinsRun::RefreshRuinsSkill(bool IsDelay) {
  InitSkillLevel();
  InitRuinsBuffs(true);
  if (IsDelay) Spawn(RefreshHeroes());
}

Task<> RuinsRun::RefreshHeroes() {
  co_await Delay(kHeroRefreshDelay);
  // The heroes are looked up after the wait, so those who joined in the meantime are refreshed
  // too.
  for (const Ref<Hero>& hero : TheBattle().heroes)
    if (hero) hero->RefreshEquipSkillData();
  for (const Ref<WarMachine>& machine : TheBattle().war_machine)
    if (machine) Utils::Game::SetActorEquipSkillData(*machine);
}

proto::user::RuinsClientData RuinsRun::GetCurRuinsClientData(bool pass) const {
  const Wall& wall = *TheBattle().wall;
  // Starting from a copy of the stored record is what keeps the old cards and wall health after a
  // defeat; only the maximum is updated then.
  proto::user::RuinsClientData record = Global<Ruins>().ruinsInfo->season().clientdata();
  record.set_hpmax(wall.UnspoiltMaxHp());
  if (!pass) return record;
  // Hero cards come first and picked ones after them, the same order in which InitRuins4_2Skill
  // reads a save.
  IntList skills = InBattle<Party>().HeroCards();
  const IntList& cards = ChooseSkillMgr::Instance().picked_skill_id_list;  // those of wheels, too
  skills.insert(skills.end(), cards.begin(), cards.end());
  record.mutable_skillids()->Assign(skills.begin(), skills.end());
  record.set_hp(wall.Hp);
  return record;
}

Task<> RuinsRun::LoadRuinsSkill() {
  const BusyScope busy(team_arrives_);
  // A copy, because the member may gain cards while the heroes are still coming in.
  const IntList skills = curBattle4_2Skills;
  co_await InBattle<Party>().ChooseHeroes(skills);
  // ChooseHeroes has dealt with the hero cards, so only the others are chosen here. Ids without a
  // skill row are passed over.
  for (int32_t card : skills)
    if (Load<DRSkill>(card) && !IsHeroCard(card)) ChooseSkillMgr::Instance().ChooseSkill(card);
}

// Twelve cards give a total of 10. A card whose weapon has two elements counts for both, and one
// without a weapon counts only in the total.
void RuinsRun::InitSkillLevel() {
  curSkillTotalLevel = std::min(int32_t(curBattle4_2Skills.size()), kMaxLevel);
  for (const auto& [element, level] : kElementLevels) {
    int32_t count = 0;
    for (int32_t card : curBattle4_2Skills)
      if (const auto weapon = WeaponOf(card))
        count += std::ranges::count(weapon->WeaponAttribute, int32_t(element));
    this->*level = std::min(count, kMaxLevel);
  }
}
