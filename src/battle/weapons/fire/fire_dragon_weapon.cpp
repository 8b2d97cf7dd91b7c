/*
 * Flames are emitted hovering in an arc and kept in fireBalls while the cast charges; Fire() then
 * takes out one per shot and throws it at the remembered aim. Hearts appear around a point and are
 * listed in fireHearts, so that their number can be limited. The dragon runs beside the casts on a
 * Repeat() that its card starts: ShowShadow(), ShowHead() and Breathe() follow one another, each
 * waiting for the length of the animation that the step before has started.
 */
#include "battle/weapons/fire/fire_dragon_weapon.h"

#include "battle/actors/actor_base.h"
#include "battle/core/chance.h"
#include "battle/effects/effect.h"
#include "battle/projectiles/phases.h"
#include "battle/weapons/fire/fire_dragon_bullets.h"
#include "tables/skill_tables.h"
#include "util/random.h"

REGISTER(FireDragonWeapon);

namespace Skill = Const::SkillType;

// Every line adds, so a second call would count the gems twice. GetData() calls this once, before
// any card is heard.
void FireDragonWeapon::OnEquip() {
  dmgParam += Gem(Skill::GemDragonGirlDmgUp);
  DragonGirlTakeFireHeartChance += Gem(Skill::GemDragonGirlTakeHeartChance);
  FireHeartExistTimeAdd += Gem(Skill::GemDragonGirlHeartTime);
  GemDragonGirlBurnSpawnHeartChance += Gem(Skill::GemDragonGirlBurnSpawnHeart);
  DragonGirlFireHeartDmgParam += Gem(Skill::GemDragonGirlHeartDmgUp);
  DragonGirlCallDragonDmgFactor += Gem(Skill::GemDragonGirlDragonFireDmgUp);
  GemDragonGirlBurnDmgUpFactor += Gem(Skill::GemDragonGirlBurnDmgUp);
}

void FireDragonWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::DragonGirlDmgUp:
      dmgParam += p[1];
      break;
    case Skill::DragonGirlExplodeDmgUp:
      _explodeDmgParam += p[1];
      DragonGirlFireHeartDmgParam += p[1];
      break;
    case Skill::DragonGirlAmount:
      EffectAmount += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::DragonGirlExplodeRange:
      eff_explodeRange += p[1];
      break;
    case Skill::DragonGirlFireBuffAddExtBuff:
      DragonGirlFireBuffAddExtBuff = true;
      break;
    case Skill::DragonGirlExplodeFireBuff:
      DragonGirlExplodeFireBuffChance += p[1];
      break;
    case Skill::DragonGirlFireHeart:
      DragonGirlFireHeart = true;
      // The chance, count and factor are assigned here, while DragonGirlPassthroughFireHeartChance
      // adds to the chance: 0.25 from this card and then 0.25 from that one make 0.5.
      DragonGirlFireHeartChance = p[1];
      DragonGirlFireHeartCount = p.n(2);
      DragonGirlFireHeartDmgFactor = p[5];
      break;
    case Skill::DragonGirlDragonFireBack:
      ++CallDragonAttackCount;
      break;
    case Skill::DragonGirlPassthrough:
      EffectpassthroughAmout += p.n(1);
      break;
    case Skill::DragonGirlCallDragon:
      DragonGirlCallDragonDmgFactor += p[5];
      CallDragonSound = p.row.SkillBeginSound;
      ++CallDragonAttackCount;
      // A card taken by hand brings the first dragon in the weapon's next frame; one heard later
      // from the list of earlier cards waits a whole interval first. The interval is read through
      // the lambda, so a change counts from the next wait on. The action captures the weapon
      // alone, because p is gone when it runs.
      Repeat([this] { return DragonGirlDragonFireInterval; }, p.byHand, [this] { ShowShadow(); });
      break;
    case Skill::DragonGirlFireHeartExplode:
      DragonGirlFireHeartExplode = true;
      DragonGirlFireHeartExplodeMaxAddTimes = p[1];
      break;
    case Skill::DragonGirlPassthroughFireHeartChance:
      EffectpassthroughAmout += p.n(1);
      DragonGirlFireHeartChance += p[2];
      break;
    case Skill::DragonGirlTakeFireHeart:
      DragonGirlTakeFireHeart = true;
      DragonGirlTakeFireHeartChance += p[1];
      break;
    case Skill::DragonGirlFireHeartDmgLimit:
      // Replaces the limit that DragonGirlFireHeartExplode has set, and does not add to it.
      DragonGirlFireHeartExplodeMaxAddTimes = p[1];
      break;
    case Skill::DragonGirlAndExplodeDmgUp:
      dmgParam += p[1];
      _explodeDmgParam += p[1];
      break;
    case Skill::DragonGirlCD:
      SetCoolDown(p[1]);
      break;
    case Skill::DragonGirlCallDragonAttackAmount_Skin:
      CallDragonAttackCount += p.n(1);
      break;
  }
}

