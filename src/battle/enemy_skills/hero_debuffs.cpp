/*
 * Two enemy skills put a buff on heroes, directly or through a web. EnemyImposeHeroBuffWeapon
 * settles its buff and amount in OnData and picks its heroes at each Shoot, while
 * EnemyCobwebWeapon throws one web when its wind-up is over. Both use CobwebEffect::Throw, which
 * spawns the web and sets it up in InitData; CustomUpdate then moves it until it is level with its
 * hero, adds the buff and ends it.
 */
#include "battle/enemy_skills/hero_debuffs.h"

#include "battle/battle.h"
#include "battle/core/factors.h"
#include "battle/enemies/enemy.h"
#include "battle/units/hero.h"
#include "tables/guild_tables.h"
#include "util/contains.h"
#include "util/random.h"

REGISTER(EnemyImposeHeroBuffData);
REGISTER(EnemyImposeHeroBuffWeapon);
REGISTER(EnemyCobwebData);
REGISTER(EnemyCobwebWeapon);
REGISTER(CobwebEffect);

namespace {

// Rows of GuildBossEffect.
constexpr int32_t kOtherDebuff[] = {10101, 10102, 10701, 10702};
constexpr int32_t kMoreHeroes = 10703;

constexpr float kDefaultWebSpeed = 5;

Hero* RandomHero() { return Utils::RandomList(TheBattle().heroes).Get(); }

}  // namespace

// ---- The debuff

void EnemyImposeHeroBuffWeapon::OnData() {
  BuffID = data->BuffID;
  // The last listed row of kOtherDebuff decides the buff, while kMoreHeroes rows add up: an
  // _amount of 1 and a param1 of 2 give 3.
  for (const DRGuildBossEffect* effect : bossEffects) {
    if (Contains(kOtherDebuff, effect->Id)) BuffID = Trunc(effect->param1);
    if (effect->Id == kMoreHeroes) _amount += Trunc(effect->param1);
  }
}

void EnemyImposeHeroBuffWeapon::Shoot(float skillTime) {
  EnemyBaseWeapon::Shoot(skillTime);
  // The roll comes after the base class's Shoot, so that part of a launch happens even if no hero
  // is affected.
  if (!CanEmitter() || !Rolls(data->Probability)) return;
  if (data->IsAllHero) {
    for (const Ref<Hero>& hero : TheBattle().heroes) PlayEnemyEffect(hero.Get());
  } else {
    // The draws are independent, so the same hero can be picked twice.
    for (int32_t i = 0; i < Amount(); ++i) PlayEnemyEffect(RandomHero());
  }
}

void EnemyImposeHeroBuffWeapon::PlayEnemyEffect(Hero* hero) {
  if (!hero) return;
  if (tableData->WeaponRes.empty())
    hero->AddBuffCustom(BuffID, this);
  else
    CobwebEffect::Throw(*this, BuffID, *hero);
}

// ---- The cobweb

void EnemyCobwebWeapon::Shoot(float) {
  if (!CanEmitter()) return;
  enemy()->PlayEnemyAttackAni();
  After(AttackAnimAhead, [this] {
    // Reset when the wind-up ends, whether or not a web is thrown; this override does not call
    // EnemyBaseWeapon::Shoot.
    _curCooldown = 0;
    Hero* hero = RandomHero();
    if (hero && !tableData->WeaponRes.empty()) CobwebEffect::Throw(*this, data->CobwebBuffID, *hero);
  });
}

void CobwebEffect::Throw(BaseWeapon& weapon, int32_t buff, Hero& hero) {
  weapon.Emit<CobwebEffect>(weapon.tableData->WeaponRes, weapon.owner()->object().Position(),
                            [&weapon, buff, target = Ref<Hero>(hero)](CobwebEffect& web) {
                              web.InitData(weapon, buff, target.Get());
                            });
}

void CobwebEffect::InitData(BaseWeapon& weapon, int32_t buff, Hero* target) {
  Begin(weapon, false);
  SetActorType(false);
  if (!target) return Finish();
  hero = target;
  BuffID = buff;
  // The direction is set once, so the web does not follow a hero who moves.
  Dir = (target->object().Position() - Position()).Normalized();
  object().PointRight(Dir);
  if (_speed == 0) _speed = kDefaultWebSpeed;
}

void CobwebEffect::CustomUpdate(float seconds) {
  if (!hero) return Finish();
  object().SetPosition(Position() + Dir * (speed() * seconds));
  // Only the height counts, not the distance sideways. A web that starts no higher than its hero
  // gives the buff in its first update.
  if (Position().y > hero->object().Position().y) return;
  hero->AddBuffCustom(BuffID, parent.Get());
  Finish();
}
