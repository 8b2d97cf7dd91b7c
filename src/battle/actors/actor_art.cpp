// How an actor faces, plays animations and flashes when it is hit.
#include "battle/actors/actor_base.h"
#include "battle/actors/actor_sequence.h"
#include "engine/render/animator.h"
#include "engine/render/skeleton.h"
#include "util/scene_objects.h"

namespace {

constexpr float kFlashSeconds = 0.2f;
constexpr Color kNoFill{0, 0, 0, 0};
constexpr float kAnimatorSettleSeconds = 0.1f;  // until a state that was asked for is the current one
constexpr float kHurriedAnimatorSpeed = 2;

// Calls back when the current animation should be over. The animator is not asked whether it has
// finished; the time is computed from its length.
Task<> AniComplete(Owner life, Ref<engine::Animator> animator, std::function<void()> callBack) {
  co_await Delay(kAnimatorSettleSeconds);
  // The length is read only after the settling time, as before it could be that of the previous
  // state. An animation of 1 second leaves 0.9 to wait; one of 0.05 gives a negative rest, so
  // another 0.1 is waited.
  const float rest = animator->Length() - kAnimatorSettleSeconds;
  co_await Delay(rest < 0 ? kAnimatorSettleSeconds : rest);
  // The actor may have gone during the wait, and the callback may refer to it.
  if (life) callBack();
}

}  // namespace

void ActorBase::InitAnimatorInfo() {
  // The order is a precedence: animator, then sequence, then skeleton. The object found is the one
  // that AnimationUpdate mirrors.
  if (animator)
    AnimatorTransfrom = animator->object();
  else if (actorSequence)
    AnimatorTransfrom = actorSequence->object();
  else if (auto* skeleton = object().FindBelow<engine::Skeleton>())
    AnimatorTransfrom = skeleton->object();
  else
    LogInfo("AnimatorTransfrom 没设置" + object().name);

  // The scales depend on how the art was drawn. With size 2, art facing right gets right = {2, 2}
  // and left = {-2, 2}; art facing left gets the two exchanged.
  const float x = faceRight ? size : -size;
  const float y = faceDown ? size : -size;
  right = {x, size};
  left = {-x, size};
  Up = {size, -y};
  Down = {size, y};
  OrientationRight = faceRight;
}

void ActorBase::AnimationUpdate() {
  // Without horizontal movement the actor keeps the side it faced last.
  if (Horizontal == 0 || !AnimatorTransfrom) return;
  OrientationRight = Horizontal > 0;
  AnimatorTransfrom->SetLocalScale(OrientationRight ? right : left);
}

void ActorBase::PlayUseAnimation(std::string_view name, bool force) {
  if (IsDead || !animator) return;
  if (force || animator->Has(name))
    animator->Play(name);
  else
    animator->speed = name == AnimatorWalkState ? 1 : kHurriedAnimatorSpeed;
}

void ActorBase::PlaySeqAnimation(std::string_view name, std::function<void()> callBack) {
  // A boss with an animator reports the end by time, through AniComplete; other actors leave the
  // callback to their sequence.
  if (actorType == ActorType::EnemyBoss && animator) {
    animator->Play(name);
    if (callBack) Spawn(AniComplete(LifeOf(*this), animator, std::move(callBack)));
    return;
  }
  // Without such an animation there is nothing to wait for: the actor must not stand for ever.
  const bool plays = actorSequence && actorSequence->Play(name, callBack);
  if (!plays && callBack) callBack();
}

bool ActorBase::HasParameters(std::string_view name) const {
  return animator && animator->HasParameter(name);
}

void ActorBase::ShowArtRoot(bool show) { Utils::SetObjActive(ArtScaleRoot, show); }

engine::SpriteRenderer* ActorBase::ArtSprite() const {
  return AnimatorTransfrom ? AnimatorTransfrom->Find<engine::SpriteRenderer>() : nullptr;
}

// ---- The hit flash

void ActorBase::HurtChangeFillColor() {
  if (hurtTime.Invalid()) return;
  changeHurtMat = true;
  // A further hit during a flash moves its end, so the flash is prolonged.
  LastFlashTime = Now().game + kFlashSeconds;
  SetFill(fillcolor);
}

void ActorBase::UpdateFlashingwhiteing() {
  if (changeHurtMat && Now().game > LastFlashTime) EndFlash();
}

void ActorBase::EndFlash() {
  // Does nothing unless a flash is running, so ResetLife can call it at any time.
  if (std::exchange(changeHurtMat, false)) SetFill(kNoFill);
}

void ActorBase::SetFill(Color fill) {
  // An actor may have a skeleton, a sprite or both; whichever exists is filled.
  if (SpineAnim) SpineAnim->fill = fill;
  if (engine::SpriteRenderer* sprite = ArtSprite()) sprite->fill = fill;
}
