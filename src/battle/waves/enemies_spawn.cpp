// The spawner's clock and its walk through the waves. Creating the enemies is in enemy_creation.cpp.
#include "battle/waves/enemies_spawn.h"

#include "battle/battle.h"
#include "battle/modes/tower_run.h"
#include "battle/scene/battle_tips.h"
#include "battle/scene/boss_fence.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/party.h"
#include "battle/scene/scene_camera.h"
#include "battle/waves/field_events.h"
#include "data/player/game_session.h"
#include "tables/hero_tables.h"
#include "tables/level_tables.h"
#include "tables/skill_tables.h"
#include "tables/tower_tables.h"
#include "tables/wave_tables.h"
#include "tables/weapon_tables.h"

REGISTER(EnemiesSpawn);

using Const::TableDefine::EventAlerts;
using Utils::Table::Load;

namespace {

constexpr int32_t kNever = INT32_MAX;
constexpr int32_t kAlertSeconds = 2;   // before the wave
constexpr int32_t kTowerSlowdown = 2;  // tower waves last this many times as long

template <class... Numbers>
std::string WithNumbers(std::string_view format, Numbers... numbers) {
  return engine::Format(format, {std::to_string(numbers)...});
}

// Empty for an index outside EnemyWaves. The number of waves comes from WavesTime instead, so a
// wave within WaveCount can still have no row.
Row<DRWaves> WaveAt(int32_t index) {
  const IntList& waves = TheBattle().Level->EnemyWaves;
  return index >= 0 && size_t(index) < waves.size() ? Load<DRWaves>(waves[index]) : Row<DRWaves>();
}
int32_t WaveCount() { return int32_t(TheBattle().Level->WavesTime.size()); }

std::optional<GroupPace> TowerPace(int32_t wave) {
  const auto floor = InBattle<TowerRun>().curTowerTable;
  // The cast turns a negative wave into a huge number, so this one comparison rejects both ends of
  // the range.
  if (!floor || size_t(wave) >= floor->EnemyInterval.size() || floor->EnemyNum.empty()) return {};
  return GroupPace{floor->EnemyInterval[wave] * 1000.0f * kTowerSlowdown, int32_t(floor->EnemyNum[0])};
}

void SaveGroups(const std::vector<SpawnGroup>& groups, IntList& counts, FloatList& times) {
  counts.clear();
  times.clear();
  // Both lists keep the order of the groups, because LoadSaveData matches them to the rebuilt
  // groups by position.
  for (const SpawnGroup& group : groups) {
    counts.push_back(group.CurCount);
    times.push_back(group.curTime);
  }
}

}  // namespace

// Clearing calcWave_ makes the next SpawnUpdate build wave 0. A saved battle must be loaded after
// this call, which would otherwise reset its wave and clock. fightTime is left alone, since it
// runs on across tower floors.
void EnemiesSpawn::InitData() {
  prepared_ = true;
  allWaveClear_ = false;
  calcWave_ = false;
  CurWave = 0;
  timer_ = 0;
  waveClock = 0;
  places_.Clear();
}

int32_t EnemiesSpawn::WaveStartTime(int32_t wave) const {
  const Battle& battle = TheBattle();
  // No wave before the first or after the last has a start, and the clock never reaches kNever. In
  // the tower a wave listed at 30 starts at 60.
  if (wave < 0 || wave >= WaveCount()) return kNever;
  return battle.Level->WavesTime[wave] * (battle.IsTowerMode() ? kTowerSlowdown : 1);
}

bool EnemiesSpawn::AllCreateOver() const {
  // Elite and boss groups vanish when they fire, but normal groups stay in the list and have to be
  // asked. Orders that the pool has not delivered yet are not looked at here; EnemyCount includes
  // them.
  return allWaveClear_ && eliteGroup_.empty() && bossGroup_.empty() && normal_queue_.empty() &&
         boss_queue_.empty() && std::ranges::all_of(normalGroup_, &SpawnGroup::Exhausted);
}

