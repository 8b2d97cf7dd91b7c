/*
 * Lays out reward cells side by side and reuses those from earlier fills. Show chooses the goods,
 * adds missing cells and derives one side length for all of them. It then places, scales and fills
 * each cell, and switches off the spare ones.
 */
#include "ui/widgets/reward_row.h"

#include "data/heroes/hero_values.h"
#include "ui/framework/item_common_prefab.h"

REGISTER(RewardRow);

namespace {

// What stands on a small cell stays large enough to read.
void KeepReadable(Object* words, float cellScale) {
  constexpr float kLeast = 0.75f;
  // At a cell scale of 0.5 the words are enlarged by 0.75 / 0.5 = 1.5 and so appear at 0.75. From
  // a scale of 0.75 upwards they stay at 1.
  if (words) words->SetLocalScale(std::max(1.f, kLeast / cellScale));
}

}  // namespace

void RewardRow::Show(const IntMap& promised, bool received) {
  const IntMap goods = received ? promised : ArrivingGoods(promised);
  // Cells are kept, since lists refill their rows while they scroll.
  while (object().children().size() < goods.size()) cell.New(&object());
  const Vec2 room = object().Size();
  const auto count = float(goods.size());
  // In a 400x90 row with a gap of 8, three goods could be 128 wide but are held to the height of
  // 90, while six get (400 - 40) / 6 = 60. The inner max avoids a division by zero for an empty
  // reward.
  const float side = std::min(room.y, (room.x - gap * (count - 1)) / std::max(count, 1.f));
  const float left = centered ? -(side * count + gap * (count - 1)) / 2 : -room.x / 2;
  for (size_t i = 0; i < object().children().size(); ++i) {
    Object& child = *object().children()[i];
    child.SetActive(i < goods.size());
    if (i >= goods.size()) continue;
    const float scale = side / child.Size().y;
    child.SetLocalScale(scale);
    child.SetLocalPosition(object().LocalRect().mid + Vec2{left + side / 2 + float(i) * (side + gap), 0});
    auto& item = child.Get<ItemCommonPrefab>();
    item.RefreshData(goods.At(i).first, goods.At(i).second, 0, received);
    if (item.Count) KeepReadable(&item.Count->object(), scale);
    if (item.levelLabel) KeepReadable(item.levelLabel->object().parent(), scale);
  }
}
