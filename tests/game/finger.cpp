/*
 * Turns the live object tree of the interface into things that can be seen and pressed, and sends
 * touches, keys and text back through the engine's own input. VisibleWidgets() walks down from the
 * scene's interface and wraps what takes taps in a Widget; ReachableWidgets() keeps those for
 * which the engine finds a point to tap. Patterns are matched against Path(), which a Widget works
 * out once and then keeps, even if its object is renamed or moved. Blemishes() and
 * UnreadableWords() scan pictures and labels instead, and need a Widget just to say where one
 * lies.
 */
#include "game/finger.h"

#include <cmath>
#include <map>

#include "engine/core/handlers.h"
#include "engine/core/scene.h"
#include "engine/core/text.h"
#include "engine/render/gallery.h"
#include "engine/render/screen.h"
#include "engine/render/snapshot.h"
#include "engine/services/forms.h"
#include "engine/ui/button.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"
#include "engine/ui/list_view.h"
#include "engine/ui/pointer.h"
#include "engine/ui/press.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "ui/framework/ui_logic_button.h"
#include "ui/widgets/tabs.h"

using engine::PointerTarget;

namespace {

// An object counts only when TakerOf() names the object itself for a press or click. A picture
// whose taps end at another object is left out, so that the same button is not listed twice.
bool TakesTaps(const Object& o) {
  if (const auto* slider = o.Find<engine::Slider>(); slider && !slider->enabled) return false;
  if (const auto* button = o.Find<engine::Button>(); button && !button->enabled) return false;
  const auto* target = o.Find<PointerTarget>();
  return target &&
         engine::TakerOf(const_cast<Object*>(&o), PointerTarget::kPress | PointerTarget::kClick) == &o;
}

}  // namespace

// An asset "ui/UIMail" gives "UIMail". Without a slash rfind() returns npos, and npos + 1 wraps to
// 0, so the whole name stays.
std::string Widget::Screen() const {
  const auto* form = object_->FindAbove<engine::Form>();
  return form ? form->asset().substr(form->asset().rfind('/') + 1) : "";
}

// Takes the first call of the first filled handler list that this very object sends; lists
// reported for other senders are passed over.
std::string Widget::Handler() const {
  std::string found;
  engine::EachHandlers(*object_, [&](Object& sender, std::string_view, engine::Handlers& handlers) {
    if (!found.empty() || &sender != &*object_ || handlers.calls.empty()) return;
    const auto& call = handlers.calls.front();
    found = call.has_value ? call.handler + "(" + call.value + ")" : call.handler;
  });
  return found;
}

std::string Widget::Name() const { return Screen() + "/" + object_->name + ":" + Handler(); }

// Built from the object upwards, each parent put in front, and ended below the form, whose name
// Screen() supplies: "UIMail/List/Cell:OnClickRead". "(Clone)" and what follows it is cut off, so
// that copies made from one template share a path.
const std::string& Widget::Path() const {
  if (!path_.empty()) return path_;
  std::string path = ":" + Handler();
  for (const Object* o = &*object_; o && !o->Find<engine::Form>(); o = o->parent())
    path = "/" + o->name.substr(0, o->name.find("(Clone)")) + path;
  return path_ = Screen() + path;
}

// The pattern is not tied to either end of the path. Each piece is looked for from where the one
// before it was found, so pieces in the wrong order do not fit.
bool Widget::Is(std::string_view pattern) const {
  size_t at = 0;
  for (const std::string_view piece : engine::Split(pattern, '*')) {
    at = Path().find(piece, at);
    if (at == std::string::npos) return false;
  }
  return true;
}

std::string Widget::Words() const {
  std::string words;
  for (const auto* label : object_->AllBelow<engine::Label>(false))
    if (!label->text.empty()) words += (words.empty() ? "" : " ") + label->text;
  return words;
}

bool Widget::HasRedDot() const {
  return std::ranges::any_of(object_->AllBelow<engine::Image>(false),
                             [](const engine::Image* image) { return image->sprite.name == "dot"; });
}

// Going on only below active objects keeps out one that is active itself but lies in a hidden
// parent.
bool Widget::Shows(std::string_view object) const {
  bool found = false;
  object_->EachBelow([&](const Object& o) {
    found |= o.Active() && o.name == object;
    return o.Active();
  });
  return found;
}

