#pragma once
// Base of every screen: a form with optional updates and data-change listeners. It is closed when one of its
// updates throws.
#include "engine/services/forms.h"
#include "framework/objects/ticking.h"
#include "framework/storage/data_changes.h"

class LogicUIBase : public engine::Form, public Ticking {
 public:
  virtual void OnClickBackGround() {}           // a tap beside the window; most screens close then
  virtual bool IsAlwaysTop() { return false; }  // while it is open, its group lies above all others
  virtual bool IsPersist() { return false; }    // stays when all screens are closed
  virtual bool IsEnableUpdateAnimation() { return false; }
  // Each frame, with IsEnableUpdateEveryFrame: first the one in game time, then OnUpdateEveryFrame in real
  // time.
  virtual void OnUpdateScaleEveryFrame(float /*seconds*/) {}
  virtual void OnUpdateEveryAnimation(float /*real seconds*/) {}

  void CloseSelf() { Close(); }
  std::string GetName() const;  // its class, such as "UIMail"
  bool IsTopActive() const;
  void SetVisible(bool visible) { object().SetActive(visible); }
  // Unused: player data raise their own `Changed` instead.
  template <class T>
  void SetGlobalDataChangeCall(std::function<void()> call) {
    data_changes_.Add<T>(std::move(call));
  }

 protected:
  void OnOpen(const std::any& data) override;
  void OnClose(bool shutdown) override;
  void Raise();  // its group above the others

 private:
  void Update() final;
  DataChangeCalls data_changes_;
  DESCRIBE()
};

namespace Utils::UI {
// Returns an open screen, or null: FindUI<UIMain>("UIMain")
template <class T = LogicUIBase>
T* FindUI(std::string_view screen) {
  return dynamic_cast<T*>(App::State<engine::Forms>().Find(screen));
}
}  // namespace Utils::UI
