/*
 * A flame explodes when it hits and may leave a heart on the ground. The heart burns in pulses,
 * can store the damage it deals, and when its time is up may carry that store to the hero. The
 * weapon keeps the sum and the count of hearts taken until the next breath spends the sum and
 * clears the count. The breath sweeps to and fro, and sets off hearts that it touches.
 */
#include "battle/weapons/fire/fire_dragon_bullets.h"

#include "battle/actors/actor_base.h"
#include "battle/core/chance.h"
#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "battle/projectiles/phases.h"
#include "battle/scene/targets.h"
#include "battle/weapons/fire/fire_dragon_weapon.h"
#include "util/random.h"

REGISTER(FireDragonBullet);
REGISTER(FireHeart);
REGISTER(CallDragonFire);

// ---- The flame

void FireDragonBullet::Hover() {
  object().PointRight(kUp);
  GetCollider2D()->SetEnabled(false);
}

void FireDragonBullet::Init(FireDragonWeapon& thrown_by, Vec2 direction) {
  weapon = thrown_by;
  ExporRange = thrown_by.ExplodeRange();
  onlyAlive = true;
  Launch(thrown_by, direction, {.jitter = true});
  GetCollider2D()->SetEnabled(true);
}

int32_t FireDragonBullet::Raise(IAtkable& victim, int32_t dmg) { return weapon->AgainstBurning(victim, dmg); }

void FireDragonBullet::AfterHit(IAtkable&, int32_t) {
  if (weapon->DragonGirlFireHeart && Utils::Fight().Chance(weapon->DragonGirlFireHeartChance))
    weapon->SpawnFireHeart(Position());
  Explode();
}

void FireDragonBullet::Explode() {
  PlayerExplosionEffect(Position(), ExporRange);
  // Before the strikes, so that an enemy set alight here already burns when AgainstBurning is
  // asked about it.
  if (Rolls(weapon->DragonGirlExplodeFireBuffChance)) SpreadBurn();
  for (IAtkable* victim : Around(Position(), ExporRange)) {
    Strike(*victim, weapon->AgainstBurning(*victim, weapon->ExplodeDmg()));
    if (weapon->DragonGirlFireBuffAddExtBuff) Afflict(*victim, weapon->fire_explode_buff_id, weapon.Get());
  }
}

// If somebody nearby burns, the first who can catches fire, too. Crates and the immune cannot.
void FireDragonBullet::SpreadBurn() {
  constexpr int32_t kMostNeighbours = 10;
  const Hits near = Hits::From(InBattle<Targets>().GetPosAroundTargets(
      Position(), kMostNeighbours, weapon->BuffSpreadRadius, weapon->AttackType()));
  const auto burns = [](IAtkable* target) { return HasBuff(*target, BuffType::Burn); };
  if (std::ranges::none_of(near, burns)) return;
  for (IAtkable* target : near) {
    if (burns(target)) continue;
    Afflict(*target, weapon->fire_explode_buff_id, weapon.Get());
    // Asked again to learn whether the fire took. If A burns, B is immune and C is not, B is tried
    // in vain, C catches fire, and the rest are left alone.
    if (burns(target)) return;
  }
}

// ---- The heart

void FireHeart::InitData(FireDragonWeapon& left_by) {
  weapon = left_by;
  Begin(left_by, false);
  SetScale(DmgRange);
  SetBurning(true);
  hurt = HurtAttriData{.NotUseWeaponHitback = true, .IsHitNotVoice = true};
  damage = left_by.Part(left_by.DragonGirlFireHeartDmgFactor, left_by.DragonGirlFireHeartDmgParam);
  duration = ExistTime + left_by.FireHeartExistTimeAdd;
  max_dmg = left_by.Part(left_by.DragonGirlFireHeartExplodeMaxAddTimes);
  curr_dmg = 0;
  pulse_ = {IntervalDmgTime};
}

void FireHeart::SetBurning(bool burning) {
  // All three switch together. A heart in flight must not go on updating, or CustomUpdate, with
  // the time already below zero, would roll for its end again.
  OpenUpdate = burning;
  GetCollider2D()->SetEnabled(burning);
  if (Ground) Ground->SetActive(burning);
}

