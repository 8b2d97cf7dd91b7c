// The figures that weapons and hits read from a hero, and his levels within a run.
#include "battle/core/factors.h"
#include "battle/scene/battle_cheats.h"
#include "battle/scene/handbook_bonuses.h"
#include "battle/units/hero.h"
#include "battle/units/hero_active_skills.h"
#include "data/handbook/handbooks.h"
#include "data/player/analytics_events.h"
#include "engine/ui/graphic.h"
#include "framework/art/spine_animation.h"
#include "tables/hero_tables.h"
#include "tables/level_tables.h"
#include "tables/skill_tables.h"
#include "util/collections.h"

namespace {

constexpr float kLevelFlashDelay = 0.5f;  // seconds: the card page closes first
constexpr const char* kLevelFlash = "01";

float HandbookAddition(PassiveType type, int32_t weaponID) {
  // The guild hall shows heroes without a battle, and then there are no handbook bonuses to look
  // up.
  return Battle::Instance()
             ? Handbooks::BonusOf(InBattle<HandbookBonuses>().WeaponAttriUpBookMap, weaponID, int32_t(type))
             : 0;
}

}  // namespace

// ---- Attributes

int32_t Hero::Atk() const {
  // Flat shares are summed before the rate applies: 100 of his own, 10 from buffs and 20 from the
  // store at an ApRate of 0.5 give 195.
  const float attack = float(_atk) + GetBuffData(ActorAttribute::Ap) + GetData(ActorAttribute::Ap);
  return Trunc(attack * (1 + GetBuffData(ActorAttribute::ApRate)));
}

float Hero::Speed() const {
  const float base = (_speed + 1) * (1 + activeSkills->chipSpdVal);
  // These factors multiply only the base with its passive bonus, not the share from buffs. With a
  // base of 2 that passives leave alone, a buff rate of 0.5 and a factor of 2, the speed is 1 + 4
  // = 5. The slow-down then applies to the whole sum, and MaxSpeed caps the result last.
  const float factors = ModifySpeed * speedHold * petModifySpd * tempChangeSpd * ExternalitySpeed();
  const float fromBuffs =
      base * GetBuffData(ActorAttribute::EntityMoveSpeedRate) + GetBuffData(ActorAttribute::EntityMoveSpeed);
  const float speed = fromBuffs + GetAdditionRatio(base, PassiveType::Speed) * factors;
  return std::min(speed * buff.SpeedSlowDown(), MaxSpeed);
}

// The buffed share becomes per mille, rounded up, so 0.0505 counts as 51. TempCritProb is already
// per mille and is added as it stands.
int32_t Hero::CritProb() const { return Ceil(WithBuff(ActorAttribute::CritProb) * 1000) + TempCritProb; }

float Hero::ApReducePercent() const {
  // Both parts are in percent and the result is a share: 30 and 10 give 0.4. A negative sum counts
  // as 0.
  return std::max(WithBuff(ActorAttribute::ApReducePercent) + GetAddtionData(PassiveType::ReduceUp), 0.0f) /
         100;
}

float Hero::BulletDmgRate() const {
  return (1 - std::max(BulletDmgRate_EquipEff, 0.0f) / 100) * bulletDmgRate;
}
float Hero::RoleCoefficient() const { return roleTable ? roleTable->Coefficient : 1; }
float Hero::HpRecoverValue() const { return WithBuff(ActorAttribute::HpRecoverValue_Meat); }
float Hero::HpRecoverPercent() const { return WithBuff(ActorAttribute::HpRecoverPercent_Meat); }
float Hero::PickRange() const { return pickRange + GetAdditionRatioAdd(pickRange, PassiveType::PickRange); }

// The attack needs no step of its own: Atk() adds the store's share.
void Hero::UpdateHeroData(bool resetHp) {
  // Maximum and speed are rebuilt from base_, so repeated calls never add the store's share twice.
  // A base of 200 with 50 from the store gives 250, and a negative share counts as 0.
  _maxHp = base_.maxHp + std::max<int64_t>(Trunc<int64_t>(GetData(ActorAttribute::MaxHp)), 0);
  const float speed = base_.speed + GetData(ActorAttribute::EntityMoveSpeed);
  // The store can raise the speed but not push it below the base: 2 plus 1 at a rate of 0.5 gives
  // 4.5.
  _speed = std::max(base_.speed, speed * (1 + GetData(ActorAttribute::EntityMoveSpeedRate)));
  Hp = resetHp ? _maxHp : std::min(Hp, MaxHp());
}

// ---- Passive additions and unlocks

float Hero::GetAddtionData(PassiveType type, int32_t weaponID, float modify) const {
  // Up to three layers add up before modify scales them: 0.1 for all weapons, 0.2 for this one and
  // 0.05 from the handbook make 0.35.
  float addition = PassiveAdditionDatas.Get(type);
  if (weaponID > 0) {
    if (const PassiveAdditions* own = ExclusivePassiveAdditionDatas.Find(weaponID))
      addition += own->Get(type);
    addition += HandbookAddition(type, weaponID);
  }
  return addition * modify;
}

