/*
 * Turns cards and gems into numbers and flags, and a cast into volleys of blades. OnLevel, OnEquip
 * and OnPick store the values; each projectile gets the weapon itself in its set-up callback and
 * can read them there. Cast aims the volleys and ShootFan emits the blades of one. The public
 * shoot methods start from a point that the caller gives, not from the weapon.
 */
#include "battle/weapons/wind/wind_blade_weapon.h"

#include "battle/actors/atkable.h"
#include "battle/weapons/wind/wind_blade_bullet.h"

REGISTER(WindBladeData);
REGISTER(WindBladeWeapon);

namespace Skill = Const::SkillType;

void WindBladeWeapon::OnLevel() {
  _passthrough = data->passthrough;
  // A template with 0 or fewer volleys still shoots one.
  _amount = std::max(data->StartAmount, 1);
}

void WindBladeWeapon::OnEquip() {
  dmgParam += Gem(Skill::WindBladeDmgUp_Gem);
  EffectpassthroughAmout += int32_t(Gem(Skill::WindBladePassThrough_Gem));
  // The gem's small blades are set aside here and count once the WindBladeMessFlow card is picked:
  // a gem of 1 makes that card give 2.
  MinorHurricaneAddAmount += int32_t(Gem(Skill::WindBladeMessFlowUp_Gem));
  AddSpeedDownDuration += Gem(Skill::WindBladeWindage_Gem);
}

void WindBladeWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::WindBladeDmgUp:
      dmgParam += p[1];
      break;
    case Skill::WindBladeExtraShoot:
      EffectAmount += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::WindBladeWindage:
      dmgParam += p[1];
      _buffID = data->SlowDownBuffID;
      break;
    case Skill::WindBladeDeepStrike:
      dmgParam += p[1];
      KnockbackRate += p[2];
      // Rebuilt from the table's value at each pick, so that picks add up instead of multiplying:
      // two picks of 0.5 give 2 times the knockback, not 2.25 times.
      _knockBack = (KnockbackRate + 1) * tableData->Knockback;
      break;
    case Skill::WindBladePassThrough:
      EffectpassthroughAmout += p.n(1);
      break;
    case Skill::WindBladeMessFlow:
      MinorHurricaneDmgParam = p[5];
      // This assigns while WindBladeMessFlowUp increments, so this card has to come first or the
      // increments are lost.
      MinorHurricaneAmount = MinorHurricaneAddAmount + 1;
      break;
    case Skill::WindBladeMessFlowUp:
      MinorHurricaneDmgParam = p[5];
      ++MinorHurricaneAmount;
      break;
    case Skill::WindBladeVacuumCollapse:
      dmgParam += p[1];
      CollapseDizzyBuffID = data->DizzyBuffID;
      break;
    case Skill::WindBladeStormGather:
      TornadoDmgParam = p[5];
      break;
    case Skill::WindBladeStormGatherUp:
      IsShootNotUpWindBlade = true;
      TornadoDmgParam = p[5];
      break;
    case Skill::WindBladeVacuum:
      IsOpenVacuumDmg = true;
      VacuumDmgParam = p[5];
      break;
    case Skill::WindBladeGiddy:
      DmgDizzyProbability = p[1];
      DmgDizzyBuffID = data->DizzyBuffID2;
      break;
    case Skill::WindBladeDmgDown:
      dmgParam += p[1];
      eff_bullect_count += p.n(2);
      break;
    case Skill::WindBladeCD:
      SetCoolDown(p[1]);
      break;
  }
}

Task<> WindBladeWeapon::Cast() {
  Launch();
  co_await Act("atk1");
  co_await Act("atk3");
  // Spawned, not awaited, so that the closing animations play while volleys are still leaving. The
  // aim is taken inside the callback, anew for each volley.
  Spawn(Volley([this](int32_t volley) { ShootFan(Toward(Position(), aim.First(volley))); }));
  co_await Act("atk2");
  co_await Act("atk4");
}

void WindBladeWeapon::ShootFan(Vec2 direction) {
  // The count holds the further blades, hence the <=: 0 gives one blade, 2 gives three.
  for (int32_t i = 0; i <= eff_bullect_count; ++i) {
    Emit<WindBladeBullet>(ResName(), Position(), [this, aimed = Fan(direction, i, angle)](auto& blade) {
      blade.InitWindBlade(*this, aimed, MinorHurricaneAmount, true, damage());
    });
  }
}

void WindBladeWeapon::SecondWindBladeShoot(Vec2 direction, Vec2 start, IAtkable& ignored) {
  Emit<WindBladeBullet>(data->SmallWindBladeResName, start,
                        [this, direction, spared = LifeRef<IAtkable>(ignored)](auto& blade) {
                          blade.InitWindBlade(*this, direction, 0, false, Part(MinorHurricaneDmgParam));
                          blade.Ignore(spared.Get());
                        });
}

void WindBladeWeapon::NormalWindBladeShoot(Vec2 direction, Vec2 start) {
  Emit<WindBladeBullet>(data->NoUpgradeWindBladeResName, start, [this, direction](auto& blade) {
    blade.InitWindBlade(*this, direction, 0, false, origin_damage());
  });
}

void WindBladeWeapon::TornadoShoot(Vec2 at) {
  Emit<WindBladeTornado>(data->TornadoResName, at,
                         [this](auto& whirl) { whirl.InitWindBladeTornado(*this); });
}

void WindBladeWeapon::VacuumShoot(Vec2 at) {
  Emit<WindBladeVacuum>(data->VacuumResName, at, [this](auto& vacuum) { vacuum.InitVacuum(*this); });
}
