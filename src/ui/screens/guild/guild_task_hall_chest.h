#pragma once
// A milestone chest whose face is its first reward, for the guild's task points and the lucky draw's count.
// A tap claims it once it is reached, and before that shows what is inside.
#include "ui/framework/item_common_prefab.h"
#include "ui/widgets/milestone_bar.h"

struct DRLuckyDrawReward;

class GuildTaskHallChest : public MilestoneBox {
 public:
  // `claim` gets the row's id.
  void RefreshData(const Milestone& milestone, Action<int32_t> claim);
  void RefreshData(const DRLuckyDrawReward& row, int32_t draws, bool received, Action<int32_t> claim);

  Ref<ItemCommonPrefab> Item;
  DESCRIBE_MORE(MilestoneBox, Item)
};
