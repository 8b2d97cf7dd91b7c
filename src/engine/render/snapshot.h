#pragma once
// Draws the game into memory instead of a window: for saved pictures and for tests.
#include <string>

#include "engine/render/painter.h"
#include "engine/render/pixels.h"

struct SDL_Surface;

namespace engine {

class Snapshot {
 public:
  Snapshot(int w, int h);  // resizes the Screen, too
  ~Snapshot();
  Snapshot(const Snapshot&) = delete;
  const Pixels& Take();  // draws the scene as it stands
  void Save(const std::string& png) { SavePng(Take(), png); }
  const Painter& painter() const { return *painter_; }

 private:
  Pixels pixels_;
  SDL_Surface* surface_;
  SDL_Renderer* renderer_;
  std::unique_ptr<Painter> painter_;
};

}  // namespace engine
