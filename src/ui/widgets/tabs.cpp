/*
 * Builds a bar of toggles from a list of tabs and keeps one of them current. SetTabs discards the
 * old bar, adds and places the new tabs, then selects the first one to show. Taps and calls from
 * code both end in Select, which checks the gate, moves the current mark and runs the callback.
 */
#include "ui/widgets/tabs.h"

#include "data/player/functions.h"
#include "engine/ui/toggle.h"
#include "ui/framework/text_extend.h"
#include "util/contains.h"
#include "util/scene_objects.h"

REGISTER(TabItem);
REGISTER(Tabs);

namespace {

bool IsOpen(const TabInfo& tab, bool tellWhyNot = false) {
  if (tab.locked) return false;
  return tab.gate == Functions::Function::None || Global<Functions>().FuncUnLock(tab.gate, 0, tellWhyNot);
}

}  // namespace

void Tabs::SetTabs(std::vector<TabInfo> all, Action<int32_t> onSelect, int32_t first) {
  object().DestroyChildren();
  tabs_.clear();
  on_select_ = std::move(onSelect);
  // Forgotten before the first Select, which would otherwise skip the callback if the new bar
  // reuses the old current id.
  current_ = kNone;
  const auto count = float(all.size());
  for (const TabInfo& info : all)
    Add(info, std::min(mostWidth, (object().Size().x - gap * (count - 1)) / count));
  for (size_t i = 0; i < tabs_.size(); ++i) {
    Object& placed = tabs_[i].item->object();
    // Centres the row on the bar: three tabs 100 wide with a gap of 8 stand at -108, 0 and 108.
    placed.SetLocalPosition({(float(i) - (count - 1) / 2) * (placed.Size().x + gap), 0});
  }

  if (const Entry* wanted = Find(first); wanted && IsOpen(wanted->info)) return Select(first);
  // If no tab is open, none becomes current and the callback does not run.
  for (const TabInfo& info : all)
    if (IsOpen(info)) return Select(info.id);
}

void Tabs::Add(const TabInfo& info, float width) {
  auto& item = tab.New(&object()).Get<TabItem>();
  item.object().name = std::to_string(info.id);
  item.object().SetSize({width, object().Size().y});
  item.Get<engine::Toggle>().onChosen.Added.Add(Owner(this),
                                                [this, id = info.id](const std::string&) { Select(id); });
  TextExtend::SetText(item.title, info.title);
  Utils::SetObjActive(item.lock, !IsOpen(info));
  if (item.dot) {
    item.dot->curType = info.dots;
    item.dot->SetParam(info.id);
    item.dot->RedUpdate();
  }
  tabs_.push_back({info, item});
}

void Tabs::Select(int32_t id) {
  const Entry* chosen = Find(id);
  const bool changes = chosen && id != current_ && IsOpen(chosen->info, true);
  if (changes) current_ = id;
  // Runs even when the choice was refused, so the light returns to the current tab. It is set
  // silently so that onChosen does not call Select again.
  if (TabItem* lit = Item(current_)) lit->Get<engine::Toggle>().SetSilently(true);
  if (changes) on_select_(id);
}

const Tabs::Entry* Tabs::Find(int32_t id) const {
  return FindIn(tabs_, id, [](const Entry& entry) { return entry.info.id; });
}

TabItem* Tabs::Item(int32_t id) const {
  const Entry* entry = Find(id);
  return entry ? entry->item.Get() : nullptr;
}
