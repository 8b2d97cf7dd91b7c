#pragma once
// What this device has saved of the player: Global<LocalSave>()->Levelid = 3. It is read at each login and
// replaced in one step, so that a killed process leaves the old or the new one. The device's first player has
// gameData.json, each other one a file with his id.
//
// The running fight is changed through ChangeFight alone. While a fight is being resumed it works from a
// copy, and the record stays as it is: an interrupted resume can be resumed again.
#include "data/core/global.h"
#include "data/player/save_data.h"
#include "engine/services/saved_file.h"

class LocalSave : public Feature {
 public:
  SaveData* operator->() { return &data_; }
  const SaveData& operator*() const { return data_; }

  void Load(const std::string& user = "");
  bool Loaded() const { return loaded_; }
  void Save();
  void Erase();  // all but the purchases that are still to be delivered
  // Tells when the player on the server began. What an earlier one has left, who was reset, is erased.
  void BelongTo(int64_t created);

  // Sets a field and writes the file, if that changes anything: Set(&SaveData::PaybackPopTime, now).
  template <class T>
  void Set(T SaveData::* field, std::type_identity_t<T> value) {
    if (std::exchange(data_.*field, value) != value) Save();
  }

  void AddActivityParticipates(int32_t kind);  // of an activity in which the player took part
  bool GetActivityParticipateState(int32_t kind) const;

  SaveFightData BeginResume();  // the fight to go on with
  void EndResume() { resuming_ = false; }
  template <class F>
  void ChangeFight(F change) {
    if (!resuming_) change(data_.fightData);
  }
  void SetDeadState(bool dead);                     // writes
  void ClearFightData();                            // writes; the fight is over, resumed or not
  void SaveEnterLevel(int32_t level, int32_t art);  // art below 0: as before
  void SaveEnterTrialStage(int32_t hero);
  void SaveGachaTrail(int32_t id);
  void Save4_2PageVisible(bool shown);

 private:
  engine::SavedFile file_{""};
  SaveData data_;
  bool loaded_ = false, resuming_ = false;
};