void FireDragonWeapon::WeaponDestoryEvent() {
  fireBalls.Clear();
  // The head is played with autoReturn off, so a weapon that goes while the dragon is up has to
  // release it here.
  BattleEntityPool::Release(dragon_head_effct.Get());
}

int32_t FireDragonWeapon::AgainstBurning(IAtkable& victim, int32_t dmg) const {
  return Against(victim, BuffType::Burn, GemDragonGirlBurnDmgUpFactor, dmg);
}

// ---- The flames

void FireDragonWeapon::SpawnBullet(float grow_seconds) {
  for (int32_t i = 0; i < Amount(); ++i) {
    // Flame i gets its place on an arc of radius rotate_dis, whose centre lies rotate_pos away
    // from the weapon.
    const Vec2 at = Position() + rotate_pos + Arc(i, Amount(), engine::AngleOf(-kUp)) * rotate_dis;
    Emit<FireDragonBullet>(ResName(), at, [=, this](FireDragonBullet& flame) {
      flame.Hover();
      fireBalls.Add(flame, grow_seconds, range());
    });
  }
}

Task<> FireDragonWeapon::Fire() {
  return Volley([this](int32_t) {
    // Amount() may rise after the fan was filled. With three flames and an amount of four, the
    // last shot finds no flame and passes without a throw. The direction is measured from each
    // flame's own place in the fan, so that all of them meet at the target.
    if (FireDragonBullet* flame = fireBalls.Take())
      flame->Init(*this, Toward(flame->Position(), aim.Remembered()));
  });
}

// ---- The hearts

void FireDragonWeapon::SpawnFireHeart(Vec2 at) {
  // Hearts that are gone leave empty references behind. They are dropped first, or they would
  // count towards the limit below.
  std::erase_if(fireHearts, [](const LifeRef<FireHeart>& heart) { return !heart; });
  if (std::ssize(fireHearts) > FireHeartMax) return;
  for (int32_t i = 0; i < DragonGirlFireHeartCount; ++i) {
    Emit<FireHeart>(FireHeartRes, Utils::RandomCirclePos(FireHeartSpawnRadius, at), [this](FireHeart& heart) {
      heart.InitData(*this);
      fireHearts.push_back(&heart);
    });
  }
}

void FireDragonWeapon::WeaponKillTarget(ActorBase& victim) {
  // DragonGirlFireHeartCount stays 0 until the fire heart card is picked, so without that card
  // even a successful roll leaves no heart.
  if (Rolls(GemDragonGirlBurnSpawnHeartChance)) SpawnFireHeart(victim.ActorPosCache);
}

// ---- The dragon: its shadow crosses the field, its head rises, and it breathes.

void FireDragonWeapon::ShowShadow() {
  PlayEffect(CallDragonShadowRes, {.autoReturn = false, .owner = *this}, [this](Effect& shadow) {
    const float seconds = PlayFigure(shadow.object(), "animation");
    // The length is known only once the animation has started, so the return is timed here and not
    // when the effect is played. The same seconds delay the head, which therefore rises as the
    // shadow leaves.
    shadow.AutoReturnPool(seconds);
    Spawn(ShowHead(seconds));
  });
}

Task<> FireDragonWeapon::ShowHead(float delay) {
  co_await Delay(delay);
  PlayEffect(CallDragonRes, {.at = dragon_pos, .autoReturn = false, .owner = *this}, [this](Effect& head) {
    if (CallDragonSound > 0) Utils::Sound::PlaySound(CallDragonSound);
    // Kept so that WeaponDestoryEvent() can reach the head; the breath gets its own reference.
    dragon_head_effct = head;
    Spawn(Breathe(head, PlayFigure(head.object(), "start")));
  });
}

// The head is held by a LifeRef because time passes before the breath is emitted, and the head may
// be gone by then.
Task<> FireDragonWeapon::Breathe(LifeRef<Effect> head, float delay) {
  co_await Delay(delay);
  const auto breathe = [this, head](CallDragonFire& breath) { breath.InitData(*this, head); };
  Emit<CallDragonFire>(CallDragonFireRes, dragon_pos, breathe, EntityType::Weapon,
                       [head] { CallDragonFire::SendAway(head, "end2"); });
}
