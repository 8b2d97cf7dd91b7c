#pragma once
// The box that asks the player something or tells what went wrong:
//
//   Utils::UI::OpenMsgBox({.OnOkEvent = feed, .content = "Chip_TakesBetter", .language = true});
//
// Questions wait for their turn: the next box opens when the one before has been answered. One that must be
// answered is not asked a second time before that.
#include <string>

#include "framework/action.h"

namespace Utils {
namespace UIParameter {

struct UIMessageBox {
  Action<> OnOkEvent, OnCancelEvent;  // a tap beside the box closes it and calls neither
  std::string title, content;
  std::string okLabel, cancelLabel;  // empty: the usual ones
  bool language = false;             // the texts are keys
  bool onlyOK = false;
  bool isAds = false;  // OK plays an advertisement first
  // A tap beside the box does nothing, and whatever closes it, it comes back, until its asker has ended.
  bool mustAnswer = false;
};

}  // namespace UIParameter
namespace UI {

void OpenMsgBox(UIParameter::UIMessageBox question);
void OpenDataErrMsg();  // the game cannot go on: it ends with the answer

}  // namespace UI
}  // namespace Utils