float Hero::GetAdditionRatioAdd(float value, PassiveType type, int32_t weaponID, float modify) const {
  return PassiveAdditions::Extra(value, GetAddtionData(type, weaponID, modify));
}

float Hero::GetAdditionRatio(float value, PassiveType type, int32_t weaponID, float modify) const {
  return PassiveAdditions::Raised(value, type, GetAddtionData(type, weaponID, modify));
}

void Hero::PassiveLvUp(const IntList& weapons, PassiveType type, float addition) {
  for (const int32_t weapon : weapons) ExclusivePassiveAdditionDatas[weapon].Add(type, addition);
  // An empty list means that the addition counts for all weapons. HpUp is read back without a
  // weapon id below, so only additions made this way raise the maximum.
  if (weapons.empty()) PassiveAdditionDatas.Add(type, addition);
  if (type != PassiveType::HpUp) return;
  // The whole bonus applies to the current maximum, so successive additions compound.
  const auto raised = Trunc<int64_t>(GetAdditionRatio(float(_maxHp), type));
  // He keeps his share of health: 50 of 100 becomes 60 when the maximum rises to 120.
  Hp = Trunc<int64_t>(double(Hp) / double(_maxHp) * double(raised));
  // The base grows by the same amount, or the next UpdateHeroData would take the bonus away. This
  // must happen before _maxHp is overwritten, since the difference is measured against the old
  // maximum.
  base_.maxHp += raised - _maxHp;
  _maxHp = raised;
}

void Hero::UnLockWeaponSpecialEff(int32_t weaponID, const std::vector<bool>& gear) {
  std::vector<bool>* unlocked = weaponSpecialEffDatas.Find(weaponID);
  if (!unlocked) return weaponSpecialEffDatas.Set(weaponID, gear);
  // Flags are only merged in, and the first call for a weapon fixes how many it has; later entries
  // beyond that length are ignored.
  for (size_t i = 0; i < std::min(unlocked->size(), gear.size()); ++i)
    if (gear[i]) (*unlocked)[i] = true;
}

const std::vector<bool>* Hero::GetWeaponSpecialEff(int32_t weaponID) const {
  return weaponSpecialEffDatas.Find(weaponID);
}

void Hero::UnLockWeaponAddPool(int32_t weaponID) {
  Utils::Collections::ListAdd(UnLockWeaponInPoolDatas, weaponID);
}

// ---- Run levels

int32_t Hero::FullExp() const { return curLevUpTable->Exp; }
int32_t Hero::SpecifySkillCount() const { return curLevUpTable->SpecifySkill; }
const IntList& Hero::WeightsSkill() const { return curLevUpTable->WeightsSkill; }

// The last level is the one whose successor has no row in the level table.
bool Hero::AtLastLevel() const { return !Utils::Table::Load<DRFightLevelExp>(Level + 1); }

bool Hero::NextLevel() {
  if (AtLastLevel()) return false;
  curLevUpTable = Utils::Table::Load<DRFightLevelExp>(++Level);
  if (AtLastLevel()) Exp = FullExp();  // the bar stays full
  return true;
}

int32_t Hero::AddExp(float exp) {
  if (InBattle<BattleCheats>().GM_FixedLv || !curLevUpTable || AtLastLevel()) return 0;
  // The store's rate comes before the passive bonus: 10 points at 0.5 become 15, which ExpUp may
  // raise further. A negative rate counts as 0.
  exp += std::max(GetData(ActorAttribute::ExpRate), 0.0f) * exp;
  Exp = AddSaturated(Exp, Trunc(GetAdditionRatio(exp, PassiveType::ExpUp)));
  int32_t levelUps = 0;
  while (Exp >= FullExp() && !AtLastLevel()) {
    // The cost has to be taken off before NextLevel, because FullExp then reads the new level's
    // row. With 250 points and levels costing 100 and 120, two level-ups leave 30. On reaching the
    // last level NextLevel fills Exp up, and the loop ends.
    Exp -= FullExp();
    NextLevel();
    RewardLevelUp();
    ++levelUps;
  }
  return levelUps;
}

void Hero::LevelUp() {
  if (!InBattle<BattleCheats>().GM_FixedLv && NextLevel()) RewardLevelUp();
}

void Hero::RewardLevelUp() {
  // The attribute is a share of the maximum, so 0.1 of 500 heals 50.
  RecoveryHp(Trunc(GetData(ActorAttribute::HpRecoverPercent_LevelUp) * float(MaxHp())));
  MDEvent_ExpLevelUP(Level);
}

void Hero::OnChooseSkill(int32_t skillId, int32_t /*skillType*/) {
  const auto skill = Utils::Table::Load<DRSkill>(skillId);
  // Cards of other roles do not count towards this hero's level.
  if (!skill || skill->roleid != roleTable->Id) return;
  ++tower_hero_level;
  if (level_txt) level_txt->text = std::to_string(tower_hero_level);
  if (!levelupAnim || TheBattle().IsFourToTwoSkillMode()) return;
  CallAfter(kLevelFlashDelay, [this] { levelupAnim->Play(kLevelFlash); });
}
