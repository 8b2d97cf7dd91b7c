/*
 * Collects figures of a finished battle and sends them as analytics events. BattleSettlement calls
 * ReportLevelSuccess and ReportLevelFinish before the result is sent, and the other reports from
 * the flow of the level type once the server call has returned. They read the battle, its heroes
 * and its features directly, so they must run while the battle still exists.
 */
#include "battle/result/result_report.h"

#include "battle/allies/pet.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/scene/battle_report.h"
#include "battle/scene/kills.h"
#include "battle/scene/revival.h"
#include "battle/scene/run_counters.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/weapons/base_weapon.h"
#include "data/challenges/ruins.h"
#include "data/challenges/tower_climb.h"
#include "data/challenges/trial_tower.h"
#include "data/levels/level_rules.h"
#include "data/levels/levels.h"
#include "data/player/analytics_events.h"
#include "data/player/analytics_milestones.h"
#include "engine/core/text.h"
#include "engine/services/settings.h"
#include "inventory.pb.h"
#include "platform/analytics.h"
#include "platform/analytics_payloads.h"
#include "platform/level_payloads.h"
#include "tables/hero_tables.h"
#include "tables/level_tables.h"
#include "tables/pet_tables.h"
#include "tables/skill_tables.h"
#include "user.pb.h"
#include "util/contains.h"
#include "util/text.h"

using ChannelLogic::GoogleEvent;
using ChannelLogic::SendShuShuEvent;

namespace {

// Passing one of these levels is the attribution event "level_pass_<level>".
constexpr int32_t kAttributedLevels[] = {2, 8, 10, 15, 20, 30, 40, 50};

std::string LevelId() { return std::to_string(TheBattle().Level->Id); }
// Looked up in the player's language, so one level can be reported under several names; LevelId()
// stays the same.
std::string LevelName() { return Utils::Text::GetLanguageText(TheBattle().Level->Name); }
std::string FightTime() { return std::to_string(TheBattle().FightTime()); }

void AddWeapons(ShuShuEvent::ShuShuGameLevelfinishData& run, const Hero& hero) {
  for (const Ref<BaseWeapon>& weapon : hero.weaponControl->EquipWeapons) {
    const ShuShuEvent::WeaponData data{weapon->ID(), weapon->tableData->Name, weapon->Level()};
    // Super weapons and normal ones go to separate lists; a weapon of another group appears in
    // neither.
    if (weapon->groupType == WeaponGroupType::Super) run.level_Artifact_dict.push_back(data);
    if (weapon->groupType == WeaponGroupType::Normal) run.level_weapon_dict.push_back(data);
  }
}

ShuShuEvent::LevelEndData CardsOf(const DRRole& role) {
  // The list starts with the hero's own card, ahead of those picked in the battle.
  ShuShuEvent::LevelEndData cards{role.Model, {HeroCardOf(role.Id)}};
  // The picked cards of all heroes share one list, so only those of this role are taken. An id
  // without a table row is skipped.
  for (const int32_t id : ChooseSkillMgr::Instance().picked_skill_id_list)
    if (const auto card = Utils::Table::Load<DRSkill>(id); card && card->roleid == role.Id)
      cards.Skills.push_back(id);
  return cards;
}

void ReportRuinsFinish(bool pass) {
  // Reads the name and empties it in one step, and the next line clears the stored setting, so a
  // later ruins battle is not reported under it. If it was already empty, the level's id is sent
  // instead.
  const std::string name = std::exchange(*Global<Ruins>().RuinsEnterLevel_MD, {});
  App::State<engine::Settings>().Set(Ruins::kEnteredLevelKey, "");
  SendShuShuEvent("explore_finish", {{"if_clearance", pass ? "True" : "False"},
                                     {"explore_level_name", LevelName()},
                                     {"explore_level_id", name.empty() ? LevelId() : name},
                                     {"explore_time", FightTime()}});
}

}  // namespace

void ReportLevelSuccess() {
  // Level types without a case send no success event.
  switch (TheBattle().levelType) {
    case LevelType::Normal:
      // Sends the table's text key and not LevelName(), so the value does not depend on the
      // language.
      return GoogleEvent("level_success", {{"level", TheBattle().Level->Name}});
    case LevelType::Challenge:
      return GoogleEvent("Challenge_success", {{"ChallengeLevel", LevelId()}});
    case LevelType::DailyChallenge:
      return GoogleEvent("DailyChallenge_success", {{"DailyChallenge", LevelId()}});
    case LevelType::DailyActivity:
      return GoogleEvent("DailyActivity_success", {{"type", "1"}});
    default:
      return;
  }
}

