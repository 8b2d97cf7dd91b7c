/*
 * Draws frames into a bitmap of its own. Take returns a reference to it, so the next Take or
 * Resize changes what the caller holds.
 */
#include "engine/render/snapshot.h"

#include "engine/core/app.h"
#include "engine/render/screen.h"

namespace engine {

Snapshot::Snapshot(int w, int h) : pixels_(w, h), target_(TargetFor(pixels_)), painter_(*target_) {
  App::State<Screen>().Resize(w, h);
}
void Snapshot::Resize(int w, int h) {
  pixels_ = Pixels(w, h);
  App::State<Screen>().Resize(w, h);
}
const Pixels& Snapshot::Take() {
  painter_.Frame();
  return pixels_;
}

}  // namespace engine
