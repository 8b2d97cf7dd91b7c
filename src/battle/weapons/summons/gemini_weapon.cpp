/*
 * Runs two alternating attacks: hate volleys that count up in _ShootHateCount, and a tornado that
 * sets the count back to zero. OnEquip and OnPick raise the numbers and switches that the shots
 * use. The projectiles get a reference to the weapon when they are emitted and can call back into
 * it to lay or consume debuffs and to send follow-up shots. Energy balls and the recycling of
 * debuffs run on their own timers, which their cards start.
 */
#include "battle/weapons/summons/gemini_weapon.h"

#include "battle/core/factors.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "battle/weapons/ice/frost_claw_effect.h"
#include "battle/weapons/other_heroes.h"
#include "battle/weapons/summons/gemini_effects.h"
#include "tables/hero_tables.h"
#include "util/random.h"

REGISTER(GeminiData);
REGISTER(GeminiWeapon);

namespace Skill = Const::SkillType;

namespace {

constexpr float kFanInterval = 0.3f;
constexpr float kFanStep = 9;  // degrees
constexpr float kEnergyBallInterval = 60, kAmiableInterval = 20;
constexpr Vec2 kBallStart{7.5f, 8};  // of the first, on either side
constexpr float kBallRowStep = 2;
constexpr float kBallDebuffChance = 0.1f;

// True means that an enemy held the buff and has now lost it. Callers rely on this to pay a bonus
// or count a conversion once for each buff removed.
bool RemoveBuff(IAtkable& victim, int32_t buff_id) {
  if (!victim.AsEnemy() || !HasBuff(victim, buff_id)) return false;
  victim.AsActor()->DeleteBuff(buff_id);
  return true;
}

}  // namespace

void GeminiWeapon::OnLevel() {
  _passthrough = data->PassthoughAmount;
  interval = kFanInterval;
}

void GeminiWeapon::OnEquip() {
  HateBulletAmount = data->HateBulletAmount;
  goodFaithDmgParam = data->GoodFaithRangeDmgParam + Gem(Skill::GeminiGoodFaithDmg_Gem);
  dmgParam += Gem(Skill::GeminiDmgUp_Gem);
  _AddBuffDuration += Gem(Skill::GeminiBuffDuration_Gem);
  EnergyBallAmount += Trunc(Gem(Skill::GeminiRollDmg_Gem));
  EnergyBallDmgParam += Gem(Skill::GeminiRollDmgUp_Gem);
  _getBuffProb += Gem(Skill::GeminiProbUp_Gem);
}

void GeminiWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::GeminiDmgUp:
      dmgParam += p[1];
      HateBulletAmount += p.n(2);
      break;
    case Skill::GeminiExtraShoot:
      EffectAmount += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::GeminiPassthroughUp:
      EffectpassthroughAmout += p.n(1);
      IsAgainSearchEnemy = true;
      break;
    case Skill::GeminioffsetCDUp:
      AngelDollProbability += p[1];
      // Raises the limit from 0 so that a baby can come, but keeps a larger limit that is already
      // set.
      AngelDollMaxAmount = std::max(AngelDollMaxAmount, 1);
      break;
    case Skill::GeminiDmgDoubleUp:
      dmgParam += p[1];
      goodFaithDmgParam += p[1];
      break;
    case Skill::GeminiAtkDown:
      // The chance is assigned, not added, and takes in the gem share at this moment, so OnEquip
      // has to run before the card is applied.
      AtkDown.chance = p[1] + _getBuffProb;
      AtkDown.id = data->AtkDownBuffID;
      break;
    case Skill::GeminiSpeedDown:
      SpeedDown.chance = p[1] + _getBuffProb;
      SpeedDown.id = data->SpeedDownBuffID;
      break;
    case Skill::GeminiAngelBless:
      IsAngelBless = true;
      // Babies already on the field are blessed here. An entry can outlive its baby, hence the
      // check.
      for (const auto& [role, baby] : AngelBabys)
        if (baby) baby->AddAngelBless();
      break;
    case Skill::GeminiClaw:
      ClawDmgParam = p[5];
      break;
    case Skill::GeminiBuffDurationUp:
      AtkDown.id = data->AtkDownBuff2ID;
      SpeedDown.id = data->SpeedDownBuff2ID;
      break;
    case Skill::GeminiRepelUp:
      dmgParam += p[2];
      knockBackBaseParam += p[1];
      // Recomputed from the table value, so picks add up and don't compound: two picks of 0.5 give
      // a factor of 2, not 2.25.
      _knockBack = (knockBackBaseParam + 1) * tableData->Knockback;
      break;
    case Skill::GeminiRollDmg:
      ++EnergyBallAmount;
      EnergyBallDmgParam += p[5];
      if (p.byHand) ShootEnergyBall();
      // The flag lets just the first pick start the timer. Later picks raise the amount and
      // damage, which ShootEnergyBall reads afresh each time.
      if (!std::exchange(energy_balls_, true))
        Repeat([] { return kEnergyBallInterval; }, false, [this] { ShootEnergyBall(); });
      break;
    case Skill::GeminiBuffRemove:
      NotUpHateAmount += p.n(2);
      NotUpHateDmgParam = p[5];
      AtkDown.consume_bonus += p[1];
      break;
    case Skill::GeminiBuffRemove2:
      SpeedDown.consume_bonus += p[1];
      break;
    case Skill::GeminiAllCanceled:
      amiableBuffMaxCount += p.n(2);
      if (!std::exchange(amiable_, true))
        Repeat([] { return kAmiableInterval; }, false, [this] { RecyclingBuff(); });
      break;
    case Skill::GeminiDoubleDmgUp:
      doubleDmgParam += p[1];
      break;
    case Skill::GeminiAngelAmountUp:
      AngelDollMaxAmount = p.n(1);
      break;
    case Skill::GeminiAtkRangeUp:
      TriggerRangeRate += p[1];
      break;
    case Skill::GeminiCDCut:
      SetCoolDown(p[1]);
      break;
  }
}

// Angel babies attach to another hero, so their card is useless while this hero fights alone.
bool GeminiWeapon::CardHelps(int32_t type) const {
  return type != Skill::GeminioffsetCDUp || !OtherHeroes(*this).empty();
}

// ---- The two stances

Task<> GeminiWeapon::Cast() {
  co_await Act(HateIsNext() ? "mogui_atk" : "tianshi_atk");
  Launch();
}

Task<> GeminiWeapon::Fire() {
  if (HateIsNext()) {
    // Counted before the volley. With HateShootAmount at 5, launches that find 0 to 4 here fire
    // hate, and the one that finds 5 sends the tornado.
    ++_ShootHateCount;
    co_await Volley([this](int32_t) { ShootHate(); });
  } else {
    ShootGoodFaith();
  }
}

void GeminiWeapon::ShootHate() {
  // One random enemy sets the middle of the whole fan, so its bullets spread around a single line.
  const Vec2 middle = Toward(Position(), RandomEnemy(damage()));
  for (int32_t i = 0; i < HateBulletAmount; ++i) {
    const Vec2 direction = Fan(middle, i, kFanStep);
    Emit<HateEffect>(ResName(), owner()->ActorPosCache,
                     [=, this](auto& bullet) { bullet.InitHate(*this, direction, damage(), false); });
  }
}

void GeminiWeapon::ShootNotUpHate(Vec2 from) {
  const int32_t dmg = Share(NotUpHateDmgParam);
  for (int32_t i = 0; i < NotUpHateAmount; ++i) {
    const IAtkable* target = RandomEnemy(dmg);
    if (!target) continue;
    // An enemy standing exactly at the start point gives no direction, so the bullet goes up
    // instead. Unlike in ShootHate, each bullet draws its own target.
    const Vec2 direction = target->ActorPosCache == from ? kUp : Toward(from, target);
    Emit<HateEffect>(ResName(), from,
                     [=, this](auto& bullet) { bullet.InitHate(*this, direction, dmg, true); });
  }
}

void GeminiWeapon::CreateFrostClaw() {
  // The factor stays 0 until the claw card is taken.
  if (ClawDmgParam <= 0) return;
  const int32_t dmg = Share(ClawDmgParam);
  const IAtkable* target = RandomEnemy(dmg);
  if (!target) return;
  Emit<FrostClawEffect>(data->NotUpClawResName, target->ActorPosCache,
                        [=, this](auto& claw) { claw.InitNotUpClaw(*this, dmg); });
}

