#include "battle/weapons/earth/meteor_weapon.h"

#include "battle/battle.h"
#include "battle/projectiles/damage_custom.h"
#include "battle/units/wall.h"
#include "battle/weapons/earth/meteor_bullet.h"
#include "util/random.h"

REGISTER(MeteorWeapon);

namespace Skill = Const::SkillType;

void MeteorWeapon::OnShown(const Shown& shown) {
  shown.Get(Attr::RangeDamage, weaponDmgParam);
  shown.Get(Attr::DamageDistance, _explodeRange);
}

void MeteorWeapon::OnEquip() {
  dmgParam += Gem(Skill::GemMeteorDmgUp);
  WallLoseHpRate += Gem(Skill::GemMeteorWallFallMeteor);
  eff_explodeRange += Gem(Skill::GemMeteorExplodeRangeUp);
  dizzy_timeup += Gem(Skill::GemMeteorDizzy);
}

void MeteorWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::MeteorDmgUp:
      dmgParam += p[1];
      break;
    case Skill::MeteorAmountUp:
      EffectAmount += p.n(1);
      break;
    case Skill::MeteorDizzyUp:
      dmgParam += p[1];
      dizzy_timeup += 1;
      break;
    case Skill::MeteorRangeUp:
      eff_explodeRange += p[1];
      break;
    case Skill::MeteorDmgCD:
      dmgParam += p[1];
      SetCoolDown(p[2]);
      break;
    case Skill::MeteorCenterDmgUp:
      centerDmgUp = p[1];
      break;
    case Skill::MeteorFireSlow:
      MeteorFireSlow = true;
      [[fallthrough]];
    case Skill::MeteorFire:
      MeteorFire = true;
      fireDmgFactor = p[5];
      break;
    case Skill::MeteorDuration:
      MeteorDuration = true;
      MeteorDurationDmgFactor = p[5];
      break;
    case Skill::MeteorHitback:
      MeteorHitback = true;
      MeteorHitbackValue += p[1];
      break;
    case Skill::MeteorFireBuff:
      HasMeteorFireBuffChance = p[1];
      break;
    case Skill::MeteorIceDmgUp:
      MeteorIceDmgUpRate = p[1];
      break;
    case Skill::MeteorExtDmg:
      MeteorExtDmgChance = p[1];
      MeteorExtDmgRate = p[5];
      break;
    case Skill::MeteorCD:
      SetCoolDown(p[1]);
      break;
  }
}

Task<> MeteorWeapon::Fire() {
  return Volley([this](int32_t shot) {
    const IAtkable* target = aim.First(shot);
    Shoot(target ? target->ActorPosCache : RandomSpot());
  });
}

void MeteorWeapon::CustomUpdate() {
  Wall* wall = TheBattle().wall.Get();
  if (WallLoseHpRate <= 0 || !wall || !wall->IsAccordTargetLossHpRate(WallLoseHpRate)) return;
  if (const IAtkable* target = RandomEnemy(damage())) Shoot(target->ActorPosCache);
}

Vec2 MeteorWeapon::RandomSpot() const {
  const Battle& battle = TheBattle();
  return {Utils::Fight().Range(battle.enemy_x_range.x, battle.enemy_x_range.y),
          Utils::Fight().Range(battle.enemy_min_y, tableData->AttackRange)};
}

void MeteorWeapon::Shoot(Vec2 at) {
  Emit<MeteorBullet>(MeteorFire ? FireMeteorRes : ResName(), at,
                     [this](MeteorBullet& meteor) { meteor.InitHandSword(*this); });
  if (MeteorDuration) Spawn(SpawnSmall(at));
}

Task<> MeteorWeapon::SpawnSmall(Vec2 around) {
  for (int32_t i = 0; i < MeteorDurationCount; ++i) {
    co_await Delay(MeteorDurationInterval);
    const Vec2 at = Utils::RandomRectPos(MeteorDurationRandomRange, MeteorDurationRandomRange, around);
    Emit<MeteorSmallBullet>(MeteorFire ? SmallFireMeteorRes : SmallMeteorRes, at, [this](auto& meteor) {
      meteor.InitHandSword(*this);
      meteor.SetScale(MeteorDurationRange);
    });
  }
}

void MeteorWeapon::SpawnFire(Vec2 at) {
  Emit<Patch>(MeteorFireRes, at, [this](Patch& ground) {
    ground.Lay(*this, Part(fireDmgFactor, fireDmgRate), ground.ExistTime,
               MeteorFireSlow ? MeteorSlowBuff : 0);
  });
}
