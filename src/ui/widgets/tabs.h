#pragma once
// A bar of tabs that are known by numbers. It makes its own tabs and shares its width among them:
//
//   tabs  *-60x80  top @0,-76                                                     as Ref<Tabs> tabs
//   tabs->SetTabs({{1, "Text_DailyTask", {RedDotType::Task}}, {2, "Text_WeeklyTask"}},
//                 {this, &UITask::ShowTab});
//
// The callback runs at once for the tab that is shown first, and then whenever another one is chosen. For
// fixed tabs that only switch pages, <Tab with mark=@Page needs no code at all.
#include "engine/assets/template.h"
#include "engine/ui/graphic.h"
#include "framework/action.h"
#include "framework/enumerations/functions.h"
#include "ui/reddot/red_dot_item.h"

struct TabInfo {
  int32_t id = 0;
  std::string title;                                                       // text key
  std::vector<RedDotType> dots{};                                          // their rules get the tab's id
  Const::TableDefine::Function gate = Const::TableDefine::Function::None;  // while locked, a tap says why
  bool locked = false;  // whatever its gate says; a tap does nothing
};

// One tab's widgets; a screen may name another template for it in Tabs::tab.
class TabItem : public Component {
 public:
  Ref<engine::Label> title;
  Ref<RedDotItem> dot;
  Ref<Object> lock;
  DESCRIBE(title, dot, lock)
};

class Tabs : public ComponentBase {
 public:
  // Starts at the tab `first`, or at the first open one when there is no such tab.
  void SetTabs(std::vector<TabInfo> all, Action<int32_t> onSelect, int32_t first = kNone);
  void Select(int32_t id);  // as if tapped; the current tab does nothing
  int32_t Current() const { return current_; }
  TabItem* Item(int32_t id) const;  // null for an unknown id

  static constexpr int32_t kNone = INT32_MIN;
  engine::Prefab tab;
  float gap = 8, mostWidth = 240;
  DESCRIBE(tab, gap, mostWidth)

 private:
  struct Entry {
    TabInfo info;
    Ref<TabItem> item;
  };
  const Entry* Find(int32_t id) const;
  void Add(const TabInfo& info, float width);

  std::vector<Entry> tabs_;
  Action<int32_t> on_select_;
  int32_t current_ = kNone;
};
