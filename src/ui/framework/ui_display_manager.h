#pragma once
// Opens screens and knows those that are open. Game code uses Utils::UI, in open_ui.h.
#include <string>
#include <vector>

#include "framework/client_entry.h"
#include "ui/framework/ui_display.h"

// One opening of a screen: holds its controller from the request until the screen has closed, and the input
// lock while the player waits for it.
class UIDisplayInterface : public Living {
 public:
  UIDisplayInterface(const UISystemRegist& screen, std::string group, int32_t id);
  void Refresh(std::any parameter);  // the controller fills the data, again if it has done so before
  void DataChange(const std::any& customParam);
  void ToFront();  // an open one that was requested again may lie below the window with the button
  UIControllerBase& UIDisplayLoaded(UIDisplayBase& view);  // the view is created but not yet shown
  void Shown();
  void Destory();                                        // closed, or not to be opened
  void CallOff();                                        // if it has not opened yet
  bool Gone() const { return state == kOpen && !view; }  // destroyed with its parent, without closing

  const UISystemRegist& screen;
  const int32_t id;
  enum State { kFilling, kOpening, kOpen } state = kFilling;
  Ref<UIDisplayBase> view;

 private:
  Task<> OpenForm();
  int32_t form_ = 0;  // the form that loads or is open
  void Lock();
  void Unlock();
  std::string ControllerName() const { return "Controller" + std::string(screen.name); }
  const std::string group_;
  const Own<UIControllerBase> controller_;
  bool locked_ = false;
  const double requested_at_ = Now().real;
};

class UIDisplayManagerComponent : public IGameFrameworkComponent {
 public:
  // Returns the id of the opening, or 0 if it is refused (which is logged). An open screen is refreshed and
  // comes to the front.
  int32_t OpenUI(std::string_view screen, const std::string& group, std::any parameter);
  void CallOffAll(std::string_view except);           // what has not opened yet
  UIDisplayInterface* Find(std::string_view screen);  // also while it loads; may return null
  UIDisplayInterface* Find(int32_t id);
  void DisplayInterfaceDestory(UIDisplayInterface& display);
  DESCRIBE()

 private:
  static bool CheckSendParam(const UISystemRegist& screen, const std::any& parameter);
  std::vector<Own<UIDisplayInterface>> open_;
  int32_t last_ = 0;
};

namespace ClientEntry {
inline Ref<UIDisplayManagerComponent> UIDisplay() { return Find<UIDisplayManagerComponent>(); }
}  // namespace ClientEntry
