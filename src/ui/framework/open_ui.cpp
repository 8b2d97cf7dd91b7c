#include "ui/framework/open_ui.h"

#include <algorithm>

#include "engine/core/scene.h"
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

bool IsOpen(std::string_view screen) { return ClientEntry::UIDisplay()->Find(screen); }
void DeleteUI(std::string_view screen) {
  if (auto* open = FindUI(screen)) open->CloseSelf();
}
void CloseAll(std::string_view noCloseThis) {
  LogicUIComponent::CloseIf([&](LogicUIBase& screen) { return screen.GetName() != noCloseThis; });
}

Opening ChangeUI(std::string_view screen, std::any parameter, const std::string& groupName) {
  ClientEntry::LogicUI()->DeleteAll();
  return OpenUI(screen, std::move(parameter), groupName);
}

void ShowUI(std::string_view screen) {
  if (auto* open = FindUI(screen)) open->SetVisible(true);
}

bool Overlaps(const Object& a, const Object& b) {
  const Rect first = a.WorldRect(), second = b.WorldRect();
  const Vec2 distance = first.mid - second.mid, reach = (first.size + second.size) / 2;
  return std::abs(distance.x) < reach.x && std::abs(distance.y) < reach.y;
}

void ScreenAdapt(Object& panel) {
  const Vec2 canvas = App::State<engine::Scene>().interface().Size();
  const Rect box = panel.WorldRect();
  if (box.size.x > canvas.x || box.size.y > canvas.y)
    return LogWarning("界面的Width或者Height尺寸大于屏幕！暂不支持适配！");
  auto into = [](float middle, float size, float room) {
    const float most = (room - size) / 2;
    return std::clamp(middle, -most, most) - middle;
  };
  panel.SetPosition(panel.Position() +
                    Vec2{into(box.mid.x, box.size.x, canvas.x), into(box.mid.y, box.size.y, canvas.y)});
}

}  // namespace Utils::UI
