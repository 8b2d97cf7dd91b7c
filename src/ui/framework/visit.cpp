#include "ui/framework/visit.h"

#include "ui/framework/open_ui.h"
#include "ui/framework/ui_display.h"
#include "ui/screens/common/tips.h"

void Utils::UI::Visit(std::string_view screen, std::any parameter, Ref<Object> loading) {
  if (!UISystemRegist::Find(screen)) return OpenUITips("Tips_NotOpen", true);
  if (!parameter.has_value()) parameter = DefaultParameter();
  LoadingUI(std::move(loading), screen, std::move(parameter));
}
