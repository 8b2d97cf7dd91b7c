#include "ui/screens/battle/result/reward_cells.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/layout.h"
#include "ui/framework/item_common_prefab.h"

REGISTER(RewardCells);

namespace {

// The largest scale at which so many cells stand on the height of two rows.
float ScaleFor(size_t cells, Vec2 cell, const Object& root) {
  constexpr int kMostRows = 4;
  const Vec2 gap = root.Get<engine::GridLayout>().spacing;
  const Vec2 room = Vec2{root.Size().x, 2 * cell.y + gap.y} + gap;
  float best = 0;
  for (int rows = 2; rows <= kMostRows; ++rows) {
    const float columns = std::ceil(float(cells) / float(rows));
    best = std::max(best,
                    std::min((room.x / columns - gap.x) / cell.x, (room.y / float(rows) - gap.y) / cell.y));
  }
  return std::min(best, 1.0f);
}

}  // namespace

void RewardCells::ShowRewards(const IntMap& rewards) {
  object().SetActive(!rewards.empty());
  root->DestroyChildren();
  const auto models = PieceModels(rewards);
  for (const ItemCommonModel& model : models) {
    Object& cell = prefab.New(root.Get());
    ItemCommonPrefab& item = *cell.FindBelow<ItemCommonPrefab>();
    const float scale = ScaleFor(models.size(), cell.Size(), *root);
    cell.SetSize(cell.Size() * scale);
    item.object().SetLocalScale(item.object().LocalScale() * scale);
    item.SetModel(model);
  }
}
