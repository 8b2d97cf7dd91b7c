#include "engine/host/input.h"

#include <algorithm>

namespace engine {

bool Input::Held(Key key) const { return std::find(held_.begin(), held_.end(), key) != held_.end(); }
bool Input::Pressed(Key key) const {
  return std::find(pressed_.begin(), pressed_.end(), key) != pressed_.end();
}
void Input::Touched(int id, Vec2 at, Touch::Phase phase) { coming_.push_back({id, at, phase}); }
void Input::KeyDown(Key key) {
  coming_keys_.push_back(key);
  if (!Held(key)) held_.push_back(key);
}
void Input::KeyUp(Key key) { std::erase(held_, key); }
void Input::Type(std::string text) { coming_text_ += text; }

void Input::Begin() {
  // Fingers that have not moved are still there.
  std::erase_if(touches, [](auto& t) { return t.phase == Touch::kEnded || t.phase == Touch::kCancelled; });
  std::vector<Touch> still;
  for (auto& t : touches) {
    auto same = [&](auto& o) { return o.id == t.id; };
    if (std::none_of(coming_.begin(), coming_.end(), same) && std::none_of(still.begin(), still.end(), same))
      still.push_back({t.id, t.at, Touch::kHeld});
  }
  touches.swap(still);
  touches.insert(touches.end(), coming_.begin(), coming_.end());
  coming_.clear();
  pressed_.swap(coming_keys_);
  coming_keys_.clear();
  typed.swap(coming_text_);
  coming_text_.clear();
}

}  // namespace engine
