#pragma once
// A render target that takes everything and draws nothing: what is left is the cost before the graphics card.
#include "engine/render/target.h"

namespace engine {

struct Nowhere : RenderTarget {
  std::unique_ptr<Texture> NewTexture(int w, int h) override {
    auto t = std::make_unique<Texture>();
    t->w = w;
    t->h = h;
    return t;
  }
  void Write(Texture&, int, int, const Pixels&) override {}
  void Clear(const PixelRect&, Color) override {}
  void Draw(Texture*, bool, const PixelRect&, const std::vector<Corner>&, const std::vector<int>&) override {}
};

}  // namespace engine
