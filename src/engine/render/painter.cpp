#include "engine/render/painter.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/core/object.h"
#include "engine/core/scene.h"
#include "engine/render/gallery.h"
#include "engine/render/letter_colors.h"
#include "engine/render/pictures.h"
#include "engine/render/screen.h"

namespace engine {

// Layer first, then order; plain objects have 0 and 0.
static int64_t SortKey(int layer, int order) {
  return int64_t(layer) << 32 | int64_t(uint32_t(order) ^ 0x80000000);
}

static constexpr float kWorldPixel = 0.01f;  // world units
static constexpr float kLongestSide = 4096;  // of a rasterised picture, in pixels

static constexpr float kLargestLetter = 1024;  // pixels; larger ones are stretched

// Whether a position in pixels is one that the targets can handle. What lies further out, or at NaN, is not
// drawn.
static bool InReach(Vec2 at) { return std::abs(at.x) < 1e6f && std::abs(at.y) < 1e6f; }

// Rounds up to the next of a few steps in each doubling, so that what grows or zooms needs a handful of
// pictures and not a new one in every frame. 1 stays 1.
static float RoundUpToStep(float value, float steps_per_doubling) {
  return std::exp2(std::ceil(std::log2(value) * steps_per_doubling - 0.03f) / steps_per_doubling);
}
static float ScaleStep(float scale) {
  return scale > 1e-4f ? RoundUpToStep(std::clamp(scale, 1 / 16.0f, 512.0f), 2) : 1;
}
static int SideInPixels(float side, float longest = kLongestSide) {
  return side >= 1 ? int(std::lround(std::min(side, longest))) : 1;
}

// Pixels in a world unit at which the world's pictures are rasterised.
static float WorldRest(const Screen& screen) {
  const float half_height = screen.TheCamera() ? screen.TheCamera()->size : Camera().size;
  const float density = screen.Pixels().y / (2 * std::abs(half_height)) * kWorldPixel;
  return RoundUpToStep(std::clamp(density, 1 / 64.0f, 64.0f), 4) / kWorldPixel;
}

namespace {
// How a sprite is rasterised for a rectangle.
struct Raster {
  Vec2 size;  // what it covers of the rectangle, in the object's space
  int w, h;
  float scale;  // pixels for one of the sprite's own
};
}  // namespace

// `rest` is pixels in a unit at scale 1, `pixel` the units in one of the sprite's own pixels.
static Raster SteppedRaster(const Sprite& sprite, Vec2 size, float scale, float rest, float pixel) {
  const auto& entry = App::State<Gallery>().Find(sprite.name);
  const Vec2 own = entry.size * pixel;
  const Vec2 stretch{std::abs(size.x) / own.x, std::abs(size.y) / own.y};
  if (entry.kind == Gallery::Entry::kDrawing && !entry.stretches) {  // keeps its shape, as large as fits
    const float fit = std::min(stretch.x, stretch.y);
    const float density = rest * ScaleStep(fit * scale);
    const Vec2 fitted{std::copysign(own.x * fit, size.x), std::copysign(own.y * fit, size.y)};
    return {fitted, SideInPixels(own.x * density), SideInPixels(own.y * density), density * pixel};
  }
  // Finer steps for what is stretched: the corners of a skin are distorted by the rounding.
  const float density = rest * ScaleStep(scale);
  const Vec2 screen = App::State<Screen>().Pixels();
  const float longest = std::max(screen.x, screen.y);  // a flash may cover far more than the view
  return {size, SideInPixels(own.x * density * RoundUpToStep(stretch.x, 4), longest),
          SideInPixels(own.y * density * RoundUpToStep(stretch.y, 4), longest), density * pixel};
}

// Rays and glows fill half the screen, and would take a tenth of a second to rasterise at that size.
static Raster Softened(const Sprite& sprite, const Raster& raster) {
  constexpr int kMostPixels = 400;  // on the longer side
  const int longer = std::max(raster.w, raster.h);
  if (longer <= kMostPixels || !App::State<Gallery>().Find(sprite.name).soft) return raster;
  return {raster.size, std::max(1, raster.w * kMostPixels / longer),
          std::max(1, raster.h * kMostPixels / longer), 1};
}

// Something drawn: triangles of one texture. The world's are sorted before they go out.
struct Painter::Piece {
  int64_t sort;
  Texture* texture;
  bool solid;
  int clip;         // index into clips
  size_t from, to;  // indices
};

struct Painter::Work {
  explicit Work(RenderTarget& d) : target(d), pictures(d) {}
  RenderTarget& target;
  Pictures pictures;

