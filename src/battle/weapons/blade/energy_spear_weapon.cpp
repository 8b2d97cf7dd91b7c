/*
 * Turns cards, gems and the outcome of strikes into copies, small spears, great spears and ranks.
 * Fire() sends one copy to each enemy found, and the copies report back through AfterStrike(),
 * TurnedBack() and CopyEnded(), which decide on extra spears, on saved damage and on when the hero
 * is seen again. The rank runs on a repeating timer of its own, apart from the cast. The two meet
 * in EnergySpearDmgSaveNum, which strikes fill and a rank empties.
 */
#include "battle/weapons/blade/energy_spear_weapon.h"

#include "battle/actors/actor_base.h"
#include "battle/core/chance.h"
#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "battle/scene/party.h"
#include "battle/scene/targets.h"
#include "battle/weapons/blade/energy_spears.h"
#include "framework/art/spine_animation.h"

REGISTER(EnergySpearWeapon);

namespace Skill = Const::SkillType;

void EnergySpearWeapon::OnEquip() {
  dmgParam += Gem(Skill::GemEnergySpearDmgUp);
  row_count_add += int32_t(Gem(Skill::GemEnergySpearMultipleBulletTimesUp));
  // A factor on the seconds between two ranks: a gem value of -0.2 turns 5 seconds into 4.
  MultipleBulletTime *= 1 + Gem(Skill::GemEnergySpearMultipleBulletCD);
  EnergySpearBulletCount += int32_t(Gem(Skill::GemEnergySpearBulletAmountUp));
  EnergySpearEndHitDmgParam += Gem(Skill::GemEnergySpearEndHitDmgUp);
  EnergySpearBulletDmgParam += Gem(Skill::GemEnergySpearBulletDmgUp);
  GemEnergySpearKillEnemyDropDmgFactor = Gem(Skill::GemEnergySpearKillEnemyDrop);
}

// Amounts added with += stack with the gems and with earlier cards, while those set with = hold
// what the latest card brought.
void EnergySpearWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::EnergySpearDmgUp:
      dmgParam += p[1];
      break;
    case Skill::EnergySpearHitBack:
      beatBackPower += p[1];
      break;
    case Skill::EnergySpearAmount:
      EffectAmount += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::EnergySpearJumpCount:
      dmgParam += p[1];
      AddJumpCount = p.n(2);
      break;
    case Skill::EnergySpearBullet:
      EnergySpearBulletCount += p.n(1);
      EnergySpearBulletChance += p[2];
      EnergySpearBulletDmgFactor = p[5];
      break;
    case Skill::EnergySpearBulletDmgUp:
      hitBuffs.Add(DizzyBuffId);
      EnergySpearBulletDmgParam += p[1];
      break;
    case Skill::EnergySpearBulletAmount:
      EnergySpearBulletCount += p.n(1);
      break;
    case Skill::EnergySpearEndHit:
      EnergySpearEndHitDmgFactor = p[5];
      break;
    case Skill::EnergySpearPathDmg:
      dmgParam += p[1];
      EnergySpearPathDmgFactor = p[5];
      break;
    case Skill::EnergySpearEnergyDmgUp:
      InBattle<Party>().AddTempAttackTypeBuff(Skill::EnergyDmgUp, p[1]);
      break;
    case Skill::EnergySpearMultipleBullet:
      // Replaces the rows but leaves row_count_add alone, so the gem's share survives: a card with
      // 2 rows and a gem with 1 make 3.
      row_count = p.n(1);
      EnergySpearMultipleBulletDmgFactor = p[5];
      Repeat([this] { return MultipleBulletTime; }, p.byHand, [this] { SpawnMultipleBullet(); });
      break;
    case Skill::EnergySpearDmgSave:
      EnergySpearDmgSaveFactor = p[1];
      EnergySpearDmgSaveLimitCount = p.n(2);
      break;
    case Skill::EnergySpearDmgSaveUp:
      EnergySpearDmgSaveLimitParam = p[1];
      break;
    case Skill::EnergySpearTiggerRange:
      TriggerRangeRate += p[1];
      break;
    case Skill::EnergySpearCD:
      SetCoolDown(p[1]);
      break;
    case Skill::EnergySpearHitCountSpawnBullet_Skin:
      EnergySpearHitCountSpawnBullet_Skin_HitCount = p.n(1);
      EnergySpearHitCountSpawnBullet_Skin_BulletCount = p.n(2);
      EnergySpearHitCountSpawnBullet_Skin_DmgFactor = p[5];
      break;
  }
}

