#pragma once
// Rows of five stars. The newest star can blink, or pop in after a delay; both run while the game is paused.
#include "engine/ui/graphic.h"
#include "framework/objects/component_base.h"

class StarRow : public GameComponent {
 public:
  static constexpr int32_t starNum = 5;
  void SetStar(int32_t star, bool blinkNewest = false);
  void SetLastStarPop(int32_t star, float delay);

 protected:
  virtual Object* Light(int32_t star) = 0;  // returns the newest star, or null
  static void Reset(Object& star, bool lit);
};

// Up to five.
class StarRoot : public StarRow {
 public:
  std::vector<Ref<Object>> stars;
  DESCRIBE(stars)

 private:
  Object* Light(int32_t star) override;
};

// Of a passive weapon: stars 6 to 10 are a second tier over the first, and 11 is the full mark.
class PassiveStar : public StarRow {
 public:
  static int32_t Step(int32_t index) { return std::clamp(index / starNum, 0, 2); }  // the tier of star - 1
  void SetFrame(int32_t index);

  Ref<Object> normalStarRoot, fullStarRoot;
  std::vector<Ref<engine::Image>> frontStars, backStars;
  Ref<engine::Image> Frame;
  DESCRIBE(normalStarRoot, fullStarRoot, frontStars, backStars, Frame)

 private:
  Object* Light(int32_t star) override;
};
