/*
 * Rebuilds the reward cells and shrinks them until they fit the given room. ShowRewards allows two
 * full rows, while ShowMore keeps the present height, so added rewards make the cells smaller
 * instead of the panel taller.
 */
#include "ui/screens/battle/result/reward_cells.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/layout.h"
#include "ui/framework/item_common_prefab.h"

REGISTER(RewardCells);

namespace {

// The largest scale at which so many cells have room.
float ScaleFor(size_t cells, Vec2 cell, Vec2 gap, Vec2 room) {
  constexpr int kMostRows = 4;
  // n columns need n * (cell + gap) - gap, so one gap is added up front. Ten cells of 100 with
  // gaps of 10 in 320 x 210 fit best in three rows, at about 0.63.
  room += gap;
  float best = 0;
  for (int rows = 1; rows <= kMostRows; ++rows) {
    const float columns = std::ceil(float(cells) / float(rows));
    best = std::max(best,
                    std::min((room.x / columns - gap.x) / cell.x, (room.y / float(rows) - gap.y) / cell.y));
  }
  return std::min(best, 1.0f);
}

}  // namespace

void RewardCells::ShowRewards(const IntMap& rewards) {
  object().SetActive(!rewards.empty());
  root->Get<engine::GridLayout>().fit = true;
  Fill(rewards, 2 * prefab.root->Size().y + root->Get<engine::GridLayout>().spacing.y);
}

void RewardCells::ShowMore(const IntMap& rewards) {
  // A panel hidden for lack of rewards has no height worth keeping.
  if (!object().Active()) return ShowRewards(rewards);
  root->Get<engine::GridLayout>().fit = false;
  Fill(rewards, root->Size().y);
}

void RewardCells::Fill(const IntMap& rewards, float height) {
  root->DestroyChildren();
  const auto models = PieceModels(rewards);
  for (const ItemCommonModel& model : models) {
    Object& cell = prefab.New(root.Get());
    ItemCommonPrefab& item = *cell.FindBelow<ItemCommonPrefab>();
    // Counts the models, not the entries of the map, since the models become cells.
    const float scale = ScaleFor(models.size(), cell.Size(), root->Get<engine::GridLayout>().spacing,
                                 {root->Size().x, height});
    cell.SetSize(cell.Size() * scale);
    item.object().SetLocalScale(item.object().LocalScale() * scale);
    item.SetModel(model);
  }
}
