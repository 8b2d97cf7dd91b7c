#pragma once
// A recycling list, grid or endless wheel: only the visible cells exist, and a cell that scrolls out is
// reused. The list knows the number of items and calls back to fill a cell.
//
//   list->OnFill<MailCell>(this, [this](MailCell& cell, int i) { cell.Show(mails[i]); });
//   list->SetItems(int(mails.size()));
#include <functional>

#include "engine/assets/template.h"
#include "engine/core/event.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll.h"

namespace engine {

class ListView : public Component, public PointerTarget, public ScrollFeel {
 public:
  Prefab cell;              // may be exchanged before SetItems
  bool horizontal = false;  // the scroll axis
  int columns = 1;          // cells side by side (one above the other when horizontal); 0: as many as fit
  Vec2 spacing;
  Sides padding;
  bool endless = false;  // after the last comes the first
  bool snaps = false;    // comes to rest with a cell in the middle: pages, wheels
  float shrink = 0;      // how much smaller cells are at the ends of the view than in its middle
  Ref<ScrollBar> bar;

  Event<> Ready;  // once, in the first step in which the list is active; items may be set before
  Event<> Moved;

  using Filler = std::function<void(Object& cell, int index)>;
  void OnFill(Owner owner, Filler fill);
  template <class C, class F>
  void OnFill(Owner owner, F fill) {
    if (!cell) UseCellsOf(typeid(C));
    OnFill(std::move(owner), [fill](Object& cell, int i) { fill(cell.Get<C>(), i); });
  }
  void UseCellsOf(const std::type_info& component);  // by class: its template, drawn or generated

  // Replaces all items. Keeps the scroll offset, or with `keep_end` the distance to the end.
  void SetItems(int count, bool keep_end = false);
  void Insert(int index, int count = 1, bool keep_end = false);  // visible cells do not move
  void Remove(int index, int count = 1, bool keep_end = false);
  void Refill();  // fills the visible cells again
  void Refill(int index);
  int Count() const { return count_; }
  bool IsReady() const { return ready_; }

  // The length of one item (of its whole row in a grid); its upper edge stays where it is.
  void SetItemSize(int index, float size);
  float ItemSize(int index) const;

  // Brings the item's `pivot` (0 its start, 1 its end) to this fraction of the view, at once or smoothly. In
  // an endless list the shorter way round.
  void ScrollTo(int index, float fraction = 0, float seconds = 0, float pivot = 0);
  double Offset() const { return glide_.at; }         // how far it has scrolled
  double ScrollRange() const { return glide_.most; }  // how far it can scroll
  double Length() const { return length_; }           // of all items, with the padding
  float Place() const;                                // normalised, as in a ScrollArea: 1 is top or right
  void SetPlace(float place);
  bool Dragging() const { return glide_.Held(); }
  float Speed() const { return glide_.speed; }
  void Stop() { glide_.Stop(); }

  struct Cell {
    int index;
    Object* object;
    int64_t place;  // the index, counted on from round to round in an endless list
    bool stale;     // has to be filled
  };
  const std::vector<Cell>& Cells() const { return cells_; }  // the visible ones, in order
  Object* CellOf(int index) const;                           // null when it is out of view

  int Wants() const override { return kDrag; }
  void OnHold(const Pointer&) override { Stop(); }
  bool Follows(Vec2 direction) const override {
    return (std::abs(direction.x) > std::abs(direction.y)) == horizontal;
  }
  void OnDragStart(const Pointer&) override;
  void OnDrag(const Pointer& p) override;
  void OnDragEnd(const Pointer&) override;
  void OnWheel(Vec2 notches) override;
  void OnCreate() override;
  void OnStart() override;
  void OnDisable() override;
  void Update() override;
  DESCRIBE(cell, horizontal, columns, spacing, padding, endless, snaps, shrink, bar, inertia, deceleration,
           elastic)

 private:
  float Along(Vec2 v) const { return horizontal ? v.x : v.y; }
  float Aside(Vec2 v) const { return horizontal ? v.y : v.x; }
  float Gap() const { return Along(spacing); }
  float PadBefore() const { return horizontal ? padding.left : padding.top; }
  float PadAfter() const { return horizontal ? padding.right : padding.bottom; }
  float View() const { return Along(object().Size()); }
  int64_t Lines() const { return int64_t(starts_.size()) - 1; }
  double Start(int64_t line) const;
  int64_t LineAt(double offset) const;
  double Middle(double wanted) const;  // the nearest offset at which a cell stands in the middle
  void Measure();
  template <class F>
  void Change(bool keep_end, int64_t added_before, F change);
  void Changed();
  void Resize();
  void FreeAll();
  void Refresh();
  void Gather();
  void Fill(Cell& c);
  void Put(const Cell& c);
  Object& Take();

  Owner filler_;
  Filler fill_;
  int count_ = 0, across_ = 1;
  std::vector<float> sizes_;       // of the lines: items, or rows of a grid
  std::vector<double> starts_{0};  // of the lines, and the end of the last
  std::vector<Cell> cells_, before_;
  std::vector<Object*> idle_;
  std::shared_ptr<const Object> made_from_;
  Glide glide_;
  double length_ = 0;
  double grabbed_at_ = 0, told_ = 0;
  Vec2 size_;
  bool ready_ = false, dirty_ = false, refreshing_ = false;
};

}  // namespace engine
