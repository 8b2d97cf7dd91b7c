#pragma once
// A texture atlas with shelf packing: small pictures share large pages, so that a frame needs few draw calls.
#include <cstdint>
#include <vector>

#include "engine/render/target.h"

namespace engine {

class Atlas {
 public:
  struct Spot {
    Texture* texture = nullptr;
    int x = 0, y = 0;  // of the picture on its texture
  };

  explicit Atlas(RenderTarget& target) : target_(target), side_(target.AtlasSide()) {}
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
    std::unique_ptr<Texture> texture;
    std::vector<Shelf> shelves;
    int filled = 0;  // height below which shelves stand
  };
  bool Fit(Shelf& shelf, int w, int& x) const;

  RenderTarget& target_;
  const int side_;
  std::vector<Page> pages_;
  std::vector<std::unique_ptr<Texture>> alone_;
};

}  // namespace engine
