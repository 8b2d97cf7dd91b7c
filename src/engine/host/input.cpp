#include "engine/host/input.h"

#include <algorithm>

namespace engine {

static bool Has(const std::vector<Key>& all, Key key) {
  return std::find(all.begin(), all.end(), key) != all.end();
}
bool Input::Held(Key key) const { return Has(held_, key); }
bool Input::Pressed(Key key) const { return Has(pressed_, key); }
bool Input::PressedOrRepeated(Key key) const { return Pressed(key) || Has(repeated_, key); }

Vec2 Input::Arrows() const {
  auto axis = [this](Key a, Key b, Key back, Key back2) {
    return float(Held(a) || Held(b)) - float(Held(back) || Held(back2));
  };
  return Vec2{axis(Key::Right, Key::D, Key::Left, Key::A), axis(Key::Up, Key::W, Key::Down, Key::S)}
      .Normalized();
}

void Input::Touched(int id, Vec2 at, Touch::Phase phase) { coming_.push_back({id, at, phase}); }
void Input::KeyDown(Key key) { coming_keys_.push_back({key, true}); }
void Input::KeyUp(Key key) { coming_keys_.push_back({key, false}); }
void Input::Type(std::string text) { coming_text_ += text; }
void Input::Turned(Vec2 notches, Vec2 at) {
  coming_wheel_ += notches;
  mouse = at;
}

void Input::CancelTouches() {
  std::vector<Touch> down = touches;
  down.insert(down.end(), coming_.begin(), coming_.end());
  for (const Touch& t : down) coming_.push_back({t.id, t.at, Touch::kCancelled});
}

// A finger has one phase in a step: what would be its second waits for the next, so that a quick tap is seen
// to begin and to end. Moves only count by their last place.
void Input::Begin() {
  std::vector<Touch> now;
  for (auto& t : touches)  // those that are still down rest where they are
    if (t.phase != Touch::kEnded && t.phase != Touch::kCancelled) now.push_back({t.id, t.at, Touch::kHeld});
  std::vector<Touch> later;
  for (auto& t : coming_) {
    auto same = [&](const Touch& o) { return o.id == t.id; };
    auto known = std::find_if(now.begin(), now.end(), same);
    if (std::any_of(later.begin(), later.end(), same))
      later.push_back(t);
    else if (known == now.end()) {
      if (t.phase == Touch::kBegan) now.push_back(t);  // others have begun before this app did
    } else if (known->phase == Touch::kHeld || (known->phase == Touch::kMoved && t.phase != Touch::kBegan))
      *known = t;
    else
      later.push_back(t);
  }
  touches = std::move(now);
  coming_ = std::move(later);

  pressed_.clear();
  repeated_.clear();
  for (auto [key, down] : coming_keys_) {
    if (!down) {
      std::erase(held_, key);
    } else if (Held(key)) {
      repeated_.push_back(key);
    } else {
      pressed_.push_back(key);
      held_.push_back(key);
    }
  }
  coming_keys_.clear();
  typed = std::exchange(coming_text_, {});
  wheel = std::exchange(coming_wheel_, {});
}

}  // namespace engine
