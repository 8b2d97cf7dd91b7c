// How an actor moves by its body, and how hits push and slow it.
#include "battle/actors/actor_base.h"
#include "util/debugger.h"

namespace {

// Compares the squared length, which saves the root: 1e-10 means a vector shorter than 1e-5.
bool IsZero(Vec2 v) { return v.LengthSquared() < 1e-10f; }

}  // namespace

float ActorBase::Speed() const {
  return _speed * ModifySpeed * speedHold * tempChangeSpd * ExternalitySpeed() * buff.SpeedSlowDown();
}

Vec2 ActorBase::CurFaceDir() {
  // Until a move sets a direction, it is derived from the art and then kept. A scale of -1 with
  // faceRight set gives {-1, 0}.
  if (IsZero(_curFaceDir) && AnimatorTransfrom) {
    const float x = AnimatorTransfrom->LocalScale().x;
    _curFaceDir = {faceRight ? x : -x, 0};
  }
  return _curFaceDir;
}

void ActorBase::ActorMove(Vec2 velocity) {
  // While held, a move request only stops the body. The last direction and lastMoveTime stay as
  // they were, and Moving is not called.
  if (Hold) return ActorBase::StopMove();
  const bool moves = !IsZero(velocity);
  // A zero velocity must not overwrite the direction, or the actor would forget where it faces
  // when it stops.
  if (moves) _curFaceDir = velocity;
  Horizontal = velocity.x;
  Vertical = velocity.y;
  if (engine::Body* body = rgdb2d.Get()) body->velocity = velocity;
  Moving(velocity);
  if (!moves) return;
  lastMoveTime = Now().game;
  MovingUpdate();
}

void ActorBase::StopMove() {
  Horizontal = 0;
  Vertical = 0;
  if (engine::Body* body = rgdb2d.Get()) body->velocity = {};
}

void ActorBase::MovePosition(Vec2 pos) { rgdb2d->MoveTo(pos); }

void ActorBase::SetPosition(Vec2 pos) {
  object().SetLocalPosition(pos);
  // Target queries read the cache and not the object, so a jump has to update both.
  ActorPosCache = pos;
}

void ActorBase::SetHold(bool hold) {
  // Logs changes only, so repeated calls with the same value stay quiet.
  if (hold != Hold && actorType == ActorType::Hero)
    Utils::Debugger::Log(std::string("Hold : ") + (hold ? "True" : "False"));
  Hold = hold;
}

void ActorBase::ExternalForce(bool force) {
  SetHold(force);
  if (actorCollider) actorCollider->SetEnabled(!force);
}

void ActorBase::EnableCollider(bool enable, bool manual) {
  if (!actorCollider) return;
  ManualModifyCollider = manual;
  actorCollider->SetEnabled(enable);
}

// ---- Knock-back and drag

void ActorBase::UnifyRepel(Vec2 pos, float KnockBack, float BeatBackPower) {
  if (actorType == ActorType::Hero || neverRetreat || KnockBack <= 0) return;
  ActorRepel(KnockBack * BeatBackPower, pos, false);
}

void ActorBase::ActorRepel(float dis, Vec2 atkPos, bool ignoreWeight) {
  // Weight shrinks both the speed and the duration of the push. With dis 4 and Weight 0.25 the
  // share is 0.75, so the speed is 3 for 0.75 of RepelTime. A Weight of 1 or more gives no push at
  // all.
  const float share = ignoreWeight ? 1 : 1 - std::clamp(Weight, 0.0f, 1.0f);
  if (dis * share > 0) Push((object().Position() - atkPos).Normalized() * (dis * share), RepelTime * share);
}

void ActorBase::ActorRepel(Vec2 dirDis, float time) {
  // Unlike the overload above, this one tweens to a fixed point. It ignores Weight and does not
  // set is_hitback.
  AutoKillTweener(engine::TweenMoveWorld(object(), object().Position() + dirDis, time));
}

void ActorBase::ActorDrag(Vec2 pos, float speed, float mTime) {
  // Here Weight lowers only the speed; the drag lasts the full mTime.
  speed *= 1 - std::clamp(Weight, 0.0f, 1.0f);
  if (speed > 0) Push((pos - object().Position()).Normalized() * speed, mTime);
}

// The velocity stays afterwards, until the actor's own movement sets another.
void ActorBase::Push(Vec2 velocity, float seconds) {
  if (engine::Body* body = rgdb2d.Get()) body->velocity = velocity;
  is_hitback = true;
  // A new push replaces the deadline of the one before, even if that lay later.
  hitbackEnd_ = Now().game + seconds;
}

// ---- Slows

void ActorBase::EnterFreezingArea(bool enter, float minTime, float spdUp) {
  // Each entry overwrites factor and time, but areas are counted. After two entries and one exit
  // the count is 1, so the slow stays in force.
  if (enter)
    freezing_ = {.factor = spdUp, .secondsLeft = minTime, .areas = freezing_.areas + 1};
  else
    freezing_.areas = std::max(0, freezing_.areas - 1);
}

void ActorBase::UpdateFreezingCannon(float elapsed) {
  // The countdown waits until the last area is left, so minTime is how long the slow lingers
  // outside.
  if (freezing_.areas > 0) return;
  freezing_.secondsLeft -= elapsed;
  if (freezing_.secondsLeft <= 0) ResetFreezingCannonSpd();
}

void ActorBase::TempChangeSpd(float spd, float time) {
  // Repeating the factor in force does not extend its deadline.
  if (TempModifySpeed == spd) return;
  TempModifySpeed = spd;
  tempSpeedEnd_ = Now().game + time;
}

// Deadlines instead of timers: drag skills push every enemy in reach in every frame.
void ActorBase::UpdateMovementTimers(float elapsed) {
  if (is_hitback && Now().game > hitbackEnd_) is_hitback = false;
  // A deadline of 0 means that no temporary change is running.
  if (tempSpeedEnd_ > 0 && Now().game >= tempSpeedEnd_) {
    tempSpeedEnd_ = 0;
    TempModifySpeed = 1;
  }
  UpdateFreezingCannon(elapsed);
}
