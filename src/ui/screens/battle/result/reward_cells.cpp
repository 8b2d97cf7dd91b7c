#include "ui/screens/battle/result/reward_cells.h"

#include "ui/framework/item_common_prefab.h"

REGISTER(RewardCells);

void RewardCells::ShowRewards(const IntMap& rewards) {
  object().SetActive(!rewards.empty());
  root->DestroyChildren();
  const auto models = PieceModels(rewards);
  const float scale =
      models.size() > mostAtFullSize ? std::sqrt(float(mostAtFullSize) / float(models.size())) : 1;
  for (const ItemCommonModel& model : models) {
    Object& cell = prefab.New(root.Get());
    ItemCommonPrefab& item = *cell.FindBelow<ItemCommonPrefab>();
    cell.SetSize(cell.Size() * scale);
    item.object().SetLocalScale(item.object().LocalScale() * scale);
    item.SetModel(model);
  }
}
