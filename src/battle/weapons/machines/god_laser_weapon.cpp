/*
 * Drives a laser machine by its animations: when one ends, the next step starts. The entrance
 * leads to atk-start, then to the loop with its beams; the end of atk-end makes it leave, and the
 * end of the exit parks it. StartShoot's beams are kept in lasers so that Leave can end them,
 * while the row from SpawnLotof runs out by itself. A GodLaser opens, hurts in pulses, turning if
 * it has a turn, and closes.
 */
#include "battle/weapons/machines/god_laser_weapon.h"

#include "battle/allies/war_machine.h"
#include "battle/effects/effect.h"
#include "battle/projectiles/phases.h"
#include "engine/render/animated.h"

REGISTER(GodLaserWeapon);
REGISTER(GodLaser);

namespace {

namespace Skill = Const::SkillType;

constexpr Vec2 kStand{0, 3};

}  // namespace

void GodLaserWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::Pet_GodLaserDmgUp:
      EffectAmount += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::Pet_GodLaserLotof:
      Pet_GodLaserLotof = true;
      lotof_dmg_param += p[1];
      break;
    case Skill::Pet_GodLaserCDBuff:
      Pet_GodLaserCDBuff = true;
      break;
  }
}

void GodLaserWeapon::SetRuChang() {
  row_fired_ = false;
  Land(kStand);
  PlayEffect(RuChangEffectRes, {.at = kStand});
}

void GodLaserWeapon::OnAnimComplete(std::string_view name) {
  if (name == kEntrance) {
    PlayOnce("atk-start");
    // The flag is cleared in SetRuChang, so the row comes once for each entrance.
    if (Pet_GodLaserLotof && !std::exchange(row_fired_, true)) SpawnLotof();
  } else if (name == "atk-start") {
    PlayLoop("atk-loop");
    StartShoot();
  } else if (name == "atk-end") {
    Leave();
  } else if (name == kExit) {
    Park();
  }
}

void GodLaserWeapon::StartShoot() {
  for (int32_t i = 0; i < Amount(); ++i) {
    // Spread evenly over the circle: three beams start at 0, 120 and 240 degrees.
    const float degrees = 360 * float(i) / float(Amount());
    Emit<GodLaser>(ResName(), Position(), [this, degrees](GodLaser& beam) {
      beam.InitData(*this, pet().MaxCoolDown, damage(), rotate_speed);
      beam.object().SetAngle(degrees);
      lasers.push_back(beam);
    });
  }
}

void GodLaserWeapon::SpawnLotof() {
  // Centres the row on x = 0: four columns one unit apart would stand at -1.5, -0.5, 0.5 and 1.5.
  const float left = -col_space * float(col_count - 1) / 2;
  for (int32_t i = 0; i < col_count; ++i) {
    const Vec2 foot{left + col_space * float(i), lotof_origin_pos.y};
    Emit<GodLaser>(RuChangLaserRes, foot, [this](GodLaser& beam) {
      beam.InitData(*this, ruchang_duration, Part(1, lotof_dmg_param), 0);
      beam.object().SetAngle(0);
    });
  }
}

void GodLaserWeapon::Leave() {
  for (const LifeRef<GodLaser>& beam : std::exchange(lasers, {}))
    if (beam) beam->Finish();
  PlayOnce(kExit);
  if (Pet_GodLaserCDBuff) BuffHeroes(Pet_GodLaserCDBuffID);
  PlayEffect(LiChangEffectRes, {.at = pet().WPosition()});
}

// ---- The beam

void GodLaser::InitData(BaseWeapon& weapon, float seconds, int32_t dmg, float turn) {
  Begin(weapon);
  duration = seconds;
  damage = dmg;
  hurt = kNoPush;
  turn_ = turn;
  open_ = false;
  pulse_ = {hit_interval};
  Spawn(Shine());
}

Task<> GodLaser::Shine() {
  co_await Phases::Open(LifeOf(*this), SpineAnim(), {});
  // FixedStep neither hits nor turns before the beam has opened, and duration counts from here.
  open_ = true;
  co_await Wait(duration);
  co_await Phases::Close(LifeOf(*this), SpineAnim(), {});
  DestoryThis();
}

void GodLaser::FixedStep(float seconds) {
  if (!open_) return;
  if (pulse_.Tick(seconds))
    for (IAtkable* victim : Inside(*GetCollider2D()))
      if (victim->AsEnemy()) HitDamage(*victim, damage);
  // Added once per step without regard to its seconds, so the turn is an angle per fixed step.
  if (turn_ != 0) object().SetLocalAngle(object().LocalAngle() + turn_);
}
