#pragma once
// Toggles, and radio groups in which at most one is on: tabs, filters, settings.
#include <vector>

#include "engine/core/handlers.h"
#include "engine/ui/pointer.h"

namespace engine {

class Toggle;

class ToggleGroup : public Component {
 public:
  bool allOff = false;  // a tap on the one that is on may switch it off
  // Unless allOff: the first starts on if none is, and code cannot switch the last off.
  bool keepsOne = false;
  void SetAllTogglesOff(bool sendCallback = true);
  void EnsureValidState();
  Toggle* Chosen() const;  // null when all are off
  const std::vector<Ref<Toggle>>& Members() const { return members_; }

 private:
  friend class Toggle;
  void OnStart() override { EnsureValidState(); }
  bool NeedsOne() const { return keepsOne && !allOff && !Chosen(); }
  std::vector<Ref<Toggle>> members_;
  DESCRIBE(allOff, keepsOne)
};

class Toggle : public Component, public PointerTarget {
 public:
  Ref<Object> mark;        // shown while it is on
  Ref<ToggleGroup> group;  // null: the nearest group among its parents
  bool enabled = true;
  Handlers onChange;  // the value is the new state; in a group the old one reports off first
  Handlers onChosen;  // it has been switched on: what a tab does

  bool IsOn() const { return isOn; }
  void Set(bool on) { Switch(on, true); }
  void SetSilently(bool on) { Switch(on, false); }

  int Wants() const override { return kClick; }
  bool OnClick(const Pointer& p) override;
  void OnCreate() override;
  void OnEnable() override;

 protected:
  virtual void Show();  // updates its look to its state

 private:
  friend class ToggleGroup;
  void Switch(bool on, bool tell);
  ToggleGroup* Join();
  bool isOn = false;
  DESCRIBE(isOn, mark, group, enabled, onChange, onChosen)
};

}  // namespace engine
