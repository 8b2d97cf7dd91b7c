/*
 * Gives an enemy one special ability, chosen by the asset's SkillType and given its strength by a
 * table row of the same type. OnData() looks the row up among the battle's random enemy effects;
 * each cast then goes through SkillProcess(), which rolls a chance where the type has one and
 * applies the ability. The helpers GiveBuff() and Summon() rely on the checks made there and must
 * not be called before them.
 */
#include "battle/enemy_skills/enemy_climb_tower_weapon.h"

#include "battle/core/chance.h"
#include "battle/core/factors.h"
#include "battle/enemies/enemy.h"
#include "battle/enemy_skills/enemy_summon_weapon.h"
#include "battle/modes/enemy_effects.h"
#include "battle/projectiles/hits.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "tables/enemy_tables.h"
#include "tables/tower_tables.h"
#include "tables/weapon_tables.h"
#include "util/contains.h"
#include "util/random.h"

REGISTER(EnemyClimbTowerData);
REGISTER(EnemyClimbTowerWeapon);

namespace {

using enum ClimbTowerSkillType;

constexpr std::string_view kShieldEffect = "ShildEffect_Tower";
constexpr std::string_view kSummonEffect = "Explorer_Canon_毒浆虫召唤";
constexpr float kNearestSummon = 0.1f, kFarthestSummon = 0.5f;
// High enough that in practice the radius decides who is reached.
constexpr int32_t kMostNeighbours = 99;
constexpr float kNeighbourHealing = 5;  // times the owner's attack

// For these types param1 is the chance in percent, so any amount or radius they need comes from
// param2 or is fixed. The other types act on every cast and read param1 in their own way.
constexpr ClimbTowerSkillType kByChance[] = {
    EnemyAroundHpRecover, EnemyAroundShield, EnemyDmgHpRecover, EnemyDmgShield,
    HeroCoolDownUp,       HeroDmgDown,       HeroDizzy};

// Quality 3 gives 1, quality 2 gives 0.95 and anything else 0.9.
float WeightOf(int32_t quality) { return quality == 3 ? 1.0f : quality == 2 ? 0.95f : 0.9f; }
int32_t Percent(const DRChallengeMonsterEffect& effect) { return WholePercent(effect.param1); }

// Hit points are settled at an enemy's birth, so the share that a later buff adds is handed out here.
void GrowByBuff(Enemy& enemy) {
  // The rate is read from the carrier, so the buff must have been added before. With 1000 points
  // and a rate of 0.2 the maximum grows by 200.
  const auto gain = Trunc<int64_t>(double(enemy._maxHp) * enemy.buff.GetBuffData(ActorAttribute::MaxHpRate));
  enemy._maxHp += gain;
  // The enemy is healed by the gain, but not beyond MaxHp(), which is read after the growth.
  // ExpectHp moves by the same amount, so the gap between the two stays as it was.
  const int64_t healed = std::min(gain, enemy.MaxHp() - enemy.Hp);
  enemy.Hp += healed;
  enemy.ExpectHp += healed;
}

}  // namespace

// Unlike the base, this leaves out the warningTime.
float EnemyClimbTowerWeapon::useDurationTime() const { return data ? data->UseTime[0] : 0; }

void EnemyClimbTowerWeapon::OnData() { GetClimbTowerEnemyEffectTable(); }

// Of several rows of its type the last one applies.
void EnemyClimbTowerWeapon::GetClimbTowerEnemyEffectTable() {
  // If no row has the type, the member stays unset and SkillProcess() does nothing.
  for (const auto& effect : InBattle<EnemyEffects>().RandomEnemyEffects)
    if (effect->Type == data->SkillType) dRChallengeMonsterEffect = effect;
}

void EnemyClimbTowerWeapon::Shoot(float skillTime) {
  EnemyBaseWeapon::Shoot(skillTime);
  SkillProcess();
}