void EnemiesSpawn::SpawnUpdate(float seconds) {
  if (!prepared_) return;
  seconds *= float(TheBattle().fightTimeSpeed());
  timer_ += seconds;
  // Comes before the clock and the creation, because both work with the wave that it sets up.
  CheckWave();
  // At most one second is counted per call; the rest stays in timer_ for the next one.
  if (timer_ >= 1) CountSecond();
  if (!WavesTable) return;
  if (!Stop) CreateEnemies(seconds);
  InBattle<FieldEvents>().Update(seconds);
}

void EnemiesSpawn::CountSecond() {
  timer_ -= 1;
  ++waveClock;
  ++fightTime;
  AlertNextWave();
  // With waves at 0 and 30, the second one starts when the clock shows 30. In the last wave
  // NextWaveTime is kNever, so the clock runs on without a change.
  if (NextWaveTime < 1 || waveClock < NextWaveTime) return;
  tower_interval_ = 0;
  calcWave_ = false;
  ++CurWave;
  CheckWave();
  places_.Clear();
  // Raised after CheckWave, so listeners already find the tables and groups of the new wave.
  TheBattle().OnNextWaveTime.Raise();
}

void EnemiesSpawn::CheckWave() {
  // A wave is built once; CountSecond clears the flag when the next one is due.
  if (calcWave_) return;
  if (CurWave >= WaveCount()) {
    normalGroup_.clear();
    eliteGroup_.clear();
    bossGroup_.clear();
    allWaveClear_ = true;
    return;
  }
  // Has to run before BuildGroups, which reads allWaveClear_ to recognise the last wave.
  FindNextWave();
  const auto wave = WaveAt(CurWave);
  if (!wave) {  // the wave before goes on in its place
    LogError(WithNumbers("波次怪物不匹配 {0} - {1}", CurWave, TheBattle().Level->EnemyWaves.size()));
    // Keeps the error from being logged again in each frame. The clock still leads on to the next
    // wave, since FindNextWave has already run.
    calcWave_ = true;
    return;
  }
  WavesTable = wave;
  Global<GameSession>().battleData->EnemyWave = wave->Id;
  BuildGroups(false);
  NewWaves(true);
}

void EnemiesSpawn::FindNextWave() {
  const bool last = CurWave + 1 >= WaveCount();
  NextWaveTime = WaveStartTime(CurWave + 1);
  NextWavesTable = last ? Row<DRWaves>() : WaveAt(CurWave + 1);
  // Set when the last wave begins, not when it is beaten: it means that no further wave follows.
  if (last) allWaveClear_ = true;
}

void EnemiesSpawn::BuildGroups(bool only_normal) {
  const DRWaves& wave = *WavesTable;
  const IntList& starts = TheBattle().Level->WavesTime;
  // Taken from the table without the tower's slowdown. With starts at 0, 30 and 75, wave 1 is 45
  // long, and the last wave has length 0.
  const int32_t length = CurWave + 1 < WaveCount() ? starts[CurWave + 1] - starts[CurWave] : 0;
  const auto pace = TowerPace(CurWave);
  normalGroup_ = NormalGroups(wave, length, pace ? &*pace : nullptr);
  // The last wave ends: what would come without end does not come at all.
  const bool tower = TheBattle().IsTowerMode();
  // In the tower this removes all normal groups of the last wave, elsewhere just the endless ones.
  if (allWaveClear_) std::erase_if(normalGroup_, [&](const auto& group) { return tower || group.Endless(); });
  if (normalEnemySpawnLog && !normalGroup_.empty()) {
    const SpawnInfo& enemy = normalGroup_.front().enemy;
    LogInfo(WithNumbers("wave {0}: {1} s, {2} enemies, {3} experience each", wave.Id, length,
                        enemy.wave_count, int32_t(enemy.exp)));
  }
  eliteGroup_.clear();
  bossGroup_.clear();
  // After loading, elites and bosses come back as saved enemies, so building their groups again
  // would bring them twice.
  if (only_normal) return;
  eliteGroup_ = EliteGroups(wave);
  // The saved boss choice is used up by the first wave with a BOSSGroup that gets here; later
  // waves pass -1.
  bossGroup_ = BossGroups(wave, wave.BOSSGroup.empty() ? -1 : std::exchange(saveBossIndex_, -1));
}

