#pragma once
// Large textures that many small pictures share, so that a whole frame goes out in a few calls.
#include <cstdint>
#include <vector>

#include "engine/render/pixels.h"

struct SDL_Renderer;
struct SDL_Texture;

namespace engine {

class Atlas {
 public:
  static constexpr int kSide = 2048;
  struct Spot {
    SDL_Texture* texture = nullptr;
    int x = 0, y = 0;            // of the picture on its texture
    int side_w = 0, side_h = 0;  // of the texture
  };

  explicit Atlas(SDL_Renderer* renderer) : renderer_(renderer) {}
  ~Atlas();
  Atlas(const Atlas&) = delete;
  Spot Put(const Pixels& picture);  // a very large one gets a texture of its own
  void Drop(const Spot& spot);

 private:
  struct Span {
    int x, w;
  };
  struct Shelf {
    int y, h;
    std::vector<Span> taken;  // from left to right
  };
  struct Page {
    SDL_Texture* texture;
    std::vector<Shelf> shelves;
    int filled = 0;  // height below which shelves stand
  };
  static bool Fit(Shelf& shelf, int w, int& x);
  SDL_Texture* NewTexture(int w, int h);

  SDL_Renderer* renderer_;
  std::vector<Page> pages_;
  std::vector<SDL_Texture*> alone_;
};

}  // namespace engine