// ---- Copies

Task<> EnergySpearWeapon::Cast() {
  constexpr float kPoolDelay = 0.1f;  // the copies have arrived by then
  co_await Play("atk");
  co_await Charge(AttackAnimAhead);
  Launch();
  // Without this pause the check below could find no copy yet and close the cast before the dash
  // has begun.
  co_await Frames(kPoolDelay);
  co_await Until([this] { return !CopiesOut(); });
  co_await Close("atk2");
}

Task<> EnergySpearWeapon::Fire() {
  // copies_ may be cleared only when nobody is out, because CopiesOut() and the hero's return both
  // depend on it.
  if (CopiesOut()) co_return;
  copies_.clear();
  for (IAtkable* target : InBattle<Targets>().GetNearestEnemyList(Amount(), AttackType(), damage()))
    SpawnCopy(target);
}

void EnergySpearWeapon::SpawnCopy(LifeRef<IAtkable> target) {
  Emit<EnergySpearCopy>(ResName(), Position(), [this, target](EnergySpearCopy& copy) {
    // The hero is hidden here, not in Fire(), so she vanishes only once a copy really exists. With
    // no enemy in reach she stays visible.
    copies_.push_back(&copy);
    ShowRoleAnim(false);
    copy.InitData(*this, target);
  });
}

bool EnergySpearWeapon::CopiesOut() const {
  return std::ranges::any_of(copies_, [](const auto& copy) { return copy && copy->IsInit; });
}

void EnergySpearWeapon::CopyEnded() {
  if (!CopiesOut()) ShowRoleAnim(true);
}

void EnergySpearWeapon::ShowRoleAnim(bool show) {
  if (Figure()) Figure()->object().SetActive(show);
}

// The copy calls this after each strike. The number of strikes is the copy's own, but the saved
// damage is shared by all copies.
void EnergySpearWeapon::AfterStrike(EnergySpearCopy& copy, int32_t strikes, Vec2 at, bool killed) {
  if (killed && GemEnergySpearKillEnemyDropDmgFactor > 0)
    SpawnEnd(at, Part(GemEnergySpearKillEnemyDropDmgFactor));
  // With origin_damage() 100, a count of 5 and a bonus of 0.2 the limit is 600. Before the card is
  // taken the count is 0, so nothing can be saved.
  const float limit =
      (1 + EnergySpearDmgSaveLimitParam) * float(origin_damage()) * float(EnergySpearDmgSaveLimitCount);
  EnergySpearDmgSaveNum = std::min(EnergySpearDmgSaveNum + EnergySpearDmgSaveFactor * float(damage()), limit);
  if (Rolls(EnergySpearBulletChance)) Spawn(SpawnBullet(copy));
  const int32_t every = EnergySpearHitCountSpawnBullet_Skin_HitCount;
  // With every at 3 the strikes 3, 6 and 9 throw. The test for 0 comes first because the remainder
  // by 0 is undefined.
  if (every > 0 && strikes % every == 0) Spawn(ShootToEnemyBullet(copy));
}

void EnergySpearWeapon::TurnedBack(Vec2 at) {
  if (EnergySpearEndHitDmgFactor > 0)
    SpawnEnd(at, Part(EnergySpearEndHitDmgFactor, EnergySpearEndHitDmgParam));
}

// ---- Spears

