// The layers below open screens through framework/open_ui.h; how is known only here.
#include "framework/open_ui.h"

#include "ui/framework/logic_ui.h"
#include "ui/framework/ui_display_manager.h"
#include "util/scene_objects.h"

namespace Utils::UI {
namespace {

UIDisplayInterface* Find(int32_t id) { return ClientEntry::UIDisplay()->Find(id); }

Task<bool> UntilOpened(int32_t id) {
  for (;;) {
    auto* screen = Find(id);
    if (!screen) co_return false;
    if (screen->state == UIDisplayInterface::kOpen) co_return true;
    co_await NextStep();
  }
}
Task<> UntilClosed(int32_t id) {
  while (Find(id)) co_await NextStep();
}
Task<> Spin(Ref<Object> loading, Opening opening) {
  SetObjActive(loading, true);
  co_await opening.Opened();
  SetObjActive(loading, false);
}

}  // namespace

Task<bool> Opening::Opened() const { return UntilOpened(id_); }
Task<> Opening::Closed() const { return UntilClosed(id_); }

Opening OpenUI(std::string_view screen, std::any parameter, const std::string& groupName) {
  return Opening(ClientEntry::UIDisplay()->OpenUI(screen, groupName, std::move(parameter)));
}
void LoadingUI(Ref<Object> loading, std::string_view screen, std::any parameter) {
  Spawn(Spin(loading, OpenUI(screen, std::move(parameter))));
}

std::string GetTop2ActiveUIName() {
  auto screens = ClientEntry::LogicUI();
  return screens ? screens->GetTop2ActiveUIName() : "no";
}

bool IsOpen(std::string_view screen) { return ClientEntry::UIDisplay()->Find(screen); }
void DeleteUI(std::string_view screen) {
  if (auto* open = FindUI(screen)) open->CloseSelf();
}
void CloseAll(std::string_view noCloseThis) {
  ClientEntry::UIDisplay()->CallOffAll(noCloseThis);
  LogicUIComponent::CloseIf([&](LogicUIBase& screen) { return screen.GetName() != noCloseThis; });
}

Opening ChangeUI(std::string_view screen, std::any parameter, const std::string& groupName) {
  ClientEntry::LogicUI()->DeleteAll();
  return OpenUI(screen, std::move(parameter), groupName);
}

void ShowUI(std::string_view screen) {
  if (auto* open = FindUI(screen)) open->SetVisible(true);
}

}  // namespace Utils::UI