  // This frame
  std::vector<Corner> vertices;
  std::vector<int> indices, run;
  std::vector<Piece> pieces;
  std::vector<PixelRect> clips;
  int calls = 0;

  // What is being drawn
  Transform2D view;     // world or canvas units to pixels, y down
  Transform2D place;    // the object's space to pixels
  float rest = 1;       // pixels in a unit, of an object that is not scaled
  float text_unit = 1;  // units in a text's unit
  bool snaps = false;   // to whole pixels
  float alpha = 1;
  int64_t sort = 0;
  int clip = 0;

  bool Upright() const {
    return std::abs(place.right.y) + std::abs(place.up.x) < 1e-3f * rest && place.right.x > 0 &&
           place.up.y < 0;
  }
  float Scale() const { return std::max(place.right.Length(), place.up.Length()) / rest; }
  float Step() const { return ScaleStep(Scale()); }

  // The interface is rasterised at its exact size, to be sharp, except while that size keeps changing.
  Raster RasterFor(const Sprite& sprite, Vec2 size, Pictures::Variant variant) {
    if (snaps) {
      const float scale = rest * Step();
      const Raster exact{size, SideInPixels(std::abs(size.x) * scale), SideInPixels(std::abs(size.y) * scale),
                         scale};
      if (!pictures.IsResizing(sprite.name, exact.w, exact.h, scale, variant)) return exact;
    }
    return SteppedRaster(sprite, size, Scale(), rest, text_unit);
  }

  Color Faded(Color c) const {
    c.a = uint8_t(float(c.a) * alpha + 0.5f);
    return c;
  }
  static Vec2 Uv(const Baked& p, Vec2 share) {
    return {(float(p.spot.x) + share.x * float(p.w)) / float(p.spot.texture->w),
            (float(p.spot.y) + share.y * float(p.h)) / float(p.spot.texture->h)};
  }

