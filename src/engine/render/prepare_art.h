#pragma once
// Rasterises the sprites of world templates ahead of time, behind a loading view, so that no frame of a level
// has to. They stay cached for as long as the owner lives. Does nothing in a run that draws nothing.
//
//   co_await PrepareArt(*this, {enemy, projectile, explosion});
#include <vector>

#include "engine/assets/template.h"
#include "engine/async/task.h"

namespace engine {

// Covers inactive parts, hit flashes, the frames of animations, particles, and the templates and assets that
// components name. Sizes follow the active camera. The work is spread over frames, so that a progress bar
// moves.
Task<> PrepareArt(Owner owner, std::vector<Prefab> templates);
// The same at once, for a template or for an object of the scene.
void PrepareArtNow(Owner owner, const Object& root);

}  // namespace engine
