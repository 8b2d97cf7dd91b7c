/*
 * Sizes and places objects by their contents, their parent or their text. Each frame LateUpdate()
 * compares a hash of what a layout depends on with seen_, and runs LayOut() only when they differ.
 * A change then travels up through the layouts of the parents, while LayOutNow() does a whole
 * subtree at once from the bottom up. Rows, columns and grids share the same steps: count the
 * children, fit the own size to them, then put each one in place.
 */
#include "engine/ui/layout.h"

#include <algorithm>
#include <bit>
#include <functional>

#include "engine/core/text.h"
#include "engine/ui/graphic.h"

namespace engine {
REGISTER(RowLayout);
REGISTER(ColumnLayout);
REGISTER(GridLayout);
REGISTER(AspectFitter);
REGISTER(TextFitter);

namespace {

struct Hash {
  uint64_t value = 0xcbf29ce484222325;
  // The order of the values matters, so swapping two children counts as a change too.
  Hash& operator<<(uint64_t v) {
    value = (value ^ v) * 0x100000001b3;
    value ^= value >> 29;
    return *this;
  }
  // Takes the bits of the number, so 0 and -0 count as different, which costs no more than another
  // layout.
  Hash& operator<<(float v) { return *this << uint64_t(std::bit_cast<uint32_t>(v)); }
  Hash& operator<<(Vec2 v) { return *this << v.x << v.y; }
  Hash& operator<<(int v) { return *this << uint64_t(v); }
  Hash& operator<<(const Sides& s) { return *this << s.left << s.bottom << s.right << s.top; }
};

}  // namespace

void SetLength(Object& o, bool along_x, float to) {
  // Touches one axis only, and ends the stretch there along with setting the length.
  Anchoring anchoring = o.anchoring();
  (along_x ? anchoring.stretch_x : anchoring.stretch_y) = false;
  (along_x ? anchoring.size.x : anchoring.size.y) = to;
  o.SetAnchoring(anchoring);
}

// ---- when

void LayOutNow(Object& root) {
  // Children come first, because the layout of a parent measures their sizes. An inactive child is
  // left out with all that is below it.
  for (size_t i = 0; i < root.children().size(); ++i)
    if (root.children()[i]->Active()) LayOutNow(*root.children()[i]);
  for (auto& c : root.components())
    if (auto* layout = dynamic_cast<AutoLayout*>(c.get()); layout && layout->Enabled()) {
      layout->LayOut();
      layout->seen_ = layout->Signature();
    }
}
void AutoLayout::LateUpdate() { Check(); }
void AutoLayout::Check() {
  if (!On() || Signature() == seen_) return;
  LayOut();
  // Taken again after the layout, which may have changed the object's own size; the old hash would
  // cause another layout in the next frame.
  seen_ = Signature();
  // The new size may matter to the parent's layouts. The climb ends at a parent that has none or
  // whose signature is still the same.
  if (Object* above = object().parent())
    for (auto& c : above->components())
      if (auto* layout = dynamic_cast<AutoLayout*>(c.get())) layout->Check();
}
void Sides::FromText(std::string_view s) {
  auto parts = Split(s, ',');
  float v[4];
  bool whole = parts.size() == 1 || parts.size() == 4;
  // A single number is read four times, so "5" gives 5 on each side. Three parts are refused.
  for (size_t i = 0; whole && i < 4; ++i) whole = Parse(parts[parts.size() == 4 ? i : 0], v[i]);
  if (!whole) throw std::runtime_error("should be a number or left,bottom,right,top");
  *this = {v[0], v[1], v[2], v[3]};
}
// The name of this method hides the free function for numbers, hence the using-declaration.
std::string Sides::ToText() const {
  using engine::ToText;
  return ToText(left) + "," + ToText(bottom) + "," + ToText(right) + "," + ToText(top);
}

// ---- groups

std::vector<Object*> GroupLayout::Counted(bool along_x, bool along_y) const {
  // A child that stretches along the axis takes its length from the group, so counting it would
  // feed the group's size back into itself.
  std::vector<Object*> all;
  for (auto& c : object().children())
    if (c->Active() && !(along_x && c->anchoring().stretch_x) && !(along_y && c->anchoring().stretch_y))
      all.push_back(c.get());
  return all;
}
Vec2 GroupLayout::SizeOf(const Object& child) const {
  // A mirrored child has a negative scale but still takes up room.
  Vec2 scale = child.LocalScale();
  return scaled ? child.Size() * Vec2{std::abs(scale.x), std::abs(scale.y)} : child.Size();
}
void GroupLayout::Put(Object& child, Vec2 corner) const {
  // `corner` counts from the top left and downwards, while local y grows upwards. With the top at
  // 100, a corner at 10 down, a height of 40 and the pivot in the middle, y is 100 - 10 - 20 = 70.
  Rect room = object().LocalRect();
  Vec2 size = SizeOf(child), pivot = child.anchoring().pivot;
  child.SetLocalPosition(
      {room.Min().x + corner.x + pivot.x * size.x, room.Max().y - corner.y - (1 - pivot.y) * size.y});
}
// `length` is that of the children with their spacing; the padding is added here.
void GroupLayout::Fit(bool along_x, float length) {
  if (fit)
    SetLength(object(), along_x,
              length + (along_x ? padding.left + padding.right : padding.bottom + padding.top));
}

void RowLayout::LayOut() {
  auto all = Counted(true, false);
  float length = all.empty() ? 0 : spacing * float(all.size() - 1);
  for (Object* o : all) length += SizeOf(*o).x;
  Fit(true, length);
  // Read after Fit(), which may just have changed the size.
  Vec2 room = object().Size() - Vec2{padding.left + padding.right, padding.bottom + padding.top};
  // The alignment shares out the free room: with 300 of room and a length of 100, -1 starts at 0,
  // 0 at 100 and 1 at 200, each behind the padding.
  float x = padding.left + (room.x - length) * float(int(align) + 1) / 2;
  for (Object* o : all) {
    Vec2 size = SizeOf(*o);
    Put(*o, {x, padding.top + (room.y - size.y) * float(1 - int(vertical)) / 2});
    x += size.x + spacing;
  }
}
void ColumnLayout::LayOut() {
  auto all = Counted(false, true);
  float length = all.empty() ? 0 : spacing * float(all.size() - 1);
  for (Object* o : all) length += SizeOf(*o).y;
  Fit(false, length);
  Vec2 room = object().Size() - Vec2{padding.left + padding.right, padding.bottom + padding.top};
  // The other way round than in a row, since y counts from the top: 1 leaves no free room above
  // and -1 leaves all of it there.
  float y = padding.top + (room.y - length) * float(1 - int(vertical)) / 2;
  for (Object* o : all) {
    Vec2 size = SizeOf(*o);
    Put(*o, {padding.left + (room.x - size.x) * float(int(align) + 1) / 2, y});
    y += size.y + spacing;
  }
}
void GridLayout::LayOut() {
  auto all = Counted(true, true);
  // The first child sets the cell for all; larger ones would overlap their neighbours.
  Vec2 cell = all.empty() ? Vec2{} : SizeOf(*all[0]);
  Vec2 step = cell + spacing;
  float width = object().Size().x - padding.left - padding.right;
  int count = int(all.size());
  // The last column needs no spacing behind it, so one is added to the width: 320 wide with cells
  // of 100 and a spacing of 10 gives 330 / 110 = 3. The small extra keeps rounding from losing a
  // column, and a step of 0 is never divided by.
  int across = columns > 0  ? columns
               : step.x > 0 ? std::max(1, int((width + spacing.x + 0.01f) / step.x))
                            : 1;
  // Rounds up: 7 children in 3 columns need 3 rows, none need 0.
  int rows = (count + across - 1) / across;
  Vec2 size = Vec2{float(std::min(across, count)), float(rows)} * step - (count ? spacing : Vec2{});
  Fit(false, size.y);
  float height = object().Size().y - padding.bottom - padding.top;
  Vec2 corner{padding.left + (width - size.x) * float(int(align) + 1) / 2,
              padding.top + (height - size.y) * float(1 - int(vertical)) / 2};
  // With 7 children in 3 columns, 6 fill whole rows and the last is indented by (3 - 1) / 2 = 1
  // cell. A lone unfilled row needs no indent, as size.x already fits it.
  const int full = count / across * across;
  const float indent = centred && full ? float(across - (count - full)) / 2 : 0;
  for (int i = 0; i < count; ++i)
    Put(*all[size_t(i)],
        corner + Vec2{float(i % across) + (i < full ? 0 : indent), float(i / across)} * step);
}

uint64_t GroupLayout::Signature() const {
  Hash hash;
  hash << object().Size() << padding << int(align) << int(vertical) << fit;
  for (auto& c : object().children())
    if (c->Active()) {
      // The address tells when a child is replaced or changes places. Positions are not hashed, so
      // a child that was moved by other code stays there until the next layout.
      hash << uint64_t(uintptr_t(c.get())) << c->Size();
      if (scaled) hash << c->LocalScale();
    }
  return hash.value;
}
uint64_t RowLayout::Signature() const { return (Hash() << GroupLayout::Signature() << spacing).value; }
uint64_t ColumnLayout::Signature() const { return (Hash() << GroupLayout::Signature() << spacing).value; }
uint64_t GridLayout::Signature() const {
  return (Hash() << GroupLayout::Signature() << spacing << columns << int(centred)).value;
}

// ---- single objects

void AspectFitter::LayOut() {
  // Also keeps the divisions below from a zero ratio.
  if (!(ratio > 0)) return;
  Vec2 size = object().Size();
  if (mode == AspectMode::HeightFromWidth) return SetLength(object(), false, size.x / ratio);
  if (mode == AspectMode::WidthFromHeight) return SetLength(object(), true, size.y * ratio);
  if (!object().parent()) return;
  Vec2 room = object().parent()->Size();
  // Covers the parent and may stick out: for a room of 400 x 300, a ratio of 1 gives 400 x 400 and
  // a ratio of 2 gives 600 x 300.
  object().SetSize(room.x / ratio > room.y ? Vec2{room.x, room.x / ratio} : Vec2{room.y * ratio, room.y});
}
uint64_t AspectFitter::Signature() const {
  return (Hash() << object().Size() << (object().parent() ? object().parent()->Size() : Vec2{}) << ratio
                 << int(mode))
      .value;
}

void TextFitter::LayOut() {
  auto* label = object().Find<Label>();
  if (!label) return;
  TextStyle style = *label;
  // The text is measured at its full size, not shrunk to the room.
  style.fit = false;
  constexpr float kFar = 100'000;
  // When the width is fitted, the text gets practically endless room; otherwise it has the present
  // width less the margin.
  Vec2 room{width ? kFar : object().Size().x - margin.x, kFar};
  Vec2 size = engine::LayOut(label->text, style, room).size + margin;
  if (width) SetLength(object(), true, size.x + 2 * style.outline);  // without it the text would shrink
  if (height) SetLength(object(), false, size.y);
}
uint64_t TextFitter::Signature() const {
  auto* label = object().Find<Label>();
  // A constant, so that an object without a label does not look changed in every frame.
  if (!label) return 1;
  return (Hash() << object().Size() << uint64_t(std::hash<std::string>()(label->text)) << label->size
                 << label->spacing << margin << width << height)
      .value;
}

}  // namespace engine