void ReportLevelFinish() {
  const Battle& battle = TheBattle();
  ShuShuEvent::ShuShuGameLevelfinishData run;
  run.if_clearance = battle.IsVictory;
  run.if_initiative_leave = battle.initiativeLeave;
  run.skill_refresh = InBattle<RunCounters>().RefreshWeaponAmount;
  run.level_revive_num = InBattle<Revival>().CurBattleResurrectionCount;
  run.level_revive_exp = InBattle<Revival>().CurBattleResurrectionLevel;
  run.level_time = battle.FightTime();
  run.level_double_time = int32_t(InBattle<BattleReport>().DoubleTime);
  // Experience level and weapons come from the controlled hero only and keep their defaults
  // without one. The loop over all heroes below adds the cards of each.
  if (battle.controlHero) {
    run.level_exp = battle.controlHero->Level;
    AddWeapons(run, *battle.controlHero);
  }
  // The cast gives null for an empty slot or an ally of another class; both pet fields then keep
  // their defaults.
  if (const auto* pet = dynamic_cast<const Pet*>(battle.pet.Get())) {
    run.level_pet_id = {pet->PetTable->Id};
    run.level_pet_type = pet->TryPet;
  }
  for (const auto& record : InBattle<BattleReport>().LevelHpStateDict)
    run.level_hp_dict.emplace_back(float(record.time), float(record.hpRate));
  for (const Ref<Hero>& hero : battle.heroes) {
    run.level_end_info.push_back(CardsOf(*hero->roleTable));
    // Each model is followed by a semicolon, the last one too: two heroes give "A;B;".
    run.level_role += hero->roleTable->Model + ";";
  }
  MDEvent_LevelFinish(std::move(run));
}

void ReportFirstPass(int32_t lastPassedBefore, const IntMap& rewards) {
  // The caller passes the level_now it noted before the run: 10 sends "level_pass_10", while 11 is
  // not in the list and sends nothing.
  if (Contains(kAttributedLevels, lastPassedBefore))
    ChannelLogic::SendAdjustEvent("level_pass_" + std::to_string(lastPassedBefore));
  // Asked anew after the server's answer, unlike the argument, which holds the state before the
  // run.
  const std::string chapter = std::to_string(Global<Levels>().LastPassLevelID());
  ChannelLogic::SetStaticShuShuSuperProperties("max_chapter_id", chapter);
  ChannelLogic::SetShuShuUserProperties("max_chapter_id", chapter, "user_set");
  SendShuShuEvent("level_reward", {{"reward_qua", engine::ToText(TheBattle().wall->WallHpRate(), 2)},
                                   {"reward_content", engine::WriteRecord(rewards)}});
  AFMD_NewUserPassLevel(lastPassedBefore);
}

void ReportChallengeFinish(bool pass, const IntMap& rewards) {
  const LevelType type = TheBattle().levelType;
  // Ruins have an event of their own. Of the other types only the gold mine and the tower are
  // reported here, although the caller uses this for each level of the challenge flow.
  if (type == LevelType::Ruins) return ReportRuinsFinish(pass);
  if (type != LevelType::Gold && type != LevelType::Tower) return;
  const bool gold = type == LevelType::Gold;
  ShuShuEvent::ShuShuchallenge_finish event;
  event.challenge_id = LevelId();
  event.challenge_name = gold ? "gold" : "tower";
  // The meaning depends on the type: the number of escaped enemies in the gold mine, the total of
  // stages in the tower.
  event.challenge_res =
      gold ? InBattle<Kills>().EscapeEnemyAmout : Global<TowerClimb>().newTowerInfo->totalstage();
  for (const auto& [item, count] : rewards) event.get_reword.emplace_back(item, count);
  SendShuShuEvent(event);
}

void ReportTrialFinish(bool pass) {
  const auto& tower = Global<TrialTower>();
  // Without loaded trial data neither the user property nor the event is sent, since both draw on
  // the tower's state.
  if (!tower.TrialInfo.Loaded()) return;
  ChannelLogic::SetShuShuUserProperties("tmp_TrialLevel", std::to_string(tower.HeroTowerStage()), "user_set");
  const auto hero = tower.GetTowerFightHeroData();
  // The hero's level is reported as 0 if his data is not found.
  MDEvent_TrialLevelFinish(pass, TheBattle().FightTime(), *tower.curTowerFightHeroID,
                           hero ? hero->level() : 0);
}

// The damage comes from the settlement record and is not counted again here, so the event carries
// the same number as was sent to the server.
void ReportGuildFinish(int64_t damage) {
  SendShuShuEvent("GuildChallenge_level_finish", {{"GuildChallenge_id", LevelId()},
                                                  {"GuildChallenge_name", LevelName()},
                                                  {"GuildChallenge_damage", std::to_string(damage)},
                                                  {"level_time", FightTime()}});
}
