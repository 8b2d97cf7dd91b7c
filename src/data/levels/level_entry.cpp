#include "data/levels/level_entry.h"

#include "data/challenges/daily_levels.h"
#include "data/challenges/ruins.h"
#include "data/challenges/trial_tower.h"
#include "data/guild/guild_raid.h"
#include "data/levels/level_rules.h"
#include "data/levels/levels.h"
#include "data/main/return_page.h"
#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "engine/core/text.h"
#include "engine/services/settings.h"
#include "framework/loading/scene_change.h"
#include "inventory.pb.h"
#include "platform/analytics.h"
#include "tables/draw_tables.h"
#include "tables/guild_tables.h"
#include "tables/hero_tables.h"
#include "tables/level_tables.h"
#include "tables/ruins_mode_tables.h"
#include "tables/trial_level_tables.h"
#include "user.pb.h"
#include "util/text.h"

namespace Utils::Game {
namespace {

BattleData& Data() { return *Global<GameSession>().battleData; }

BattleReturnPage ReturnPageOf(LevelType type) {
  switch (type) {
    case LevelType::Test:
    case LevelType::Normal:
    case LevelType::Christmas:
    case LevelType::NewYear:
    case LevelType::Tower:
      return BattleReturnPage::Normal;
    case LevelType::DailyChallenge:
      return BattleReturnPage::DailyChallenge;
    case LevelType::DailyActivity:
    case LevelType::Chip:
    case LevelType::HeroDebris:
    case LevelType::Pet:
    case LevelType::Gold:
      return BattleReturnPage::Challenge;
    case LevelType::Trial:
      return BattleReturnPage::Trial;
    case LevelType::Ruins:
      return BattleReturnPage::Ruins;
    case LevelType::Guild:
      return BattleReturnPage::GuildBoss;
    case LevelType::Challenge:
      return BattleReturnPage::HeroTrial;
  }
  return BattleReturnPage::Normal;
}

// The server has started a run of this level. Its seed decides everything random in the fight.
void LoadNewBattle(Row<DRLevel> level, IntList terms = {}) {
  constexpr int32_t kAnyScenery = -1;
  if (IsFightGoldLevel(level)) Data().SetGoldModeSpecialTable(VariantOf(*level));
  App::Current().fight = {uint64_t(engine::ParseOr0<int64_t>(Global<Levels>().LevelRevive->seed()))};
  Global<LocalSave>().ClearFightData();  // an interrupted run ends here: its seed is gone
  Data().IsContinueFight = false;
  ReturnPage() = ReturnPageOf(TypeOf(*level));
  GoToBattle(Data().SetLevelTable(level, kAnyScenery, std::move(terms)));
}

void ReportTrialEntry(const DRTrialLevel& stage) {
  const auto hero = Global<TrialTower>().GetTowerFightHeroData();
  const auto role = hero ? Table::Load<DRRole>(engine::ParseOr0(hero->role_id())) : Row<DRRole>();
  if (!role) return;
  ChannelLogic::SendShuShuEvent("TrialLevel_enter", {{"level_id", std::to_string(stage.Id)},
                                                     {"role_name", role->Model},
                                                     {"role_lv", std::to_string(hero->level())}});
}

// Puts back the rows that the level's mode needs. Returns false when the save does not name them.
bool RestoreMode(const DRLevel& level, const SaveFightData& saved) {
  switch (TypeOf(level)) {
    case LevelType::Trial:
      if (saved.TrailStage < 1) LogError(std::to_string(level.Id) + " 关卡 stage 错误!");
      if (saved.TrailStage < 1 || !Table::Load<DRTrialLevel>(saved.TrailStage)) return false;
      *Global<TrialTower>().curTowerFightHeroID = saved.TrailHeroID;
      break;
    case LevelType::Guild:
      *Global<GuildRaid>().CurEnterGuildLevel_new =
          Table::Load<DRGuildBossData>(saved.GuildBossData.BossTableID);
      break;
    case LevelType::Gold:
      Data().SetGoldModeSpecialTable(VariantOf(level));
      break;
    case LevelType::Ruins: {
      auto& ruins = Global<Ruins>();
      *ruins.CurRuinsTable = Table::Load<DRExploreLevel>(saved.RuinsLevelTableID);
      *ruins.CurRuinsDataId = saved.RuinsDataTableID;
      const std::string name = App::State<engine::Settings>().Get(Ruins::kEnteredLevelKey, std::string());
      if (!name.empty()) *ruins.RuinsEnterLevel_MD = name;
      break;
    }
    case LevelType::Test:  // these need nothing more
    case LevelType::Normal:
    case LevelType::Challenge:
    case LevelType::DailyChallenge:
    case LevelType::DailyActivity:
    case LevelType::Chip:
    case LevelType::HeroDebris:
    case LevelType::Pet:
    case LevelType::Christmas:
    case LevelType::NewYear:
    case LevelType::Tower:
      break;
  }
  return true;
}

}  // namespace

Task<bool> RequestEnterFight(int32_t levelId) {
  const auto level = Table::Load<DRLevel>(levelId);
  const auto variant = level ? VariantOf(*level) : nullptr;
  return RequestEnterDailyFight(levelId, variant ? variant->Term : IntList());
}

Task<bool> RequestEnterDailyFight(int32_t levelId, IntList terms) {
  if (Global<Levels>().UnusedRun() != levelId) {
    const bool started = co_await Global<Levels>().RpcLevelStart(levelId);
    if (!started) co_return false;
  }
  ChannelLogic::SetShuShuUserProperties("total_gamePlay_times", "1", "user_add");
  LoadNewBattle(Table::Load<DRLevel>(levelId), std::move(terms));
  co_return true;
}

Task<bool> RequestEnterActivityTrailFight(Row<DRGachaTrail> trial) {
  const auto level = Table::Load<DRLevel>(trial->LevelID);
  if (!level) co_return false;
  const bool started = co_await Global<Levels>().RpcLevelStart(level->Id);
  if (!started) co_return false;
  LoadNewBattle(level);
  Data().SetGachaTrailTable(trial);
  co_return true;
}

Task<bool> RequestEnterHeroTower() {
  auto& tower = Global<TrialTower>();
  if (!tower.TrialInfo.Loaded()) {
    LogError("HeroTowerInfo Data Null!");
    co_return false;
  }
  if (!tower.curTowerTable()) co_return false;
  const bool started = co_await tower.RpcTrialStart();
  const auto stage = tower.curTowerTable();  // only now: a new week starts the ladder over
  const auto level = tower.curTowerLevel();
  if (!started || !level) co_return false;
  ReportTrialEntry(*stage);
  LoadNewBattle(level);
  Data().SetTrialTable(stage, *tower.curTowerFightHeroID);
  co_return true;
}

Task<bool> RequestEnterGuildFight() {
  const std::optional<int32_t> bossId = co_await Global<GuildRaid>().RpcGuildBossStart();
  const auto boss = bossId ? Table::Load<DRGuildBossData>(*bossId) : Row<DRGuildBossData>();
  if (!boss) co_return false;
  const auto level = Table::Load<DRLevel>(boss->LevelID);
  *Global<GuildRaid>().CurEnterGuildLevel_new = boss;
  ChannelLogic::SendShuShuEvent("GuildChallenge_level_enter",
                                {{"GuildChallenge_id", std::to_string(level->Id)},
                                 {"GuildChallenge_name", Text::GetLanguageText(level->Name)}});
  LoadNewBattle(level);
  co_return true;
}

Task<bool> RequestEnterUnusedFight() {
  const int32_t levelId = Global<Levels>().UnusedRun();
  const auto level = Table::Load<DRLevel>(levelId);
  if (level && TypeOf(*level) == LevelType::Trial) return RequestEnterHeroTower();
  if (level && TypeOf(*level) == LevelType::Guild) return RequestEnterGuildFight();
  return RequestEnterFight(levelId);
}

void ContinueFight(int32_t levelId) {
  const auto level = Table::Load<DRLevel>(levelId);
  const SaveFightData saved = Global<LocalSave>()->fightData;
  if (!level || !RestoreMode(*level, saved)) return;
  Data().IsContinueFight = true;
  GoToBattle(Data().SetLevelTable(level, saved.LevelResIndex, {}));
  if (TypeOf(*level) == LevelType::Trial)
    Data().SetTrialTable(Table::Load<DRTrialLevel>(saved.TrailStage), saved.TrailHeroID);
}

Task<bool> ReqeustDailySweep(int32_t levelId) {
  return Global<DailyLevels>().RpcLevelSweep(levelId, Data().Difficulty);
}

void EnterGuildScene() { GoToGuildHall(); }

void QuitGuildScene() {
  ReturnPage() = BattleReturnPage::Guild;
  GoToMainScene();
}

}  // namespace Utils::Game
