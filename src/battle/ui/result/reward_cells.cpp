/*
 * Rebuilds the row of reward cells on each call and hides it when there is nothing to show.
 */
#include "battle/ui/result/reward_cells.h"

#include "ui/framework/item_common_prefab.h"

REGISTER(RewardCells);

void RewardCells::ShowRewards(const IntMap& rewards) {
  object().SetActive(!rewards.empty());
  root->DestroyChildren();
  // Shrinks by the square root to keep the total area: with 4 at full size, 16 rewards get scale
  // 0.5.
  const float scale =
      rewards.size() > mostAtFullSize ? std::sqrt(float(mostAtFullSize) / float(rewards.size())) : 1;
  for (const auto& [id, count] : rewards) {
    Object& cell = prefab.New(root.Get());
    ItemCommonPrefab& item = *cell.FindBelow<ItemCommonPrefab>();
    cell.SetSize(cell.Size() * scale);
    item.object().SetLocalScale(item.object().LocalScale() * scale);
    item.RefreshData(id, count);
  }
}
