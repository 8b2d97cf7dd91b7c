/*
 * Fire() throws one doll per target and rolls its jumps at the throw; after landing, a doll comes
 * back through Jump() until its jumps or the enemies in reach run out. Cards and gems mostly set
 * rates that the doll reads when it explodes. Kills report to WeaponKillTarget(), which may lay a
 * fire.
 */
#include "battle/weapons/machinery/doll_bomb_weapon.h"

#include "battle/actors/actor_base.h"
#include "battle/core/factors.h"
#include "battle/projectiles/damage_custom.h"
#include "battle/scene/targets.h"
#include "battle/weapons/machinery/doll_bomb_bullet.h"
#include "util/random.h"

REGISTER(DollBombWeapon);

namespace Skill = Const::SkillType;

void DollBombWeapon::OnEquip() {
  dmgParam += Gem(Skill::GemDollBombDmgUp);
  GemDollBombChanceDmgRate += Gem(Skill::GemDollBombChanceDmg);
  // This chance matters only with the card that sets DollBombFireBuff, as the doll tests that flag
  // first.
  DollBombFireBuffChance += Gem(Skill::GemDollBombFreezeChanceUp);
  GemDollBombChanceJumpTimes += Trunc(Gem(Skill::GemDollBombChanceJump));
}

void DollBombWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::DollBombDmgUp:
      dmgParam += p[1];
      break;
    case Skill::DollBombCD:
      SetCoolDown(p[1]);
      break;
    case Skill::DollBombAmount:
      EffectAmount += p.n(1);
      break;
    case Skill::DollBombExplodeRange:
      eff_explodeRange += p[1];
      break;
    case Skill::DollBombDmgUpCD:
      dmgParam += p[1];
      SetCoolDown(p[2]);
      break;
    case Skill::DollBombDizzy:
      DollBombDizzy = true;
      break;
    case Skill::DollBombJump:
      DollBombJump = true;
      dmgParam += p[1];
      break;
    case Skill::DollBombExtDmg:
      DollBombExtDmgRate = p[5];
      break;
    case Skill::DollBombFire:
      DollBombFireDmgRate = p[5];
      break;
    case Skill::DollBombFreezeDmgUp:
      DollBombFreezeDmgUpRate = p[1];
      break;
    case Skill::DollBombFireBuff:
      DollBombFireBuff = true;
      DollBombFireBuffChance += p[1];
      break;
  }
}

Task<> DollBombWeapon::Fire() {
  const TargetList& nearest = InBattle<Targets>().GetNearestEnemyList(Amount(), AttackType(), damage());
  // The targets move into the callable because the returned task outlives this function. If only
  // two enemies were found for three dolls, the third throw does nothing.
  return Volley([this, targets = std::vector<LifeRef<IAtkable>>(nearest.begin(), nearest.end())](int32_t i) {
    IAtkable* target = size_t(i) < targets.size() ? targets[size_t(i)].Get() : nullptr;
    if (target) Shoot(Position(), *target, RollJumps(), false);
  });
}

// With the card and a gem of 2 a doll gets 3 jumps when lucky and 1 otherwise; with the gem alone,
// 2 or 0.
int32_t DollBombWeapon::RollJumps() const {
  constexpr float kGemChance = 0.2f;
  const bool lucky = GemDollBombChanceJumpTimes != 0 && Utils::Fight().Chance(kGemChance);
  return (DollBombJump ? 1 : 0) + (lucky ? GemDollBombChanceJumpTimes : 0);
}

void DollBombWeapon::Shoot(Vec2 from, IAtkable& at, int32_t jumps_left, bool bounced) {
  // The quarry is made from the enemy now and captured by value, so the callback holds no bare
  // reference to it.
  Emit<DollBombBullet>(ResName(), from, [=, this, target = Quarry(at)](DollBombBullet& doll) {
    doll.Init(*this, target, jumps_left, bounced);
  });
}

void DollBombWeapon::Jump(Vec2 from, IAtkable* struck, int32_t jumps_left) {
  // Only the enemy last aimed at is passed over, so a doll with jumps left may bounce back to an
  // earlier one. If nobody is within jump_dis, the remaining jumps are lost.
  IAtkable* next = InBattle<Targets>().GetNearestEnemy(from, AttackType(), jump_dis, struck);
  if (next) Shoot(from, *next, jumps_left, true);
}

void DollBombWeapon::WeaponKillTarget(ActorBase& victim) {
  // This relies on the victim still having its buffs when the kill is reported.
  if (DollBombFireDmgRate <= 0 || !HasBuff(victim, BuffType::Burn)) return;
  Emit<Patch>(FireRes, victim.ActorPosCache,
              [this](Patch& fire) { fire.Lay(*this, Share(DollBombFireDmgRate), fire.ExistTime); });
}
