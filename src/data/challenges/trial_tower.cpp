/*
 * Holds the trial record and derives from it the stage, the reward states, the battles left and
 * the line-up. Each changed record rebuilds the line-up, so local edits last only until the next
 * one unless RpcTrialSaveTeam has sent them. Starting and sweeping both go through the chosen
 * hero. A battle that is paid for but not fought shows in two records together, the trial's and
 * the one kept by Levels.
 */
#include "data/challenges/trial_tower.h"

#include "consts.pb.h"
#include "data/core/ask_into.h"
#include "data/heroes/heroes.h"
#include "data/levels/level_rules.h"
#include "data/levels/levels.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "framework/tips.h"
#include "inventory.pb.h"
#include "tables/level_tables.h"
#include "tables/trial_level_tables.h"
#include "user.pb.h"
#include "util/contains.h"

namespace {

namespace user = proto::user;

// Each step gives a hero one more battle and one more skill level.
int32_t LevelSteps(int32_t heroLevel) {
  constexpr int32_t kDefaultLevelsPerStep = 10;
  const int32_t levels = Const::GetTableConst(proto::consts::TrialRoleBattleTimesAmend);
  // The fallback also keeps a constant of 0 from dividing by zero. With 10 levels per step, level
  // 35 gives 3 steps.
  return heroLevel / (levels > 0 ? levels : kDefaultLevelsPerStep);
}

std::string KeyOf(int32_t id) { return Global<Heroes>().GetRoleServerID(std::to_string(id)); }

}  // namespace

int32_t TrialBattlesOf(int32_t heroLevel) {
  return Const::GetTableConst(proto::consts::TrialRoleInitBattleTimes) + LevelSteps(heroLevel);
}

bool MaySweepTrial(const user::TrialInfo& trial, int32_t mainLevel) {
  // An entry exists once the stage has been passed, whether or not its reward was claimed.
  if (trial.first_rewards().contains(trial.stage())) return true;
  const auto meant_for = Utils::Game::GetLevelSpecialTime(LevelType::Trial, trial.stage());
  const int32_t ahead = Const::GetTableConst(Const::TableDefine::ConstType::TrialSweepLevelOffset);
  // With a Progress of 100 and an offset of 20, sweeping opens at main level 120. A stage without
  // such a row has to be fought.
  return meant_for && mainLevel >= meant_for->Progress + ahead;
}

void TrialTower::Start() { TrialInfo.Changed.Add(this, &TrialTower::RebuildLineUp); }

// ---- Stages

int32_t TrialTower::HeroTowerStage() const { return std::max(TrialInfo->stage(), 1); }

Row<DRTrialLevel> TrialTower::curTowerTable() const {
  return Utils::Table::Load<DRTrialLevel>(HeroTowerStage());
}

Row<DRLevel> TrialTower::curTowerLevel() const {
  // Past the last stage there is no stage row, and the level id of the record is then not looked
  // up.
  return curTowerTable() ? Utils::Table::Load<DRLevel>(TrialInfo->level_id()) : Row<DRLevel>();
}

TrialTower::RewardState TrialTower::TrialFirstRewardState(int32_t stage) const {
  const int32_t* claims = Find(TrialInfo->first_rewards(), stage);
  // No entry means not passed, 0 passed with the reward waiting, 1 or more claimed.
  if (!claims) return RewardState::Lock;
  return *claims < 1 ? RewardState::Collect : RewardState::Received;
}

bool TrialTower::IsPassAllTrial() const {
  // Relies on stages numbered from 1 without gaps: with 10 rows, stage 10 is still open and stage
  // 11 means all are passed.
  return std::ssize(Utils::Table::LoadAll<DRTrialLevel>()) < HeroTowerStage();
}

bool TrialTower::MaySweep() const {
  return MaySweepTrial(*TrialInfo, Global<Levels>().LevelInfo->level_now());
}

// ---- The line-up

void TrialTower::RebuildLineUp() {
  // Must come first: SelectTowerHeroInBattle toggles, so a hero left over from the old line-up
  // would be removed instead of added.
  ClearHeroTowerFightData();
  const auto record = TrialInfo.Get();
  // Otherwise the chosen hero survives a new record.
  if (record->role_infos().empty()) *curTowerFightHeroID = 0;
  // A protobuf map has no fixed order of iteration, so the entries are put in order before they
  // fill the line-up. Heroes that are not owned are skipped, and those beyond the limit are only
  // logged.
  for (const auto& [key, used] : InOrder(record->role_infos())) {
    const auto hero = Global<Heroes>().GetRole(key);
    if (hero && !SelectTowerHeroInBattle(engine::ParseOr0(hero->role_id())))
      LogWarning("上阵人数错误 " + std::to_string(record->role_infos_size()));
  }
}

bool TrialTower::InLineUp(int32_t id) const { return Contains(*TowerHeroListInBattle, id); }

