#pragma once
// Unused: no screen of the game shows it.
// A reward box that opens at a guild score, for members who have been in the guild long enough.
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "util/table.h"

struct DRGuildLevelPoints;

class GuildScoreBox : public GameComponent {
 public:
  void UpdateBox(int32_t score, bool rewarded, Row<DRGuildLevelPoints> row);
  void OnClickBoxView();  // shows what is inside
  Task<> OnClickBox();    // claims it

  Ref<Label> scoreLabel;
  Ref<Object> canRewardObj, RewardedObj;
  Ref<ItemCommonPrefab> ItemPrefab;
  DESCRIBE(scoreLabel, canRewardObj, RewardedObj, ItemPrefab)
  ACTIONS(OnClickBoxView, OnClickBox)

 private:
  void ShowState(bool reached, bool rewarded);

  Row<DRGuildLevelPoints> table;
  bool canReward = false;
};
