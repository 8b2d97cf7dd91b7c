/*
 * Writes template text for a class that has no template, from its registered fields and actions.
 * Make turns each of them that the caller has not already given into a described box, puts boxes
 * of fixed height first, and has Place set them in rows. If the result is too high, everything is
 * placed again at a smaller scale. A field whose class has no template or look of its own is laid
 * out by a nested Generator, first to measure it and later to write it.
 */
#include "engine/assets/generated_layout.h"

#include <algorithm>
#include <cmath>

#include "engine/assets/resources.h"
#include "engine/core/scene.h"

namespace engine {
namespace {

constexpr float kGap = 14;
constexpr int kElements = 3;  // of a list of widgets
constexpr int kDeepest = 3;   // classes within classes

// How a widget looks that has no template of its own. Width 0: half a row; height 0: shares what is left.
struct Look {
  std::string_view type;
  const char* words;
  Vec2 size;
  bool text = false;  // shows its field's name
};
// The first row that fits the sample wins, so a special type must stand before a more general one.
// Place cuts the width of 10000 to that of the row, which gives the widget a row to itself.
const Look kLooks[] = {
    {"Label", "align=Left", {0, 44}, true},  {"Button", "sprite=plain", {0, 76}, true},
    {"Toggle", "sprite=tile", {72, 72}},     {"Slider", "sprite=well", {0, 44}},
    {"InputField", "sprite=well", {0, 68}},  {"Dropdown", "sprite=well", {0, 68}},
    {"ListView", "sprite=well", {10000, 0}}, {"ScrollArea", "sprite=well", {10000, 0}},
    {"RowLayout", "", {10000, 110}},         {"ColumnLayout", "", {10000, 0}},
    {"GridLayout", "", {10000, 0}},          {"Image", "sprite=tile", {104, 104}},
};

// `head` and `words` form the widget's line; a `caption` adds a child line below it.
struct Box {
  std::string head, words, caption;
  Vec2 size;
  const ClassEntry* inside = nullptr;  // a class without a template: its own widgets stand in the box
};

// Good for one Make: the collected boxes and `first_` are not reset.
class Generator {
 public:
  Generator(Resources& store, int depth) : store_(store), depth_(depth) {}

  GeneratedLayout Make(const ClassEntry& type, Vec2 room,
                       const std::function<bool(std::string_view)>& given) {
    width_ = room.x;
    for (auto& f : type.fields()) {
      if (given(f.name)) continue;
      const Type& t = f.type();
      const std::string name(f.name);
      if (t.kind != Type::kList) Field(name, t);
      // A list field `items` yields `items.0`, `items.1` and `items.2`.
      for (int i = 0; t.kind == Type::kList && i < kElements; ++i)
        Field(name + "." + std::to_string(i), t.element());
    }
    for (auto& a : type.actions())
      if (!given(a.name)) Action(a);
    for (bool high : {true, false})  // what shares the rest of the room comes last
      for (auto& b : found_)
        if ((b.size.y > 0) == high) boxes_.push_back(b);
    if (boxes_.empty()) return {holders_};
    // The scale goes 1, 0.92, 0.846 and so on until the rows fit. A room without height accepts
    // the first try, and below 0.05 the layout is taken even if it is too high.
    for (float k = 1;; k *= 0.92f) {
      GeneratedLayout layout = Place(room, k);
      if (room.y <= 0 || layout.height <= room.y || k < 0.05f) return layout;
    }
  }

 private:
  // The cases run from the most specific to the plainest: an asset, a type without a class entry,
  // a template of its own, a known look, a nested layout and at last a captioned tile.
  void Field(const std::string& name, const Type& t) {
    if (t.kind == Type::kAsset) {  // nothing to see, but what the class copies must be there
      holders_ += name + (t.id == typeid(Object) ? " 100x100 sprite=tile" : "") + "\n";
      return;
    }
    if (t.kind != Type::kReference) return;
    const ClassEntry* entry = ClassEntry::Find(t.id);
    if (!entry) return void(found_.push_back({name, "sprite=tile", name, {160, 64}}));
    if (const std::string own = store_.Find(entry->name); !own.empty()) {
      // A template whose root has no size cannot be given a place by it, so the search goes on
      // with the looks.
      if (Vec2 size = store_.Get(own).root->Size(); size.x > 0 && size.y > 0)
        return void(found_.push_back({name, "", "", size}));
    }
    if (!entry->make) return;
    // The type test needs a living object, so one is made just for this call.
    Own<Living> sample(entry->make());
    for (auto& look : kLooks) {
      auto* is = ClassEntry::Find(look.type);
      if (!is || !is->is(*sample)) continue;
      // A Label shows the field's name as its own text, while a Button needs a caption for it.
      const bool label = look.type == "Label";
      return void(found_.push_back({name, std::string(look.words) + (label ? " text=" + name : ""),
                                    look.text && !label ? name : "", look.size}));
    }
    // The depth limit also ends the descent when a class contains itself.
    if (depth_ < kDeepest) {
      // Only the height is kept here. Half a row is the width that Place will give a box of width
      // 0: in a room of 600 it is 293.
      const GeneratedLayout inner = Generator(store_, depth_ + 1).Make(*entry, {Half(), 0}, Nothing);
      if (inner.height > 0) return void(found_.push_back({name, "", "", {0, inner.height}, entry}));
    }
    found_.push_back({name, "sprite=tile", name, {160, 64}});
  }
  // An action `Buy` that takes a number becomes `onClick=Buy(0)`. For a reference no constant can
  // be written, so the name stands alone. The first action gets the gold sprite.
  void Action(const engine::Action& a) {
    std::string call(a.name);
    if (a.argument && a.argument->kind != Type::kReference) call += "(" + Sample(*a.argument) + ")";
    const char* skin = first_ ? "sprite=gold" : "sprite=plain";
    first_ = false;
    found_.push_back({"- " + std::string(a.name), skin + (" onClick=" + call), std::string(a.name), {0, 76}});
  }
  static std::string Sample(const Type& t) {  // some constant that the handler takes
    switch (t.kind) {
      case Type::kBool:
        return "true";
      case Type::kEnum:
        return t.names().empty() ? "0" : std::string(t.names()[0].name);
      case Type::kText:
        return "x";
      default:
        return "0";
    }
  }