bool TrialTower::SelectTowerHeroInBattle(int32_t id) {
  // Removal comes before the size check, so a full line-up can still be thinned out.
  if (std::erase(*TowerHeroListInBattle, id) > 0) return true;
  if (TowerHeroListInBattle->size() >= MaxTowerHeroCount) return false;
  TowerHeroListInBattle->push_back(id);
  return true;
}

Shared<const proto::inventory::Role> TrialTower::GetTowerFightHeroData() const {
  if (!InLineUp(*curTowerFightHeroID)) LogWarning("试炼阵型数据错误!");
  return Global<Heroes>().GetRole(*curTowerFightHeroID);
}

int32_t TrialTower::GetTrialHeroCount(int32_t id) const {
  const auto hero = Global<Heroes>().GetRole(id);
  // Before the record is loaded the battles used are unknown, so none are offered.
  if (!TrialInfo.Loaded() || !hero) return 0;
  const int32_t* used = Find(TrialInfo->battles(), KeyOf(id));
  // The count in battles takes precedence; role_infos serves only when that has no entry for him.
  // With 5 battles allowed, 3 used leave 2, and 6 used leave 0 rather than -1.
  if (!used) used = Find(TrialInfo->role_infos(), KeyOf(id));
  return std::max(0, TrialBattlesOf(hero->level()) - (used ? *used : 0));
}

int32_t TrialTower::GetTrialHeroFightCount(int32_t id) const {
  const int32_t* used = Find(TrialInfo->role_infos(), KeyOf(id));
  return used && InLineUp(id) ? *used : 0;
}

int32_t TrialTower::GetTrialHeroSkillLv(int32_t id) const {
  const auto hero = Global<Heroes>().GetRole(id);
  return hero && InLineUp(id) && TrialInfo->role_infos().contains(KeyOf(id)) ? LevelSteps(hero->level()) : 0;
}

bool TrialTower::HasUnusedRun() const {
  // The check for a positive id keeps a record without a level from matching an unused run of 0.
  return TrialInfo->level_id() > 0 && Global<Levels>().UnusedRun() == TrialInfo->level_id();
}

// ---- Calls

Task<bool> TrialTower::AskRecord(std::string call, std::string payload) {
  return AskInto({call, payload, true}, TrialInfo);
}

Task<bool> TrialTower::RpcTrialInfo() { return AskRecord("rpc_trial_info", ""); }

Task<bool> TrialTower::RpcTrialFirstReward(int32_t stage) {
  return AskRecord("rpc_trial_first_complete_reward", std::to_string(stage));
}

Task<bool> TrialTower::RpcTrialSaveTeam() {
  std::string keys;
  // Sends the server's keys, joined by commas in line-up order; ids without a key are left out.
  for (const int32_t id : *TowerHeroListInBattle)
    if (const std::string key = KeyOf(id); !key.empty()) keys += (keys.empty() ? "" : ",") + key;
  return AskRecord("rpc_trial_save_team", keys);
}

// An empty result means the player has already been told to choose a hero, so callers just stop.
std::string TrialTower::ChosenHeroKey() const {
  const std::string key = *curTowerFightHeroID > 0 ? KeyOf(*curTowerFightHeroID) : "";
  if (key.empty()) Utils::UI::OpenUITips("TrialTips_NeedHero", true);
  return key;
}

Task<bool> TrialTower::RpcTrialStart() {
  // The waiting battle was paid for with this hero, so he replaces the present choice before the
  // key is read.
  if (const int32_t paid = Global<Levels>().LevelRevive->hero(); paid > 0 && HasUnusedRun())
    *curTowerFightHeroID = paid;
  const std::string key = ChosenHeroKey();
  if (key.empty()) co_return false;
  // The battle is already paid for; asking again would start another.
  if (HasUnusedRun()) co_return true;
  const auto answer = co_await Ask<user::TrialStartRes>({"rpc_trial_start", key, true});
  if (!answer) co_return false;
  // One answer feeds both records, which HasUnusedRun compares, so both have to be stored.
  TrialInfo.Store(*answer);
  co_return Global<Levels>().LevelRevive.Store(*answer);
}

Task<bool> TrialTower::RpcTrialSweep() {
  const std::string key = ChosenHeroKey();
  if (key.empty()) co_return false;
  const auto answer = co_await Ask<user::RetLevelSettle>({"rpc_trial_sweep", key, true});
  if (!answer) co_return false;
  // A battle that was paid for on the stage and never fought ends with it.
  if (HasUnusedRun()) Global<Levels>().LevelRevive.Change([](auto& run) { run.clear_level_now(); });
  // Stored last, because the check above compares the run with the level of the old record; a new
  // record may name the next level, and the finished run would then stay behind.
  co_return TrialInfo.Store(*answer);
}
