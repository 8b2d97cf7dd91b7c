#include "ui/framework/visit.h"

#include "framework/open_ui.h"
#include "ui/framework/ui_display_manager.h"

namespace {

struct LastVisit {
  std::string screen;
};

}  // namespace

void Utils::UI::Visit(std::string_view screen, std::any parameter, Ref<Object> loading) {
  // Two thumbs on two entries open one screen, not one over the other.
  std::string& last = App::State<LastVisit>().screen;
  const auto* opening = ClientEntry::UIDisplay()->Find(last);
  if (opening && opening->state != UIDisplayInterface::kOpen && last != screen) return;
  last = screen;
  if (!parameter.has_value()) parameter = DefaultParameter();
  LoadingUI(std::move(loading), screen, std::move(parameter));
}
