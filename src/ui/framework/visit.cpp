#include "ui/framework/visit.h"

#include "framework/open_ui.h"

void Utils::UI::Visit(std::string_view screen, std::any parameter, Ref<Object> loading) {
  if (!parameter.has_value()) parameter = DefaultParameter();
  LoadingUI(std::move(loading), screen, std::move(parameter));
}
