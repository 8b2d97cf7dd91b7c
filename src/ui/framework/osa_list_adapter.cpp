#include "ui/framework/osa_list_adapter.h"

REGISTER(OSAListAdapter);
REGISTER(OSAGridAdapter);

namespace {
const CellPair* first_pair = nullptr;  // filled before main, constant from then on
}

CellPair::CellPair(const std::type_info& m, const std::type_info& i) : model(m), item(i), next(first_pair) {
  first_pair = this;
}
const CellPair& CellPair::Of(const std::type_info& model) {
  for (auto* pair = first_pair; pair; pair = pair->next)
    if (pair->model == model) return *pair;
  throw Missing("CELL(" + engine::ShortName(model) + ", …)");
}

void OSAListAdapter::Show(Models models, int count, bool freezeEnd) {
  const bool ours = !cell || cell.root == chosen_;
  if (ours && (!chosen_for_ || *chosen_for_ != *models.type)) {
    UseCellsOf(CellPair::Of(*models.type).item);
    chosen_ = cell.root;
    chosen_for_ = models.type;
  }
  models_ = std::move(models);
  OnFill(*this, [this](Object& cell, int i) {
    // The cell holds all models as long as it shows one of them.
    cell.Get<OSABaseItem>().Take({models_.all, models_.at(models_.all.get(), i)}, *models_.type);
  });
  ListView::SetItems(count, freezeEnd);
}

void* OSAListAdapter::Find(int index, const std::type_info& type) const {
  if (index < 0 || index >= Count() || *models_.type != type)
    throw Missing(engine::ShortName(type) + " " + std::to_string(index) + " of list '" + object().name + "'");
  return models_.at(models_.all.get(), index);
}

void OSAListAdapter::WhenReady(Owner owner, std::function<void()> call) {
  if (IsReady())
    call();
  else
    Ready.Add(std::move(owner), std::move(call));
}
