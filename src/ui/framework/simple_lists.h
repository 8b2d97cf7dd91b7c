#pragma once
// Unused: no template of the game has it, and no code calls it.
// Two lists that need no model classes: AdvancedList recycles cells and fills them through a callback,
// UIListUpdate keeps one pooled cell per item below a layout.
#include "engine/ui/list_view.h"
#include "framework/action.h"
#include "framework/objects/component_base.h"
#include "framework/objects/game_object_pool.h"

class BaseListCell : public ComponentBase {
  DESCRIBE()
};

template <class T>
class ListCell : public BaseListCell {
 public:
  virtual void UpdateItem(T item, Action<T> onClick) {
    data = std::move(item);
    ClickAction = std::move(onClick);
  }
  T data{};
  Action<T> ClickAction;
};

// A recycling list with arrows that show in which direction there is more to see.
class AdvancedList : public engine::ListView {
 public:
  void Init(int dataCount, Action<BaseListCell*, int> fill);
  void UpdateList(int num);  // another count scrolls back to the start
  void UpdateList() { Refill(); }
  void UpdateCell(int position) { Refill(position - 1); }  // counted from 1
  void ClearEvent() { fill_cell_ = {}; }

  bool m_IsShowArrow = true;
  Ref<Object> m_PointingFirstArrow, m_PointingEndArrow;
  DESCRIBE_MORE(ListView, m_IsShowArrow, m_PointingFirstArrow, m_PointingEndArrow)

 private:
  void Update() override;
  Action<BaseListCell*, int> fill_cell_;
};

class UIListUpdate : public ComponentBase {
 public:
  template <class T>
  void UpdateList(const std::vector<T>& items, Action<T> onClick) {
    Clear();
    for (const T& item : items) Append(item, onClick);
  }
  // Adds the cells one at a time, `intervalTime` apart. The next update of the list stops it.
  template <class T>
  void AsyncUpdateList(std::vector<T> items, Action<T> onClick) {
    Clear();
    Spawn(AppendSlowly(items.size(), [this, items, onClick](size_t i) { Append(items[i], onClick); }));
  }

  Ref<Object> Root;    // parent of the cells
  Ref<Object> Perfab;  // the cell to copy
  float intervalTime = 0.08f;
  DESCRIBE(Root, Perfab, intervalTime)

 private:
  template <class T>
  void Append(const T& item, const Action<T>& onClick) {
    if (auto* cell = NewCell().Find<ListCell<T>>()) cell->UpdateItem(item, onClick);
  }
  Object& NewCell();
  void Clear();
  Task<> AppendSlowly(size_t count, std::function<void(size_t)> append);

  Own<GameObjectPoolComponent::Pool> pool_;
  std::vector<Ref<Object>> cache_;
  int fills_ = 0;  // counts the updates, so that a slow one notices its successor
};
