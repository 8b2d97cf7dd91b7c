#include "engine/render/snapshot.h"

#include <SDL.h>

#include <stdexcept>

#include "engine/core/app.h"
#include "engine/render/screen.h"

namespace engine {

Snapshot::Snapshot(int w, int h) : pixels_(w, h) {
  App::State<Screen>().Resize(w, h);
  surface_ =
      SDL_CreateRGBSurfaceWithFormatFrom(pixels_.argb.data(), w, h, 32, w * 4, SDL_PIXELFORMAT_ARGB8888);
  renderer_ = surface_ ? SDL_CreateSoftwareRenderer(surface_) : nullptr;
  if (!renderer_) throw std::runtime_error(std::string("cannot draw into memory: ") + SDL_GetError());
  painter_ = std::make_unique<Painter>(renderer_);
}
Snapshot::~Snapshot() {
  painter_.reset();
  SDL_DestroyRenderer(renderer_);
  SDL_FreeSurface(surface_);
}
const Pixels& Snapshot::Take() {
  painter_->Frame();
  SDL_RenderPresent(renderer_);
  return pixels_;
}

}  // namespace engine