// The icon of a UILogicButton decides if it has one, otherwise the object's own image; with
// neither it is not grey.
bool Widget::IsGrey() const {
  const auto* button = object_->Find<UILogicButton>();
  const auto* face = button && button->iconImg ? button->iconImg.Get() : object_->Find<engine::Image>();
  return face && face->grey;
}

bool Widget::TakesBackKey() const { return object_->Find<engine::BackKey>(); }

bool Widget::IsInList() const { return object_->FindAbove<engine::ListView>(); }

bool Widget::IsTab() const {
  return (object_->Find<engine::Toggle>() && object_->FindAbove<engine::ToggleGroup>()) ||
         object_->FindAbove<Tabs>();
}

// The object may be gone since the widget was made, so the reference is tested first. Methods such
// as Words() do not test it and need a living object.
bool Widget::CanReach() const { return object_ && engine::TapPoint(*object_); }

// The point is worked out anew at each tap, so what moved or covered the object in the meantime
// counts. Without a point no touch is sent.
bool Widget::Tap() const {
  const auto at = object_ ? engine::TapPoint(*object_) : std::nullopt;
  if (at) engine::TapAt(*at);
  return at.has_value();
}

std::vector<Widget> VisibleWidgets(const Object& root) {
  std::vector<Widget> all;
  root.EachBelow([&](const Object& o) {
    if (o.Active() && TakesTaps(o)) all.emplace_back(const_cast<Object&>(o));
    return o.Active();
  });
  return all;
}

std::vector<Widget> VisibleWidgets() { return VisibleWidgets(App::State<engine::Scene>().interface()); }

std::vector<Widget> ReachableWidgets() {
  auto all = VisibleWidgets();
  std::erase_if(all, [](const Widget& widget) { return !widget.CanReach(); });
  return all;
}

// False also when no visible widget fits, so it does not prove that the button is there.
bool IsGrey(std::string_view pattern) {
  const auto all = VisibleWidgets();
  const auto found = std::ranges::find_if(all, [&](const Widget& widget) { return widget.Is(pattern); });
  return found != all.end() && found->IsGrey();
}

std::vector<std::string> Blemishes() {
  constexpr float kSmallestLetters = 16;  // of which a small phone's width has 750
  std::vector<std::string> found;
  const auto note = [&](const Component& c, const std::string& what) {
    found.push_back(Widget(c.object()).Path() + " " + what);
  };
  const Object& all = App::State<engine::Scene>().interface();
  for (const auto* image : all.AllBelow<engine::Image>(false)) {
    const std::string& name = image->sprite.name;
    if (!name.empty() && App::State<engine::Gallery>().Find(name).kind == engine::Gallery::Entry::kMissing)
      note(*image, "lacks the picture " + name);
  }
  for (const auto* label : all.AllBelow<engine::Label>(false)) {
    if (!label->tags || label->text.empty()) continue;  // without tags: typed by a player
    if (label->text.find("<NoKey>") != std::string::npos) note(*label, "shows " + label->text);
    if (label->text.find("{0}") != std::string::npos) note(*label, "is not filled in: " + label->text);
    const auto* fitter = label->object().Find<engine::TextFitter>();
    if (fitter && fitter->width) continue;  // its room follows the text, in the next frame
    const float scale = engine::LaidOut(label->text, *label, label->object().Size()).scale;
    // Size 24 at scale 0.5 leaves 12 and is noted; size 32 leaves 16 and passes. A label set
    // smaller than 16 is noted even unscaled.
    if (label->size * scale < kSmallestLetters) note(*label, "has no room for " + label->text);
  }
  return found;
}

