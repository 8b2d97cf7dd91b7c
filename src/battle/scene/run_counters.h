#pragma once
// What the player has used up in this run: card refreshes, ads, survived lethal hits. Each Add… saves the
// fight, so that restarting the game gives nothing back.
#include "battle/battle.h"

enum class ADType { Invalid = -1, Bomb, Magnet };

class RunCounters {
 public:
  int32_t RefreshWeaponAmount = 0;  // card refreshes
  int32_t GodCount = 0;             // lethal hits survived
  int32_t ADRefreshWeaponCount = 0;
  int32_t ADGetAllWeaponCount = 0;
  int32_t ADGetAllWeaponDisableCount = 0;
  int32_t UIMarqueeADUseCountInBattle = 0;
  int32_t UseAllSkillCount = 0;
  IntMap ADDatas;                     // ADType → uses
  bool OpeningChoiceRunning = false;  // set by the battle screen; its cards cannot be refreshed

  int32_t RefreshWeaponAmountLimit() const;  // a card that is bought during the fight counts at once
  int32_t RefreshSurplusCount() const {
    return std::max(0, RefreshWeaponAmountLimit() - RefreshWeaponAmount);
  }
  bool ResetSelectWeapon() const;  // may the player refresh the offered cards?
  int32_t MarqueeADlimit();

  void AddResetSelectWeaponCount() { Count(RefreshWeaponAmount); }
  void AddGodCount() { Count(GodCount); }
  void AddADRefreshCount() { Count(ADRefreshWeaponCount); }
  void AddMarqueeADCount() { Count(UIMarqueeADUseCountInBattle); }
  void AddADGetAllWeapon() { Count(ADGetAllWeaponCount); }
  void AddADCount(ADType type) { ADDatas.Add(int32_t(type), 1); }  // goes into the next periodic save
  int32_t GetADCount(ADType type) const { return ADDatas.Get(int32_t(type)); }

 private:
  static void Count(int32_t& counter);

  int32_t marquee_limit_ = -1;  // not read yet
};
