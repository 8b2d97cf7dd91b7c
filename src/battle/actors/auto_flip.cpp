/*
 * Turns a figure by the sign of its horizontal scale and mirrors listed children back. Update runs
 * SlowUpdate at random intervals; that takes the direction from the target, else from the
 * movement, else from chance, and Face applies it.
 */
#include "battle/actors/auto_flip.h"

#include "util/random.h"

REGISTER(AutoFlip);

namespace {

constexpr float kLeastMove = 0.02f;

}  // namespace

void AutoFlip::OnStart() {
  if (!noFlipRoot) noFlipRoot = object().Child("ActorSortRoot/NoFlipRoot");
  for (Object* child : {object().Child("HangPoint"), noFlipRoot.Get()})
    if (child) NotFlipList.push_back(child);
  check_ = {App::Current().show.Range(Sensitivity.x, Sensitivity.y)};
  tempX = object().Position().x;
  SlowUpdate();
}

void AutoFlip::Update() {
  if (check_.Tick(Now().step)) SlowUpdate();
}

void AutoFlip::SlowUpdate() {
  if (lockFlip || IsStop) return;
  if (Target != Vec2()) return SetFlip(Target);
  const float x = object().Position().x;
  // Movement is measured from one check to the next, not per frame.
  const float moved = x - std::exchange(tempX, x);
  if (std::abs(moved) > kLeastMove) return Face(moved > 0);
  if (FlipFrequency.x <= 0 || FlipFrequency.y <= 0 || Now().game <= nextTime) return;
  engine::Random& random = App::Current().show;
  nextTime = Now().game + random.Range(FlipFrequency.x, FlipFrequency.y);
  Face(Utils::Probability(1, 2, random));
}

void AutoFlip::SetFlip(Vec2 target) {
  const float x = object().Position().x;
  if (target.x != x) Face(target.x > x);
}

void AutoFlip::Face(bool right) {
  const float scale = ActorOriginalSize * float(right ? InitDir : -InitDir);
  object().SetLocalScale({scale, ActorOriginalSize});
  // A positive product means the same side as before. Going from 1 to -1 gives -1, and only then
  // are the children mirrored, since doing it twice would undo it.
  if (std::exchange(tempFlip, scale) * scale > 0) return;
  for (const Ref<Object>& child : NotFlipList)
    if (child) child->SetLocalScale(child->LocalScale() * Vec2{-1, 1});
}

void AutoFlip::SetOriginalSize(float size, int32_t dir) {
  ActorOriginalSize = size;
  // Records the side for which the children are already laid out, without mirroring them.
  if (dir != 0) tempFlip = float(dir) * size;
}
