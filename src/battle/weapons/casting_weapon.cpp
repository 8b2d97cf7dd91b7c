#include "battle/weapons/casting_weapon.h"

#include "battle/actors/actor_base.h"
#include "framework/art/spine_animation.h"

void CastingWeapon::UpdateWeapon() {
  if (bar_ == Bar::RunsDown) return ReportCooldown(hold_);
  const float full = RealCoolDown();
  if (bar_ == Bar::Counts) UpdateCurCooldown(CurCooldownType::Up);
  ReportCooldown(full);
  if (!casting_ && _curCooldown >= full && !OwnerStunned() && CanLaunch()) Spawn(RunCast());
}

Task<> CastingWeapon::RunCast() {
  casting_ = true;
  launches_before_ = Launches();
  bar_ = Bar::Stands;
  try {
    co_await Cast();
  } catch (const std::exception&) {
    engine::LogCurrentException("weapon");
  }
  if (bar_ != Bar::Counts) RestartCooldown();
  PlayLoop("idle");
  casting_ = false;
  AttackFinished();
}

void CastingWeapon::RestartCooldown() {
  _curCooldown = 0;
  bar_ = Bar::Counts;
}

Task<> CastingWeapon::Charge(float seconds) {
  while (seconds > 0) {
    co_await NextFrame();
    if (Launches() != launches_before_ || !OwnerStunned()) seconds -= Now().step;
  }
}

Task<> CastingWeapon::Play(std::string animation) {
  PlayOnce(animation);
  return Charge(AnimationLength(animation));
}

Task<> CastingWeapon::Hold(float seconds) {
  bar_ = Bar::RunsDown;
  hold_ = seconds;
  _curCooldown = CanEmitter() ? seconds : 0;  // he may have fallen since the launch
  while (_curCooldown > 0) {
    co_await NextFrame();
    UpdateCurCooldown(CurCooldownType::Down);
  }
  _curCooldown = 0;
  bar_ = Bar::Stands;
}

// The beam that he held has ended, so once he is revived there is nothing left to wait for.
void CastingWeapon::OwnerDied() {
  HeroWeaponBase::OwnerDied();
  if (bar_ == Bar::RunsDown) _curCooldown = 0;
}

Task<> CastingWeapon::Close(std::string animation) {
  RestartCooldown();
  return Play(std::move(animation));
}

Task<> CastingWeapon::Act(std::string animation) {
  PlayOnce(animation);
  co_await Delay(AnimationLength(animation));
}

// A cast on game time goes on when its hero dies, but must not put him back on his feet.
SpineAnimation* CastingWeapon::LivingFigure() const {
  return owner() && owner()->Alive() ? Figure() : nullptr;
}

void CastingWeapon::PlayOnce(const std::string& animation) {
  if (SpineAnimation* figure = LivingFigure()) figure->Play(animation);
}

void CastingWeapon::PlayLoop(const std::string& animation) {
  if (SpineAnimation* figure = LivingFigure()) figure->PlayLoop(animation);
}

Object& CastingWeapon::SendFigureOut() {
  Object& figure = Figure()->object();
  figure_home_ = FigureHome{figure.LocalPosition(), figure.LocalScale()};
  return figure;
}

void CastingWeapon::BringFigureHome() {
  figure_tween_.Kill();
  if (!figure_home_ || !Figure()) return;
  Figure()->object().SetLocalPosition(figure_home_->position);
  Figure()->object().SetLocalScale(figure_home_->scale);
  figure_home_.reset();
}
