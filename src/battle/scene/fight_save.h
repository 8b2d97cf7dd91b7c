#pragma once
// Writes the running fight into the local save, and rebuilds a fight from it after the game was closed.
// Nothing is written while a fight is being rebuilt, or after it has ended.
#include "battle/battle.h"
#include "data/player/save_data.h"

class FightSave : public BattleFeature {
 public:
  // Each of these writes the file.
  void SaveFightInitData();  // the level buffs of a new fight
  void SaveNewWave();        // clock, wave, kills, gold, level and wall
  void SaveBattle();         // counters, heroes, cards and enemies
  void SaveBattleInfo();     // both
  void Update();             // SaveBattleInfo every three seconds

  void LoadSaveFightData();  // restores the counters at once, the field over the next frames
  bool Restoring() const { return restoring_; }
  const SaveFightData& Saved() const { return saved_; }  // what a continued fight started from
  void LoadSaveHeroData();                               // called when the first hero has arrived

  // Raised while the battle record is written, for those who keep a part of it: war machines, summons, modes.
  Event<SaveFightData*> OnSaveBattle;

  void Start() override;

 private:
  bool CanSave() const;
  void RecordWave();
  void RecordBattle();
  Task<> LoadHeroWeaponData();

  SaveFightData saved_;
  bool restoring_ = false;
  double next_save_time_ = 0;
};
