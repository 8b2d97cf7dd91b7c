// The pop-up that shows what the player has received, one thing after the other. Code opens it with
// Global<Rewards>().ShowUIAward(…). Rewards that come while it is open join the others. A new hero then has
// his entrance.
#include <algorithm>

#include "data/idle/patrol_income.h"
#include "data/player/rewards.h"
#include "engine/assets/template.h"
#include "engine/async/tween.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll.h"
#include "framework/constants.h"
#include "framework/enumerations/items.h"
#include "framework/enumerations/sounds.h"
#include "framework/open_ui.h"
#include "framework/sound/logic_sound.h"
#include "shop.pb.h"
#include "tables/item_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/ui_display.h"
#include "ui/screens/common/award_animation.h"
#include "ui/screens/heroes/show_recruit.h"
#include "util/item_kind.h"
#include "util/loading.h"
#include "util/table.h"

using Const::TableDefine::ItemType;
using Const::TableDefine::TableType;

struct DataUIAward {
  std::vector<ItemCommonModel> infolist;  // one for each cell
  std::vector<Action<>> closeEvents;      // of all who have asked
};

class ControllerUIAward : public IUIDisplayDataController<DataUIAward, Utils::UIParameter::UIAward> {
  Task<> OnInitDisplayData(Utils::UIParameter::UIAward award) override {
    for (const ItemCommonModel& cell : PieceModels(award.itemlist)) Add(cell);
    if (award.callBackEvent) DisplayData->closeEvents.push_back(std::move(award.callBackEvent));
    co_return;
  }
  void Add(ItemCommonModel cell);
};

class UIAward : public UIDisplay<DataUIAward> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnDestoryDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }

  engine::Prefab prefab;  // a cell
  Ref<Object> root;       // where they stand
  Ref<engine::ScrollArea> scroll;
  float mostHeight = 440;  // of the rows; more of them scroll
  DESCRIBE(prefab, root, scroll, mostHeight)

 private:
  Task<> ShowAll();
  void PlaceCells();
  void Follow(const Object& cell);
  void Reveal(Object& cell);
  std::vector<Ref<Object>> cells_;
  size_t shown_ = 0;  // of them
  bool showing_ = false;
};
SCREEN(UIAward, [] { return Utils::UIParameter::UIAward{{{204001, 500}, {203001, 10}, {301104, 2}}, {}}; });

constexpr float kFirstScale = 2, kCellSeconds = 0.1f;  // how each cell appears

void ControllerUIAward::Add(ItemCommonModel cell) {
  const auto item = Utils::Table::Load<DRItem>(cell.modelid);
  if (item && item->Type == int32_t(ItemType::IdleGold)) {
    cell.modelid = Const::GoldID;
    cell.count = PatrolIncome(int32_t(std::max<int64_t>(cell.count, 1)));
  }
  DisplayData->infolist.push_back(cell);
}

void UIAward::OnRefreshView(const std::any&) {
  if (DisplayData->infolist.empty()) return CloseSelf();
  if (!std::exchange(showing_, true)) Spawn(ShowAll());
}
// All take their places at once, so that the window does not grow while they appear one after another.
Task<> UIAward::ShowAll() {
  while (shown_ < DisplayData->infolist.size()) {
    PlaceCells();
    for (; shown_ < cells_.size(); ++shown_) {
      Follow(*cells_[shown_]);
      Reveal(*cells_[shown_]);
      co_await Delay(kCellSeconds);
    }
  }
  showing_ = false;
}

// Scrolls no further than the cell's row needs, so that the window fills first.
void UIAward::Follow(const Object& cell) {
  if (!scroll) return;
  const Rect all = root->WorldRect(), view = scroll->object().WorldRect();
  const float hidden = all.size.y - view.size.y, above = all.Max().y - cell.WorldRect().Min().y;
  if (hidden > 0) scroll->SetPlace({0, 1 - (above - view.size.y) / hidden});
}

void UIAward::Reveal(Object& cell) {
  cell.alpha = 1;
  const Vec2 scale = cell.LocalScale();
  if (!Utils::UI::IsOpen("UIBattle")) cell.SetLocalScale(scale * kFirstScale);
  engine::TweenScale(cell, scale, kCellSeconds);
  Utils::Sound::PlaySound(AudioIDType::RewardGetItem);
}

void UIAward::PlaceCells() {
  for (size_t i = cells_.size(); i < DisplayData->infolist.size(); ++i) {
    auto& cell = prefab.New(root.Get()).Get<ItemCommonPrefab>();
    cell.SetModel(DisplayData->infolist[i]);
    cell.object().alpha = 0;
    cells_.emplace_back(cell.object());
  }
  if (!scroll) return;
  engine::LayOutNow(*root);
  Object& frame = scroll->object();
  frame.SetSize({frame.Size().x, std::min(root->Size().y, mostHeight)});
  frame.clips = root->Size().y > mostHeight;  // else what appears may be larger than its row
}

void UIAward::OnDestoryDisplay() {
  IntList items;
  ShuShuEvent::Draws heroes;
  for (auto& cell : DisplayData->infolist) {
    if (Utils::Game::GetItemType(cell.modelid) == TableType::Item) items.push_back(cell.modelid);
    if (Utils::Game::GetItemType(cell.modelid) == TableType::Role)
      heroes.emplace_back().set_id(std::to_string(cell.modelid));
  }
  // Once it is gone: they may open the next one.
  App::Later(App::Current().Lifetime(), [items, heroes, events = std::move(DisplayData->closeEvents)] {
    // Also without items: the end of the fly-in updates the top bar.
    if (!Utils::IsLoading()) Utils::UI::OpenUIAwardAnimation(items);
    for (auto& event : events) Guard("award closed", event);  // may introduce the hero
    const bool introduced = Utils::UI::IsOpen("UICheckRole") || Utils::UI::IsOpen("UIBattle");
    if (!heroes.empty() && !Utils::IsLoading() && !introduced)
      Utils::UI::OpenUI("UIShowRecruit", Utils::UIParameter::UIShowRecruit{.rewards = heroes});
    Global<Rewards>().Closed();
  });
}
