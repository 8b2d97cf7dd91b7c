// Draws through SDL's renderer.
#include <SDL.h>

#include <algorithm>
#include <stdexcept>

#include "engine/render/target.h"

namespace engine {
namespace {

// Owns its SDL texture and destroys it together with the wrapper.
struct SdlTexture : Texture {
  SDL_Texture* texture = nullptr;
  ~SdlTexture() override { SDL_DestroyTexture(texture); }
};

// The renderer is borrowed and never destroyed here. It has to outlive the target and its
// textures, because SDL frees a renderer's textures along with it.
class SdlTarget : public RenderTarget {
 public:
  explicit SdlTarget(SDL_Renderer* r) : renderer_(r) {}

  int AtlasSide() const override {
    SDL_RendererInfo info{};
    SDL_GetRendererInfo(renderer_, &info);
    // The smaller side counts, as an atlas is square: 16384 × 8192 gives 8192, which the base
    // class's own side may reduce further.
    const int largest = std::min(info.max_texture_width, info.max_texture_height);  // 0: no limit
    return largest > 0 ? std::min(largest, RenderTarget::AtlasSide()) : RenderTarget::AtlasSide();
  }
  std::unique_ptr<Texture> NewTexture(int w, int h) override {
    auto t = std::make_unique<SdlTexture>();
    t->w = w;
    t->h = h;
    t->texture = SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, w, h);
    if (!t->texture) throw std::runtime_error(std::string("no texture: ") + SDL_GetError());
    SDL_SetTextureScaleMode(t->texture, SDL_ScaleModeLinear);
    return t;
  }
  void Write(Texture& to, int x, int y, const Pixels& from) override {
    // The last argument of the update is the length of a row in bytes, four for each ARGB pixel.
    const SDL_Rect area{x, y, from.w, from.h};
    SDL_UpdateTexture(static_cast<SdlTexture&>(to).texture, &area, from.argb.data(), from.w * 4);
  }
  void Clear(const PixelRect& area, Color c) override {
    const SDL_Rect r{area.x, area.y, area.w, area.h};
    // The clip of the last Draw would otherwise still cut the fill. Alpha 255 makes the colour
    // replace what is there even while blending is on.
    SDL_RenderSetClipRect(renderer_, nullptr);
    SDL_SetRenderDrawColor(renderer_, c.r, c.g, c.b, 255);
    SDL_RenderFillRect(renderer_, &r);
  }
  void Draw(Texture* texture, bool solid, const PixelRect& clip, const std::vector<Corner>& corners,
            const std::vector<int>& indices) override {
    // The corners' colours are handed to SDL as they lie in memory, so both colour types must
    // agree in size and order of channels; only the size is checked here.
    static_assert(sizeof(Color) == sizeof(SDL_Color));
    const SDL_Rect r{clip.x, clip.y, clip.w, clip.h};
    SDL_RenderSetClipRect(renderer_, &r);
    SDL_SetRenderDrawBlendMode(renderer_, SDL_BLENDMODE_BLEND);
    auto* t = texture ? static_cast<SdlTexture*>(texture)->texture : nullptr;
    // SDL takes the blend mode from the texture if there is one, and from the renderer for plain
    // shapes, so both are set.
    if (t) SDL_SetTextureBlendMode(t, solid ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
    // Positions, colours and coordinates lie interleaved, hence the stride of one Corner. There
    // has to be at least one corner.
    SDL_RenderGeometryRaw(renderer_, t, &corners[0].at.x, sizeof(Corner),
                          reinterpret_cast<const SDL_Color*>(&corners[0].color), sizeof(Corner),
                          &corners[0].uv.x, sizeof(Corner), int(corners.size()), indices.data(),
                          int(indices.size()), sizeof(int));
  }

 private:
  SDL_Renderer* renderer_;
};

}  // namespace

std::unique_ptr<RenderTarget> TargetFor(SDL_Renderer* renderer) {
  return std::make_unique<SdlTarget>(renderer);
}

}  // namespace engine
