/*
 * Switches toggles on and off and keeps the members of a group exclusive. Taps and code both end
 * in Switch, which joins the group, turns the others off, updates the look and then reports.
 */
#include "engine/ui/toggle.h"

#include <algorithm>

#include "engine/ui/tapped.h"

namespace engine {
REGISTER(ToggleGroup);
REGISTER(Toggle);

Toggle* ToggleGroup::Chosen() const {
  for (auto& t : members_)
    if (t && t->IsOn()) return t.Get();
  return nullptr;
}

void ToggleGroup::SetAllTogglesOff(bool sendCallback) {
  // Lifted for the loop, as otherwise a group that keeps one would turn its last toggle on again.
  const bool allowed = std::exchange(allOff, true);
  for (auto& toggle : std::vector(members_))
    if (toggle) toggle->Switch(false, sendCallback);
  allOff = allowed;
}

void ToggleGroup::EnsureValidState() {
  std::erase_if(members_, [](auto& toggle) { return !toggle; });
  if (NeedsOne() && !members_.empty()) members_.front()->Set(true);
}

void Toggle::OnCreate() { Join(); }
void Toggle::OnEnable() { Show(); }
void Toggle::Show() {
  if (mark) mark->SetActive(isOn);
}
bool Toggle::OnClick(const Pointer&) {
  if (!enabled) return false;
  ToggleGroup* g = Join();
  // In a group without allOff, a tap on the toggle that is on is taken but changes and reports
  // nothing.
  if (!isOn || !g || g->allOff) {
    App::State<Event<Tapped>>().Raise({object()});
    Set(!isOn);
  }
  return true;
}

// Members stay while they are hidden: one may be switched on before it is ever shown.
ToggleGroup* Toggle::Join() {
  if (!group) group = object().FindAbove<ToggleGroup>();
  if (!group) return nullptr;
  auto& all = group->members_;
  std::erase_if(all, [](auto& t) { return !t; });
  if (std::find(all.begin(), all.end(), Ref(this)) == all.end()) all.push_back(this);
  return group.Get();
}

void Toggle::Switch(bool on, bool tell) {
  if (on == isOn) return;
  // Set before the others go off: they then find this one chosen, and NeedsOne does not turn them
  // back on.
  isOn = on;
  Ref<Toggle> self(this);
  ToggleGroup* g = Join();
  if (g && g->NeedsOne()) isOn = on = true;
  if (g && on)
    for (auto& other : std::vector(g->members_))  // handlers may change it
      if (other && other.Get() != this && other->isOn) other->Switch(false, tell);
  if (!self || isOn != on) return;  // a handler decided otherwise
  Show();
  if (tell) onChange.Raise(object(), on ? "true" : "false");
  // The onChange handler may have destroyed or switched this toggle, so both are checked again.
  if (tell && on && self && isOn) onChosen.Raise(object());
}

}  // namespace engine
