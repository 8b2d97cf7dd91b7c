/*
 * Rasterises sprites and letters when they are first asked for, puts them into the atlas and
 * returns the cached entry from then on. Sprite and Letter mark an entry with the current frame
 * number, which DropUnused advances; its regular sweep evicts entries whose mark is too old and
 * gives their atlas space back. A reference to an entry thus holds only until a sweep removes it.
 */
#include "engine/render/pictures.h"

#include <algorithm>
#include <cmath>

#include "engine/core/app.h"
#include "engine/render/gallery.h"

namespace engine {

constexpr int64_t kKeptFrames = 600;

size_t Pictures::LookHash::operator()(const Fonts::Look& l) const {
  uint64_t h = uint64_t(l.glyph) << 32 | uint64_t(l.font) << 24 | uint64_t(l.bold) << 1 | uint64_t(l.italic);
  for (float f : {l.pixels, l.edge, l.shift}) h = (h ^ uint64_t(f * 64)) * 0x9e3779b97f4a7c15;
  return h;
}

// Clear rims cost as much as the picture itself when hundreds of them lie above one another.
static Rect SeenPart(const Pixels& p) {
  // Starts inside out, so a picture without a visible pixel leaves left >= right. The ends are
  // exclusive.
  int left = p.w, right = 0, top = p.h, bottom = 0;
  for (int y = 0; y < p.h; ++y) {
    int first = 0, end = p.w;
    while (first < end && p.At(first, y) >> 24 == 0) ++first;
    if (first == end) continue;
    while (p.At(end - 1, y) >> 24 == 0) --end;
    left = std::min(left, first);
    right = std::max(right, end);
    top = std::min(top, y);
    bottom = y + 1;
  }
  if (left >= right) return {};
  auto span = [](int from, int to, int all) {  // with a clear pixel on both sides, for a smooth edge
    return std::pair(float(std::max(0, from - 1)) / float(all), float(std::min(all, to + 1)) / float(all));
  };
  // Of 10 columns with 3 to 6 visible, left is 3 and right 7; widened by one they give 0.2 to 0.8.
  const auto [x0, x1] = span(left, right, p.w);
  const auto [y0, y1] = span(top, bottom, p.h);
  return {{(x0 + x1) / 2, (y0 + y1) / 2}, {x1 - x0, y1 - y0}};
}

// A drawing keeps its shape when it is rasterised, which may leave its last row or column half empty. Where
// it fills a rectangle, that would be a gap: it is cut off.
static Pixels Covered(Pixels p, Vec2 own, int w, int h) {
  // A drawing of 100 x 40 in 50 x 21 has scale 0.5 and fills 20 rows; Framed then drops the last
  // one, as its offset of -1 / 2 rounds to 0.
  const float scale = std::min(float(w) / own.x, float(h) / own.y);
  // The 0.01 keeps a product such as 19.9999 from losing a whole row.
  auto whole = [scale](float side, int drawn) { return std::clamp(int(side * scale + 0.01f), 1, drawn); };
  // Without pixels the upper bound of the clamp would be below its lower one.
  if (p.w == 0) return p;
  const int across = whole(own.x, p.w), down = whole(own.y, p.h);
  if (across < p.w || down < p.h) p = Framed(p, across, down);
  return p;
}

// The order matters: the picture is brought to its size, then coloured, then shadowed, so that the
// shadow keeps its own colour. Size and seen part are taken last and include the margin.
Baked Pictures::Make(const std::string& name, int w, int h, float scale, Variant variant) {
  const auto& entry = App::State<Gallery>().Find(name);
  Baked p;
  Pixels pixels;
  if (entry.kind == Gallery::Entry::kSkin) {
    const Skin& skin = *entry.skin;
    p.margin = SkinMargin(skin, scale);
    pixels = DrawSkin(skin, w, h, scale);
    // Cropping to w x h cuts the margin off, and padding restores the former size, so p.margin
    // holds for this variant too.
    if (variant == kWhite) pixels = Framed(Framed(pixels, w, h), pixels.w, pixels.h);  // without its shadow
  } else if (entry.kind == Gallery::Entry::kDrawing) {
    pixels = LoadPixels(entry.path, w, h);
    if (entry.stretches) pixels = Covered(std::move(pixels), entry.size, w, h);
    if (pixels.w != w || pixels.h != h)
      pixels = entry.stretches ? Resized(pixels, w, h) : Framed(pixels, w, h);
  } else if (entry.kind == Gallery::Entry::kPhoto) {
    pixels = Resized(entry.fetched ? *entry.fetched : LoadPixels(entry.path), w, h);
  } else {
    // Sprite caches this result as well, so a missing name is not looked up again in every frame.
    p.missing = true;
    return p;
  }
  if (variant == kGrey) MakeGrey(pixels);
  if (variant == kWhite) MakeWhite(pixels);
  if (entry.shaded) {
    // A picture of 60 x 60 at scale 3 is treated as scale 2: margin 10, blur 4, shadow 6 lower.
    scale = std::min(scale, float(std::max(w, h)) / 30);  // figures in the interface are drawn much enlarged
    p.margin = int(std::ceil(5 * scale));
    if (variant == kWhite)
      pixels = Framed(pixels, w + 2 * p.margin, h + 2 * p.margin);
    else
      pixels = Shadowed(pixels, p.margin, std::max(1, int(2 * scale)), int(std::lround(3 * scale)), 0.43f);
  }
  p.w = pixels.w;
  p.h = pixels.h;
  p.spot = atlas_.Put(pixels);
  p.seen = SeenPart(pixels);
  p.plain = std::ranges::all_of(pixels.argb, [&](uint32_t c) { return c == pixels.argb.front(); });
  p.solid = p.spot.texture->w == p.w && pixels.Solid();  // those that share a texture are drawn alike
  return p;
}

// Whole steps of 1/64 make the scale comparable as a key: 1 and 1.005 both give 64.
static int ScaleKey(float scale) { return int(std::lround(scale * 64)); }

// To be asked before Sprite, which caches the size and so turns the answer to false. If widths 50,
// 51 and 52 are new in three successive frames, the third returns true; 52 once more in the next
// frame counts as settled and returns false, so the final size can be drawn exactly.
bool Pictures::IsResizing(const std::string& name, int w, int h, float scale, Variant variant) {
  constexpr int kStreak = 3, kStepsAFrame = 2;  // at double speed only every other step is drawn
  if (sprites_.contains(Key{name, w, h, ScaleKey(scale), variant})) return false;
  Resizing& r = resizing_[name];
  if (r.step != Now().frame) {
    r.streak = r.step >= Now().frame - kStepsAFrame ? r.streak + 1 : 1;
    r.step = Now().frame;
    r.sizes_before = std::exchange(r.sizes, {});
  }
  r.sizes.emplace_back(w, h);
  const bool settled = std::ranges::count(r.sizes_before, r.sizes.back()) > 0;
  return r.streak >= kStreak && !settled;
}

Baked& Pictures::Sprite(const std::string& name, int w, int h, float scale, Variant variant) {
  const int fine = ScaleKey(scale);
  auto found = sprites_.find(Key{name, w, h, fine, variant});
  if (found == sprites_.end()) {
    auto named = std::make_unique<Named>(Named{name, Make(name, w, h, scale, variant)});
    // The key must view the string inside Named, which stays in place on the heap; the caller's
    // name may be gone by the next lookup.
    const Key key{named->name, w, h, fine, variant};
    found = sprites_.emplace(key, std::move(named)).first;
  }
  found->second->picture.used = frame_;
  return found->second->picture;
}

const Baked& Pictures::Letter(const Fonts::Look& look) {
  auto [entry, fresh] = letters_.try_emplace(look);
  Baked& p = entry->second;
  p.used = frame_;
  if (!fresh) return p;
  const Fonts::Drawing letter = App::State<Fonts>().Draw(look);
  p.w = letter.pixels.w;
  p.h = letter.pixels.h;
  p.left = letter.left;
  p.top = letter.top;
  // A letter without pixels takes no atlas space but stays cached.
  if (p.w > 0) p.spot = atlas_.Put(letter.pixels);
  return p;
}

const Baked& Pictures::White() {
  constexpr int kSide = 4;
  // Made at the first call and kept outside the maps, so the sweep does not reach it.
  if (white_.spot.texture) return white_;
  white_.w = white_.h = kSide;
  white_.spot = atlas_.Put(Pixels(kSide, kSide, 0xffffffff));
  return white_;
}

void Pictures::DropUnused() {
  // Sweeps at every 60th call, so an entry goes 601 to 660 frames after its last use.
  if (++frame_ % 60 != 0) return;
  auto old = [this](const Baked& p) {
    if (p.pinned_by || p.used + kKeptFrames >= frame_) return false;
    if (p.spot.texture) atlas_.Drop(p.spot);
    return true;
  };
  std::erase_if(sprites_, [&](auto& s) { return old(s.second->picture); });
  std::erase_if(letters_, [&](auto& l) { return old(l.second); });
}

}  // namespace engine
