/*
 * Lights a row of stars and animates the newest one. Both public calls go through the subclass's
 * Light, which redraws the row and returns the newest star, or null when there is none to animate.
 * The tween is started only after that, because Reset ends the tweens of the stars it redraws.
 */
#include "ui/widgets/stars.h"

#include "framework/constants.h"
#include "framework/loading/material_cache.h"
#include "framework/loading/table_pictures.h"
#include "util/scene_objects.h"

REGISTER(StarRoot);
REGISTER(PassiveStar);

namespace {

constexpr float kBlinkTime = 0.5f, kPopTime = 0.3f, kPopScale = 3;

}  // namespace

// A tween cut off midway leaves its last alpha and scale behind, so both are put back before the
// star is shown or hidden.
void StarRow::Reset(Object& star, bool lit) {
  engine::KillTweens(star);
  star.alpha = 1;
  star.SetLocalScale(1);
  star.SetActive(lit);
}

void StarRow::SetStar(int32_t star, bool blinkNewest) {
  if (Object* newest = Light(star); newest && blinkNewest)
    engine::TweenFade(*newest, 0, kBlinkTime, {.times = -1, .back_and_forth = true, .real_time = true});
}

void StarRow::SetLastStarPop(int32_t star, float delay) {
  Object* newest = Light(star);
  if (!newest) return;
  const auto pop = [newest](float share) {
    newest->alpha = share;
    newest->SetLocalScale(engine::Lerp(kPopScale, 1, share));
  };
  // Applied at once, so the star stays invisible during the delay; it then shrinks from three
  // times its size to normal while fading in.
  pop(0);
  engine::Tween(*newest, 0, 1, kPopTime, pop, {.delay = delay, .real_time = true});
}

Object* StarRoot::Light(int32_t star) {
  for (int32_t i = 0; i < std::ssize(stars); ++i) Reset(*stars[size_t(i)], i < star);
  // Zero, or a number beyond the row, has no newest star, so nothing is animated.
  return star >= 1 && star <= std::ssize(stars) ? stars[size_t(star - 1)].Get() : nullptr;
}

void PassiveStar::SetFrame(int32_t index) {
  if (Frame) SetPicture(*Frame, SharedPictures().StarFrame, Step(index));
}

Object* PassiveStar::Light(int32_t star) {
  SetFrame(star - 1);
  const bool full = star >= Const::MaxLimitPassiveWeaponLevel;
  Utils::SetObjActive(fullStarRoot, full);
  Utils::SetObjActive(normalStarRoot, !full);
  if (full) return nullptr;

  const SpriteList& pictures = SharedPictures().StarIcon;
  // Star 7 gives tier 1 and 2 lit fronts over backs of the first tier; star 5 still gives tier 0
  // with 5 lit, because the tier is taken from star - 1.
  const int32_t tier = Step(star - 1), lit = star - tier * starNum;
  for (auto& back : backStars) SetPicture(*back, pictures, tier);
  Object* newest = nullptr;
  for (int32_t i = 0; i < std::ssize(frontStars); ++i) {
    engine::Image& front = *frontStars[size_t(i)];
    SetPicture(front, pictures, tier + 1);
    Reset(front.object(), i < lit);
    if (i < lit) newest = &front.object();
  }
  return newest;
}
