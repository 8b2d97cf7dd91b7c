#include "engine/render/atlas.h"

#include <algorithm>

namespace engine {

// Clear pixels around a picture, half on each side. One drawn scaled includes its first rim, and smoothing
// reaches into the second, where an older picture may have stood.
static constexpr int kGap = 4;
static constexpr int kLongest = 1024;  // side of a picture that shares a texture
static constexpr int kLarge = 640 * 400;

// Colours the clear pixels around a shape like the shape, so that its rim does not turn dark where it is
// drawn scaled or turned.
static void Bleed(Pixels& p) {
  const Pixels from = p;
  for (int y = 0; y < p.h; ++y)
    for (int x = 0; x < p.w; ++x) {
      if (from.At(x, y) >> 24) continue;
      uint32_t sum[3] = {}, n = 0;
      for (int ny = std::max(0, y - 1); ny <= std::min(p.h - 1, y + 1); ++ny)
        for (int nx = std::max(0, x - 1); nx <= std::min(p.w - 1, x + 1); ++nx)
          if (uint32_t c = from.At(nx, ny); c >> 24) {
            for (int k = 0; k < 3; ++k) sum[k] += c >> (8 * k) & 255;
            ++n;
          }
      if (n) p.At(x, y) = sum[0] / n | sum[1] / n << 8 | sum[2] / n << 16;
    }
}

bool Atlas::Fit(Shelf& shelf, int w, int& x) const {
  x = 0;
  auto at = shelf.taken.begin();
  for (; at != shelf.taken.end() && at->x - x < w; ++at) x = at->x + at->w;
  if (x + w > side_) return false;
  shelf.taken.insert(at, {x, w});
  return true;
}

Atlas::Spot Atlas::Put(const Pixels& p) {
  if (p.w * p.h > kLarge || p.w > kLongest || p.h > kLongest) {
    auto& t = *alone_.emplace_back(target_.NewTexture(p.w, p.h));
    target_.Write(t, 0, 0, p);
    return {&t, 0, 0};
  }
  const int w = p.w + kGap, h = (p.h + kGap + 7) / 8 * 8;
  auto put = [&](Page& page, Shelf& shelf, int x) -> Spot {
    Pixels framed = Framed(p, p.w + kGap, p.h + kGap);  // what stood there before is wiped away
    Bleed(framed);
    target_.Write(*page.texture, x, shelf.y, framed);
    return {page.texture.get(), x + kGap / 2, shelf.y + kGap / 2};
  };
  int x = 0;
  for (auto& page : pages_) {
    for (int slack : {h / 4, page.filled + h > side_ ? side_ : 0})  // waste height only on a full page
      for (auto& shelf : page.shelves)
        if (shelf.h >= h && shelf.h <= h + slack && Fit(shelf, w, x)) return put(page, shelf, x);
    if (page.filled + h > side_) continue;
    page.shelves.push_back({page.filled, h, {}});
    page.filled += h;
    Fit(page.shelves.back(), w, x);
    return put(page, page.shelves.back(), x);
  }
  pages_.push_back({target_.NewTexture(side_, side_), {{0, h, {}}}, h});
  Fit(pages_.back().shelves.back(), w, x);
  return put(pages_.back(), pages_.back().shelves.back(), x);
}

void Atlas::Drop(const Spot& spot) {
  if (std::erase_if(alone_, [&](auto& t) { return t.get() == spot.texture; })) return;
  for (auto& page : pages_) {
    if (page.texture.get() != spot.texture) continue;
    for (auto& shelf : page.shelves)
      if (shelf.y == spot.y - kGap / 2)
        std::erase_if(shelf.taken, [&](const Span& s) { return s.x == spot.x - kGap / 2; });
    while (!page.shelves.empty() && page.shelves.back().taken.empty()) {  // room for shelves of other heights
      page.filled = page.shelves.back().y;
      page.shelves.pop_back();
    }
  }
}

}  // namespace engine