std::vector<std::string> UnreadableWords(engine::Snapshot& camera) {
  constexpr float kLeastContrast = 1.8f;  // between the brightnesses, as in guides for readable texts
  constexpr float kFaint = 1.02f;         // covered by something, or scrolled away
  // Undoes the screen's gamma, then weighs red, green and blue. The added 0.05 keeps black from
  // dividing by zero: white against black is 1.05 / 0.05 = 21.
  const auto brightness = [](uint32_t argb) {
    const auto part = [&](int shift) { return std::pow(float(argb >> shift & 255) / 255, 2.2f); };
    return 0.2126f * part(16) + 0.7152f * part(8) + 0.0722f * part(0) + 0.05f;
  };
  const Object& all = App::State<engine::Scene>().interface();
  std::map<const Object*, int> order;  // in which they are drawn
  all.EachBelow([&](const Object& o) {
    order.emplace(&o, int(order.size()));
    return o.Active();
  });
  // What lies under a veil, such as claimed rewards, is meant to be dim; so is what fades or scrolls away.
  const auto pictures = all.AllBelow<engine::Image>(false);
  // Only the middle of the label is tested. A picture drawn later that covers it counts as a veil,
  // however transparent that picture is.
  const auto isDimmed = [&](const Object& o) {
    for (const Object* above = &o; above; above = above->parent())
      if (above->alpha < 1 || (above->clips && !above->WorldRect().Has(o.WorldRect().mid))) return true;
    return std::ranges::any_of(pictures, [&](const engine::Image* image) {
      return order[&image->object()] > order[&o] && image->object().WorldRect().Has(o.WorldRect().mid);
    });
  };
  const engine::Pixels with = camera.Take();
  std::vector<std::pair<engine::Label*, std::string>> labels;
  for (auto* label : all.AllBelow<engine::Label>(false)) {
    // The texts are taken out of the labels here, so that the second picture shows just what lies
    // behind them; the loop below puts each one back.
    if (!label->text.empty() && !isDimmed(label->object()))
      labels.emplace_back(label, std::exchange(label->text, ""));
  }
  const engine::Pixels without = camera.Take();
  std::vector<std::string> found;
  const float scale = App::State<engine::Screen>().PixelsPerUnit();
  for (auto& [label, text] : labels) {
    label->text = text;
    const engine::Rect place = label->object().WorldRect();
    // World coordinates start at the centre and point up, pixel rows count from the top. With 900
    // rows and scale 0.5, a y of 100 lands in row 450 - 50 = 400.
    const Vec2 middle{float(with.w) / 2 + place.mid.x * scale, float(with.h) / 2 - place.mid.y * scale};
    const Vec2 half = place.size * scale / 2;
    float contrast = 1;
    for (int y = std::max(0, int(middle.y - half.y)); y < std::min(with.h, int(middle.y + half.y)); ++y)
      for (int x = std::max(0, int(middle.x - half.x)); x < std::min(with.w, int(middle.x + half.x)); ++x)
        if (with.At(x, y) != without.At(x, y)) {
          const float a = brightness(with.At(x, y)), b = brightness(without.At(x, y));
          // The strongest pixel decides, since the soft edges of letters blend with the background
          // and differ less.
          contrast = std::max(contrast, std::max(a, b) / std::min(a, b));
        }
    // Contrast stays 1 if no pixel changed, which means hidden words, not bad ones. Brightnesses
    // 0.3 and 0.2 give 1.5 and are reported; 0.4 and 0.2 give 2 and pass.
    if (contrast > kFaint && contrast < kLeastContrast)
      found.push_back(Widget(label->object()).Path() + " hardly shows " + text + " (contrast " +
                      std::to_string(contrast).substr(0, 4) + ")");
  }
  return found;
}

// From y 0 to 400 the finger moves to 100, 200, 300 and 400 and lifts there; no frame is played in
// between.
void Swipe(Vec2 from, Vec2 to) {
  constexpr int kFinger = 7, kMoves = 4;
  auto& pointers = App::State<engine::Pointers>();
  pointers.Feed({kFinger, from, engine::Touch::kBegan});
  for (int move = 1; move <= kMoves; ++move)
    pointers.Feed({kFinger, from + (to - from) * (float(move) / kMoves), engine::Touch::kMoved});
  pointers.Feed({kFinger, to, engine::Touch::kEnded});
}

void PressBackKey() {
  App::State<engine::Input>().KeyDown(engine::Key::Back);
  App::State<engine::Input>().KeyUp(engine::Key::Back);
}

void TypeText(const std::string& text) { App::State<engine::Input>().Type(text); }
