#pragma once
// A panel, button or frame in one line of numbers. It is drawn at exactly the size that is asked for, so
// there are no pictures to stretch. Skins lie in content/skin.
#include "engine/core/object.h"
#include "engine/render/pixels.h"

namespace engine {

class Skin : public Component {
 public:
  float radius = 24;   // of the corners, in canvas units as all lengths here
  float foot = -1;     // radius of the lower corners; -1: as above
  float border = 0;    // light rim
  float lip = 0;       // dark edge below, as of a thick plate
  float notch = 0;     // ends cut in like those of a ribbon; below 0 they point outwards
  float shine = 0;     // how much lighter the upper half is, 0 to 1
  float shadow = 0;    // softness of the shadow
  float drop = 0;      // how far the shadow lies below
  float dark = 0.45f;  // of the shadow
  float glow = 0;      // light around it in the colour of its edge
  Color top, bottom;   // of the face, one running into the other
  Color edge, under;   // of the rim, of the lip
  DESCRIBE(radius, foot, border, lip, notch, shine, shadow, drop, dark, glow, top, bottom, edge, under)
};

// How far shadow and glow reach beyond the skin's rectangle, in pixels.
int SkinMargin(const Skin& skin, float pixels_per_unit);
// The skin for a rectangle of so many pixels, margins added on every side.
Pixels DrawSkin(const Skin& skin, int w, int h, float pixels_per_unit);

}  // namespace engine
