#include "battle/equipment/equipment_eff_ins.h"

#include "battle/core/factors.h"
#include "battle/enemy_skills/enemy_ballistic.h"
#include "battle/equipment/equipmeng_eff.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"

REGISTER(EquipEff_Lighting);
REGISTER(EquipEff_MagicField);
REGISTER(EquipEff_RangeDmg);
REGISTER(EquipEff_SuperShockWave);

namespace {

constexpr float kLightningReach = 0.15f;
constexpr size_t kMostBullets = 256;

float Percent(float rate, float value) { return rate > 0 ? rate / 100 * value : value; }

}  // namespace

void EquipmentEffIns::InitEff(Hero& hero, float hurtRate) {
  owner = hero;
  damage = Trunc(float(hero.Atk()) * hurtRate / 100);
}

void EquipmentEffIns::SetRadius(float radius) {
  radius_ = radius;
  object().SetLocalScale(2 * radius);
}

template <class Visit>
void EquipmentEffIns::ForActorsInCircle(Visit visit) const {
  for (IAtkable* found : Hits::InCircle(object().Position(), radius_, Const::Layer::EnemyLayerMask))
    if (ActorBase* actor = found->AsActor()) visit(*actor);
}

// ---- Chain lightning

void EquipEff_Lighting::InitLighting(Hero& hero, int32_t count, float hurtRate, const IntList& buffs) {
  InitEff(hero, hurtRate);
  ChainCount = count;
  buffIDs = buffs;
  target = nullptr;
}

void EquipEff_Lighting::CustomUpdate(float elapsed) {
  if (!target || target->IsDead) {
    target = nullptr;
    return NextChain();
  }
  const float step = speed * elapsed;
  const Vec2 goal = target->ActorPosCache;
  object().SetPosition(object().Position() + (goal - object().Position()).Normalized() * step);
  if ((goal - object().Position()).Length() < step + kLightningReach) NextChain();
}

void EquipEff_Lighting::NextChain() {
  if (ActorBase* victim = target ? target->AsActor() : nullptr) {
    victim->Hurt(damage);
    victim->AddBuff(buffIDs, owner.Get());
  }
  if (ChainCount-- < 1) return Clear();
  target = InBattle<Targets>().GetNewTarget(range, object().Position(), target.Get());
  if (!target) Clear();
}

// ---- Magic field

void EquipEff_MagicField::InitMagicField(Hero& hero, float hurtRate, float existTime) {
  InitEff(hero, hurtRate);
  nextHurtTime_ = 0;
  if (existTime > 0) AutoReturnPool(existTime);
}

void EquipEff_MagicField::LateUpdate() {
  if (!owner || Now().game <= nextHurtTime_) return;
  nextHurtTime_ = Now().game + hurtInterval;
  SetRadius(Percent(owner->EquEff->MagicFieldRadiusRate, radius));
  const int32_t realDmg = Trunc(Percent(owner->EquEff->MagicFieldDmgRate, float(damage)));
  ForActorsInCircle([&](ActorBase& actor) {
    if (actor.AsEnemy()) actor.Hurt(realDmg);
  });
}

// ---- Blast and shock wave

void EquipEff_RangeDmg::InitRangeDmg(Hero& hero, float radius, float hurtRate) {
  InitEff(hero, hurtRate);
  SetRadius(radius);
  SetHitEvent([this] { ForActorsInCircle([this](ActorBase& actor) { actor.Hurt(damage); }); });
  AutoReturnPool();
}

void EquipEff_SuperShockWave::InitShockWave(Hero& hero, float radius, float repelDis, float hurtRate) {
  InitEff(hero, hurtRate);
  SetRadius(radius);
  clearBullet = false;
  SetHitEvent([this, repelDis] { TriggerEvent(repelDis); });
  AutoReturnPool();
}

void EquipEff_SuperShockWave::InitSuperShockWave(Hero& hero, float radius, float repelDis) {
  InitShockWave(hero, radius, repelDis, 0);
  clearBullet = true;
}

void EquipEff_SuperShockWave::TriggerEvent(float repelDis) {
  ForActorsInCircle([&](ActorBase& actor) {
    if (!clearBullet) actor.Hurt(damage);
    if (repelDis > 0 && actor.Alive()) actor.ActorRepel(repelDis, object().Position(), false);
  });
  if (clearBullet) ClearBullets();
}

// Bullets are not among the battle's targets; only the physics world knows them.
void EquipEff_SuperShockWave::ClearBullets() const {
  std::array<engine::Collider*, kMostBullets> found;
  const size_t count = App::State<engine::Physics>().InCircle(object().Position(), radius_,
                                                              Const::Layer::EnemyWeaponLayerMask, found);
  for (size_t i = 0; i < count; ++i)
    if (auto* bullet = found[i]->object().Find<EnemyBallistic>()) bullet->Finish();
}
