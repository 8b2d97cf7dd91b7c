#include "ui/framework/ui_display_manager.h"

#include "engine/core/text.h"
#include "engine/ui/stray_taps.h"
#include "framework/locks/game_lock.h"
#include "ui/framework/logic_ui.h"
#include "ui/framework/visit.h"

REGISTER(UIDisplayManagerComponent);

namespace {

constexpr double kSlowOpening = 0.5;  // real seconds

std::string ReadableName(const std::type_info& type) {
  if (type == typeid(std::string)) return "string";
  std::string name = engine::ShortName(type);
  if (size_t rest = name.find(", std::allocator"); rest != name.npos) name = name.substr(0, rest) + ">";
  return name;
}

}  // namespace

// ---- one opening

UIDisplayInterface::UIDisplayInterface(const UISystemRegist& screen, std::string group, int32_t id)
    : screen(screen), id(id), group_(std::move(group)), controller_(screen.controller()) {
  controller_->display_ = *this;
}
void UIDisplayInterface::Lock() {
  if (!std::exchange(locked_, true)) ClientEntry::GameLock()->Lock(ControllerName());
}
void UIDisplayInterface::Unlock() {
  if (std::exchange(locked_, false)) ClientEntry::GameLock()->Unlock(ControllerName());
}
void UIDisplayInterface::Refresh(std::any parameter) {
  const Ref<UIDisplayInterface> self(*this);
  Spawn(controller_->Load(std::move(parameter)));
  if (self && state == kFilling) Lock();  // the data take time
}

void UIDisplayInterface::DataChange(const std::any& customParam) {
  if (state == kOpen)
    view->RefreshView(customParam);
  else if (state == kFilling)
    Spawn(OpenForm());
}
// Toasts and the like have groups of their own, and stay where they are.
void UIDisplayInterface::ToFront() {
  if (!view || state != kOpen || group_ != "Normal") return;
  Object& window = view->object();
  window.SetSiblingIndex(window.parent()->children().size());
}
Task<> UIDisplayInterface::OpenForm() {
  state = kOpening;
  auto opening =
      App::State<engine::Forms>().Open(std::string(screen.name), Ref<UIDisplayInterface>(*this), group_);
  form_ = opening.serial;
  const Ref<engine::Form> form = co_await opening.form;
  if (!form) Destory();
}
UIControllerBase& UIDisplayInterface::UIDisplayLoaded(UIDisplayBase& loaded) {
  view = loaded;
  return *controller_;
}
void UIDisplayInterface::Shown() {
  state = kOpen;
  Unlock();
  engine::NoteAnswer(requested_at_);
  if (const double seconds = Now().real - requested_at_; seconds > kSlowOpening)
    LogInfo("openUI cost:" + engine::ToText(seconds, 2) + "  " + std::string(screen.name));
}
void UIDisplayInterface::Destory() {
  Unlock();
  Guard(ControllerName().c_str(), [&] { controller_->OnDestory(); });
  ClientEntry::UIDisplay()->DisplayInterfaceDestory(*this);
}
void UIDisplayInterface::CallOff() {
  if (state == kOpen) return;
  const Ref<UIDisplayInterface> self(*this);
  App::State<engine::Forms>().Close(form_);
  if (self) Destory();
}

// ---- all of them

int32_t UIDisplayManagerComponent::OpenUI(std::string_view name, const std::string& group,
                                          std::any parameter) {
  const UISystemRegist* screen = UISystemRegist::Find(name);
  if (!screen) {
    LogError(std::string(name) + " 没有注册,前往UISystemRegist完成绑定");
    return 0;
  }
  if (!CheckSendParam(*screen, parameter)) return 0;
  std::erase_if(open_, [](auto& d) { return d->Gone(); });
  UIDisplayInterface* display = Find(screen->name);
  if (!display) {
    open_.push_back(MakeOwn<UIDisplayInterface>(*screen, group, ++last_));
    display = open_.back().get();
  }
  const int32_t id = display->id;
  display->Refresh(std::move(parameter));
  return id;
}

bool UIDisplayManagerComponent::CheckSendParam(const UISystemRegist& screen, const std::any& parameter) {
  if (parameter.type() == typeid(Utils::UI::DefaultParameter)) return true;
  const std::string name(screen.name);
  if (screen.parameter == typeid(NoParam)) {
    if (!parameter.has_value()) return true;
    LogError(name + " 没注册参数类型不能使用");
    return false;
  }
  const std::string needed = ReadableName(screen.parameter);
  if (!parameter.has_value()) {
    LogError(name + " 参数不能为空 必须传递 " + needed);
    return true;
  }
  if (parameter.type() == screen.parameter) return true;
  LogError(name + " 参数类型错误 需要参数:" + needed + "  实际传递:" + ReadableName(parameter.type()));
  return false;
}

void UIDisplayManagerComponent::CallOffAll(std::string_view except) {
  std::vector<Ref<UIDisplayInterface>> waiting;  // ending one may end others
  for (auto& display : open_)
    if (display->screen.name != except) waiting.push_back(*display);
  for (auto& display : waiting)
    if (display) display->CallOff();
}

UIDisplayInterface* UIDisplayManagerComponent::Find(std::string_view name) {
  const UISystemRegist* screen = UISystemRegist::Find(name);
  for (auto& d : open_)
    if (&d->screen == screen && !d->Gone()) return d.get();
  return nullptr;
}
UIDisplayInterface* UIDisplayManagerComponent::Find(int32_t id) {
  for (auto& d : open_)
    if (d->id == id && !d->Gone()) return d.get();
  return nullptr;
}
void UIDisplayManagerComponent::DisplayInterfaceDestory(UIDisplayInterface& display) {
  std::erase_if(open_, [&](auto& d) { return d.get() == &display; });
}