  // Rows from above; `k` is the scale of everything.
  GeneratedLayout Place(Vec2 room, float k) {
    std::string out = holders_;
    // Positions and sizes are in unscaled units, and `n` applies the scale when writing. At a
    // scale of 0.5 a room of 600 counts as 1200 wide, so more boxes fit in a row.
    float x = 0, y = 0, row = 0, width = room.x / k, open = 0;
    const auto open_ones = std::count_if(boxes_.begin(), boxes_.end(), [](auto& b) { return b.size.y == 0; });
    auto n = [&](float v) { return std::to_string(int(v * k)); };
    for (auto& b : boxes_) {
      Vec2 size{b.size.x > 0 ? std::min(b.size.x, width) : std::floor((width - kGap) / 2), b.size.y};
      if (size.y == 0) {  // the first of them divides the rest
        if (open == 0) {
          // All boxes of fixed height are already placed, so this is the true rest, with 900
          // assumed for a room without height. If 1000 is the room, 200 is taken and two boxes are
          // open, each gets 800 / 2 - 14 = 386.
          const float left = (room.y > 0 ? room.y / k : 900) - y - row;
          open = std::max(150.0f, left / float(open_ones) - kGap);
        }
        size.y = open;
      }
      // The 1 allows for rounding. Two halves of 293 with the gap make 600 and stay in one row.
      if (x > 0 && x + size.x > width + 1) {
        x = 0;
        y += row + kGap;
        row = 0;
      }
      const std::string font = " size=" + n(26);
      // `y` grows downwards here, but is written negative for an offset from the top.
      out += b.head + " " + b.words + " " + n(size.x) + "x" + n(size.y) + " topleft @" + n(x) + "," + n(-y);
      if (b.words.find(" text=") != b.words.npos) out += font;
      out += "\n";
      if (!b.caption.empty()) out += "  - Caption fill=4 text=" + b.caption + font + "\n";
      if (b.inside) {
        // The inner room is already scaled, and the nested layout may shrink further to fit it.
        // Indenting its lines makes them children of this box.
        GeneratedLayout inner = Generator(store_, depth_ + 1).Make(*b.inside, size * k, Nothing);
        for (auto line : Split(inner.text, '\n'))
          if (!line.empty()) out += "  " + std::string(line) + "\n";
      }
      x += size.x + kGap;
      row = std::max(row, size.y);
    }
    return {out, (y + row) * k};
  }
  float Half() const { return std::floor((width_ - kGap) / 2); }
  static bool Nothing(std::string_view) { return false; }

  Resources& store_;
  const int depth_;
  float width_ = 0;
  bool first_ = true;
  std::string holders_;
  std::vector<Box> found_, boxes_;  // as described, as placed
};

}  // namespace

GeneratedLayout GenerateLayout(Resources& store, const ClassEntry& type, Vec2 room,
                               const std::function<bool(std::string_view)>& given) {
  return Generator(store, 0).Make(type, room, given);
}

// Without a cell width the result is a full page with a window; otherwise it is a list cell as
// high as its content needs.
std::string GenerateTemplate(Resources& store, const ClassEntry& type, float cell_width) {
  const std::string name(type.name);
  if (cell_width <= 0)
    return "+" + name +
           " fill\n"
           "  - Ground fill sprite=ground\n"
           "  - Body fill\n"
           "    - Window fill=24,90,24,90 sprite=panel\n"
           "      ... fill=30,34,30,34\n";
  // The margins of 16 and 14 on each side take 32 from the width and add 28 to the height. Content
  // 76 high gives a cell of 104, and the lowest cell is 88.
  const GeneratedLayout inner = GenerateLayout(store, type, {cell_width - 32, 0}, [](auto) { return false; });
  return "+" + name + " " + std::to_string(int(cell_width)) + "x" +
         std::to_string(int(std::max(inner.height, 60.0f)) + 28) +
         "\n  - Back fill sprite=tile\n  ... fill=16,14,16,14\n";
}

// Works down from the root, which gets the least canvas. Along a stretched axis the size is added
// to the parent's room: 1080 with -60 leaves 1020. An object with no size at all takes the
// parent's room. One of 400x0 that does not stretch has height 0, which GenerateLayout treats as
// unlimited.
Vec2 RoomOf(const Object& o) {
  const Vec2 above = o.parent() ? RoomOf(*o.parent()) : Scene::kLeastCanvas;
  const Anchoring& anchoring = o.anchoring();
  const bool sized = anchoring.size.x != 0 || anchoring.size.y != 0;
  return {anchoring.stretch_x || !sized ? above.x + anchoring.size.x : anchoring.size.x,
          anchoring.stretch_y || !sized ? above.y + anchoring.size.y : anchoring.size.y};
}

}  // namespace engine
