#pragma once
// Keyframe animation of a figure made of parts. Each motion has a name, a length and tracks, each track moves
// one part, an object below the figure that carries the part's name. Motions are written in templates:
//   +MotionSet
//     motions.0 name=idle length=1 loop=true tracks=[Body.y(0:0 0.5:0.05 1:0) Arm.angle(0:-5 0.5:5 1:-5)]
// Positions, angles and scales are relative to the rest pose in the figure's template, so that figures of
// different build can share motions.
#include <string>
#include <vector>

#include "engine/core/curve.h"
#include "engine/core/object.h"
#include "engine/render/painter.h"

namespace engine {

struct Track {
  ENUM(Channel, x, y, angle, scale, scaleX, scaleY, alpha, on, picture);
  std::string part;
  Channel channel = Channel::x;
  Curve curve;
  std::vector<std::pair<float, std::string>> pictures;  // by time; only of the picture channel
  void FromText(std::string_view s);                    // Part.channel(time:value time:value)
  std::string ToText() const;
};
struct Motion {
  std::string name;
  float length = 1;
  bool loop = false;
  std::vector<Track> tracks;
  DESCRIBE(name, length, loop, tracks)
};
struct Outfit {
  std::string name;
  TextMap pictures;  // part → sprite
  DESCRIBE(name, pictures)
};
class MotionSet : public Component {
 public:
  std::vector<Motion> motions;
  std::vector<Outfit> skins;
  DESCRIBE(motions, skins)
};

// Applies a motion's pose at a given time to the parts below an object.
class Poser {
 public:
  void Bind(Object& figure, const MotionSet& set);  // the current pose becomes the rest pose
  void Pose(const Motion* motion, float time);      // null: the rest pose
  bool Bound() const { return bound_; }
  void Dress(std::string_view part, const std::string& sprite);  // at rest; unknown parts do nothing

 private:
  struct Look {
    Vec2 at, scale{1, 1};
    float angle = 0, alpha = 1;
    bool on = true;
    const std::string* picture = nullptr;
  };
  struct Part {
    Ref<Object> object;
    Ref<Component> shown;  // whose sprite it is
    Sprite* sprite = nullptr;
    std::string picture;  // at rest
    Look rest, now;
  };
  Part* Find(std::string_view name);
  std::vector<Part> parts_;
  std::vector<std::pair<std::string, size_t>> names_;  // of parts; some have several
  const Motion* motion_ = nullptr;
  std::vector<Part*> moved_;  // by the motion's tracks, in their order
  bool bound_ = false;
};

}  // namespace engine
