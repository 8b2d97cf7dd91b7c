/*
 * Turns cards and table values into the numbers of the beam and takes the hero through the shot.
 * Fire makes the trip: it sends his figure out, shrinks it, moves it to the side of the field,
 * emits beam and mist there and brings it home. Cast runs alongside and waits until the firing is
 * over. Each resize is given the same time as the wait that follows it, so a change to one step
 * shifts the portals and the bar too.
 */
#include "battle/weapons/ice/ice_cannon_weapon.h"

#include "battle/actors/actor_base.h"
#include "battle/effects/effect.h"
#include "battle/projectiles/phases.h"
#include "battle/scene/targets.h"
#include "battle/weapons/ice/ice_cannon.h"
#include "framework/art/spine_animation.h"

REGISTER(IceCannonData);
REGISTER(IceCannonWeapon);

namespace {

namespace Skill = Const::SkillType;

constexpr Vec2 kVanished = {0.01f, 0.01f};  // not zero: what hangs on the hero must keep a position

}  // namespace

void IceCannonWeapon::OnShown(const Shown& shown) {
  shown.Get(Attr::DurationDamage, weaponDmgParam);
  shown.Get(Attr::DamageInterval, _dmgInterval);
  // Needs the interval read just above: 10 ticks at 0.2 seconds make a beam of 2 seconds.
  if (float ticks = 0; shown.GetValueByType(Attr::DamageTimes, ticks)) _duration = _dmgInterval * ticks;
  shown.Get(Attr::DamageDistance, _range);
}

void IceCannonWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::IceCannonDmgUp:
      dmgParam += p[1];
      break;
    case Skill::IceCannonOverload:
    case Skill::IceCannonStabilizer:
      _dmgCount += p[1];
      SetCoolDown(p[2]);
      // Rebuilt from the sum of all added ticks, so cards add up: 3 ticks and then 2 at 0.2
      // seconds give 1 second.
      effectExistTime = _dmgCount * data->DmgInterval;
      break;
    case Skill::IceCannonColdInjury:
      DmgBuffId = data->DmgBuffID;
      break;
    case Skill::IceCannonPotent:
      Effect_rangeModify += p[1];
      break;
    case Skill::IceCannonIceWall:
      IceWallDuration += data->IceWallDuration;
      break;
    case Skill::IceCannonSlowSpeed:
      SlowBuffId = data->SlowBuffID;
      break;
    case Skill::IceCannonFirstHit:
      FirstHitDmgRate = p[1];
      break;
    case Skill::IceCannonKnockBack:
      _knockBack = p[1];
      break;
    case Skill::IceCannonNotSummon:
      IsNotSummon = true;
      break;
    case Skill::IceCannonIceWallStrong:
      // Assigned, not added, so a plain wall card taken earlier is not counted twice: a template
      // value of 3 and a p[1] of 2 give 5 seconds, not 8.
      IceWallDuration = data->IceWallDuration + p[1];
      IceWallSlowBuffID = data->IceWallSlowBuffID;
      break;
    default:
      if (GrowsUp(type, p) == Attr::CD) SetCoolDown(p[1]);
  }
}

// The trip runs on game time, so that a hero who dies on it still comes home. This only drives his bar.
Task<> IceCannonWeapon::Cast() {
  Launch();
  if (!Firing()) co_return;
  // Shrinking at home and growing at the side come before the beam. Hold covers the beam itself,
  // and the last wait covers the way back.
  co_await Delay(2 * data->HeroVisibleTime);
  co_await Hold(duration());
  co_await Until([this] { return !Firing(); });
}

Task<> IceCannonWeapon::Fire() {
  const ActorBase* target = FarthestEnemy();
  if (!target || !Figure()) co_return;
  const Vec2 head = target->HeadPos();
  // He goes to the target's own side and fires across. With the default template a head at (1, 2)
  // puts him at (3.5, 2.5); a head at x 0 counts as left.
  const Vec2 doorPos{head.x > 0 ? data->MaxX : -data->MaxX, head.y + data->DooroffsetY};
  const Vec2 inward{doorPos.x < 0 ? -1.0f : 1.0f, 1};
  const Ref<Object> figure = SendFigureOut();
  const float step = data->HeroVisibleTime;

  // This portal stays for the whole trip, four steps and the beam. The second opens one step later
  // and is done one step earlier, hence two. Steps of 0.3 and a beam of 2 seconds give 3.2 and
  // 2.6.
  PlayDoorEffect(figure->Position(), duration() + 4 * step, 1);
  Resize(kVanished);
  co_await Delay(step);

  PlayDoorEffect(doorPos, duration() + 2 * step, data->HeroScaleRate);
  figure->SetPosition(doorPos);
  Resize(inward * data->HeroScaleRate);
  co_await Delay(step);

  PlayLoop("atk2");
  ShootIceCannon(doorPos);
  co_await Delay(duration());

  // Keeps the sign of inward, so a mirrored figure does not flip over while it shrinks.
  Resize(inward * kVanished);
  co_await Delay(step);

  figure->SetLocalPosition(figure_home_->position);
  Resize({1, 1});
  co_await Delay(step);
  BringFigureHome();
}

ActorBase* IceCannonWeapon::FarthestEnemy() const {
  Targets& targets = InBattle<Targets>();
  IAtkable* found = AttackRangeType(tableData->AttackRangeType) == AttackRangeType::Circle
                        ? targets.GetCircleAtkRangeFarthestEnemy(triggerRange(), AttackType())
                        : targets.GetBoxAtkRangeFarthestEnemy(triggerRange(), AttackType());
  return found ? found->AsActor() : nullptr;
}

void IceCannonWeapon::Resize(Vec2 share) {
  // Ends the former tween first, or two of them would pull at the same scale.
  figure_tween_.Kill();
  figure_tween_ = engine::TweenScale(Figure()->object(), figure_home_->scale * share, data->HeroVisibleTime);
}

void IceCannonWeapon::PlayDoorEffect(Vec2 at, float seconds, float scale) {
  const EffectOptions options{.at = at, .scale = Vec2{scale, scale}, .autoReturn = false};
  PlayEffect(data->DoorEffectName, options, [seconds](Effect& door) {
    const Phases phases;
    engine::Animated* figure = door.object().FindBelow<engine::Animated>();
    // The closing animation comes on top of the requested seconds, so the portal does not start to
    // close while the hero still needs it.
    const float whole = seconds + (figure ? figure->Length(phases.end) : 0);
    door.AutoReturnPool(whole);
    Spawn(Phases::Play(LifeOf(door), figure, phases, whole));
  });
}

void IceCannonWeapon::ShootIceCannon(Vec2 doorPos) {
  const float angle = doorPos.x < 0 ? 0 : 180;
  Emit<IceCannon>(ResName(), doorPos, [=, this](auto& beam) { beam.InitIceCannon(*this, doorPos, angle); });
  Emit<IceCannonDust>(data->DustResName, doorPos,
                      [=, this](auto& dust) { dust.SetData(*this, angle, doorPos); });
}
