#pragma once
// Plays one motion over a whole scene: its tracks name objects below the timeline.
#include "engine/assets/template.h"
#include "engine/render/animated.h"
#include "engine/render/motion.h"

namespace engine {

class Timeline : public Animated {
 public:
  Asset<MotionSet> asset;  // its first motion counts
  float initial = 0;       // seconds into it, where Play begins
  void SetAsset(Asset<MotionSet> next);
  void Play();
  float Length() const { return Animated::Length(First()); }
  std::string First() const override {
    return asset && !asset->motions.empty() ? asset->motions[0].name : "";
  }
  DESCRIBE_MORE(Animated, asset, initial)

 private:
  Entry Find(std::string_view name) const override;
  void Show(int index, float time) override;
  Poser poser_;
};

}  // namespace engine
