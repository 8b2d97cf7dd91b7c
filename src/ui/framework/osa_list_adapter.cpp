#include "ui/framework/osa_list_adapter.h"

REGISTER(OSAListAdapter);
REGISTER(OSAGridAdapter);

namespace {
constexpr float kCollapsedSize = 0.1f;
constexpr float kAnimationSeconds = 0.5f;
const CellPair* first_pair = nullptr;  // filled before main, constant from then on
}  // namespace

CellPair::CellPair(const std::type_info& m, const std::type_info& i) : model(m), item(i), next(first_pair) {
  first_pair = this;
}
const CellPair& CellPair::Of(const std::type_info& model) {
  for (auto* pair = first_pair; pair; pair = pair->next)
    if (pair->model == model) return *pair;
  throw Missing("CELL(" + engine::ShortName(model) + ", …)");
}

void OSAListAdapter::Show(Models models, const std::type_info& type, bool freezeEnd) {
  animation_.Kill();
  const bool ours = !cell || cell.root == chosen_;
  if (ours && (!type_ || *type_ != type || !cell)) {
    UseCellsOf(CellPair::Of(type).item);
    chosen_ = cell.root;
  }
  models_ = std::move(models);
  type_ = &type;
  OnFill(*this, [this](Object& cell, int i) { cell.Get<OSABaseItem>().Take(models_[size_t(i)], *type_); });
  ListView::SetItems(int(models_.size()), freezeEnd);
}

void OSAListAdapter::ClearItemsAndUpdate() {
  animation_.Kill();
  models_.clear();
  ListView::SetItems(0);
}

bool OSAListAdapter::Add(int index, Models models, const std::type_info& type) {
  ForceFinishCurrentAnimation();
  if (index < 0 || index > Count()) return false;
  if (models_.empty()) {
    Show(std::move(models), type, false);
    return true;
  }
  if (*type_ != type)
    throw std::logic_error("list '" + object().name + "' holds no " + engine::ShortName(type));
  models_.insert(models_.begin() + index, models.begin(), models.end());
  Insert(index, int(models.size()));
  return true;
}

void OSAListAdapter::RemoveItemsFrom(int index, int count) {
  ForceFinishCurrentAnimation();
  if (index < 0 || count < 1 || count > Count() - index) return;
  models_.erase(models_.begin() + index, models_.begin() + index + count);
  Remove(index, count);
}

void OSAListAdapter::RemoveOne(int index) {
  ForceFinishCurrentAnimation();
  if (index < 0 || index >= Count()) return;
  if (!AnimatedInsertOrRemove) return RemoveItemsFrom(index, 1);
  AnimateSize(index, ItemSize(index), kCollapsedSize);
  animation_.Done([this, index] {
    animation_ = {};
    RemoveItemsFrom(index, 1);
  });
}

void OSAListAdapter::Expand(int index) {
  if (AnimatedInsertOrRemove) AnimateSize(index, kCollapsedSize, ItemSize(index));
}

void OSAListAdapter::AnimateSize(int index, float from, float to) {
  SetItemSize(index, from);
  animation_ = engine::Tween(*this, from, to, kAnimationSeconds,
                             [this, index](float size) { SetItemSize(index, size); }, {.real_time = true});
}

void OSAListAdapter::ForceFinishCurrentAnimation() { std::exchange(animation_, {}).Complete(); }

void* OSAListAdapter::Find(int index, const std::type_info& type) const {
  if (index < 0 || index >= Count() || *type_ != type)
    throw Missing(engine::ShortName(type) + " " + std::to_string(index) + " of list '" + object().name + "'");
  return models_[size_t(index)].get();
}

void OSAListAdapter::WhenReady(Owner owner, std::function<void()> call) {
  if (IsReady())
    call();
  else
    Ready.Add(std::move(owner), std::move(call));
}
