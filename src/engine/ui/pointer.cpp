#include "engine/ui/pointer.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/ui/button.h"
#include "engine/ui/covering.h"
#include "engine/ui/graphic.h"
#include "engine/ui/stray_taps.h"

namespace engine {
namespace {

constexpr float kTapRadius = 10;  // a finger that moves less is still tapping

int WantedBy(const Component& c) {
  auto* target = c.On() ? dynamic_cast<const PointerTarget*>(&c) : nullptr;
  return target ? target->Wants() : 0;
}
int WantedBy(const Object& o) {
  int kinds = 0;
  for (auto& c : o.components()) kinds |= WantedBy(*c);
  return kinds;
}
bool Stops(const Object& o) {
  return std::any_of(o.components().begin(), o.components().end(), [](auto& c) {
    auto* graphic = dynamic_cast<const Graphic*>(c.get());
    return graphic ? graphic->On() && graphic->catches : WantedBy(*c) != 0;
  });
}

// Calls `found` for what stops the pointer, front first, until it answers true.
template <class F>
bool Search(Object& o, Vec2 at, F& found) {
  if (!o.Active()) return false;
  const Transform2D& world = o.World();
  if (std::abs(Cross(world.right, world.up)) < 1e-12f) return false;  // flat: nothing to touch
  bool inside = o.LocalRect().Has(world.Inverse() * at);
  if (o.clips && !inside) return false;
  for (size_t i = o.children().size(); i-- > 0;)
    if (Search(*o.children()[i], at, found)) return true;
  return inside && Stops(o) && found(o);
}

// Calls a hook of all targets on an object that want its kind; they may end the object.
template <class F>
void Send(const Ref<Object>& to, int kind, F hook) {
  for (size_t i = 0; to && i < to->components().size(); ++i) {
    Component& c = *to->components()[i];
    if (WantedBy(c) & kind) Guard("pointer", [&] { hook(dynamic_cast<PointerTarget&>(c)); });
  }
}

bool SendClick(const Ref<Object>& to, const Pointer& p) {
  NoteClick(to, p.at);
  bool taken = false;
  Send(to, PointerTarget::kClick, [&](PointerTarget& t) { taken |= t.OnClick(p); });
  return taken;
}

// Whom a drag is for: the nearest that follows its direction, else simply the nearest.
Object* DragTaker(Object* nearest, Vec2 direction) {
  for (Object* o = nearest; o; o = TakerOf(o->parent(), PointerTarget::kDrag))
    for (auto& c : o->components())
      if (WantedBy(*c) & PointerTarget::kDrag && dynamic_cast<PointerTarget&>(*c).Follows(direction))
        return o;
  return nearest;
}

}  // namespace

std::vector<Object*> ObjectsAt(Vec2 at) {
  std::vector<Object*> all;
  auto found = [&](Object& o) {
    all.push_back(&o);
    return false;
  };
  Search(App::State<Scene>().interface(), at, found);
  return all;
}
Object* ObjectAt(Vec2 at) {
  Object* front = nullptr;
  auto found = [&](Object& o) { return front = &o; };
  Search(App::State<Scene>().interface(), at, found);
  return front;
}
Object* TakerOf(Object* from, int kinds) {
  while (from && !(WantedBy(*from) & kinds)) from = from->parent();
  return from;
}
bool Click(Object& o) {
  Pointer p;
  p.at = p.start = o.WorldRect().mid;
  return SendClick(o, p);
}

void Pointers::Step() {
  auto& input = App::State<Input>();
  for (size_t i = 0; i < input.touches.size(); ++i)
    if (const Touch touch = input.touches[i]; touch.phase == Touch::kEnded)
      FeedTap(*this, touch);
    else
      Feed(touch);
  if (input.wheel != Vec2{})
    Send(DragTaker(TakerOf(ObjectAt(input.mouse), PointerTarget::kDrag), input.wheel), PointerTarget::kDrag,
         [&](PointerTarget& t) { t.OnWheel(input.wheel); });
  if (input.Pressed(Key::Back)) App::State<BackKeys>().Press();
}

bool Pointers::Feed(const Touch& touch) {
  if (touch.phase == Touch::kBegan) {
    End(touch.id, touch.at, true);  // its end was lost
    Begin(touch);
    return false;
  }
  if (touch.phase == Touch::kEnded || touch.phase == Touch::kCancelled)
    return End(touch.id, touch.at, touch.phase == Touch::kCancelled);
  for (size_t i = 0; i < fingers_.size(); ++i)
    if (fingers_[i].now.id == touch.id) {
      Finger f = fingers_[i];  // hooks may feed touches themselves
      Move(f, touch.at);
      for (auto& now : fingers_)
        if (now.now.id == touch.id) now = f;
      break;
    }
  return false;
}

Object* Pointers::Clicked(int id) const {
  const auto finger = std::ranges::find(fingers_, id, [](const Finger& f) { return f.now.id; });
  return finger == fingers_.end() ? nullptr : finger->clicked.object.Get();
}

Pointers::Target::Target(Object* o) : object(o) {
  if (o) {
    inwards = o->World().Inverse();
    area = o->LocalRect();
  }
}
bool Pointers::Target::Under(Vec2 at, Object* front) const {
  return object && area.Has(inwards * at) && !Covers(front, *object);
}

void Pointers::Begin(const Touch& touch) {
  Finger f;
  f.now.id = touch.id;
  f.now.at = f.now.start = touch.at;
  Object* hit = ObjectAt(touch.at);
  f.pressed = Target(TakerOf(hit, PointerTarget::kPress));
  f.clicked = Target(TakerOf(hit, PointerTarget::kClick));
  f.dragged = TakerOf(hit, PointerTarget::kDrag);
  fingers_.push_back(f);
  for (Ref<Object> o = f.dragged; o; o = TakerOf(o->parent(), PointerTarget::kDrag))
    Send(o, PointerTarget::kDrag, [&](PointerTarget& t) { t.OnHold(f.now); });
  Send(f.pressed.object, PointerTarget::kPress, [&](PointerTarget& t) { t.OnPress(f.now); });
}

void Pointers::Move(Finger& f, Vec2 at) {
  f.now.step = at - f.now.at;
  f.now.at = at;
  if (f.now.step == Vec2{}) return;
  Vec2 moved = at - f.now.start;
  if (!f.dragging && f.dragged) {
    bool at_once = (WantedBy(*f.dragged) & PointerTarget::kDragAtOnce) == PointerTarget::kDragAtOnce;
    if (at_once || moved.Length() >= kTapRadius) {
      f.dragging = true;
      f.dragged = DragTaker(f.dragged.Get(), moved);
      f.clicked = {};
      if (f.pressed.object != f.dragged) {
        Send(f.pressed.object, PointerTarget::kPress, [&](PointerTarget& t) { t.OnRelease(f.now); });
        f.pressed = {};
      }
      Send(f.dragged, PointerTarget::kDrag, [&](PointerTarget& t) { t.OnDragStart(f.now); });
    }
  }
  if (f.dragging) Send(f.dragged, PointerTarget::kDrag, [&](PointerTarget& t) { t.OnDrag(f.now); });
  if (f.pressed.object) {
    Object* front = ObjectAt(at);
    bool inside = IsBelow(front, *f.pressed.object) || f.pressed.Under(at, front);
    if (std::exchange(f.inside, inside) && !inside)
      Send(f.pressed.object, PointerTarget::kPress, [&](PointerTarget& t) { t.OnExit(f.now); });
  }
}

bool Pointers::End(int id, Vec2 at, bool cancelled) {
  auto it = std::find_if(fingers_.begin(), fingers_.end(), [id](auto& f) { return f.now.id == id; });
  if (it == fingers_.end()) return false;
  Finger f = *it;
  fingers_.erase(it);
  if (!cancelled) Move(f, at);
  Object* front = ObjectAt(at);
  bool click = !cancelled && f.clicked.object &&
               (TakerOf(front, PointerTarget::kClick) == f.clicked.object.Get() ||
                (!IsBelow(front, *f.clicked.object) && f.clicked.Under(at, front)));
  Send(f.pressed.object, PointerTarget::kPress, [&](PointerTarget& t) { t.OnRelease(f.now); });
  if (f.dragging) Send(f.dragged, PointerTarget::kDrag, [&](PointerTarget& t) { t.OnDragEnd(f.now); });
  return click && SendClick(f.clicked.object, f.now);
}

}  // namespace engine
