/*
 * Finds widgets by the handlers in their fields, looks for a point where a tap would really reach
 * them, and feeds a finger going down and up there. PressBelow hands the carriers to Try one by
 * one until a tap succeeds; Try gets the spot from TapPoint and sends the touches through TapAt.
 * Failing that, the reason goes into the thrown error.
 */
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

// Searches the described fields for Handlers. Components without a class description are skipped,
// and an empty value matches whatever constant a call has.
bool Carries(const Object& o, std::string_view handler, std::string_view value) {
  for (auto& c : o.components())
    if (auto* entry = c->FindClass())
      for (auto& f : entry->fields())
        if (f.type().id == typeid(Handlers))
          for (auto& call : static_cast<const Handlers*>(f.In(dynamic_cast<const void*>(c.get())))->calls)
            if (call.handler == handler && (value.empty() || call.value == value)) return true;
  return false;
}

// The middle first; a badge may cover it. Behind a large window only the margins can be reached.
constexpr Vec2 kTapPoints[] = {{0, 0},      {-0.35f, 0}, {0.35f, 0},  {0, 0.35f},
                               {0, -0.35f}, {0, 0.46f},  {0, -0.46f}, {0.48f, 0}};

// `part` is a share of the size, counted from the middle: on a widget 200 wide, 0.48 lies 96 to
// the right, 4 inside the edge.
Vec2 PointOn(const Object& o, Vec2 part) {
  return o.World() * (o.LocalRect().mid + o.LocalRect().size * part);
}

const Object* ClippingParent(const Object& o, Vec2 at) {
  const Object* view = o.parent();
  while (view && !(view->clips && !view->WorldRect().Has(at))) view = view->parent();
  return view;
}

bool IsOnScreen(Vec2 at) { return App::State<Scene>().interface().WorldRect().Has(at); }

std::string Obstacle(const Object& o) {
  if (!o.ActiveInTree()) return " is hidden";
  const Vec2 at = PointOn(o, {});
  if (!IsOnScreen(at)) return " lies outside the screen";
  if (const Object* view = ClippingParent(o, at)) return " lies outside " + PathOf(*view);
  const Object* front = ObjectAt(at);
  return front ? " is covered by " + PathOf(*front) : " takes no taps";
}

// Taps it. Returns what is in the way, or nothing.
std::string Try(Object& o) {
  const std::string name = PathOf(o);
  const auto at = TapPoint(o);
  if (!at) return name + Obstacle(o);
  // The tap may destroy or change the widget, so both are noted before it. For a widget that takes
  // presses but no clicks, a false from TapAt is no failure.
  const Ref<Object> still(o);
  const bool clicks = TakerOf(&o, PointerTarget::kClick) == &o;
  return TapAt(*at) || !clicks ? "" : name + (still ? " is disabled" : " has gone at the press");
}

}  // namespace

std::optional<Vec2> TapPoint(const Object& widget) {
  if (!widget.ActiveInTree()) return std::nullopt;
  const Object& screen = App::State<Scene>().interface();
  // Larger in both directions: its own points could all lie off the screen. At twice the screen's
  // width, 0.48 of it is almost a whole screen from the middle.
  const bool is_larger = widget.Size().x > screen.Size().x && widget.Size().y > screen.Size().y;
  for (const Vec2 part : kTapPoints) {
    const Vec2 at = PointOn(is_larger ? screen : widget, part);
    if (IsOnScreen(at) && !ClippingParent(widget, at) &&
        TakerOf(ObjectAt(at), PointerTarget::kPress | PointerTarget::kClick) == &widget)
      return at;
  }
  return std::nullopt;
}

bool TapAt(Vec2 at) {
  constexpr int kTester = -1000;  // no finger has this number
  auto& pointers = App::State<Pointers>();
  pointers.Feed({kTester, at, Touch::kBegan});
  return pointers.Feed({kTester, at, Touch::kEnded});
}

void PressBelow(Object& root, std::string_view handler, std::string_view value) {
  // Gathered before the first tap, because handlers may change the tree during the walk.
  std::vector<Ref<Object>> carriers;
  root.EachBelow([&](const Object& o) {
    if (Carries(o, handler, value)) carriers.push_back(const_cast<Object&>(o));
    return true;
  });
  std::string why;
  for (auto& o : carriers) {
    std::string now = Try(*o);
    if (now.empty()) return;
    // The reason of a visible widget replaces that of a hidden one, never the other way round.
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