// The first spear leaves alone, the others in fours. They start where the copy is, or was last.
Task<> EnergySpearWeapon::SpawnBullet(LifeRef<EnergySpearCopy> copy) {
  static constexpr std::array<Vec2, 4> kDiagonals{
      {{0.5f, 0.5f}, {-0.5f, 0.5f}, {-0.5f, -0.5f}, {0.5f, -0.5f}}};
  constexpr float kPause = 0.5f;
  Vec2 at;
  for (int32_t i = 0; i < EnergySpearBulletCount; ++i) {
    const size_t corner = size_t(i) % kDiagonals.size();
    if (copy) at = copy->Position();
    // Worked out anew for each spear, so a burst under way follows changes of the weapon's damage.
    // ShootToEnemyBullet() fixes its damage at the start instead.
    const int32_t dmg = Ceil(EnergySpearBulletDmgFactor * float(damage()) * (1 + EnergySpearBulletDmgParam));
    ThrowSpear(EnergySpearBulletRes, at, kDiagonals[corner], dmg);
    // The pause follows corner 0 only: of 6 spears, number 0 leaves, then 1 to 4 together, then 5.
    if (corner == 0) co_await Delay(kPause);
  }
}

Task<> EnergySpearWeapon::ShootToEnemyBullet(LifeRef<EnergySpearCopy> copy) {
  constexpr float kPause = 0.2f;
  const int32_t dmg = Part(EnergySpearHitCountSpawnBullet_Skin_DmgFactor);
  Vec2 at;
  for (int32_t i = 0; i < EnergySpearHitCountSpawnBullet_Skin_BulletCount; ++i) {
    if (copy) at = copy->Position();
    // The nearest enemy is looked up for each spear, so a burst can move on to another enemy
    // between two throws.
    ThrowSpear(EnergySpearBulletRes, at, Toward(at, NearestEnemy(damage())), dmg);
    co_await Delay(kPause);
  }
}

void EnergySpearWeapon::SpawnMultipleBullet() {
  PlayEffect(EnergySpearEndHeroReleaseEffectRes, {.at = owner()->WPosition()});
  const int32_t count = GetRowCount() * col_count;
  // Leaves before the savings are touched: with no spears they would be divided by 0 and lost.
  if (count < 1) return;
  // Takes all the savings and shares them evenly: 300 saved and 10 spears give 30 more for each.
  const float saved = std::exchange(EnergySpearDmgSaveNum, 0.0f) / float(count);
  const int32_t dmg = Ceil(saved + EnergySpearMultipleBulletDmgFactor * float(origin_damage()));
  // Half the width of the row to the left of its middle: with 5 columns and a spacing of 1 the row
  // runs from -2 to 2 around origin_pos.x.
  const Vec2 first{origin_pos.x - col_space * float(col_count - 1) / 2, origin_pos.y};
  for (int32_t i = 0; i < count; ++i) {
    // Fills row by row, downwards: with 5 columns spear 7 stands in column 2 of the second row.
    const Vec2 place{col_space * float(i % col_count), -row_space * float(i / col_count)};
    ThrowSpear(EnergySpearMultipleBulletRes, first + place, kUp, dmg);
  }
}

// InitData() is virtual, so small spears and those of the rank share this path, and each kind adds
// its own set-up.
void EnergySpearWeapon::ThrowSpear(const std::string& res, Vec2 start, Vec2 direction, int32_t dmg) {
  Emit<EnergySpearBullet>(res, start, [=, this](auto& spear) { spear.InitData(*this, direction, dmg); });
}

void EnergySpearWeapon::SpawnEnd(Vec2 at, int32_t dmg) {
  TheBattle().CameraShake(kHeavyBlowShake);
  PlayEffect(EnergySpearEndStartEffectRes, {.at = at});
  Emit<EnergySpearBig>(EnergySpearEndRes, at, [this, dmg](auto& spear) { spear.InitData(*this, dmg); });
}