void GeminiWeapon::ShootGoodFaith() {
  // Reset before the search for a target: with no enemy about, the angel's turn is spent all the
  // same and the devil's volleys follow.
  _ShootHateCount = 0;
  const IAtkable* target = RandomEnemy(0);
  if (!target) return;
  const int32_t dmg = Part(goodFaithDmgParam);
  Emit<GoodFaithEffect>(data->GoodFaithResName, target->ActorPosCache,
                        [=, this](auto& tornado) { tornado.InitGoodFaith(*this, dmg); });
  if (Utils::Fight().Chance(AngelDollProbability)) ShootAngelBaby();
}

void GeminiWeapon::ShootAngelBaby() {
  const Ref<Hero> hero = RandomOtherHero(*this);
  if (!hero) return;
  const int32_t role = hero->roleTable->Id;
  // One baby per hero role: a living one is renewed instead of joined by a second. The lookup
  // creates an empty entry for a new role, which the emission below fills.
  if (AngelBaby* baby = AngelBabys[role].Get()) return baby->UpdateBabyAmount();
  Emit<AngelBaby>(data->AngelBabyResName, hero->WPosition(), [=, this](AngelBaby& baby) {
    AngelBabys[role] = baby;
    baby.InitBaby(*this, hero);
  });
}

void GeminiWeapon::ShootEnergyBall() {
  const int32_t dmg = Share(EnergyBallDmgParam);
  for (int32_t i = 0; i < EnergyBallAmount; ++i) {
    const bool right = Utils::Fight().Chance(0.5f);
    // Rows alternate above and below the first and move outwards in pairs. For five balls the
    // rises are 0, 2, -2, 4 and -4, so they start at heights 8, 10, 6, 12 and 4. The side is drawn
    // for each ball separately.
    const float rise = kBallRowStep * float((i + 1) / 2) * (i % 2 == 1 ? 1.0f : -1.0f);
    const Vec2 start{right ? kBallStart.x : -kBallStart.x, kBallStart.y + rise};
    Emit<EnergyBall>(data->EnergyBallResName, start,
                     [=, this](auto& ball) { ball.InitBall(*this, dmg, kBallDebuffChance, right); });
  }
}

// ---- Debuffs

void GeminiWeapon::Lay(const Debuff& debuff, IAtkable& victim) {
  if (victim.IsDead || !Utils::Fight().Chance(debuff.chance)) return;
  // The extension goes on before the debuff that it is meant to lengthen.
  if (_AddBuffDuration > 0) Prolong(victim, debuff.lengthened_by, _AddBuffDuration);
  Afflict(victim, debuff.id, this);
}

float GeminiWeapon::Consume(const Debuff& debuff, IAtkable& victim) {
  // The bonus is tested first, because RemoveBuff changes the victim: without the card, the debuff
  // must stay on.
  return debuff.consume_bonus > 0 && RemoveBuff(victim, debuff.id) ? debuff.consume_bonus : 0;
}

float GeminiWeapon::DoubleBonus(IAtkable& victim) const {
  // Leaves both debuffs in place. A caller that also wants Consume must ask for this bonus first,
  // since Consume may take one of the pair away.
  return HasBuff(victim, AtkDown.id) && HasBuff(victim, SpeedDown.id) ? doubleDmgParam : 0;
}

// Turns debuffs of enemies into a buff for all heroes.
void GeminiWeapon::RecyclingBuff() {
  // Each removed debuff gives the heroes one buff and counts as one conversion, so an enemy with
  // both counts twice. At a limit of 2, such an enemy alone ends the round.
  int32_t converted = 0;
  for (IAtkable* enemy : Hits::From(InBattle<Targets>().visibleEnemyList)) {
    for (int32_t debuff : {AtkDown.id, SpeedDown.id}) {
      if (!RemoveBuff(*enemy, debuff)) continue;
      for (const Ref<Hero>& hero : TheBattle().heroes)
        if (hero) Afflict(*hero, data->AmiableBuffID, this);
      if (++converted >= amiableBuffMaxCount) return;
    }
  }
}