  void Begin(Texture* texture, bool solid) {
    if (pieces.empty() || pieces.back().texture != texture || pieces.back().solid != solid ||
        pieces.back().clip != clip || pieces.back().sort != sort)
      pieces.push_back({sort, texture, solid, clip, indices.size(), indices.size()});
  }
  void Add(std::initializer_list<int> triangles, int first) {
    for (int i : triangles) indices.push_back(first + i);
    pieces.back().to = indices.size();
  }
  // The world sorted, the interface as it came.
  void Flush() {
    std::sort(pieces.begin(), pieces.end(),
              [](auto& a, auto& b) { return a.sort != b.sort ? a.sort < b.sort : a.from < b.from; });
    for (size_t i = 0; i < pieces.size();) {
      const Piece& p = pieces[i];
      run.clear();
      for (; i < pieces.size() && pieces[i].texture == p.texture && pieces[i].solid == p.solid &&
             pieces[i].clip == p.clip;
           ++i)
        run.insert(run.end(), indices.begin() + ptrdiff_t(pieces[i].from),
                   indices.begin() + ptrdiff_t(pieces[i].to));
      target.Draw(p.texture, p.solid, clips[size_t(p.clip)], vertices, run);
      ++calls;
    }
    pieces.clear();
    vertices.clear();
    indices.clear();
  }
};

Painter::Painter(RenderTarget& target) : work_(std::make_unique<Work>(target)) {}
Painter::~Painter() = default;
int Painter::Calls() const { return work_->calls; }
size_t Painter::Kept() const { return work_->pictures.size(); }

Vec2 Painter::SizeOf(const Sprite& sprite) {
  return sprite ? App::State<Gallery>().Find(sprite.name).size : Vec2{};
}

void Painter::Prepare(const Owner& owner, const Sprite& sprite, Vec2 size, float scale) {
  const auto& screen = App::State<Screen>();
  const float rest = WorldRest(screen);
  const float zoom = screen.TheCamera() ? screen.Pixels().y / screen.View().size.y / rest : 1;
  const Vec2 own = SizeOf(sprite) * kWorldPixel;
  auto pin = [&](const Raster& raster, Pictures::Variant variant) {
    work_->pictures.Sprite(sprite.name, raster.w, raster.h, raster.scale, variant).pinned_by = owner;
  };
  const Raster drawn = SteppedRaster(sprite, size == Vec2{} ? own : size, scale * zoom, rest, kWorldPixel);
  pin(drawn, Pictures::kPlain);
  pin(drawn, Pictures::kWhite);                                             // hit flashes
  pin(SteppedRaster(sprite, own, 1, rest, kWorldPixel), Pictures::kPlain);  // as a Mesh uses it
}

void Painter::Frame() {
  Work& w = *work_;
  auto& screen = App::State<Screen>();
  auto& scene = App::State<Scene>();
  const Vec2 pixels = screen.Pixels();
  const float unit = screen.PixelsPerUnit();
  w.calls = 0;
  w.pictures.DropUnused();
  const PixelRect whole{0, 0, int(pixels.x), int(pixels.y)};
  const int wide = int(std::lround(screen.Canvas().x * unit));
  const PixelRect all{(int(pixels.x) - wide) / 2, 0, wide, int(pixels.y)};
  if (all.w < whole.w) w.target.Clear(whole, {8, 11, 26, 255});  // bars beside a narrow canvas
  w.clips = {all};
  w.clip = 0;

  const Transform2D canvas{{unit, 0}, {0, -unit}, pixels / 2};
  Camera* camera = screen.TheCamera();
  w.target.Clear(all, camera ? camera->ground : Color{8, 11, 26, 255});
  if (camera) {
    const Vec2 middle = screen.WorldToCanvas({});
    w.view = canvas * Transform2D{screen.WorldToCanvas({1, 0}) - middle,
                                  screen.WorldToCanvas({0, 1}) - middle, middle};
    w.rest = WorldRest(screen);
    w.text_unit = kWorldPixel;
    w.snaps = false;
    w.sort = SortKey(0, 0);
    Tree(scene.world(), 1);
    w.Flush();
  }
  w.view = canvas;
  w.rest = unit;
  w.text_unit = 1;
  w.snaps = true;
  w.sort = 0;
  Tree(scene.interface(), 1);
  w.Flush();
}

void Painter::Tree(const Object& o, float alpha) {
  if (!o.Active()) return;
  alpha = std::min(alpha * o.alpha, 1.0f);
  if (!(alpha >= 0.002f)) return;
  Work& w = *work_;
  const int clip = w.clip;
  const int64_t sort = w.sort;
  w.place = w.view * o.World();
  if (!InReach(w.place.right / w.rest) || !InReach(w.place.up / w.rest)) return;
  if (!o.components().empty()) {
    w.alpha = alpha;
    for (size_t i = 0; i < o.components().size(); ++i)
      if (Component& c = *o.components()[i]; c.On()) Guard("Draw", [&] { c.Draw(*this); });
  }
  bool seen = true;
  if (o.clips) {
    const Rect r = o.WorldRect();
    const Vec2 a = w.view * r.Min(), b = w.view * r.Max();
    auto px = [](float v) { return int(std::lround(std::clamp(v, -1e6f, 1e6f))); };
    const PixelRect mine{px(std::min(a.x, b.x)), px(std::min(a.y, b.y)), px(std::abs(b.x - a.x)),
                         px(std::abs(b.y - a.y))};
    const PixelRect both = w.clips[size_t(clip)].Cut(mine);
    seen = both.w > 0 && both.h > 0;
    w.clip = int(w.clips.size());
    w.clips.push_back(both);
  }
  if (seen)
    for (auto& child : o.children()) Tree(*child, alpha);
  w.clip = clip;
  w.sort = sort;
}

void Painter::Sort(int layer, int order) {
  if (!work_->snaps) work_->sort = SortKey(layer ? layer : int(work_->sort >> 32), order);
}

namespace {
// Where a part of a picture is drawn.
struct Placed {
  Vec2 corners[4];  // in pixels, clockwise from the upper left
  Vec2 low, high;   // of that part, from 0 to 1 with y going down

