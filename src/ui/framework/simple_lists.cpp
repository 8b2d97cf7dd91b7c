/*
 * AdvancedList passes each cell to a stored callback and sets its arrows from the scroll position
 * on every update. UIListUpdate takes its cells from a pool made at first use; Clear gives them
 * back and also ends a slow fill that is still running.
 */
#include "ui/framework/simple_lists.h"

#include "util/scene_objects.h"

REGISTER(BaseListCell);
REGISTER(AdvancedList);
REGISTER(UIListUpdate);

namespace {
constexpr float kLeastOverflow = 10;  // a list that is longer than its view by less shows no arrows
constexpr float kArrowMargin = 0.1f;  // share of the scroll range at each end in which its arrow hides
}  // namespace

void AdvancedList::Init(int dataCount, Action<BaseListCell*, int> fill) {
  // The fill below takes a BaseListCell from each cell, so a template without one is refused
  // before anything is stored.
  if (!cell || !cell.root->Find<BaseListCell>()) return LogError("m_CellGameObject 需要BaseListCell类型组件");
  fill_cell_ = std::move(fill);
  OnFill(*this, [this](Object& cell, int index) { fill_cell_(&cell.Get<BaseListCell>(), index); });
  UpdateList(dataCount);
}

void AdvancedList::UpdateList(int num) {
  // Compared before SetItems, which changes the count.
  const bool resized = num != Count();
  SetItems(num);
  if (resized) ScrollTo(0);
}

void AdvancedList::Update() {
  ListView::Update();
  if (!m_IsShowArrow) return;
  const bool scrolls = ScrollRange() >= kLeastOverflow;
  // A vertical list has its start at Place() 1. At a distance of 0.05 from the start, the first
  // arrow is hidden and the end arrow shows.
  const float from_start = horizontal ? Place() : 1 - Place();
  Utils::SetObjActive(m_PointingFirstArrow, scrolls && from_start > kArrowMargin);
  Utils::SetObjActive(m_PointingEndArrow, scrolls && from_start < 1 - kArrowMargin);
}

Object& UIListUpdate::NewCell() {
  if (!pool_) pool_ = ClientEntry::GameObjectPool()->CreatePool(*Perfab, &object());
  return *cache_.emplace_back(pool_->Get(*Root));
}

void UIListUpdate::Clear() {
  // A running AppendSlowly sees the new number after its delay and stops before it can add old
  // items to the new list.
  ++fills_;
  // The cache is emptied first; cells destroyed in the meantime are skipped.
  for (auto& cell : std::exchange(cache_, {}))
    if (cell) pool_->Push(*cell);
}

Task<> UIListUpdate::AppendSlowly(size_t count, std::function<void(size_t)> append) {
  const int fill = fills_;
  for (size_t i = 0; i < count && fill == fills_; ++i) {
    append(i);
    co_await Delay(intervalTime);
  }
}
