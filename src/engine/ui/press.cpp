#include "engine/ui/press.h"

#include "engine/core/handlers.h"
#include "engine/core/scene.h"
#include "engine/ui/pointer.h"

namespace engine {
namespace {

std::string PathOf(const Object& o) {
  std::string path = o.name;
  for (const Object* p = o.parent(); p && p->parent(); p = p->parent()) path = p->name + "/" + path;
  return "'" + path + "'";
}

bool Carries(const Object& o, std::string_view handler, std::string_view value) {
  for (auto& c : o.components())
    if (auto* entry = c->FindClass())
      for (auto& f : entry->fields())
        if (f.type().id == typeid(Handlers))
          for (auto& call : static_cast<const Handlers*>(f.In(dynamic_cast<const void*>(c.get())))->calls)
            if (call.handler == handler && (value.empty() || call.value == value)) return true;
  return false;
}

// Taps one of five points (a badge may cover the middle). Answers what is in the way, or nothing.
std::string Try(Object& o) {
  if (!o.ActiveInTree()) return PathOf(o) + " is hidden";
  std::string why;
  Rect room = o.LocalRect();
  for (Vec2 part : {Vec2{0, 0}, {-0.35f, 0}, {0.35f, 0}, {0, 0.35f}, {0, -0.35f}}) {
    Vec2 at = o.World() * (room.mid + room.size * part);
    if (!App::State<Scene>().interface().WorldRect().Has(at)) {
      if (why.empty()) why = PathOf(o) + " lies outside the screen";
      continue;
    }
    const Object* view = o.parent();
    while (view && !(view->clips && !view->WorldRect().Has(at))) view = view->parent();
    Object* front = ObjectAt(at);
    if (!view && TakerOf(front, PointerTarget::kPress | PointerTarget::kClick) == &o) {
      constexpr int kTester = -1000;  // no finger has this number
      auto& pointers = App::State<Pointers>();
      Ref<Object> still(o);
      std::string name = PathOf(o);
      bool clicks = TakerOf(&o, PointerTarget::kClick) == &o;
      pointers.Feed({kTester, at, Touch::kBegan});
      bool taken = pointers.Feed({kTester, at, Touch::kEnded});
      return taken || !clicks ? "" : name + (still ? " is disabled" : " has gone at the press");
    }
    if (why.empty())
      why = PathOf(o) + (view    ? " lies outside " + PathOf(*view)
                         : front ? " is covered by " + PathOf(*front)
                                 : " takes no taps");
  }
  return why;
}

}  // namespace

void PressBelow(Object& root, std::string_view handler, std::string_view value) {
  std::vector<Ref<Object>> carriers;
  root.EachBelow([&](const Object& o) {
    if (Carries(o, handler, value)) carriers.push_back(const_cast<Object&>(o));
    return true;
  });
  std::string why;
  for (auto& o : carriers) {
    std::string now = Try(*o);
    if (now.empty()) return;
    if (why.empty() || o->ActiveInTree()) why = now;
  }
  std::string name(handler);
  if (!value.empty()) name += "(" + std::string(value) + ")";
  throw std::runtime_error(name + ": " + (why.empty() ? "no widget carries it" : why));
}
void Press(std::string_view handler, std::string_view value) {
  PressBelow(App::State<Scene>().interface(), handler, value);
}
void Press(Object& widget) {
  std::string why = Try(widget);
  if (!why.empty()) throw std::runtime_error(why);
}

}  // namespace engine
