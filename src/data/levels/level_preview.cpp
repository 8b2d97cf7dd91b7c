#include "data/levels/level_preview.h"

#include "data/activities/activities.h"
#include "data/levels/level_rules.h"
#include "data/levels/levels.h"
#include "data/player/game_session.h"
#include "data/player/wallet.h"
#include "engine/core/text.h"
#include "tables/constant_tables.h"
#include "tables/enemy_tables.h"
#include "tables/level_tables.h"
#include "tables/saturate.h"
#include "tables/tower_tables.h"
#include "tables/wave_tables.h"
#include "user.pb.h"
#include "util/collections.h"
#include "util/text.h"
#include "util/time_help.h"

namespace Utils::Game {
namespace {

using Const::TableDefine::Level::PassType;
using Text::GetLanguageText;

constexpr int32_t kDefaultLevelSeconds = 900;

std::string TimeText(int32_t seconds) { return TimeHelp::CountDownTimeToString(seconds, false); }

void AddTimes(IntMap& sum, const IntMap& items, int32_t times) {
  for (const auto& [id, count] : items) sum.Set(id, Saturate(sum.Get(id) + int64_t(count) * times));
}

}  // namespace

int32_t WaveNumber(const DRLevel& level, int32_t waveID) {
  const auto found = std::find(level.EnemyWaves.begin(), level.EnemyWaves.end(), waveID);
  return found == level.EnemyWaves.end() ? 0 : int32_t(found - level.EnemyWaves.begin()) + 1;
}

int32_t GetLevelTimebyWaveID(const DRLevel& level, int32_t waveID) {
  const int32_t number = WaveNumber(level, waveID);
  if (number <= 1 || level.WavesTime.empty()) return 0;
  return level.WavesTime[std::min(size_t(number), level.WavesTime.size()) - 1];
}

std::string GetLevelShowTimebyWaveID(const DRLevel& level, int32_t waveID) {
  return TimeText(GetLevelTimebyWaveID(level, waveID));
}

int32_t LastWaveTimes(Row<DRLevel> level) {
  if (!level) return kDefaultLevelSeconds;
  return level->WavesTime.empty() ? 0 : level->WavesTime.back();
}

std::string GetLevelBoxConditionShow(const DRLevel& level, int32_t condition) {
  switch (PassType(level.PassType)) {
    case PassType::Clear:
      if (condition < 1) return GetLanguageText("Battle_Target_survive");
      return GetLanguageText("Battle_Target_survive", GetLevelShowTimebyWaveID(level, condition));
    case PassType::KillAmount:
      return GetLanguageText("Battle_Target_kill", condition);
    case PassType::KillBoss:
      return GetLanguageText("Battle_Target_boss", condition);
    case PassType::Survival:
      return GetLanguageText("Battle_Target_survive", TimeText(condition));
  }
  return "";
}

std::string GetLevelConditionShow(const DRLevel& level, int32_t condition) {
  switch (PassType(level.PassType)) {
    case PassType::Clear:
      return GetLanguageText("Mission_CurrentData", GetLevelShowTimebyWaveID(level, condition),
                             WaveNumber(level, condition));
    case PassType::KillAmount:
      return GetLanguageText("Mission_CurrentData2", condition);
    case PassType::KillBoss:
      return GetLanguageText("Mission_CurrentData3", condition);
    case PassType::Survival:
      return GetLanguageText("Mission_CurrentData4", TimeText(condition));
  }
  return "";
}

std::string GetLevelPassType(PassType type, int32_t param) {
  switch (type) {
    case PassType::Clear:
      return GetLanguageText("Record_Survive", TimeText(param));
    case PassType::KillAmount:
      return GetLanguageText("Record_KillNum") + std::to_string(param);
    case PassType::KillBoss:
      return GetLanguageText("Record_FinalBoss");
    case PassType::Survival:
      return GetLanguageText("Record_Survive", param);
  }
  return "";
}

std::string LevelRuleText(const DRLeveBuff& rule) {
  return GetLanguageText(rule.Desc, rule.Param1, rule.Param2);
}

std::string MeantForText(LevelType type, int32_t difficulty) {
  const auto row = GetLevelSpecialTime(type, difficulty);
  if (!row) return "";
  if (Global<Levels>().LevelInfo->level_now() < row->Progress)
    return GetLanguageText("Challenge_MeantFor", row->Progress - 1);
  if (Global<Wallet>()->level < row->NeedLv) return GetLanguageText("Challenge_MeantForPlayer", row->NeedLv);
  return "";
}

Row<DREnemy> GetEnemyData(const std::string& waveEntry) {
  if (waveEntry.empty()) return {};
  if (waveEntry.size() < 2) {
    LogError("wave entry without brackets: " + waveEntry);
    return {};
  }
  const std::string numbers = waveEntry.substr(1, waveEntry.size() - 2);
  return Table::Load<DREnemy>(engine::ParseOr0(numbers.substr(0, numbers.find(','))));
}

std::vector<const DREnemy*> GetLevelPreviewEnemys(const DRLevel& level) {
  std::vector<const DREnemy*> enemies;
  const auto add = [&](const StringList& entries) {
    for (const std::string& entry : entries)
      if (const auto enemy = GetEnemyData(entry)) Collections::ListAdd(enemies, enemy.Get());
  };
  for (const int32_t id : level.EnemyWaves) {
    const auto wave = Table::Load<DRWaves>(id);
    if (!wave) continue;
    add(wave->NormalEnemyGroup);
    if (TypeOf(level) == LevelType::Tower) continue;
    add(wave->EliteEnemyGroup);
    add(wave->BOSSGroup);
    add(wave->BOSSGroup2);
  }
  std::sort(enemies.begin(), enemies.end(), [](auto* a, auto* b) { return a->Id > b->Id; });
  return enemies;
}

bool IsNormalEnemy(Const::TableDefine::ActorType type) {
  using Const::TableDefine::ActorType;
  return type == ActorType::EnemyNormal || type == ActorType::EnemySummon;
}

IntMap ChestReward(const DRLevel& level, int32_t chest) {
  constexpr IntMap DRLevel::* kChests[] = {&DRLevel::ChallengeRewardBox1, &DRLevel::ChallengeRewardBox2,
                                           &DRLevel::ChallengeRewardBox3};
  return chest >= 0 && chest < std::ssize(kChests) ? level.*kChests[chest] : IntMap{};
}

IntMap GetDropReward(int32_t dropID, engine::Random& from) {
  const auto drop = Table::Load<DRDrop>(dropID);
  if (!drop) return {};
  const auto drawn = RandomWeight(drop->DropWeight3, from);
  if (!drawn || *drawn >= drop->DropWeight1.size() || *drawn >= drop->DropWeight2.size()) return {};
  return {{drop->DropWeight1[*drawn], drop->DropWeight2[*drawn]}};
}

IntMap GetGoldLevelRewardData(const DRLevel& level, int32_t normalEnemies, int32_t bosses,
                              engine::Random& from) {
  const int32_t kills[] = {normalEnemies, bosses};  // the order of the level's two drops
  IntMap rewards;
  for (size_t i = 0; i < std::min(std::size(kills), level.RoundReward.size()); ++i)
    if (kills[i] > 0) AddTimes(rewards, GetDropReward(level.RoundReward.At(i).second, from), kills[i]);
  return rewards;
}

IntMap GetGoldLevelRewardData(int32_t normalEnemies, int32_t bosses) {
  IntMap rewards =
      GetGoldLevelRewardData(*Global<GameSession>().battleData->CurLevelTable, normalEnemies, bosses);
  if (Global<Activities>().Doubles(int32_t(LevelType::Gold))) AddTimes(rewards, IntMap(rewards), 1);
  return rewards;
}

IntMap GetTowerRewardData(int32_t floor) {
  IntMap rewards;
  int32_t number = 0;
  for (const DRChallengeData& row : Table::LoadAll<DRChallengeData>()) {
    if (++number > floor) break;
    AddTimes(rewards, number < floor ? row.VictoryReward : row.JoinReward, 1);
  }
  return rewards;
}

}  // namespace Utils::Game
