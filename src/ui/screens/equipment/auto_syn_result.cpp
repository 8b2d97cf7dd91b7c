#include "ui/screens/equipment/auto_syn_result.h"

#include "data/player/game_session.h"
#include "engine/async/tween.h"
#include "ui/framework/item_common_prefab.h"

REGISTER(AutoSynResult);

namespace {

constexpr float kCellTime = 0.1f;

}  // namespace

void AutoSynResult::SetData(const IntList& results) {
  Entries entries;
  for (int32_t id : results) entries.emplace_back(id, 1);
  for (const auto& [id, count] : std::exchange(Global<GameSession>().gameData->EquipReturnItem, {}))
    entries.emplace_back(id, count);
  Spawn(ShowOneByOne(entries));
}

void AutoSynResult::SetData(const IntMap& goods) { Spawn(ShowOneByOne({goods.begin(), goods.end()})); }

Task<> AutoSynResult::ShowOneByOne(Entries entries) {
  object().SetActive(true);
  root->DestroyChildren();
  for (const auto& [id, count] : entries) {
    Object& cell = prefab.New(root.Get());
    cell.Get<ItemCommonPrefab>().RefreshData(id, count);
    const Vec2 scale = cell.LocalScale();
    cell.SetLocalScale(0);
    engine::TweenScale(cell, scale, kCellTime);
    co_await Delay(kCellTime);
  }
}
