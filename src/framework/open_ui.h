#pragma once
// Opens and closes screens, by name. The header of a screen declares its parameter:
//
//   Utils::UI::OpenUI("UIEmail");
//   Utils::UI::OpenUI("UIAward", Utils::UIParameter::UIAward{.itemlist = items});
//   co_await Utils::UI::OpenUI("UINotice").Closed();  // resumes when the player has closed it
//
// So every layer can open a screen without knowing its class. The screen framework implements these functions
// (ui/framework/open_ui.cpp); FindUI, which returns an open screen, stands in ui/framework/logic_ui_base.h.
#include <any>
#include <string>
#include <string_view>

#include "framework/base.h"

namespace Utils::UI {

class Opening {
 public:
  explicit Opening(int32_t id) : id_(id) {}
  Task<bool> Opened() const;  // false: it was refused or failed, or has closed again
  Task<> Closed() const;      // at once when it does not open

 private:
  int32_t id_;
};

// A screen that is open or loading gets the new parameter. Groups: "Normal", "Top", "System".
Opening OpenUI(std::string_view screen, std::any parameter = {}, const std::string& groupName = "Normal");
// Shows the object until the screen has opened or failed: the spinner of an entry button.
void LoadingUI(Ref<Object> loading, std::string_view screen, std::any parameter = {});

bool IsOpen(std::string_view screen);  // true also while it loads
std::string GetTop2ActiveUIName();     // what shows of the group "Normal": "UIMain|UIBag"
void DeleteUI(std::string_view screen);
void CloseAll(std::string_view noCloseThis = "");  // also what is still on its way

// Closes all screens that are not persistent, then opens this one. Unused: nothing in the game calls it.
Opening ChangeUI(std::string_view screen, std::any parameter = {}, const std::string& groupName = "Normal");
void ShowUI(std::string_view screen);  // makes an open screen visible again

}  // namespace Utils::UI
