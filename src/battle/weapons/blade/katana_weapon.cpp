/*
 * Drives the katana: it collects the numbers of cards and gems, plays the hero's draw, slashes and
 * sheathing, and creates the entities that do the cutting. Cast() frames a volley and Fire() runs
 * it, slash by slash. Souls come from a separate repeating task that the card starts in OnPick().
 * The entities call back into this class for blade lights, spikes and the hero's buff, and they
 * read its fields while they live, so a changed field can affect those already on the field.
 */
#include "battle/weapons/blade/katana_weapon.h"

#include "battle/actors/actor_base.h"
#include "battle/projectiles/dart.h"
#include "battle/scene/targets.h"
#include "battle/weapons/blade/katana.h"
#include "tables/skill_tables.h"
#include "util/debugger.h"

REGISTER(KatanaWeapon);

namespace Skill = Const::SkillType;

void KatanaWeapon::OnShown(const Shown& shown) {
  shown.Get(Attr::RangeDamage, weaponDmgParam);
  shown.Get(Attr::DamageDistance, _range);
}

// Gems add to the same fields as the template and the cards. A gem for one more round of spikes
// has no effect until the card brings the soul; then there are two rounds.
void KatanaWeapon::OnEquip() {
  dmgParam += Gem(Skill::KatanaDmgUp_Gem);
  KatanaShieldBrokenRangeDmgChance += Gem(Skill::KatanaShieldBrokenChance_Gem);
  KatanaSwordLightAmount += int32_t(Gem(Skill::KatanaSwordLightAmount_Gem));
  BleedingChance += Gem(Skill::KatanaBlood_Gem);
}

void KatanaWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::KatanaDmgUp:
      dmgParam += p[1];
      break;
    case Skill::KatanaAmountUp:
      EffectAmount += p.n(1);
      break;
    case Skill::KatanaRangeUp:
      added_range += p[1];
      break;
    case Skill::KatanaShieldEnemyFreeze:
      KatanaShieldEnemyFreeze = true;
      dmgParam += p[1];
      break;
    case Skill::KatanaShieldBrokenDmgUp:
      // Multiplied, unlike its neighbours: 0.4 from the template and 1.5 from the card make 0.6,
      // while a template value of 0 stays 0.
      KatanaShieldBrokenDmgUpFactor *= p[1];
      break;
    case Skill::KatanaDmgAmountCD:
      dmgParam += p[1];
      EffectAmount += p.n(2);
      SetCoolDown(p[3]);
      break;
    case Skill::KatanaShieldBrokenRangeDmg:
      KatanaShieldBrokenRangeDmg = true;
      KatanaShieldBrokenRangeDmgChance += p[1];
      KatanaShieldBrokenRangeDmgFactor += p[5];
      break;
    case Skill::KatanaBloodDmgUp:
      KatanaBloodDmgUpParam += p[1];
      break;
    case Skill::KatanaSwordLight:
      KatanaSwordLightFactor += p[5];
      ++KatanaSwordLightAmount;
      // Kept in a field because the souls appear after this call has returned.
      KatanaSwordLightSound = p.row.SkillBeginSound;
      // The interval is handed over as a function, so it can be read afresh instead of being fixed
      // at the pick.
      Repeat([this] { return KatanaSwordLightCD; }, p.byHand, [this] { SpawnCallSoul(); });
      break;
    case Skill::KatanaShieldDefenseDmgUpBuff:
      KatanaShieldDefenseDmgUpBuff = true;
      break;
    case Skill::KatanaShieldDefenseDmgUpBuffTimesUp:
      KatanaShieldDefenseDmgUpBuffTimesUp = true;
      break;
    case Skill::KatanaShieldBrokenDmgUpByAmount:
      KatanaShieldBrokenDmgUpByAmountFactor += p[1];
      break;
    case Skill::KatanaShieldBrokenSpawnBullet:
      // These three are assigned, not added. The pass-through added by
      // KatanaShieldBrokenBulletDmgUp therefore has to come after this card.
      KatanaShieldBrokenSpawnBulletNeedCount = p.n(1);
      KatanaShieldBrokenSpawnBulletPassThrough = p.n(2);
      KatanaShieldBrokenSpawnBulletDmgFactor = p[5];
      break;
    case Skill::KatanaShieldBrokenBulletDmgUp:
      KatanaShieldBrokenSpawnBulletDmgParam += p[1];
      KatanaShieldBrokenSpawnBulletPassThrough += p.n(2);
      break;
    case Skill::KatanaShieldDefenseDmgUpBuffDmgUp:
      KatanaShieldDefenseDmgUpBuffDmgUp = true;
      break;
    case Skill::KatanaSomeDmgUpParam:
      KatanaAllDmgUpParam += p[1];
      break;
    case Skill::KatanaCD:
      SetCoolDown(p[1]);
      break;
  }
}

// The next cooldown starts only when he has sheathed the blade.
Task<> KatanaWeapon::Cast() {
  co_await Play("atk1");
  _curCooldown = 0;
  Launch();
  // Launch() is not awaited, so this wait keeps the sheathing from breaking into the slashes of
  // Fire().
  co_await Until([this] { return !Firing(); });
  co_await Play("atk4");
}

