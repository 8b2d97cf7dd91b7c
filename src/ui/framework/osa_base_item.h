#pragma once
// The cells of lists. A cell shows one record, its model, which is any struct. Which cell shows which model
// is said once, beside the cell; every list that is given such models then has such cells:
//
//   struct MailModel { std::string title; bool read = false; };
//   class MailItem : public OSAItem<MailModel> {
//    public:
//     Ref<Label> title;
//     void UpdateViews() override { title->text = data->title; }
//     DESCRIBE(title)
//   };
//   CELL(MailModel, MailItem);  // in its source
#include <memory>

#include "framework/objects/component_base.h"
#include "util/shared.h"

class OSABaseItem : public ComponentBase {
 public:
  virtual void UpdateViews() = 0;  // draws `data`; call it after changing the model
  DESCRIBE()

 private:
  friend class OSAListAdapter;
  virtual void Take(std::shared_ptr<void> model, const std::type_info& type) = 0;
};

template <class Model>
class OSAItem : public OSABaseItem {
 public:
  // Points to the list's own model, so a change outlives the cell. It stays valid when the list is refilled.
  // Null until the first model is set.
  Shared<Model> data;
  // For cells that are placed in a screen without a list.
  void SetModel(Model model) {
    data = std::make_shared<Model>(std::move(model));
    UpdateViews();
  }

 private:
  void Take(std::shared_ptr<void> model, const std::type_info& type) final {
    if (type != typeid(Model))
      throw std::logic_error(engine::ShortName(typeid(*this)) + " cannot show " + engine::ShortName(type));
    data = std::static_pointer_cast<Model>(std::move(model));
    UpdateViews();
  }
};

struct CellPair {
  const std::type_info &model, &item;
  const CellPair* next = nullptr;
  CellPair(const std::type_info& model, const std::type_info& item);
  static const CellPair& Of(const std::type_info& model);  // throws when there is none
};

// Also registers the cell's class. Other cells for the same model have REGISTER alone; a list names them in
// its `cell`.
#define CELL(Model, Item)                                                                 \
  static_assert(std::is_base_of_v<OSAItem<Model>, Item>, #Item " does not show " #Model); \
  REGISTER(Item);                                                                         \
  static const CellPair ENGINE_JOIN(cell_pair_, __COUNTER__)(typeid(Model), typeid(Item))