void EnemiesSpawn::NewWaves(bool save) {
  LogInfo(WithNumbers("第{0}波怪物", CurWave));
  InBattle<FieldEvents>().ReadWave(*WavesTable);
  calcWave_ = true;
  alerted_ = false;
  boss_seen_ = false;
  // The flag is not touched while a boss still fights, so his music carries over into the new wave
  // and stops at a later one.
  if (!BossFighting && std::exchange(boss_music_, false)) TheBattle().PlayBgm(TheBattle().Level->LevelBgm);
  // Normal enemies still waiting from the wave before are dropped. The boss queue is kept.
  normal_queue_.clear();
  if (save && OfferSupport()) InBattle<FightSave>().SaveBattle();
}

bool EnemiesSpawn::OfferSupport() const {
  // A wave without a helper counts as a success too, because NewWaves saves the battle only on
  // true.
  if (!WavesTable || WavesTable->SkillAid <= 0) return true;
  const auto skill = Load<DRSkill>(WavesTable->SkillAid);
  if (!skill || !InBattle<Party>().CanJoin(skill->roleid)) return false;
  const auto role = Load<DRRole>(skill->roleid);
  if (!role || role->SkillStar.empty()) return false;
  const auto weapon = Load<DRWeapon>(role->SkillStar.First().first);
  InBattle<BattleTips>().AddSupportWeaponTips(weapon, true, skill->Id, WavesTable->SkillAidGear);
  return true;
}

void EnemiesSpawn::AlertNextWave() {
  if (alerted_ || !WavesTable || !NextWavesTable || NextWaveTime < 1) return;
  const auto kind = EventAlerts(NextWavesTable->EventAlerts);
  // For a wave at 30 the alert comes at 28. A wave of kind None leaves alerted_ false, so
  // NextWaveIsAnnounced does not report it.
  if (kind == EventAlerts::None || waveClock < NextWaveTime - kAlertSeconds) return;
  alerted_ = true;
  Battle& battle = TheBattle();
  battle.OnAlertsEvent.Raise(kind);
  if (kind == EventAlerts::Boss) RaiseFence(*WavesTable);
}

void EnemiesSpawn::RaiseFence(const DRWaves& before) {
  // Restore can ask for the fence once per saved boss, so one that already stands is kept.
  if (before.BattleWalls.empty() || InBattle<BossFence>().Stands()) return;
  InBassWave = true;
  if (TheBattle().gameMode == GameMode::Parkour) Battle::LogicCamera()->SetScreenNormalModel();
  Spawn(InBattle<BossFence>().BattleWalls(before.BattleWalls));
}

// boss_music_ stays set, which lets the music play on until NewWaves changes it.
void EnemiesSpawn::ExistBossFighting() {
  BossFighting = false;
  InBassWave = false;
  BossIndex = -1;
  if (TheBattle().gameMode == GameMode::Parkour) Battle::LogicCamera()->SetScreenParkourModel();
}

void EnemiesSpawn::Save(SaveFightData& data) const {
  SaveGroups(normalGroup_, data.wave_normal_curr_count, data.wave_normal_curr_time);
  SaveGroups(eliteGroup_, data.wave_elite_curr_count, data.wave_elite_curr_time);
  SaveGroups(bossGroup_, data.wave_boss_curr_count, data.wave_boss_curr_time);
  data.Crowd = std::ranges::any_of(normalGroup_, [](auto& group) { return group.Repeats > 0; }) ? crowd_ : 0;
  // Their groups have fired, so those that are still to come are saved too.
  for (const Ordered& ordered : ordered_) data.enemies.push_back(ToSave(ordered.info));
  for (const auto* queue : {&normal_queue_, &boss_queue_})
    for (const SpawnInfo& info : *queue) data.enemies.push_back(ToSave(info));
  for (const auto* groups : {&eliteGroup_, &bossGroup_})
    for (const SpawnGroup& group : *groups)
      data.enemies.insert(data.enemies.end(), std::max(group.Amount, 0), ToSave(OrderOf(group)));
}

