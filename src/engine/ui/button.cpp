#include "engine/ui/button.h"

#include "engine/ui/tapped.h"

namespace engine {
REGISTER(Button);
REGISTER(BackKey);
REGISTER(BlocksBackKey);

void Button::OnPress(const Pointer&) { Shrink(enabled); }
void Button::OnExit(const Pointer&) { Shrink(false); }
void Button::OnRelease(const Pointer&) { Shrink(false); }
void Button::OnDisable() { Shrink(false); }
bool Button::OnClick(const Pointer&) {
  if (!enabled) return false;
  App::State<Event<Tapped>>().Raise({object()});
  onClick.Raise(object());
  return true;
}
void Button::Shrink(bool on) {
  if (on == is_shrunk_ || (on && pressed == 1)) return;
  is_shrunk_ = on;
  if (on) {
    before_ = object().LocalScale();
    object().SetLocalScale(shrunk_ = before_ * pressed);
  } else if (object().LocalScale() == shrunk_) {  // else somebody has scaled it meanwhile
    object().SetLocalScale(before_);
  }
}

void BackKey::OnEnable() { App::State<BackKeys>().Add(object()); }
void BlocksBackKey::OnEnable() { ++App::State<BackKeys>().blocked; }
void BlocksBackKey::OnDisable() { --App::State<BackKeys>().blocked; }
void BackKeys::Press() {
  if (!on || blocked > 0) return;
  while (!shown_.empty()) {
    Ref<Object> last = shown_.back();
    shown_.pop_back();
    if (last && last->ActiveInTree()) return void(Click(*last));
  }
  Unanswered.Raise();
}

}  // namespace engine
