/*
 * Holds shared parts of the draw screens. The skip box keeps its state in the mark object itself
 * and copies it to the settings only when it has a name.
 */
#include "ui/screens/activities/draw_widgets.h"

#include "engine/services/settings.h"
#include "framework/tips.h"
#include "ui/widgets/draw.h"
#include "ui/widgets/item_look.h"

REGISTER(DrawCostItem);
REGISTER(DrawSkipSwitch);

bool RequireRunning(bool running) {
  if (!running) Utils::UI::OpenUITips("Tips_ActivityEnd", true);
  return running;
}

void DrawCostItem::Show(const IntMap& price, const std::string& prefix) {
  object().SetActive(!price.empty());
  if (price.empty()) return;
  SetItemIcon(icon, price.Last().first);
  SetTextEx(amount, prefix + std::to_string(price.Last().second));
}

void DrawSkipSwitch::CpnStart() {
  mark->SetActive(!setting.empty() && !App::State<engine::Settings>().Get(setting, "").empty());
}

void DrawSkipSwitch::OnClickSkipAni() {
  if (ClickLock::Held()) return;
  mark->SetActive(!IsOn());
  // The mark has been flipped by now, so IsOn gives the new state; "off" is stored as empty text,
  // which CpnStart reads as unchecked.
  if (!setting.empty()) App::State<engine::Settings>().Set(setting, IsOn() ? "Skip" : "");
}
