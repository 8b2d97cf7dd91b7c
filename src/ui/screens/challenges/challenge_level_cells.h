#pragma once
// Unused: no screen of the game shows it.
// Cells for a list of challenge levels: a level, which opens its details, and one of its chests.
#include "data/challenges/challenge_chests.h"
#include "framework/objects/component_base.h"
#include "ui/framework/screen.h"
#include "util/table.h"

class ItemCommonPrefab;

class ChallengeGainPrefab : public GameComponent {
 public:
  void SetData(const DRLevel& level, int32_t chest, const IntMap& items,
               const proto::user::ChallengeProgress& progress);
  void OnClickItem();
  Task<> RewardBox();

  Ref<Label> DecLabel;
  Ref<ItemCommonPrefab> item;  // shows the last of the chest's goods
  Ref<Object> LockObj, canRewardObj, hasRewardObj;
  DESCRIBE(DecLabel, item, LockObj, canRewardObj, hasRewardObj)

 private:
  void SetState(ChestState state);

  int32_t itemBox = 0, levelID = 0;
  int32_t index = 0;  // from 1
  ChestState curState = ChestState::Lock;
};

struct ChallengePrefabModel {
  int32_t index = 0;
  Row<DRLevel> Table{};
};

class ChallengePrefab : public OSAItem<ChallengePrefabModel> {
 public:
  void UpdateViews() override;
  void OnClickLevel();

  std::vector<Ref<ChallengeGainPrefab>> ItemList;
  Ref<Label> LevelName;
  Ref<Image> LevelIcon;
  DESCRIBE(ItemList, LevelName, LevelIcon)
  ACTIONS(OnClickLevel)
};
