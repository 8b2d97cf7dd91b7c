/*
 * Steers a walking machine by the enemy that Prey finds. It lands on that enemy, or at a fixed
 * spot without one, and takes a heading when the walk begins. It keeps the heading until it is out
 * of view or below enemy_min_y, where ResetMoveDir chooses a new one. The landing blow is an
 * entity of its own, emitted at the landing once its skill is picked, and the heroes get their
 * buff when the exit animation ends.
 */
#include "battle/weapons/machines/tyrannosaurus_weapon.h"

#include "battle/allies/war_machine.h"
#include "battle/effects/effect.h"
#include "battle/projectiles/motion.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/targets.h"

REGISTER(TyrannosaurusWeapon);
REGISTER(TyrannosaurusJumpIn);

namespace {

namespace Skill = Const::SkillType;

constexpr Vec2 kLandingWithoutEnemy{0, 3};
constexpr float kBelowTheTop = 1;  // of the view, where the player sees it land

}  // namespace

void TyrannosaurusWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::Pet_TyrannosaurusDmgUp:
      dmgParam += p[1];
      break;
    case Skill::Pet_TyrannosaurusVertigo:
      // MachineBody applies hitBuffs to those it touches, so the bite needs no code of its own
      // here.
      hitBuffs.Add(Pet_TyrannosaurusVertigo_BuffID);
      break;
    case Skill::Pet_TyrannosaurusVertigoWhenIn:
      Pet_TyrannosaurusVertigoWhenIn = true;
      Pet_TyrannosaurusVertigoWhenInDmgFactor += p[1];
      break;
    case Skill::Pet_TyrannosaurusVertigoWhenOut:
      Pet_TyrannosaurusVertigoWhenOut = true;
      break;
  }
}

// It only steers by it, so it reserves no damage: the heroes go on shooting at that enemy.
const IAtkable* TyrannosaurusWeapon::Prey() const {
  return InBattle<Targets>().GetNearestEnemyIgnoreState(AttackType(), 0);
}

void TyrannosaurusWeapon::SetRuChang() {
  const IAtkable* prey = Prey();
  const Vec2 at = prey ? prey->ActorPosCache : kLandingWithoutEnemy;
  // Only the top is limited: with the view ending at y 10, an enemy at y 12 gives a landing at y
  // 9.
  Land({at.x, std::min(at.y, InBattle<Targets>().cameraWorldRect.Max().y - kBelowTheTop)});
  // While a saved battle is being restored the machine lands without the blow, so loading deals no
  // landing damage.
  if (!Pet_TyrannosaurusVertigoWhenIn || InBattle<FightSave>().Restoring()) return;
  Emit<TyrannosaurusJumpIn>(Pet_TyrannosaurusVertigoRes, Position(),
                            [this](TyrannosaurusJumpIn& blow) { blow.InitData(*this); });
}

void TyrannosaurusWeapon::SetWalk() {
  ResetMoveDir();
  WalkingWeapon::SetWalk();
}

void TyrannosaurusWeapon::Walk(float seconds) {
  Step(seconds);
  // As long as it is outside, the heading is chosen anew at every step, so it follows a moving
  // enemy there but runs straight inside.
  if (!InBattle<Targets>().PointInView(Position()) || Position().y < TheBattle().enemy_min_y) ResetMoveDir();
}

void TyrannosaurusWeapon::ResetMoveDir() {
  const IAtkable* prey = Prey();
  move_dir = prey ? (prey->ActorPosCache - pet().WPosition()).Normalized()
                  : BounceInside(InBattle<Targets>().cameraWorldRect, Position(), move_dir);
  // Even when the prey is further down, the heading is turned upwards here: (0.6, -0.8) becomes
  // (0.6, 0.8), which brings the machine back above the limit.
  if (Position().y < TheBattle().enemy_min_y) move_dir.y = std::abs(move_dir.y);
  // Standing exactly on the prey leaves no direction, and a zero heading would stop the walk.
  if (move_dir == Vec2{}) move_dir = RandomDirection();
}

void TyrannosaurusWeapon::OnAnimComplete(std::string_view name) {
  WalkingWeapon::OnAnimComplete(name);
  if (name == kExit && Pet_TyrannosaurusVertigoWhenOut) BuffHeroes(Pet_TyrannosaurusVertigoWhenOut_BuffID);
}

// ---- The landing blow

void TyrannosaurusJumpIn::InitData(TyrannosaurusWeapon& weapon) {
  weapon_ = weapon;
  Begin(weapon);
  damage = weapon.Part(weapon.Pet_TyrannosaurusVertigoWhenInDmgFactor);
  hurt = kNoPush;
  SetPierce(Pierce::All());
  Spawn(Land());
}

Task<> TyrannosaurusJumpIn::Land() {
  co_await Wait(DelayTime);
  Blast(Position(), DmgRange, damage);
  DestoryThis();
}

void TyrannosaurusJumpIn::AfterHit(IAtkable& victim, int32_t /*dmg*/) {
  Afflict(victim, weapon_->Pet_TyrannosaurusVertigoWhenIn_BuffID, weapon_.Get());
  PlayEffect(weapon_->hitRes, {.at = victim.ActorPosCache});
}
