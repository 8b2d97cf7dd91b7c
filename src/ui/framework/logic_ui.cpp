#include "ui/framework/logic_ui.h"

#include "engine/services/events.h"
#include "engine/ui/tapped.h"
#include "framework/enumerations/sounds.h"
#include "framework/locks/game_lock.h"
#include "framework/message_box.h"
#include "framework/sound/logic_sound.h"
#include "framework/storage/device_file.h"
#include "framework/tips.h"
#include "ui/framework/ui_logic_button.h"

REGISTER(LogicUIComponent);

namespace {

engine::Forms& TheForms() { return App::State<engine::Forms>(); }

// Notices that lie over a screen and do not replace it.
bool IsNotice(const LogicUIBase& screen) {
  const std::string name = screen.GetName();
  return name == "UITips" || name == "UIRollingAnnouncement";
}
LogicUIBase* Showing(engine::Form* form) {
  auto* screen = dynamic_cast<LogicUIBase*>(form);
  return screen && !IsNotice(*screen) && screen->object().ActiveInTree() ? screen : nullptr;
}

}  // namespace

void LogicUIComponent::OnInitComponent() {
  engine::EventOf<engine::Tapped>().Add(object(), [](const engine::Tapped& tap) {
    const bool has_own_sound = tap.object.Find<UILogicButton>();
    if (!has_own_sound) Utils::Sound::PlaySound(AudioIDType::Tap);
  });
  engine::EventOf<DataBroken>().Add(object(), [](auto&) { Utils::UI::OpenDataErrMsg(); });
  engine::EventOf<DiskFull>().Add(object(), [](auto&) { Utils::UI::OpenUITips("DiskFull", true); });
}

LogicUIBase* LogicUIComponent::GetTopActiveUI() const {
  auto& groups = engine::Forms::Groups();
  for (size_t i = groups.size(); i-- > 0;)
    if (auto* screen = Showing(TheForms().Top(groups[i]))) return screen;
  return nullptr;
}
std::string LogicUIComponent::GetTop2ActiveUIName() const {
  std::string names;
  for (auto* form : TheForms().In("Normal"))
    if (auto* screen = Showing(form)) names += (names.empty() ? "" : "|") + screen->GetName();
  return names;
}

bool LogicUIComponent::IsCovered(const LogicUIBase& notice) {
  const Object& group = *notice.object().parent();
  if (group.SiblingIndex() > group.parent()->Child("Normal")->SiblingIndex()) return false;
  return std::ranges::all_of(TheForms().In(notice.group()), [](engine::Form* form) {
    auto* screen = dynamic_cast<LogicUIBase*>(form);
    return screen && IsNotice(*screen);
  });
}

void LogicUIComponent::Delete(const LogicUIBase* except, bool hidden_too) {
  for (int32_t serial : TheForms().Loading()) TheForms().Close(serial);
  CloseIf([&](LogicUIBase& screen) {
    return &screen != except && !screen.IsPersist() && (hidden_too || screen.object().Active());
  });
}
void LogicUIComponent::CloseIf(const std::function<bool(LogicUIBase&)>& leaves) {
  std::vector<Ref<LogicUIBase>> leaving;  // closing one may close others
  for (auto* form : TheForms().All())
    if (auto* screen = dynamic_cast<LogicUIBase*>(form); screen && leaves(*screen)) leaving.push_back(screen);
  for (auto& screen : leaving)
    if (screen) screen->CloseSelf();
}
