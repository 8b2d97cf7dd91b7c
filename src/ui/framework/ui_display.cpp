#include "ui/framework/ui_display.h"

#include "data/core/server_connection.h"
#include "framework/open_ui.h"
#include "platform/analytics.h"
#include "ui/framework/ui_display_manager.h"

// ---- controllers

Task<> UIControllerBase::Load(std::any parameter) {
  bool filled = false;
  ++loads_;
  try {
    Task<> data = Fill(parameter);
    co_await data;
    filled = true;
  } catch (...) {
    engine::LogCurrentException(engine::ShortName(typeid(*this)));
  }
  --loads_;
  if (filled && display_) display_->ToFront();
  if (filled) co_return DisplayDataChange();
  // Another request for it may still succeed.
  if (loads_ == 0 && display_ && display_->state == UIDisplayInterface::kFilling) display_->Destory();
}
void UIControllerBase::DisplayDataChange(const std::any& customParam) {
  if (display_) display_->DataChange(customParam);
}

// ---- views

namespace {

// Analytics hear which screen was opened, and over which others.
void TellOpened(const std::string& name) {
  for (auto* untold : {"UITips", "UIRollingAnnouncement", "UIMessageBox", "UIMain"})
    if (name == untold) return;
  ChannelLogic::SendShuShuEvent("openui", {{"name", name}, {"src", Utils::UI::GetTop2ActiveUIName()}});
}

}  // namespace

void UIDisplayBase::OnInit(const std::any& data) {
  auto* display = std::any_cast<Ref<UIDisplayInterface>>(&data);
  if (!display || !*display) throw std::logic_error("screens are opened with Utils::UI::OpenUI");
  display_ = *display;
  UIControllerBase& controller = display_->UIDisplayLoaded(*this);
  controller_ = controller;
  Take(controller);
}
void UIDisplayBase::OnOpen(const std::any& data) {
  const std::string name = GetName();
  auto stage = [&](const char* number, auto call) {
    if (display_) Guard((name + " OnOpenerror" + number).c_str(), call);  // it may have closed itself
  };
  stage("0", [&] {
    TellOpened(name);
    LogicUIBase::OnOpen(data);
    if (IsEnableUpdate1S())
      SchedulerTrigger(
          1, [this](float seconds) { controller_->OnUpdate1S(seconds); }, SchedulerComponent::InvalidTimes,
          true);
  });
  stage("1", [&] { OnInitDisplay(); });
  if (display_) RefreshView();
  if (display_) display_->Shown();
  Global<ServerConnection>().Renewed.Add(this, &UIDisplayBase::OnRenewed);
  stage("2", [&] { PlayOpenSound(); });
}
void UIDisplayBase::OnClose(bool shutdown) {
  LogicUIBase::OnClose(shutdown);
  if (shutdown) return;
  Guard(GetName().c_str(), [&] { OnDestoryDisplay(); });
  if (display_) display_->Destory();
}
void UIDisplayBase::RefreshView(const std::any& customParam) {
  Guard((GetName() + " RefreshView error").c_str(), [&] { OnRefreshView(customParam); });
}

// ---- registration

namespace {

UISystemRegist* first = nullptr;  // filled before main, constant from then on

}  // namespace

UISystemRegist::UISystemRegist(std::string_view name, const std::type_info& parameter,
                               Own<UIControllerBase> (*controller)(), std::any (*sample)())
    : name(name), parameter(parameter), controller(controller), sample(sample) {
  UISystemRegist** place = &first;
  while (*place && (*place)->name < name) place = &(*place)->next;
  next = std::exchange(*place, this);
}
const UISystemRegist* UISystemRegist::First() { return first; }
const UISystemRegist* UISystemRegist::Find(std::string_view screen) {
  if (screen.ends_with(".prefab")) screen.remove_suffix(7);
  screen.remove_prefix(screen.rfind('/') + 1);
  for (auto* s = first; s; s = s->next)
    if (s->name == screen) return s;
  return nullptr;
}
