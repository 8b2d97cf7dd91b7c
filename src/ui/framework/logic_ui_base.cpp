#include "ui/framework/logic_ui_base.h"

#include <algorithm>
#include <limits>

#include "ui/framework/logic_ui.h"

namespace {

struct Depth {
  int32_t next = 0;
};

}  // namespace

std::string LogicUIBase::GetName() const { return engine::ShortName(typeid(*this)); }
bool LogicUIBase::IsTopActive() const {
  auto screens = ClientEntry::LogicUI();
  return screens && screens->GetTopActiveUI() == this;
}
void LogicUIBase::Raise() {
  auto& forms = App::State<engine::Forms>();
  const bool stays = std::ranges::any_of(forms.In(group()), [](engine::Form* form) {
    auto* screen = dynamic_cast<LogicUIBase*>(form);
    return screen && screen->IsAlwaysTop();
  });
  forms.SetDepth(group(), stays ? std::numeric_limits<int32_t>::max() : App::State<Depth>().next++);
}

void LogicUIBase::OnOpen(const std::any&) {
  if (IsEnableUpdate1S())
    SchedulerTrigger(
        1, [this](float seconds) { OnUpdate1S(seconds); }, SchedulerComponent::InvalidTimes, true);
  Raise();
}
void LogicUIBase::OnClose(bool shutdown) {
  if (IsAlwaysTop() && !shutdown) Raise();
  EndTicks();
  data_changes_.Clear();
}

void LogicUIBase::Update() {
  try {
    if (IsEnableUpdateEveryFrame()) {
      OnUpdateScaleEveryFrame(Now().step);
      OnUpdateEveryFrame(Now().real_step);
    }
    if (IsEnableUpdateAnimation()) OnUpdateEveryAnimation(Now().real_step);
  } catch (const std::exception& e) {
    LogError("UI " + GetName() + " OnUpdate 发生严重错误:" + e.what() + " ,自动关闭");
    CloseSelf();
  }
}