void EnemyClimbTowerWeapon::SkillProcess() {
  if (!dRChallengeMonsterEffect || !data || !enemy()) return;
  const DRChallengeMonsterEffect& effect = *dRChallengeMonsterEffect;
  Enemy& self = *enemy();
  const auto type = ClimbTowerSkillType(data->SkillType);
  // A failed roll ends the cast here; types outside the list draw no random number.
  if (Contains(kByChance, type) && !Rolls(Percent(effect))) return;
  switch (type) {
    case EnmeyMaxHpUp:
      // The order matters: GrowByBuff() works with the rate that this buff brings.
      GiveBuff(self);
      GrowByBuff(self);
      break;
    case EnmeySpeedUp:
    case EnemyFreezeDurationDown:
    case EnemyburnDurationDown:
    case EnemypalsyDurationDown:
    case EnemydizzyDurationDown:
    case EnemyFireDmgDown:
    case EnemyIceDmgDown:
    case EnemyHpRecover:
    case EnemyElectricalDmgDown:
    case EnemyWindDmgDown:
    case EnemyFreeze:
    case EnemyCrazySpeed:
    case EnemyHpDownSpeedUp:
    case EnemyDmgDown:
      GiveBuff(self);
      break;
    case EnemyRevive:
      // Granted once per skill: a later cast must not refill the revivals that have been used up.
      if (std::exchange(IsEnemyRevive, true)) break;
      self.EnemyReviveCount = Trunc(effect.param1);
      self.EnemyRecoverHpParam = effect.param2;
      break;
    case EnemybeatbackDiff:
      // The weight is raised but not lowered, so a heavy enemy stays as heavy as he is.
      self.Weight = std::max(self.Weight, WeightOf(effect.Quality));
      break;
    case EnemyMiss:
      self.EnemyMissPro = Percent(effect);
      break;
    case EnemyWallDmg:
      if (TheBattle().CheckWallVaild())
        TheBattle().wall->TakeDamage(self, Trunc(effect.param1), this, PopTextType::None);
      break;
    case EnemyShield:
      self.SetShildValue(Trunc(effect.param1), kShieldEffect);
      break;
    case EnemyDmgShield:
      // The strength is 1 here because param1 has already served as the chance; EnemyShield takes
      // its strength from there.
      self.SetShildValue(1, kShieldEffect);
      break;
    case EnemyDmgHpRecover:
      // param2 is a multiple of the owner's attack: 0.5 with an attack of 200 heals 100.
      self.RecoveryHp(MulCeil(effect.param2, self.Atk()));
      break;
    case EnemyAroundShield:
      for (Enemy* neighbour : EnemiesAround(self, effect.param2)) neighbour->SetShildValue(1, kShieldEffect);
      break;
    case EnemyAroundHpRecover:
      for (Enemy* neighbour : EnemiesAround(self, effect.param2))
        neighbour->RecoveryHp(MulTrunc(kNeighbourHealing, self.Atk()));
      break;
    case Enemydivision:
      // param1 is the number of enemies and param2 the id of their kind.
      for (int32_t i = 0; i < Trunc(effect.param1); ++i) Summon(Trunc(effect.param2));
      break;
    case EnemyFury:
      // Fury uses the whole list of buffs, not the one that fits the quality. The enemy is given
      // the list before the buffs are added.
      self.RefreshFuryBuffs(data->buffs);
      for (const int32_t id : data->buffs) self.AddBuffCustom(id, this);
      break;
    case HeroCoolDownUp:
    case HeroDmgDown:
    case HeroDizzy:
      // One hero at random is hit; if none can be picked, nothing happens.
      if (const Ref<Hero> hero = Utils::RandomList(TheBattle().heroes)) GiveBuff(*hero);
      break;
  }
}

std::vector<Enemy*> EnemyClimbTowerWeapon::EnemiesAround(Enemy& self, float radius) const {
  std::vector<Enemy*> around;
  for (IAtkable* target :
       InBattle<Targets>().GetPosAroundTargets(&self, kMostNeighbours, radius, tableData->AttackType))
    if (Enemy* neighbour = target->AsEnemy()) around.push_back(neighbour);
  return around;
}

void EnemyClimbTowerWeapon::GiveBuff(ActorBase& carrier) {
  // Qualities count from 1, so quality 1 takes buffs[0]. With two buffs in the list, quality 3
  // gives none, as does a quality of 0.
  const int32_t index = dRChallengeMonsterEffect->Quality - 1;
  if (index >= 0 && index < std::ssize(data->buffs)) carrier.AddBuffCustom(data->buffs[index], this);
}

void EnemyClimbTowerWeapon::Summon(int32_t enemyId) {
  // The newcomer appears 0.1 to 0.5 away from the owner, not on top of him, and is given the
  // owner's wavesTable.
  const Vec2 at = enemy()->WPosition() + Utils::RandomPosInRange(kFarthestSummon, kNearestSummon);
  SummonEnemy(Utils::Table::Load<DREnemy>(enemyId), enemy()->wavesTable, at, kSummonEffect);
}
