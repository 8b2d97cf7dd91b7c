#pragma once
// What holds for one login and is not stored: marks that screens set for one another, and the level that is
// being fought.
#include <set>

#include "data/core/global.h"
#include "util/table.h"

struct DRGachaTrail;
struct DRLevel;
struct DRLevelSpecialTime;
struct DRTrialLevel;

struct GameData {
  int32_t LastPlayerLevel = 0;  // when pop-ups for a new level were last looked for
  bool OpenAllLevel = false;    // every level counts as open
  bool IsAutoSyn = false;       // an automatic merge runs
  bool OpenNewBie = false;
  int32_t OpenLimitGiftTimes = 0;
  IntList NewLimitGiftsId;
  IntMap EquipReturnItem;    // what the last merge gave back
  bool IsFirstPass = false;  // the last normal level was passed for the first time
  bool IsEquipUp = false;
  IntList tempPayback;
};

struct BattleData {
  Row<DRLevel> CurLevelTable{};
  Row<DRTrialLevel> TrialTable{};
  Row<DRGachaTrail> ActivityTrailTable{};  // unused, like SaveFightData::gachaTrailID: nothing reads them
  Row<DRLevelSpecialTime> GoldModeSpecialTable{};
  IntList Term;         // of the challenge
  IntMap LevelRewards;  // of the last settlement
  int32_t EnemyWave = 0, NewLevelID = 0, Difficulty = 0;
  bool IsContinueFight = false;  // the battle being loaded resumes the one in the local save

  // Returns the art of the level: that of the index, or any when there is none such.
  std::string SetLevelTable(Row<DRLevel> level, int32_t art, IntList term);
  void SetTrialTable(Row<DRTrialLevel> table, int32_t hero);
  void SetGachaTrailTable(Row<DRGachaTrail> table);
  void SetGoldModeSpecialTable(Row<DRLevelSpecialTime> table);
};

// Unused: nothing reads it, and nobody listens to its changes.
struct TimeData {
  int32_t NowDay = 0;  // of the month
};

class AccountUserData {
 public:
  uint32_t RoleId() const { return ids_[2]; }
  void clear() { ids_[0] = ids_[1] = ids_[2] = 0; }

  // ---- Unused: nothing in the game calls these
  uint32_t ServerId() const { return ids_[0]; }
  uint32_t AccountId() const { return ids_[1]; }
  void SetServerId(uint32_t id) { Set(0, id); }
  void SetAccountId(uint32_t id) { Set(1, id); }
  void SetRoleId(uint32_t id) { Set(2, id); }

 private:
  void Set(int which, uint32_t id);
  uint32_t ids_[3] = {};
};

// Unused: nothing in the game checks it.
struct LoginCheckData {
  enum class LoginCheck { UserDefault, COUNT };
  void SetCheckFlag(LoginCheck check) { checkMap.insert(check); }
  void ClearCheck() { checkMap.clear(); }
  bool IsItemChecked(LoginCheck check) const { return checkMap.count(check); }
  bool IsAllChecked() const { return IsItemChecked(LoginCheck::UserDefault); }

 private:
  std::set<LoginCheck> checkMap;
};

class GameSession : public Feature {
 public:
  PerLogin<GameData> gameData;
  PerLogin<BattleData> battleData;
  PerLogin<TimeData> timeData;
  bool FirstEnter = true;  // until the main screen first opens in this run
  AccountUserData AccountUserData;
  LoginCheckData LoginCheckData;
};
