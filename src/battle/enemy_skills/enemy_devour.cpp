/*
 * Each firing emits a vortex that stays on the glutton and looks for common enemies in range at
 * every update. Prey loses its collider, is drawn in by a tween, and is handed to the skill's
 * DevourActor when the tween is done. There the kills are counted and turned into healing and
 * growth up to the limit. The counters belong to the skill and not to the vortex, so they run on
 * from one vortex to the next.
 */
#include "battle/enemy_skills/enemy_devour.h"

#include "battle/core/factors.h"
#include "battle/enemies/enemy.h"

REGISTER(EnemyDevourData);
REGISTER(EnemyDevourWeapon);
REGISTER(EnemyDevourEffect);

namespace {

void LetGo(Enemy* prey) {
  if (prey && prey->Alive()) prey->EnableCollider(true);
}

}  // namespace

// ---- The skill

void EnemyDevourWeapon::Shoot(float skillTime) {
  if (!CanEmitter()) return;
  EnemyBaseWeapon::Shoot(skillTime);
  Emit<EnemyDevourEffect>(ResName(), Position(), [this](auto& vortex) { vortex.InitData(*this); });
}

void EnemyDevourWeapon::DevourActor(Enemy& prey) {
  Enemy* glutton = enemy();
  if (!glutton || glutton->IsDead || prey.IsDead) return;
  prey.Kill();
  // With a killAmount of 3 the third kill takes the count back to 0 and makes one step of growth;
  // the first two only kill.
  if (++curKillCount < data->killAmount) return;
  curKillCount -= data->killAmount;
  ++curGrowUpCount;
  glutton->RecoveryHp(Trunc(data->treatmentRate * float(glutton->Hp)));
  // With a MaxUp of 3 the steps 1 and 2 add strength and step 3 is the limit. Later steps still
  // heal, but hasMax keeps the limit from acting twice.
  if (curGrowUpCount < data->MaxUp)
    glutton->Powerful(data->hpUp, data->atkUp, data->shapeUp, curGrowUpCount);
  else if (!std::exchange(hasMax, true))
    ReachLimit();
}

// Rebuilds the growth from the saved counters by repeating the steps in order. The step of the
// limit adds no strength, hence MaxUp - 1: a count of 5 with a MaxUp of 3 repeats steps 1 and 2.
void EnemyDevourWeapon::Restored() {
  for (int32_t step = 1; step <= std::min(curGrowUpCount, data->MaxUp - 1); ++step)
    enemy()->Powerful(data->hpUp, data->atkUp, data->shapeUp, step);
  if (hasMax) ReachLimit();
}

void EnemyDevourWeapon::ReachLimit() {
  if (data->changeEnemyID > 0) {
    enemy()->HenshinEvent(Position(), data->changeEnemyID);
  } else if (data->maxNewWeaponID > 0) {
    UnEquip();
    enemy()->ChangeWeapon(data->maxNewWeaponID);
  }
}

// ---- The vortex

void EnemyDevourEffect::InitData(EnemyDevourWeapon& skill) {
  Begin(skill);
  weapon = skill;
}

void EnemyDevourEffect::CustomUpdate(float seconds) {
  duration -= seconds;
  if (duration < 0 || !weapon || !owner || owner->IsDead) return Finish();
  object().SetPosition(owner->object().Position());
  for (IAtkable* touched : Around(Position(), range)) {
    Enemy* prey = touched->AsEnemy();
    // Prey that is already being pulled has its collider off, so this check also keeps it from
    // being caught twice.
    if (prey && prey != owner.Get() && prey->Alive() && prey->IsCommonEnemy() && prey->GetColliderEnable())
      Sorption(*prey);
  }
}

// The tween belongs to the prey, so the pull goes on when the vortex ends.
void EnemyDevourEffect::Sorption(Enemy& prey) {
  processEnemys.emplace_back(prey);
  prey.EnableCollider(false, true);
  engine::TweenMoveWorld(prey.object(), Position(), SorptionTime).Done([skill = weapon, &prey] {
    if (skill) skill->DevourActor(prey);
    LetGo(&prey);  // it was refused, or it has another life
  });
}

void EnemyDevourEffect::OnEnd() {
  for (const LifeRef<Enemy>& prey : processEnemys) LetGo(prey.Get());
  processEnemys.clear();
}