  // The outer half of a picture's pixels would blend with what lies beside it in the texture.
  void CutRim(const Baked& p) {
    const Vec2 rim{0.5f / float(p.w), 0.5f / float(p.h)};
    low = {std::max(low.x, rim.x), std::max(low.y, rim.y)};
    high = {std::min(high.x, 1 - rim.x), std::min(high.y, 1 - rim.y)};
  }
};
}  // namespace

// As it was made, pixel by pixel, between two corners. Rows of one colour are cut there, so that they meet.
static Placed AsMade(const Baked& p, const Rect& part, Vec2 size, Vec2 from, Vec2 to) {
  constexpr float kThin = 8;  // lines keep their thickness
  const Vec2 mid = (from + to) / 2;
  Vec2 a{std::round(mid.x - size.x / 2), std::round(mid.y - size.y / 2)}, b = a + size;
  if (p.plain && size.x > kThin) a.x = std::round(from.x), b.x = std::round(to.x);
  if (p.plain && size.y > kThin) a.y = std::round(from.y), b.y = std::round(to.y);
  Placed placed{{a, {b.x, a.y}, b, {a.x, b.y}}, part.Min(), part.Max()};
  if (p.plain) placed.CutRim(p);
  return placed;
}

// Turned, or at another size. `at` leads from the picture to pixels. Null when nothing of the part is seen.
template <class At>
static std::optional<Placed> Stretched(const Baked& p, const Rect& part, bool enlarged, At at) {
  Vec2 low{std::max(part.Min().x, p.seen.Min().x), std::max(part.Min().y, p.seen.Min().y)};
  Vec2 high{std::min(part.Max().x, p.seen.Max().x), std::min(part.Max().y, p.seen.Max().y)};
  if (low.x >= high.x || low.y >= high.y) return std::nullopt;
  // The clear pixels around it make its rim smooth; enlarged, they would leave a gap.
  if (!enlarged && p.spot.texture->w > p.w) {
    const Vec2 pixel{1 / float(p.w), 1 / float(p.h)};
    if (low.x <= 0) low.x -= pixel.x;
    if (low.y <= 0) low.y -= pixel.y;
    if (high.x >= 1) high.x += pixel.x;
    if (high.y >= 1) high.y += pixel.y;
  }
  Placed placed{{at(low), at({high.x, low.y}), at(high), at({low.x, high.y})}, low, high};
  if (enlarged) placed.CutRim(p);
  return placed;
}

// `to` is where the whole picture lies, `part` what is drawn of it, from 0 to 1 with y going down.
void Painter::Quad(const Baked& p, const Rect& to, const Rect& part, Color above, Color below) {
  Work& w = *work_;
  if (p.w == 0) return;
  const auto at = [&](Vec2 share) {
    return w.place * (to.mid + Vec2{share.x - 0.5f, 0.5f - share.y} * to.size);
  };
  const Vec2 from = at(part.Min()), until = at(part.Max()), size = until - from;
  const Vec2 made{float(p.w) * part.size.x, float(p.h) * part.size.y};
  const bool as_made =
      w.snaps && w.Upright() && std::abs(size.x - made.x) < 1.01f && std::abs(size.y - made.y) < 1.01f;
  const std::optional<Placed> placed = as_made ? AsMade(p, part, made, from, until)
                                               : Stretched(p, part, size.Length() > 1.5f * made.Length(), at);
  if (!placed || !std::ranges::all_of(placed->corners, InReach)) return;
  const auto& [corners, low, high] = *placed;
  const PixelRect& clip = w.clips[size_t(w.clip)];
  auto [l, r] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
  auto [t, b] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
  if (r < float(clip.x) || l > float(clip.x + clip.w) || b < float(clip.y) || t > float(clip.y + clip.h))
    return;

  above = w.Faded(above);
  below = w.Faded(below);
  w.Begin(p.spot.texture, p.solid && above.a == 255);
  const int first = int(w.vertices.size());
  w.vertices.push_back({corners[0], w.Uv(p, low), above});
  w.vertices.push_back({corners[1], w.Uv(p, {high.x, low.y}), above});
  w.vertices.push_back({corners[2], w.Uv(p, high), below});
  w.vertices.push_back({corners[3], w.Uv(p, {low.x, high.y}), below});
  w.Add({0, 1, 2, 0, 2, 3}, first);
}

static const Rect kWhole{{0.5f, 0.5f}, {1, 1}};

// Finds the picture, its rectangle with margins, and colours; a fill colour needs a second layer.
template <class Draw>
void Painter::Coloured(const Sprite& sprite, const Rect& to, const Tint& tint, Draw draw) {
  Work& w = *work_;
  if (!sprite || to.size.x == 0 || to.size.y == 0 || tint.color.a == 0) return;
  auto layer = [&](Pictures::Variant variant, Color color) {
    const Raster raster = Softened(sprite, w.RasterFor(sprite, to.size, variant));
    const auto& p = w.pictures.Sprite(sprite.name, raster.w, raster.h, raster.scale, variant);
    if (p.missing) return Nameplate(sprite, to);
    const Vec2 size = raster.size * Vec2{float(p.w) / float(raster.w), float(p.h) / float(raster.h)};
    draw(p, Rect{to.mid, size}, color);
  };
  if (tint.fill.a < 255) layer(tint.grey ? Pictures::kGrey : Pictures::kPlain, tint.color);
  if (tint.fill.a > 0) layer(Pictures::kWhite, tint.fill.Faded(float(tint.fill.a * tint.color.a) / 65025));
}

void Painter::Picture(const Sprite& sprite, const Rect& to, const Tint& tint) {
  Coloured(sprite, to, tint, [&](const Baked& p, const Rect& r, Color c) { Quad(p, r, kWhole, c, c); });
}

Painter::Stamp Painter::StampOf(const Sprite& sprite, Vec2 size) {
  Work& w = *work_;
  Stamp stamp{.sprite = &sprite, .grown = {}};
  if (!sprite || size.x == 0 || size.y == 0) return stamp;
  const Raster raster = SteppedRaster(sprite, size, w.Scale(), w.rest, w.text_unit);
  const Baked& plain = w.pictures.Sprite(sprite.name, raster.w, raster.h, raster.scale, Pictures::kPlain);
  if (plain.missing) return stamp;
  stamp.plain = &plain;
  stamp.white = &w.pictures.Sprite(sprite.name, raster.w, raster.h, raster.scale, Pictures::kWhite);
  stamp.grown = {float(plain.w) / float(raster.w), float(plain.h) / float(raster.h)};
  return stamp;
}

void Painter::Print(const Stamp& stamp, const Rect& to, Color color, Color fill) {
  if (!stamp.plain) return Picture(*stamp.sprite, to, {.color = color, .fill = fill});
  const Rect area{to.mid, to.size * stamp.grown};
  Quad(*stamp.plain, area, kWhole, color, color);
  if (fill.a == 0) return;
  fill.a = uint8_t(fill.a * color.a / 255);
  Quad(*stamp.white, area, kWhole, fill, fill);
}

void Painter::Nameplate(const Sprite& sprite, const Rect& to) {
  if (sprite.name == "missing") return;
  Picture({"missing"}, to);
  TextStyle style;
  style.tags = false;
  style.size = std::min(20.0f, to.size.y / work_->text_unit * 0.5f);
  style.outline = style.size / 12;
  Text(sprite.name, style, {to.mid, to.size * 0.9f});
}

void Painter::Filled(const Sprite& sprite, const Rect& to, float amount, int direction, const Tint& tint) {
  amount = std::clamp(amount, 0.0f, 1.0f);
  if (amount == 0) return;
  if (amount == 1) return Picture(sprite, to, tint);
  Coloured(sprite, to, tint, [&](const Baked& p, const Rect& r, Color color) {
    const bool upright = std::abs(direction) == 2;
    if (direction != 0) {
      // The margin around it, a shadow, belongs to the ends.
      const float share = upright ? to.size.y / r.size.y : to.size.x / r.size.x;
      const float length = amount * share + (1 - share) / 2;
      const bool from_end = direction == -1 || direction == 2;  // y of a part goes down
      const float mid = from_end ? 1 - length / 2 : length / 2;
      return Quad(p, r, upright ? Rect{{0.5f, mid}, {1, length}} : Rect{{mid, 0.5f}, {length, 1}}, color,
                  color);
    }
    // A fan around the middle over the corners that the sector has passed.
    Work& w = *work_;
    if (!InReach(w.place * r.Min()) || !InReach(w.place * r.Max())) return;
    std::vector<Vec2> rim;
    auto at = [](float turn) {  // the point of the square's rim in that direction, clockwise from above
      const Vec2 direction{std::sin(turn * 2 * kPi), -std::cos(turn * 2 * kPi)};
      return direction / (2 * std::max(std::abs(direction.x), std::abs(direction.y))) + Vec2{0.5f, 0.5f};
    };
    rim.push_back(at(0));
    for (float corner : {0.125f, 0.375f, 0.625f, 0.875f})
      if (corner < amount) rim.push_back(at(corner));
    rim.push_back(at(amount));
    w.Begin(p.spot.texture, false);
    const int first = int(w.vertices.size());
    auto add = [&](Vec2 share) {
      const Vec2 at = r.mid + Vec2{share.x - 0.5f, 0.5f - share.y} * r.size;
      w.vertices.push_back({w.place * at, w.Uv(p, share), w.Faded(color)});
    };
    add({0.5f, 0.5f});
    for (Vec2 share : rim) add(share);
    for (int i = 1; i < int(rim.size()); ++i) w.Add({0, i, i + 1}, first);
  });
}

void Painter::Mesh(const Sprite& sprite, const std::vector<Vertex>& vertices,
                   const std::vector<uint16_t>& indices) {
  Work& w = *work_;
  if (vertices.empty()) return;
  const Baked* p = nullptr;
  if (sprite) {
    const Raster raster = SteppedRaster(sprite, SizeOf(sprite) * w.text_unit, 1, w.rest, w.text_unit);
    p = &w.pictures.Sprite(sprite.name, raster.w, raster.h, raster.scale, Pictures::kPlain);
  }
  // Texture coordinates are corner + uv * span. The margin is no part of what uv runs over.
  Vec2 corner, span;
  if (p && !p->missing) {
    const Vec2 margin{float(p->margin) / float(p->w), float(p->margin) / float(p->h)};
    corner = w.Uv(*p, margin);
    span = w.Uv(*p, Vec2{1, 1} - margin) - corner;
  } else {
    p = &w.pictures.White();
    corner = w.Uv(*p, {0.5f, 0.5f});
  }
  const size_t first = w.vertices.size();
  for (const Vertex& v : vertices) {
    const Vec2 at = w.place * v.at;
    if (!InReach(at) || !InReach(v.uv)) return w.vertices.resize(first);
    w.vertices.push_back({at, corner + v.uv * span, w.Faded(v.color)});
  }
  w.Begin(p->spot.texture, false);
  for (uint16_t i : indices)
    if (i < vertices.size()) w.indices.push_back(int(first) + i);
  w.pieces.back().to = w.indices.size();
}

// The lower left corner of a laid-out text that has letters, from the middle of its rectangle.
static Vec2 TextOrigin(const TextLayout& layout) {
  const auto& leftmost = *std::ranges::min_element(layout.runs, {}, [](auto& run) { return run.at.x; });
  const auto& last = layout.runs.back();
  return {leftmost.at.x, last.at.y - (TextLayout::kLine / 2 - TextLayout::kBase) * last.size};
}

struct Gradient {
  Color top, bottom;
};

// What one letter shows of its run's colours, which reach from the base line to the top of the capitals.
static Gradient PartOf(Gradient run, const Rect& letter, float base_line, float text_size) {
  constexpr float kCapitals = 0.72f;  // of the text's size
  if (run.top == run.bottom) return run;
  const auto at = [&](float y) {
    return Lerp(run.top, run.bottom, std::clamp(1 - (y - base_line) / (kCapitals * text_size), 0.0f, 1.0f));
  };
  return {at(letter.Max().y), at(letter.Min().y)};
}

void Painter::Text(const std::string& text, const TextStyle& style, const Rect& to, int shown,
                   const TextShade& shade) {
  Work& w = *work_;
  if (text.empty() || style.color.a == 0) return;
  const TextLayout& layout = LaidOut(text, style, to.size / w.text_unit, shown);
  const auto& palette = App::State<LetterColors>();
  const float unit = w.text_unit;
  float largest = 1;
  for (const auto& run : layout.runs) largest = std::max(largest, run.size + 2 * style.outline);
  const float wanted = w.rest * unit * w.Step();
  const float scale = std::min(wanted, kLargestLetter / largest);  // pixels made for one of the text's units
  const float edge = style.outline * layout.scale;
  const bool exact = w.snaps && w.Upright() && w.Step() == 1 && scale == wanted;
  const Transform2D back = w.place.Inverse();

  // The outline is drawn twice, so where the text is fading each layer must be thinner.
  const float shown_edge = float(style.edge.a * style.color.a) / (255 * 255) * w.alpha;
  const auto edge_alpha = uint8_t(std::lround((1 - std::sqrt(1 - shown_edge)) / w.alpha * 255));

  // The outline first, once more a little lower; then the letters.
  struct Pass {
    float edge, down;
  };
  const Pass passes[] = {{edge, edge * 0.66f}, {edge, 0}, {0, 0}};
  for (const Pass& pass : passes) {
    const bool face = &pass == &passes[2];
    if (!face && edge <= 0) continue;
    for (const auto& run : layout.runs) {
      Fonts::Look look{run.font, 0, run.size * scale, pass.edge * scale, 0, run.bold, run.italic};
      look.pixels = std::max(1.0f, std::round(look.pixels * 4) / 4);
      Gradient colors{style.edge, style.edge};
      if (face)
        colors = {palette.Shown(run.color), palette.Shown(run.bottom)};
      else
        colors.top.a = colors.bottom.a = edge_alpha;
      if (Fonts::HasColors(run.font)) colors.top = colors.bottom = {255, 255, 255, colors.top.a};
      for (const auto& letter : run.letters) {
        look.glyph = letter.glyph;
        Vec2 at = to.mid + (run.at + Vec2{letter.x, -pass.down}) * unit;
        if (exact) {  // on whole pixels, with a letter drawn for the rest
          const Vec2 px = w.place * at;
          const float quarter = std::round(px.x * 4) / 4, whole = std::floor(quarter);
          look.shift = quarter - whole;
          at = back * Vec2{whole, std::round(px.y)};
        }
        const auto& p = w.pictures.Letter(look);
        if (p.w == 0) continue;
        const Vec2 size = Vec2{float(p.w), float(p.h)} / scale * unit;
        const Vec2 mid = at + Vec2{float(p.left), float(p.top)} / scale * unit + Vec2{size.x, -size.y} / 2;
        const Rect place{mid, size};
        Gradient color = PartOf(colors, place, run.at.y * unit + to.mid.y, run.size * unit);
        if (face && shade) {
          const Vec2 low = to.mid + TextOrigin(layout) * unit, extent = layout.size * unit;
          const float x = (mid.x - low.x) / extent.x;
          color.top = shade(color.top, {x, (place.Max().y - low.y) / extent.y});
          color.bottom = shade(color.bottom, {x, (place.Min().y - low.y) / extent.y});
        }
        Quad(p, place, kWhole, color.top, color.bottom);
      }
    }
  }
}

}  // namespace engine
