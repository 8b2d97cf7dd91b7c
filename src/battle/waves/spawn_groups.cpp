/*
 * Parses the enemy columns of a wave row into groups; nothing here spawns or keeps state between
 * calls. Normal groups get a timer, with curTime preset so that the first batch need not wait a
 * whole interval. Elite and boss groups leave Interval at 0, for which Exhausted() is true from
 * the start, so they have no timed batches.
 */
#include "battle/waves/spawn_groups.h"

#include "framework/enumerations/battle.h"
#include "tables/enemy_tables.h"
#include "tables/wave_tables.h"
#include "util/random.h"
#include "util/table.h"

using Const::TableDefine::ActorType;

namespace {

constexpr float kFirstBatchAfter = 1;  // seconds into the wave

SpawnGroup BossGroup(const DRWaves& wave, const BossEntry& entry, int32_t index) {
  return {.enemy = {.waveId = wave.Id,
                    .type = ActorType::EnemyBoss,
                    .ID = entry.Enemy,
                    .RandomIndex = index,
                    .Drops = wave.BOSSDrops,
                    .turn_table = entry.Turntable},
          .Amount = entry.Amount};
}

}  // namespace

std::vector<SpawnGroup> NormalGroups(const DRWaves& wave, int32_t seconds, const GroupPace* pace) {
  const auto entries = ReadParts<SpawnEntry>(wave, &DRWaves::NormalEnemyGroup);
  // Sums the enemies that the table's own pace yields, even when `pace` replaces it: 60 seconds at
  // 2000 ms and 3 a batch make 90. A TotalExp of 200 is then 2.2 each, rounded up to 3.
  float planned = 0;
  for (const SpawnEntry& entry : entries)
    if (seconds > 0 && entry.Interval > 0) planned += seconds * 1000.0f / entry.Interval * entry.Amount;
  const float exp = planned > 0 ? std::ceil(wave.TotalExp / planned) : 0;

  std::vector<SpawnGroup> groups;
  for (const SpawnEntry& entry : entries) {
    const size_t index = groups.size();
    const float interval = (pace ? pace->interval_ms : entry.Interval) / 1000.0f;
    const float delay = index < wave.DelaySpawn.size() ? wave.DelaySpawn[index] : 0;
    // With an interval of 5, curTime starts at 4 and Wait() is 1; a delay of 10 makes that -6 and
    // 11. An interval under a second starts at 0 and is waited out in full.
    groups.push_back({.enemy = {.waveId = wave.Id,
                                .wave_count = int32_t(planned),
                                .type = ActorType::EnemyNormal,
                                .ID = entry.Enemy,
                                .Drops = wave.NormalEnemyDrops,
                                .queueModel = QueueMode(entry.Formation),
                                .exp = exp},
                      .Amount = pace ? pace->amount : entry.Amount,
                      .CountLimit = entry.Batches,
                      .Interval = interval,
                      .QueueParam1 = entry.Param1,
                      .QueueParam2 = entry.Param2,
                      .curTime = std::max(0.0f, interval - kFirstBatchAfter) - delay});
  }
  return groups;
}

std::vector<SpawnGroup> EliteGroups(const DRWaves& wave) {
  std::vector<SpawnGroup> groups;
  for (const EliteEntry& entry : ReadParts<EliteEntry>(wave, &DRWaves::EliteEnemyGroup)) {
    const auto row = Utils::Table::Load<DREnemy>(entry.Enemy);
    // An enemy without a row counts as a plain elite.
    const bool great = row && ActorType(row->EnemyCategory) == ActorType::EnemyEliteEx;
    groups.push_back({.enemy = {.waveId = wave.Id,
                                .type = great ? ActorType::EnemyEliteEx : ActorType::EnemyElite,
                                .ID = entry.Enemy,
                                .Drops = wave.EliteEnemyDrops,
                                .turn_table = entry.Turntable},
                      .Amount = entry.Amount});
  }
  return groups;
}

std::vector<SpawnGroup> BossGroups(const DRWaves& wave, int32_t pick) {
  std::vector<SpawnGroup> groups;
  const auto choices = ReadParts<BossEntry>(wave, &DRWaves::BOSSGroup);
  if (const auto count = int32_t(choices.size())) {
    // A `pick` within range is kept. RandomIndex records the choice, so passing it back yields the
    // same entry.
    if (pick < 0 || pick >= count) pick = Utils::RandomInt(0, count);
    groups.push_back(BossGroup(wave, choices[pick], pick));
  }
  for (BossEntry entry : ReadParts<BossEntry>(wave, &DRWaves::BOSSGroup2)) {
    // Changes a copy: bosses of this column open no turntable, and -1 marks them as not chosen
    // from BOSSGroup.
    entry.Turntable = 0;
    groups.push_back(BossGroup(wave, entry, -1));
  }
  return groups;
}
