#pragma once
// The rendering back end: the graphics card through SDL, or a software rasteriser. The Painter knows only
// this interface.
#include <memory>
#include <vector>

#include "engine/core/math.h"
#include "engine/render/pixels.h"

struct SDL_Renderer;

namespace engine {

struct Texture {
  int w = 0, h = 0;
  virtual ~Texture() = default;
};

struct Corner {
  Vec2 at;  // in pixels, from the upper left
  Vec2 uv;  // 0 to 1
  Color color;
};

struct PixelRect {
  int x = 0, y = 0, w = 0, h = 0;
  bool operator==(const PixelRect&) const = default;
  PixelRect Cut(const PixelRect& by) const;  // intersection; w or h is 0 when there is none
};

class RenderTarget {
 public:
  virtual ~RenderTarget() = default;
  virtual std::unique_ptr<Texture> NewTexture(int w, int h) = 0;
  // Of the textures that small pictures share. What lies on one of them can go out in one draw call.
  virtual int AtlasSide() const { return 4096; }
  virtual void Write(Texture& to, int x, int y, const Pixels& from) = 0;
  virtual void Clear(const PixelRect& area, Color color) = 0;
  // Three indices a triangle. Without a texture they have plain colours; `solid` ones replace what is there.
  virtual void Draw(Texture* texture, bool solid, const PixelRect& clip, const std::vector<Corner>& corners,
                    const std::vector<int>& indices) = 0;
};

std::unique_ptr<RenderTarget> TargetFor(SDL_Renderer* renderer);
// The software rasteriser: as smooth as a graphics card, with the same result on every machine.
std::unique_ptr<RenderTarget> TargetFor(Pixels& target);

}  // namespace engine
