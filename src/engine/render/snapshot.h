#pragma once
// Draws the game into memory instead of a window: for saved pictures and for tests.
#include <string>

#include "engine/render/painter.h"
#include "engine/render/pixels.h"
#include "engine/render/target.h"

namespace engine {

class Snapshot {
 public:
  Snapshot(int w, int h);  // resizes the Screen, too
  Snapshot(const Snapshot&) = delete;
  void Resize(int w, int h);
  const Pixels& Take();  // draws the scene as it stands
  void Save(const std::string& png) { SavePng(Take(), png); }
  const Painter& painter() const { return painter_; }

 private:
  Pixels pixels_;
  std::unique_ptr<RenderTarget> target_;
  Painter painter_;
};

}  // namespace engine
