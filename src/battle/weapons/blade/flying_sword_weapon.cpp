/*
 * Sends out a stream of swords, gathers special swords in a ring around the hero and calls down a
 * formation at intervals. Each step of the stream in Fire() may throw a sword at the kept target
 * and may add one to the ring, which leaves as a whole once it is full. CustomUpdate() turns the
 * ring between these steps. The formation runs in an endless task of its own, started by its card.
 */
#include "battle/weapons/blade/flying_sword_weapon.h"

#include "battle/actors/actor_base.h"
#include "battle/effects/effect.h"
#include "battle/projectiles/quarry.h"
#include "battle/scene/party.h"
#include "battle/scene/targets.h"
#include "util/random.h"

REGISTER(FlyingSwordWeapon);

namespace Skill = Const::SkillType;

void FlyingSwordWeapon::OnShown(const Shown& shown) {
  shown.Get(Attr::DurationDamage, weaponDmgParam);
  shown.Get(Attr::DamageInterval, sword_spawn_interval);
}

void FlyingSwordWeapon::OnEquip() {
  constexpr int32_t kSpecialSwords = 25;
  // Read before the gem's swords are added below, as the shown value could otherwise replace them.
  AttrInUIShow.Get(Attr::DamageTimes, sword_spawn_count);
  dmgParam += Gem(Skill::GemFlyingSwordDmgUp);
  GemFlyingSwordBigSwordNum += Gem(Skill::GemFlyingSwordBigSwordNum);
  // Kept aside until the explosion card adds it, so the gem alone switches nothing on. The
  // formation gem is treated in the same way.
  gem_explode_chance_ = Gem(Skill::GemFlyingSwordSpecialExplodeChance);
  sword_spawn_count += int32_t(Gem(Skill::GemFlyingSwordCount));
  FlyingSwordGetSpecialDmgParam += Gem(Skill::GemFlyingSwordSpecialDmgUp);
  gem_formation_dmg_ = Gem(Skill::GemFlyingSwordFormationDmgUp);
  GemFlyingSwordKillEnemyAddSwordNum = int32_t(Gem(Skill::GemFlyingSwordKillEnemyAddSword));
  // The ring takes its swords from this stock, and AddSpecialSword() adds none when it has run
  // out.
  SwordSpecial_pool.Fill(*this, SpecialSwordRes, kSpecialSwords);
}

void FlyingSwordWeapon::WeaponDestoryEvent() { SwordSpecial_pool.Clear(); }

void FlyingSwordWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::FlyingSwordDmgUp:
      dmgParam += p[1];
      break;
    case Skill::FlyingSwordCount:
      sword_spawn_count += p.n(1);
      break;
    case Skill::FlyingSwordMainDmgUp:
      MainDmgUpFactor += p[1];
      break;
    case Skill::FlyingSwordGetSpecial:
      FlyingSwordGetSpecialChance = p[1];
      FlyingSwordGetSpecialDmgFactor = p[5];
      break;
    case Skill::FlyingSwordSpecialReflect:
      FlyingSwordSpecialReflect = true;
      break;
    case Skill::FlyingSwordSpecialBlood:
      FlyingSwordGetSpecialDmgParam += p[1];
      FlyingSwordSpecialBloodChance = p[2];
      break;
    case Skill::FlyingSwordCountRange:
      sword_spawn_count += p.n(1);
      FlyingSwordCountRange = true;
      TriggerRangeRate += p[2];
      break;
    case Skill::FlyingSwordPhysicalDmgUp:
      InBattle<Party>().AddTempAttackTypeBuff(Skill::PhysicalDmgUp, p[1]);
      break;
    case Skill::FlyingSwordFormation:
      FlyingSwordFormationDmgFactor = p[5] + gem_formation_dmg_;
      Spawn(FlyingSwordFormationRelease(p.byHand));
      break;
    case Skill::FlyingSwordExplode:
      FlyingSwordExplodeChance = p[1] + gem_explode_chance_;
      SwordExplodeDmgFactor = p[5];
      break;
    case Skill::FlyingSwordBigSword:
      FlyingSwordBigSwordDmgFactor = p[5];
      break;
    case Skill::FlyingSwordSwordDmgUp:
      dmgParam += p[1];
      FlyingSwordGetSpecialDmgParam += p[1];
      break;
    case Skill::FlyingSwordSpecialAttackAgain:
      FlyingSwordSpecialAttackAgain = true;
      break;
    case Skill::FlyingSwordBloodFormationDmgUp:
      FlyingSwordBloodFormationDmgUpFactor = p[1];
      break;
    case Skill::FlyingSwordCD:
      SetCoolDown(p[1]);
      break;
  }
}

// ---- The stream

Task<> FlyingSwordWeapon::Cast() {
  co_await Play("atk1");
  PlayLoop("atk2");
  // Must match the time that Fire() spends, one interval for each sword: 10 swords at 0.2 seconds
  // hold the animation for 2 seconds.
  const float stream_seconds = sword_spawn_interval * float(GetSwordNum());
  Launch();
  co_await Hold(stream_seconds);
  co_await Close("atk3");
}

