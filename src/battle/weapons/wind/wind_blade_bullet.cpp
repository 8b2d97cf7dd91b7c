/*
 * Handles the hits of wind blades and the life of the tornado and the vacuum they can call up. A
 * cast blade asks its weapon for vacuums, small blades and a tornado when it hits; other blades do
 * little more than damage. Tornado and vacuum share Open() and HitAndCatch(): a hit fills
 * towEnemys with the surviving enemies, and CustomUpdate() pulls these in until the next hit or
 * the end.
 */
#include "battle/weapons/wind/wind_blade_bullet.h"

#include "battle/core/factors.h"
#include "battle/enemies/enemy.h"
#include "battle/projectiles/motion.h"
#include "battle/weapons/wind/wind_blade_weapon.h"
#include "util/random.h"

REGISTER(WindBladeBullet);
REGISTER(WindBladeTornado);
REGISTER(WindBladeVacuum);

namespace {

void TowAll(std::span<const LifeRef<ActorBase>> enemies, Vec2 centre, float speed, float seconds) {
  for (const LifeRef<ActorBase>& enemy : enemies) Tow(enemy.Get(), centre, speed, seconds);
}

}  // namespace

// ---- The blade

void WindBladeBullet::InitWindBlade(WindBladeWeapon& thrown_by, Vec2 direction, int32_t small_blades,
                                    bool cast, int32_t dmg) {
  weapon = thrown_by;
  // A reused blade must not pull the victims of an earlier flight.
  towEnemys.clear();
  divisionAmount = small_blades;
  IsCDWindBlade = cast;
  Launch(thrown_by, direction,
         {.hits = Pierce::Count(thrown_by.Passthrough()), .sized = false, .jitter = true});
  // Written after Launch(), so that the damage passed in is what counts.
  damage = dmg;
}

void WindBladeBullet::InitPuppetWindBlade(BaseWeapon& thrown_by, Vec2 direction, int32_t dmg,
                                          int32_t PassAmount) {
  constexpr float kLife = 2.5f;
  // Without a wind blade weapon the pull and the longer slowdown are off. IsCDWindBlade must then
  // be false too, because HitEvent() uses `weapon` unchecked for cast blades. divisionAmount can
  // stay as it is, since only those read it.
  weapon = {};
  towEnemys.clear();
  IsCDWindBlade = false;
  Launch(thrown_by, direction,
         {.hits = Pierce::Count(PassAmount), .sized = false, .jitter = true, .life = kLife});
  damage = dmg;
}

void WindBladeBullet::TowAroundEnemys() {
  if (weapon) TowAll(towEnemys, Position(), weapon->data->VacuumDmgTraction, Now().step);
}

void WindBladeBullet::HitEvent(IAtkable& victim) {
  if (weapon && weapon->AddSpeedDownDuration > 0)
    Prolong(victim, ActorAttribute::SlowDownSpeedDurationUp, weapon->AddSpeedDownDuration);
  DamageEvent(victim);
  // From here on `weapon` is set, as only InitWindBlade() makes a cast blade.
  if (!IsCDWindBlade) return;
  if (weapon->IsOpenVacuumDmg) weapon->VacuumShoot(victim.ActorPosCache);
  for (int32_t i = 0; i < divisionAmount; ++i) weapon->SecondWindBladeShoot(Scatter(i), Position(), victim);
  // A blade raises one tornado at most, at its first hit, while vacuums and small blades come with
  // every hit.
  if (FirstHit() && weapon->TornadoDmgParam > 0) weapon->TornadoShoot(victim.ActorPosCache);
  // The chance is cut to whole percent: 0.125 becomes 12 in 100.
  if (weapon->DmgDizzyProbability > 0 && Utils::Probability(Trunc(weapon->DmgDizzyProbability * 100), 100))
    Afflict(victim, weapon->DmgDizzyBuffID, weapon.Get());
  Afflict(victim, weapon->CollapseDizzyBuffID, weapon.Get());
}

// ---- What tornado and vacuum share

void WindBladeSuction::Open(WindBladeWeapon& opened_by, float diameter, int32_t dmg) {
  weapon = opened_by;
  // Begin() comes before the assignments, so the diameter and damage given here have the last
  // word.
  Begin(opened_by, false);
  range = diameter;
  SetScale(diameter);
  damage = dmg;
  towEnemys.clear();
}

void WindBladeSuction::HitAndCatch() {
  // The list is built anew at each hit: enemies that have left the circle are let go, and those
  // that enter between hits are not pulled until the next one.
  towEnemys.clear();
  for (IAtkable* victim : Around(Position(), range)) {
    DamageEvent(*victim);
    // Victims that are not enemies are hurt but not pulled.
    if (victim->Alive() && victim->AsEnemy()) towEnemys.push_back(victim->AsEnemy());
  }
}

// ---- The tornado

void WindBladeTornado::InitWindBladeTornado(WindBladeWeapon& raised_by) {
  Open(raised_by, raised_by.data->TornadoDmgRange, raised_by.Part(raised_by.TornadoDmgParam));
  duration = raised_by.data->TornadoDuration;
  pulse_ = {raised_by.data->TornadoDmgIntervar};
  // The first hit falls at once; the later ones follow the pulse.
  HitAndCatch();
}

void WindBladeTornado::CustomUpdate(float seconds) {
  duration -= seconds;
  if (duration < 0) {
    // The parting blade leaves before the tornado is destroyed, as it starts from its position.
    if (weapon->IsShootNotUpWindBlade) ShootNormalWindBlade();
    return DestoryThis();
  }
  if (pulse_.Tick(seconds)) HitAndCatch();
  TowAll(towEnemys, Position(), weapon->data->TornadoTraction, seconds);
}

void WindBladeTornado::ShootNormalWindBlade() {
  const IAtkable* target = weapon->RandomEnemy(0);
  // With no enemy left, or one exactly in the middle, there is no direction to aim in and
  // Scatter(0) supplies one.
  const Vec2 aimed = target ? Toward(Position(), target) : Vec2();
  weapon->NormalWindBladeShoot(aimed == Vec2() ? Scatter(0) : aimed, Position());
}

// ---- The vacuum

void WindBladeVacuum::InitVacuum(WindBladeWeapon& opened_by) {
  Open(opened_by, opened_by.data->VacuumDmgRange, opened_by.Share(opened_by.VacuumDmgParam));
  Spawn(Process());
}

Task<> WindBladeVacuum::Process() {
  constexpr float kHitDelay = 0.3f;
  const auto play = [this](std::string_view name) {
    // Stands in for a missing animation so that the steps keep their time: the hit comes at 0.3
    // seconds and the closing part 0.2 seconds later.
    constexpr float kWithoutAnimation = 0.5f;
    const float length = PlaySpineAnim(name);
    return length > 0 ? length : kWithoutAnimation;
  };
  const float opening = play("start");
  co_await Wait(kHitDelay);
  // The vacuum's only hit. Those caught here are pulled until it closes.
  HitAndCatch();
  co_await Wait(opening - kHitDelay);
  co_await Wait(play("and"));
  DestoryThis();
}

void WindBladeVacuum::CustomUpdate(float seconds) {
  // Before the hit in Process() the list is empty, so nothing is pulled yet.
  TowAll(towEnemys, Position(), weapon->data->VacuumDmgTraction, seconds);
}