Task<> KatanaWeapon::Fire() {
  constexpr Vec2 kWithoutTarget{0, 7};
  // Amount() is asked again before each slash, so a card picked during the volley can still
  // lengthen it.
  for (int32_t i = 0; i < Amount(); ++i) {
    PlayOnce("atk3");
    co_await Delay(take_dmg_delay);
    // Chosen after the delay, so that the slash falls on whoever is nearest now. The pointer is
    // used before the next wait, as the enemy may be gone after it. The slash has a delay of its
    // own: with the defaults it cuts 0.5 + 0.25 = 0.75 s after the animation began.
    const IAtkable* target = NearestEnemy(damage());
    Emit<Katana>(ResName(), target ? target->ActorPosCache : kWithoutTarget,
                 [this](Katana& slash) { slash.InitData(*this); });
    // Waits for the rest of the animation, or not at all if the delay is longer than the
    // animation.
    co_await Delay(std::max(AnimationLength("atk3") - take_dmg_delay, 0.0f));
    PlayLoop("atk2");
  }
}

void KatanaWeapon::SpawnShieldBrokenBullet(Vec2 start, int32_t layers) {
  if (KatanaShieldBrokenSpawnBulletDmgFactor <= 0) return;
  const int32_t need = KatanaShieldBrokenSpawnBulletNeedCount;
  // One light for the break and one more for each full set of layers: five layers at two a set
  // make three, if the limit allows. A need of 0 leaves one light and avoids dividing by zero.
  const int32_t count = std::min(KatanaShieldBrokenSpawnBulletLimit, (need > 0 ? layers / need : 0) + 1);
  const int32_t dmg = Part(KatanaShieldBrokenSpawnBulletDmgFactor,
                           KatanaShieldBrokenSpawnBulletDmgParam + KatanaAllDmgUpParam);
  LogDamage("刀光伤害：", dmg,
            "(origin_damage * KatanaShieldBrokenSpawnBulletDmgFactor * (1f + "
            "KatanaShieldBrokenSpawnBulletDmgParam + KatanaAllDmgUpParam)) * role.Coefficient",
            KatanaShieldBrokenSpawnBulletDmgFactor);
  for (int32_t i = 0; i < count; ++i) {
    // Drawn anew for each light, so several may fly at the same enemy.
    const IAtkable* target = RandomEnemy(damage());
    if (!target) continue;
    const Vec2 direction = TowardOrAnywhere(start, *target);
    Emit<Dart>(KatanaShieldBrokenSpawnBulletRes, start, [=, this](Dart& light) {
      // The number counts enemies passed through, and the last one hit comes on top: 2 allows
      // three hits.
      light.Launch(*this, direction, {.hits = Pierce::Count(KatanaShieldBrokenSpawnBulletPassThrough + 1)});
      light.damage = dmg;
    });
  }
}

// The reach is measured from the origin of the field, not from the hero, though the soul rises at
// his place. With nobody in reach this turn passes without a soul or a sound, and the repeating
// task tries again at the next interval.
void KatanaWeapon::SpawnCallSoul() {
  constexpr float kReach = 12;
  IAtkable* target = InBattle<Targets>().GetNearestEnemy(Vec2(), AttackType(), kReach, nullptr, damage());
  if (!target) return;
  Emit<KatanaSwordSoul>(KatanaSwordLightRes, owner()->WPosition(),
                        [this, quarry = Quarry(target)](auto& soul) {
                          if (KatanaSwordLightSound > 0) Utils::Sound::PlaySound(KatanaSwordLightSound);
                          soul.InitData(*this, quarry);
                        });
}

void KatanaWeapon::SpawnCallSoulRange(Vec2 at) {
  Emit<KatanaSwordSoulRange>(KatanaSwordSoulRangeRes, at, [this](auto& spikes) { spikes.InitData(*this); });
}

void KatanaWeapon::AddKatanaShieldDefenseBuff() {
  if (!KatanaShieldDefenseDmgUpBuff) return;
  // The row says whether there are more stacks, the column whether the buff is stronger. With more
  // stacks alone, row 1 and column 0 give KatanaShieldDefenseDmgUpBuffTimesUpBuffID. Both flags
  // have no effect without the card checked above.
  const int32_t buffs[2][2] = {
      {KatanaShieldDefenseDmgUpBuffID, KatanaShieldDefenseDmgUpBuffDmgUpBuffId},
      {KatanaShieldDefenseDmgUpBuffTimesUpBuffID, KatanaShieldDefenseDmgUpBuffDmgUpAndTimesBuffId}};
  Afflict(*owner(), buffs[KatanaShieldDefenseDmgUpBuffTimesUp][KatanaShieldDefenseDmgUpBuffDmgUp], this);
}

// The entities store their damage without the role's coefficient, so it is multiplied in here: 150
// with a coefficient of 1.5 is logged as 225.
void KatanaWeapon::LogDamage(std::string_view title, int32_t dmg, std::string_view formula,
                             float factor) const {
  using std::to_string;
  const float coefficient = owner()->RoleCoefficient();
  Utils::Debugger::Log(std::string(title) + to_string(float(dmg) * coefficient) + std::string(formula));
  Utils::Debugger::Log(
      engine::Format("origin_damage:{0} factor:{1} KatanaAllDmgUpParam:{2} role.Coefficient:{3}",
                     {to_string(origin_damage()), to_string(factor), to_string(KatanaAllDmgUpParam),
                      to_string(coefficient)}));
}
