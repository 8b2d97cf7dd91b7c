#pragma once
// Writes the running fight into the local save, and rebuilds a fight from it after the game was closed.
// Nothing is written while a fight is being rebuilt, or after it has ended.
//
// What a feature, actor or weapon has to keep is named where it is declared (core/lasting.h), and not here.
#include "battle/battle.h"
#include "data/player/save_data.h"

class FightSave : public BattleFeature {
 public:
  void SaveFightInitData();  // a new fight begins
  // Writes the file. It always holds the whole fight as of one moment: a wave without its boss, or cards
  // without the levels that earned them, could not be continued.
  void SaveBattle();
  void Update();  // saves every three seconds

  void BeginRestore();       // takes a copy of the record and blocks all writes
  void LoadSaveFightData();  // restores the counters at once, the field over the next frames
  bool Restoring() const { return restoring_; }
  const SaveFightData& Saved() const { return saved_; }  // what a continued fight started from
  void LoadSaveHeroData();                               // called when the first hero has arrived

  // For those who keep a part of the record itself: summons, mines, modes. The second is raised when heroes,
  // cards and enemies are back, because cards strengthen only what is called after them.
  Event<SaveFightData*> OnSaveBattle;
  Event<const SaveFightData*> OnRestore;

  void Start() override;

 private:
  Task<> LoadHeroWeaponData();
  Task<> Arrivals();  // all that has been asked for is there

  SaveFightData saved_;
  bool restoring_ = false;
  double next_save_time_ = 0;
};
