/*
 * Runs the chain attack as two coroutines: Cast plays the animations and asks for the balls, then
 * Launch sets off Fire, which lets one ball after another run a chain. Cast has to wait for Fire
 * to end before it clears the balls, because Fire reads them by index. The targets are kept from
 * chain to chain, so successive balls strike the same enemies while these live. Cards and gems
 * change fields that are read later, when a chain runs or an enemy is hurt. Apart from the cast,
 * the hurt event can send a single bolt from a paralysed enemy to a neighbour.
 */
#include "battle/weapons/lightning/lightning_chain_weapon.h"

#include "battle/actors/actor_base.h"
#include "battle/effects/effect.h"
#include "battle/projectiles/motion.h"
#include "battle/scene/targets.h"
#include "battle/weapons/lightning/lightning_chain.h"
#include "util/contains.h"

REGISTER(LightningChainWeapon);

namespace Skill = Const::SkillType;

void LightningChainWeapon::OnEquip() {
  AttrInUIShow.Get(Attr::JumpTimes, LinkCount);
  dmgParam += Gem(Skill::GemLightningChainDmgUp);
  LinkCount += int32_t(Gem(Skill::GemLightningChainLinkCount));
  _explodeDmgParam += Gem(Skill::GemLightningChainExplodeDmgUp);
  GemLightningChainBurnChance += Gem(Skill::GemLightningChainBurn);
  // Subscribed even without the card for it: the handler returns at once while
  // palsy_hurt_lightning_dmg_rate is 0, so a later pick needs no further subscription.
  TheBattle().OnEnemyHurt.Add(this, &LightningChainWeapon::OnEnemyHurt);
}

void LightningChainWeapon::WeaponDestoryEvent() { lightningballs.Clear(); }

void LightningChainWeapon::OwnerDied() {
  // A cast cut short by the death would not reach its own Clear, so the balls are removed here
  // too.
  CastWeapon<VolleyData>::OwnerDied();
  lightningballs.Clear();
}

// The same slot of p differs from card to card: slot 1 is damage for LightningChainLink but the
// number of balls for LightningChainAmount, whose damage is p[2]. Fields raised with += add up
// over repeated picks, while those set with = keep the last value.
void LightningChainWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::LightningChainDmgUp:
    case Skill::LightningChainLightningDmgUp:
      dmgParam += p[1];
      break;
    case Skill::LightningChainPalsy:
      dmgParam += p[1];
      enable_palsy_buff = true;
      break;
    case Skill::LightningChainAmount:
      EffectAmount += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::LightningChainLink:
      dmgParam += p[1];
      LinkCount += p.n(2);
      break;
    case Skill::LightningChainExplodeDmg:
      _explodeDmgParam += p[1];
      enable_explode_palsy_buff = true;
      break;
    case Skill::LightningChainExplode:
      enable_exploade = true;
      break;
    case Skill::LightningChainLightning:
      palsy_hurt_lightning_dmg_rate = p[5];
      break;
    case Skill::LightningChainAtkLine:
      dmgParam += p[1];
      attack_line_dmg_rate = p[5];
      break;
    case Skill::LightningChainDizzyDmgUp:
      enable_dizzy_dmg_up_buff = true;
      break;
    case Skill::LightningChainPull:
      enable_pull_effect = true;
      break;
    case Skill::LightningChainLink2:
      LinkCount += p.n(1);
      break;
    case Skill::LightningChainCooldown:
      SetCoolDown(p[1]);
      break;
  }
}

Task<> LightningChainWeapon::Cast() {
  co_await Play("atk1");
  PlayLoop("atk2");
  SpawnBullet(AnimationLength("atk1"));
  co_await Charge(AttackAnimAhead);
  // With no ball in the list, Fire's loop would end at once and the cast would strike nobody.
  if (lightningballs.size() == 0) co_await NextFrame();  // they are still on their way from the pool
  Launch();
  // The charge has already used up AttackAnimAhead of the minimum: if that is 0.2 s and
  // land_anim_delay 0.5 s, 0.3 s are left.
  co_await Frames(land_anim_delay - AttackAnimAhead);
  // Clearing sooner would shorten the list under Fire, which compares its index with the current
  // size on each pass.
  co_await Until([this] { return !Firing(); });
  lightningballs.Clear();
  co_await Close("atk3");
}

void LightningChainWeapon::SpawnBullet(float grow_seconds) {
  constexpr float kAbove = 90;  // degrees
  for (int32_t i = 0; i < Amount(); ++i) {
    const Vec2 at = Position() + rotate_pos + Arc(i, Amount(), kAbove) * rotate_dis;
    // A ball joins the list from the callback, once it exists, which can be later than this call.
    // The lambda therefore carries its own copy of grow_seconds.
    const auto add = [this, grow_seconds](Effect& ball) { lightningballs.Add(ball, grow_seconds); };
    Emit<Effect>(lightningball_effect_res, at, add, EntityType::Effect);
  }
}