// Once it has found no enemy, the rest of the stream only gathers special swords.
Task<> FlyingSwordWeapon::Fire() {
  // Fixed before CurrAddSwordNum is cleared, so nothing that happens during the stream can change
  // its length.
  const int32_t swords = GetSwordNum();
  CurrAddSwordNum = 0;
  LifeRef<IAtkable> target;
  bool aiming = true;
  for (int32_t i = 0; i < swords; ++i) {
    // The target is kept until it cannot be hit or its expected health is used up. CanBeHit()
    // comes first, so an empty reference is not followed.
    const bool spent = !CanBeHit(target) || (target->CannotSearech() && target->ExpectHp <= 0);
    if (aiming && spent) target = NearestEnemy(damage());
    aiming = bool(target);
    if (aiming) SpawnBullet(*target);
    if (FlyingSwordGetSpecialChance > 0) GatherSpecialSword();
    co_await Delay(sword_spawn_interval);
  }
}

void FlyingSwordWeapon::SpawnBullet(IAtkable& target) {
  Emit<FlyingSwordBullet>(FlyingSwordCountRange ? EnergySwordRes : ResName(), Position(),
                          [this, quarry = Quarry(target)](auto& sword) { sword.Init(*this, quarry); });
}

// ---- The ring

void FlyingSwordWeapon::GatherSpecialSword() {
  // Asked twice, because the shot in between can empty the ring. The comparison is safe between
  // the unsigned size and the signed limit.
  const auto full = [this] {
    return std::cmp_greater_equal(SpecialBullets.size(), FlyingSwordGetSpecialMax);
  };
  // A ring that fills up in one step is shot in the next, and that step can already start a new
  // one. If no enemy is found it stays full and gains nothing.
  if (full()) ShootSpecialSword();
  if (Utils::Fight().Chance(FlyingSwordGetSpecialChance) && !full()) AddSpecialSword();
}

void FlyingSwordWeapon::Restored() {
  // Held to the limit, so a restored ring cannot begin larger than one that was gathered.
  for (int32_t i = 0; i < std::min(ring_, FlyingSwordGetSpecialMax); ++i) AddSpecialSword();
}

void FlyingSwordWeapon::AddSpecialSword() {
  constexpr float kGrowSeconds = 0.15f;
  FlyingSwordSpecialBullet* sword = SwordSpecial_pool.Take(Position());
  if (!sword) return;
  sword->Hover();
  SpecialBullets.Add(*sword, kGrowSeconds, range());
  // Done at once, because the new sword narrows the spacing of all the others and would itself
  // stay at the hero until the next update.
  PlaceRing();
}

void FlyingSwordWeapon::ShootSpecialSword() {
  IAtkable* target = NearestEnemy(0);
  // Without an enemy the swords stay in the ring for a later step.
  if (!target) return;
  while (FlyingSwordSpecialBullet* sword = SpecialBullets.Take()) sword->Init(*this, Quarry(target));
  SpecialBullets.Clear();
}

void FlyingSwordWeapon::CustomUpdate() {
  rotate_timer += Now().step;
  PlaceRing();
}

void FlyingSwordWeapon::PlaceRing() {
  if (SpecialBullets.size() == 0) return;
  // Six swords stand 60 degrees apart. An empty ring has returned above, before the division.
  const float rotate_space = 360 / float(SpecialBullets.size());
  SpecialBullets.Orbit(Position() + rotate_pos, rotate_dis, rotate_timer * rotate_speed, rotate_space);
}

// ---- The formation

Task<> FlyingSwordWeapon::FlyingSwordFormationRelease(bool immediately) {
  constexpr float kReleaseSeconds = 3.3f;  // from the effect above the hero to the formation
  constexpr Vec2 kWithoutTarget{0, 6};
  // Only the first wait can be skipped. Later rounds wait at the end of the loop.
  if (!immediately) co_await Frames(FlyingSwordFormationInterval);
  while (true) {
    PlayEffect(FlyingSwordFormationReleaseRes, {.at = owner()->HeadPos()});
    co_await Frames(kReleaseSeconds);
    // Chosen after the effect has played, so the formation comes down where the enemies are now.
    IAtkable* target = InBattle<Targets>().GetNearestEnemy(AttackType(), damage(), triggerRange());
    // The place is copied, so the big swords still have it if the enemy dies during their delays.
    // Without an enemy the formation is left out, but big swords come down at the fixed point.
    const Vec2 at = target ? target->ActorPosCache : kWithoutTarget;
    if (target) SpawnSwordFormation(*target);
    // The card gives one big sword and the gem adds to it: a gem of 2 makes three. Without the
    // card there are none, whatever the gem.
    for (int32_t i = 0; FlyingSwordBigSwordDmgFactor > 0 && float(i) < GemFlyingSwordBigSwordNum + 1; ++i) {
      co_await Frames(FlyingSwordFormationBigSwordDelay);
      Emit<FlyingSwordFormationBig>(FlyingSwordFormationBigRes, at,
                                    [this](auto& sword) { sword.InitData(*this); });
    }
    // Two rounds are further apart than this interval, by the release time and the delays of the
    // big swords.
    co_await Frames(FlyingSwordFormationInterval);
  }
}

// The enemy is passed on as a LifeRef, since it may die before the formation is done with it.
void FlyingSwordWeapon::SpawnSwordFormation(IAtkable& target) {
  Emit<FlyingSwordFormation>(
      FlyingSwordFormationRes, target.ActorPosCache,
      [this, aimed_at = LifeRef<IAtkable>(target)](auto& formation) { formation.InitData(*this, aimed_at); });
}