void EnemiesSpawn::LoadSaveData(const SaveFightData& data) {
  const Battle& battle = TheBattle();
  // The level may have become shorter: a saved wave 7 in a level of 5 waves becomes index 4. The
  // inner max keeps the bounds of clamp in order when there are no waves.
  CurWave = std::clamp(data.battleWave, 0, std::max(WaveCount() - 1, 0));
  const bool level_was_longer = CurWave < data.battleWave;
  saveBossIndex_ = data.BossIndex;
  const auto wave = WaveAt(CurWave);
  if (!wave || CurWave >= WaveCount()) {
    LogWarning(WithNumbers("存储数据出错 {0}  / {1}", CurWave, battle.Level->EnemyWaves.size()));
    waveClock = data.fightTime;
    return;
  }
  FindNextWave();
  waveClock = WaveStartTime(CurWave);  // the wave starts over
  // Outside the tower both clocks are the same, so the battle time goes back to the start of the
  // wave as well.
  fightTime = battle.IsTowerMode() ? data.fightTime : waveClock;
  WavesTable = wave;
  Global<GameSession>().battleData->EnemyWave = wave->Id;
  // When the saved wave no longer exists, the last one is new to the player and gets its elites
  // and bosses too.
  BuildGroups(!level_was_longer);
  for (size_t i = 0; i < normalGroup_.size(); ++i) {
    SpawnGroup& group = normalGroup_[i];
    if (i < data.wave_normal_curr_count.size()) group.CurCount = data.wave_normal_curr_count[i];
    if (i < data.wave_normal_curr_time.size()) group.curTime = data.wave_normal_curr_time[i];
    // The wave starts over, so an endless group that had fired 4 times first repeats those 4
    // batches; Fire gives them no rewards.
    if (group.Endless()) group.Repeats = group.CurCount;
  }
  // The saved number can be the larger one if the game is closed again during the repeats, when
  // some enemies have already fallen.
  crowd_ = std::max(data.Crowd, int32_t(data.enemies.size()));
  // The guild's boss comes in the first wave, which may have been saved before he was ordered.
  const auto is_boss = [](const SaveSpawnInfo& enemy) {
    return FromSave(enemy).type == Const::TableDefine::ActorType::EnemyBoss;
  };
  if (battle.IsGuildMode() && CurWave == 0 && std::ranges::none_of(data.enemies, is_boss))
    bossGroup_ = BossGroups(*wave, -1);
  // Empties the normal queue, so Restore may be called only after this. It also marks the wave as
  // built, which keeps CheckWave from replacing the loaded groups.
  NewWaves(false);
}

void EnemiesSpawn::Restore(const SpawnInfo& info) {
  if (info.ID < 1) return;
  const IntList& waves = TheBattle().Level->EnemyWaves;
  const auto wave = std::ranges::find(waves, info.waveId);
  if (info.type == Const::TableDefine::ActorType::EnemyBoss && wave != waves.end())
    if (const auto before = WaveAt(int32_t(wave - waves.begin()) - 1)) RaiseFence(*before);
  // An enemy that had been on the field returns there directly; one that was still waiting goes
  // back into a queue.
  if (info.respawn) return SpawnEnemy(info);
  (info.type == Const::TableDefine::ActorType::EnemyNormal ? normal_queue_ : boss_queue_).push_back(info);
}

bool EnemiesSpawn::Restoring() const {
  return std::ranges::any_of(ordered_, [](const Ordered& ordered) { return ordered.info.respawn; });
}

// CurWave and the clock stay as they are, so the level's next wave still comes at its usual time.
void EnemiesSpawn::GM_AddWave(int32_t id) {
  const auto wave = Load<DRWaves>(id);
  if (!wave) return;
  WavesTable = wave;
  BuildGroups(false);
  NewWaves(true);
}
