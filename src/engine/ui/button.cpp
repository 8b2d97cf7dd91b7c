/*
 * Buttons shrink while they are held and raise their click on a tap; the back key clicks one of
 * them in the player's place. Enabling a BackKey, or a Button that fills the screen, adds the
 * object to BackKeys, and Press() searches that list from the newest. Disabling removes nothing
 * from it, so Press() has to drop dead and hidden entries itself.
 */
#include "engine/ui/button.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/services/forms.h"
#include "engine/ui/press.h"
#include "engine/ui/tapped.h"

namespace engine {
REGISTER(Button);
REGISTER(BackKey);
REGISTER(BlocksBackKey);

void Button::OnPress(const Pointer&) { Shrink(enabled); }
void Button::OnExit(const Pointer&) { Shrink(false); }
void Button::OnRelease(const Pointer&) { Shrink(false); }
void Button::OnEnable() {
  const Object* parent = object().parent();
  const bool is_ground = parent && parent->Find<Form>() && object().SiblingIndex() == 0;
  if (FillsScreen() && !is_ground) App::State<BackKeys>().Add(object());
}
void Button::OnDisable() { Shrink(false); }
bool Button::OnClick(const Pointer&) {
  if (!enabled) return false;
  App::State<Event<Tapped>>().Raise({object()});
  onClick.Raise(object());
  return true;
}
bool Button::FillsScreen() const {
  const Vec2 size = object().Size(), screen = App::State<Scene>().interface().Size();
  return size.x >= screen.x && size.y >= screen.y;
}
bool Button::Shrinks() const { return pressed != 1 && !FillsScreen(); }
void Button::Shrink(bool on) {
  // A second shrink in a row must stop here, or before_ would take the shrunk scale as the normal
  // one.
  if (on == is_shrunk_ || (on && !Shrinks())) return;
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
  // Has to come before the search, which dereferences each entry.
  std::erase_if(shown_, [](const Ref<Object>& button) { return !button || !button->ActiveInTree(); });
  // One that a finger cannot reach either lies below another window, which the key has to close first.
  const auto newest = std::find_if(shown_.rbegin(), shown_.rend(),
                                   [](auto& button) { return TapPoint(*button).has_value(); });
  if (newest == shown_.rend()) return Unanswered.Raise();
  // Clicks through a copy of the reference, since handlers may show other buttons and so
  // reallocate shown_.
  Click(*Ref<Object>(*newest));
}

}  // namespace engine
