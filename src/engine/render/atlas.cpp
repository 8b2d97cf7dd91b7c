#include "engine/render/atlas.h"

#include <SDL.h>

#include <algorithm>
#include <stdexcept>

namespace engine {

static constexpr int kGap = 2;  // clear pixels between neighbours, for pictures that are drawn scaled
static constexpr int kLarge = 640 * 400;

Atlas::~Atlas() {
  for (auto& p : pages_) SDL_DestroyTexture(p.texture);
  for (auto* t : alone_) SDL_DestroyTexture(t);
}

SDL_Texture* Atlas::NewTexture(int w, int h) {
  SDL_Texture* t = SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, w, h);
  if (!t) throw std::runtime_error(std::string("no texture: ") + SDL_GetError());
  SDL_SetTextureBlendMode(t, SDL_BLENDMODE_BLEND);
  SDL_SetTextureScaleMode(t, SDL_ScaleModeLinear);
  return t;
}

bool Atlas::Fit(Shelf& shelf, int w, int& x) {
  x = 0;
  auto at = shelf.taken.begin();
  for (; at != shelf.taken.end() && at->x - x < w; ++at) x = at->x + at->w;
  if (x + w > kSide) return false;
  shelf.taken.insert(at, {x, w});
  return true;
}

Atlas::Spot Atlas::Put(const Pixels& p) {
  if (p.w * p.h > kLarge || p.w > kSide / 2 || p.h > kSide / 2) {
    SDL_Texture* t = NewTexture(p.w, p.h);
    alone_.push_back(t);
    SDL_UpdateTexture(t, nullptr, p.argb.data(), p.w * 4);
    return {t, 0, 0, p.w, p.h};
  }
  const int w = p.w + kGap, h = (p.h + kGap + 7) / 8 * 8;
  auto put = [&](Page& page, Shelf& shelf, int x) -> Spot {
    const Pixels framed = Framed(p, p.w + kGap, p.h + kGap);  // what stood there before is wiped away
    const SDL_Rect to{x, shelf.y, framed.w, framed.h};
    SDL_UpdateTexture(page.texture, &to, framed.argb.data(), framed.w * 4);
    return {page.texture, x + kGap / 2, shelf.y + kGap / 2, kSide, kSide};
  };
  int x = 0;
  for (auto& page : pages_) {
    for (int slack : {h / 4, page.filled + h > kSide ? kSide : 0})  // waste height only on a full page
      for (auto& shelf : page.shelves)
        if (shelf.h >= h && shelf.h <= h + slack && Fit(shelf, w, x)) return put(page, shelf, x);
    if (page.filled + h > kSide) continue;
    page.shelves.push_back({page.filled, h, {}});
    page.filled += h;
    Fit(page.shelves.back(), w, x);
    return put(page, page.shelves.back(), x);
  }
  pages_.push_back({NewTexture(kSide, kSide), {{0, h, {}}}, h});
  Fit(pages_.back().shelves.back(), w, x);
  return put(pages_.back(), pages_.back().shelves.back(), x);
}

void Atlas::Drop(const Spot& spot) {
  if (std::erase(alone_, spot.texture)) return SDL_DestroyTexture(spot.texture);
  for (auto& page : pages_) {
    if (page.texture != spot.texture) continue;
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
