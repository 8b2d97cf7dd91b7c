#pragma once
// The lists and grids of screens: give them records, and they show a cell for each that is in sight.
//
//   itemlist->SetItems(std::vector<MailModel>{…});
//
// Items may be set at any time, also before the list is shown. Scrolling, endless wheels and the rest are in
// engine/ui/list_view.h.
#include "engine/ui/list_view.h"
#include "ui/framework/osa_base_item.h"

class OSAListAdapter : public engine::ListView {
 public:
  // Replaces all. The cells are those of the list's template, else those that belong to the model.
  template <class Model>
  void SetItems(std::vector<Model> models, bool freezeEnd = false) {
    auto all = std::make_shared<std::vector<Model>>(std::move(models));
    Show({all, &typeid(Model),
          [](void* items, int i) -> void* { return &(*static_cast<std::vector<Model>*>(items))[size_t(i)]; }},
         int(all->size()), freezeEnd);
  }
  void ClearItemsAndUpdate() { ListView::SetItems(0); }

  // The list's own models: change one, then call UpdateViews(i).
  template <class Model>
  Model& Item(int index) {
    return *static_cast<Model*>(Find(index, typeid(Model)));
  }
  void UpdateViews(int index) { Refill(index); }

  // At once when the list has its cells already.
  void WhenReady(Owner owner, std::function<void()> call);

 private:
  struct Models {
    std::shared_ptr<void> all;
    const std::type_info* type = nullptr;
    void* (*at)(void* all, int index) = nullptr;
  };
  void Show(Models models, int count, bool freezeEnd);
  void* Find(int index, const std::type_info& type) const;
  Models models_;
  // The cell registered for the model; null when the template names its own.
  std::shared_ptr<const Object> chosen_;
  const std::type_info* chosen_for_ = nullptr;
  DESCRIBE_MORE(ListView)
};

// As many cells side by side as fit, unless its template says how many `columns`.
class OSAGridAdapter : public OSAListAdapter {
 public:
  OSAGridAdapter() { columns = 0; }
  DESCRIBE_MORE(OSAListAdapter)
};
