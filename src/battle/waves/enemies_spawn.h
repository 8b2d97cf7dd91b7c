#pragma once
// The wave spawner. It keeps the fight clock, walks through the level's waves, and creates their enemies,
// which become its children. Reached as TheBattle().enemiesSpawn.
//
// Each wave fills groups; a group that fires puts orders into a queue; a few orders a frame become enemies.
#include <deque>

#include "battle/waves/birth_places.h"
#include "framework/objects/component_base.h"
#include "util/table.h"

class Enemy;
struct DREnemy;
struct DRWaves;
struct SaveFightData;

class EnemiesSpawn : public GameComponent {
 public:
  // Settings.
  bool Stop = false;                 // no enemies are created; drops and events go on
  bool normalEnemySpawnLog = false;  // logs every normal enemy
  int32_t maxEnemyNumScreen = 300;
  float ShakeRange = 1;  // of a boss's arrival
  float minSize = 1;     // of the cells in which birth places are kept apart

  // The clock and the waves.
  int32_t fightTime = 0;     // seconds of the whole battle
  int32_t waveClock = 0;     // seconds of this level or tower floor; waves start by it
  int32_t CurWave = 0;       // index into Level.EnemyWaves
  int32_t NextWaveTime = 0;  // on the wave clock; INT32_MAX when no wave follows
  Row<DRWaves> WavesTable, NextWavesTable;
  int32_t WaveStartTime(int32_t wave) const;
  bool NextWaveIsAnnounced() const { return alerted_; }  // as a large one, or one with a boss
  bool AllCreateOver() const;                            // no wave follows, and nobody is still to come

  // The enemies. One counts from the moment it is ordered; whoever else creates an enemy raises EnemyCount.
  int32_t EnemyCount = 0;
  int32_t TotleNormalEnemyCount = 0;
  bool BossFighting = false;
  bool InBassWave = false;
  int32_t BossIndex = -1;  // the entry of Waves.BOSSGroup that is fighting

  void InitData();  // prepares the current level
  void SpawnUpdate(float seconds);
  void SpawnEnemy(const SpawnInfo& info);
  void SpawnEnemy(int32_t id);  // outside any group, as the category that its row names
  void EnemyDead();             // one fewer: it has died or left for good
  void ExistBossFighting();     // the last boss has fallen

  // Some waves bring a hero who offers his help. False when there is no place for him.
  bool OfferSupport() const;

  void Save(SaveFightData& data) const;  // the groups, and the enemies that are not on the field yet
  void LoadSaveData(const SaveFightData& data);
  void Restore(const SpawnInfo& info);  // a saved enemy: onto the field, or back into its queue
  bool Restoring() const;               // some of them have not arrived on the field

  void GM_AddWave(int32_t id);
  void GM_AddEnemy(int32_t id, int32_t count);

  DESCRIBE(Stop, normalEnemySpawnLog, maxEnemyNumScreen, ShakeRange, minSize)

 private:
  // The clock and the waves: enemies_spawn.cpp.
  void CountSecond();
  void CheckWave();
  void FindNextWave();
  void BuildGroups(bool only_normal);
  void NewWaves(bool save);
  void AlertNextWave();
  void RaiseFence(const DRWaves& before);  // names the one around the boss of the wave after it

  // Groups, queues and creation: enemy_creation.cpp.
  void CreateEnemies(float seconds);
  void AdvanceNormalGroups(float seconds);
  void HurryLastGroups();
  void FireOnce(std::vector<SpawnGroup>& groups);
  void Fire(SpawnGroup& group, int32_t count);
  static SpawnInfo OrderOf(const SpawnGroup& group);
  void TakeNormalQueue(float seconds);
  void TakeBossQueue();
  void AnnounceBoss(const SpawnInfo& info, const DREnemy& row);
  void Order(const SpawnInfo& info, Row<DREnemy> row);
  void Arrive(uint32_t ticket, Enemy* enemy);
  bool SetUp(Enemy& enemy, const SpawnInfo& info);
  Vec2 BirthPosition(const SpawnInfo& info);

  struct Ordered {
    uint32_t ticket;
    SpawnInfo info;
  };

  bool prepared_ = false;
  float timer_ = 0;  // seconds not counted yet
  bool calcWave_ = false;
  bool alerted_ = false;
  bool allWaveClear_ = false;
  bool boss_seen_ = false;   // in this wave
  bool boss_music_ = false;  // plays from a boss's arrival to the first wave after his fall
  int32_t saveBossIndex_ = -1;
  int32_t crowd_ = 0;  // how many enemies there were when the game was closed, while its wave starts over

  std::vector<SpawnGroup> normalGroup_, eliteGroup_, bossGroup_;
  std::deque<SpawnInfo> normal_queue_, boss_queue_;
  std::vector<Ordered> ordered_;  // asked of the pool
  uint32_t last_ticket_ = 0;
  float tower_interval_ = 0;
  BirthPlaces places_;
  IntMap created_by_wave_;  // for the log
};
