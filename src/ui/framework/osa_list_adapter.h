#pragma once
// The lists and grids of screens: give them models, and they show a recycled cell for each visible one.
//
//   itemlist->SetItems(std::vector<MailModel>{…});
//
// Items may be set at any time, also before the list is shown. Scrolling is in engine/ui/list_view.h.
#include "engine/async/tween.h"
#include "engine/ui/list_view.h"
#include "ui/framework/osa_base_item.h"

class OSAListAdapter : public engine::ListView {
 public:
  bool AnimatedInsertOrRemove = false;  // AddOne and RemoveOne expand and collapse the cell

  // Replaces all. The cells are those of the list's template, else those that belong to the model.
  template <class Model>
  void SetItems(std::vector<Model> models, bool freezeEnd = false) {
    Show(Share(std::move(models)), typeid(Model), freezeEnd);
  }
  void ClearItemsAndUpdate();

  // An index beyond the end is ignored.
  template <class Model>
  void AddItemsAt(int index, std::vector<Model> models) {
    Add(index, Share(std::move(models)), typeid(Model));
  }
  template <class Model>
  void AddOne(int index, Model model) {
    if (Add(index, {std::make_shared<Model>(std::move(model))}, typeid(Model))) Expand(index);
  }
  void RemoveItemsFrom(int index, int count);
  void RemoveOne(int index);           // when animated, the model stays until its cell has collapsed
  void ForceFinishCurrentAnimation();  // every change of the list does this first

  // The list's own models: change one, then call UpdateViews(i).
  template <class Model>
  Model& Item(int index) {
    return *static_cast<Model*>(Find(index, typeid(Model)));
  }
  void UpdateViews(int index) { Refill(index); }

  // Calls at once if the list has its cells already.
  void WhenReady(Owner owner, std::function<void()> call);

  // Where a ladder of rewards opens: at the first that can be claimed, or else at its beginning.
  template <class Model>
  void ScrollToFirst(bool (*claimable)(const Model&)) {
    WhenReady(*this, [this, claimable] {
      int first = 0;
      while (first < Count() && !claimable(Item<Model>(first))) ++first;
      ScrollTo(first < Count() ? first : 0);
    });
  }

 private:
  // These change the count without the models.
  using ListView::Insert;
  using ListView::Remove;

  using Models = std::vector<std::shared_ptr<void>>;  // shared with the cells that show them
  template <class Model>
  static Models Share(std::vector<Model> models) {
    const auto all = std::make_shared<std::vector<Model>>(std::move(models));
    Models shared;
    for (Model& model : *all) shared.emplace_back(all, &model);
    return shared;
  }
  void Show(Models models, const std::type_info& type, bool freezeEnd);
  bool Add(int index, Models models, const std::type_info& type);
  void Expand(int index);
  void AnimateSize(int index, float from, float to);
  void* Find(int index, const std::type_info& type) const;

  Models models_;
  const std::type_info* type_ = nullptr;
  std::shared_ptr<const Object> chosen_;  // the cell registered for the model; null if the template names one
  engine::TweenHandle animation_;
  DESCRIBE_MORE(ListView, AnimatedInsertOrRemove)
};

// As many cells side by side as fit, unless its template says how many `columns`.
class OSAGridAdapter : public OSAListAdapter {
 public:
  OSAGridAdapter() { columns = 0; }
  DESCRIBE_MORE(OSAListAdapter)
};