void FireHeart::CustomUpdate(float seconds) {
  // Before the countdown, so a pulse due in the last step still strikes.
  if (pulse_.Tick(seconds)) CastDamageOnce(DmgRange);
  duration -= seconds;
  if (duration >= 0) return;
  const bool wanted =
      weapon->DragonGirlTakeFireHeart && weapon->CurrTakeFireHeartCount < weapon->TakeFireHeartLimitCount;
  if (wanted && Utils::Fight().Chance(weapon->DragonGirlTakeFireHeartChance))
    Spawn(FlyToHero());
  else
    DestoryThis();
}

void FireHeart::AfterHit(IAtkable&, int32_t dmg) {
  // The store stops at its cap: with 90 stored and a cap of 100, a hit of 30 leaves 100.
  if (weapon->DragonGirlFireHeartExplode) curr_dmg = std::min(max_dmg, AddSaturated(curr_dmg, dmg));
}

Task<> FireHeart::FlyToHero() {
  SetBurning(false);
  const float seconds = weapon->DragonGirlTakeFireHeartTime;
  // Flies to where the hero stands now and does not follow him. The wait below is as long as the
  // flight, so the store is credited on arrival.
  engine::TweenMoveWorld(object(), owner->ActorPosCache, seconds, {.ease = engine::Ease::Linear});
  co_await Wait(seconds);
  weapon->DragonGirlTakeFireHeartDmg = AddSaturated(weapon->DragonGirlTakeFireHeartDmg, curr_dmg);
  ++weapon->CurrTakeFireHeartCount;
  DestoryThis();
}

void FireHeart::Explode() {
  if (weapon) Blast(Position(), ExplodeRange, weapon->Part(weapon->FireHeartExplodeDmgFactor));
  DestoryThis();
}

// ---- The breath

void CallDragonFire::InitData(FireDragonWeapon& called_by, LifeRef<Effect> dragon_head) {
  weapon = called_by;
  head = dragon_head;
  Begin(called_by, false);
  // Takes the stored damage and leaves 0, so that no later breath uses it again.
  damage = AddSaturated(called_by.Part(called_by.DragonGirlCallDragonDmgFactor),
                        std::exchange(called_by.DragonGirlTakeFireHeartDmg, 0));
  called_by.CurrTakeFireHeartCount = 0;
  curTime = 0;
  attack_count = 0;
  pulse_ = {IntervalDmgTime};
  object().SetAngle(start_angle);
  const float there_and_back = head ? PlayFigure(head->object(), "animation2", true) : 0;
  // The animation covers two sweeps, so one lasts half of it: 3 seconds give 1.5. Without a head
  // or a length, ExistTime stays as it was.
  if (there_and_back > 0) ExistTime = there_and_back / 2;
}

void CallDragonFire::CustomUpdate(float seconds) {
  curTime += seconds;
  if (pulse_.Tick(seconds)) Scorch();
  const float share = std::min(curTime / ExistTime, 1.0f);
  // Even sweeps run from start to end, odd ones back. A quarter into a sweep, the share is 0.25 on
  // the way out and 0.75 on the way back; the cap of 1 above keeps a long step from overshooting.
  object().SetAngle(engine::Lerp(start_angle, end_angle, attack_count % 2 == 0 ? share : 1 - share));
  if (curTime <= ExistTime) return;
  if (++attack_count >= weapon->CallDragonAttackCount) return DestoryThis();
  curTime = 0;
  pulse_.Reset();
}

void CallDragonFire::Scorch() {
  constexpr float kShake = 0.1f;
  for (IAtkable* victim : Inside(*GetCollider2D())) Strike(*victim, weapon->AgainstBurning(*victim, damage));
  std::array<engine::Collider*, Hits::kCapacity> touched;
  const size_t count =
      App::State<engine::Physics>().Touching(*GetCollider2D(), 1u << Const::Layer::WeaponLayer, touched);
  // Only the first count entries were filled. Other things may share the layer, so anything that
  // is not a heart is passed over.
  for (engine::Collider* collider : std::span(touched).first(count))
    if (auto* heart = collider->object().Find<FireHeart>()) heart->Explode();
  TheBattle().CameraShake(kShake);
}

// The count of finished sweeps tells the side: after one the breath is at end_angle and the head
// leaves with "end1", after two it is back at the start and leaves with "end2".
void CallDragonFire::OnEnd() { SendAway(head, attack_count % 2 == 1 ? "end1" : "end2"); }

void CallDragonFire::SendAway(LifeRef<Effect> head, std::string_view farewell) {
  if (head) head->AutoReturnPool(PlayFigure(head->object(), farewell));
}
