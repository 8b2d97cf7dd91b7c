/*
 * Writes to the clipboard through the app-wide Device, then shows the tip; empty text returns
 * before either.
 */
#include "ui/framework/copy_text.h"

#include "engine/host/device.h"
#include "framework/base.h"
#include "framework/tips.h"

void Utils::UI::CopyText(const std::string& text) {
  if (text.empty()) return;
  App::State<engine::Device>().SetClipboard(text);
  OpenUITips("Tips_CopySuccessfully", true);
}