Task<> LightningChainWeapon::Fire() {
  for (size_t i = 0; i < lightningballs.size(); ++i) {
    // The chain is awaited, so the next ball starts only after this one has been through all its
    // links and the interval has passed.
    co_await RunChain(lightningballs[i]);
    co_await Delay(interval);
  }
}

Task<> LightningChainWeapon::RunChain(LifeRef<Effect> ball) {
  ReGetTargets();
  // A copy, because the loop is suspended between links and aroundActors may change meanwhile,
  // while the indexes and links_after rely on a fixed length. Its entries can still turn null when
  // an enemy goes.
  const std::vector<LifeRef<IAtkable>> targets = aroundActors.victims();
  Vec2 from = ball ? ball->object().Position() : Position();
  for (size_t i = 0; i < targets.size(); ++i) {
    // The previous target may have moved during the delay, so its position is read again. With
    // targets A, B, C and B gone before its turn, from keeps the place of A read in B's pass, and
    // the next bolt runs from there to C.
    if (i > 0 && targets[i - 1]) from = targets[i - 1]->ActorPosCache;
    if (targets[i]) {
      // With four targets links_after runs 3, 2, 1, 0; one that is already gone still counts.
      const ChainLink link{.from = from,
                           .to = targets[i]->ActorPosCache,
                           .target = targets[i],
                           .ball = ball,
                           .first = i == 0,
                           .links_after = int32_t(targets.size() - i - 1)};
      Emit<LightningChainEffect>(ResName(), Vec2(), [this, link](auto& bolt) { bolt.InitData(*this, link); });
      from = link.to;
    }
    // A missing target costs the same pause, so the rhythm does not depend on who is still alive.
    co_await Delay(chain_interval);
  }
}

void LightningChainWeapon::ReGetTargets() {
  // The first link belongs to the nearest enemy. When that one is gone the rest are let go as
  // well, and the chain is built anew from its start.
  if (!aroundActors.First()) aroundActors.Clear();
  if (LinkCount > 0) aroundActors.Refill(1, [this] { return NearestEnemy(0); });
  // Without a first target the list stays empty, and RunChain has no link to draw.
  if (!aroundActors.First()) return;
  aroundActors.Refill(
      LinkCount, [] { return InBattle<Targets>().GetRandomEnemy(Const::TableDefine::MoveLayer::Floor); },
      [this](IAtkable& target) { Targets::ComputeEnemyExpectHp(&target, damage()); });
}

void LightningChainWeapon::RaycastLine() {
  const auto& targets = aroundActors.victims();
  // Victims are gathered over all segments before anyone is hurt. An enemy that touches both A-B
  // and B-C is listed once and hurt once, and the damage cannot disturb the lists while they are
  // walked.
  Hits between;
  for (size_t i = 1; i < targets.size(); ++i) {
    // A gap is not bridged: with B gone from A, B, C neither segment counts.
    if (!targets[i - 1] || !targets[i]) continue;
    for (IAtkable* victim :
         Hits::Along(targets[i - 1]->ActorPosCache, targets[i]->ActorPosCache, TargetMask()))
      if (victim->AsActor() && !aroundActors.Holds(victim) && !Contains(between, victim)) between.Add(victim);
  }
  for (IAtkable* victim : between)
    victim->TakeDamage(*owner(), Share(attack_line_dmg_rate), this, PopTextType::None);
}

void LightningChainWeapon::DragRangeTargets(IAtkable& struck) {
  for (IAtkable* near :
       InBattle<Targets>().GetPosAroundTargets(&struck, kMostTowed, drag_effect_range, AttackType()))
    Tow(near, struck.ActorPosCache, drag_effect_speed, drag_effect_time);
}

// The bolt spares paralysed enemies, so it cannot set off another one.
void LightningChainWeapon::OnEnemyHurt(ActorBase* enemy) {
  constexpr float kReach = 2;
  constexpr int32_t kNeighbours = 10;
  if (palsy_hurt_lightning_dmg_rate <= 0 || enemy->IsDead || !HasBuff(*enemy, BuffType::Vertigo)) return;
  const Vec2 at = enemy->ActorPosCache;
  for (IAtkable* near : InBattle<Targets>().GetNearestEnemys(at, kNeighbours, AttackType())) {
    // Relies on the list running from near to far: the first neighbour at 2 or more ends the
    // search, as those behind it are no closer.
    if ((near->ActorPosCache - at).Length() >= kReach) return;
    if (near == enemy || aroundActors.Holds(near) || HasBuff(*near, BuffType::Vertigo)) continue;
    const int32_t dmg = Part(palsy_hurt_lightning_dmg_rate);
    Targets::ComputeEnemyExpectHp(near, dmg);
    // The effect is placed at the hurt enemy, while the damage goes to the neighbour.
    PlayEffect(LightningRes, {.at = at});
    near->TakeDamage(*owner(), dmg, this, PopTextType::None);
    return;
  }
}
