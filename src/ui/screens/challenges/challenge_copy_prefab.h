#pragma once
// The card of a daily dungeon on the challenge page: its attempts, a fight and a sweep. The gold mine's card
// also carries a `ChallengeGold`, whose pick decides the level.
#include "data/levels/level_rules.h"
#include "framework/objects/component_base.h"
#include "ui/framework/screen.h"

class RewardRow;

class ChallengeCopyPrefab : public GameComponent {
 public:
  void Open();  // from then on it follows the daily record
  void UpdateView();
  void GoldLevelUpdateData(Row<DRLevelSpecialTime> row);
  void OnClickFight();
  Task<> OnClickSweep();
  void OnClickHelp();

  int32_t levelType = 0;  // LevelType
  Ref<Label> countLabel;
  Ref<Object> doubleAward;  // this and the rewards may be absent
  Ref<RewardRow> rewards;
  Ref<engine::Image> fight, sweep;  // grey without attempts
  DESCRIBE(levelType, countLabel, doubleAward, rewards, fight, sweep)
  ACTIONS(OnClickFight, OnClickSweep, OnClickHelp)

 private:
  LevelType Type() const { return LevelType(levelType); }
  bool MayFight() const;
  bool CheckEntry(bool hasTry) const;  // says what is in the way

  bool unLock = false;
  Row<DRLevel> curLevelTable;
  Row<DRLevelSpecialTime> curTimeTable;
};
