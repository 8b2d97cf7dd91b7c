/*
 * Fires volleys of gears and stops time at intervals, with cards and gems feeding the numbers
 * behind both. OnEquip() and OnPick() write the fields, which the gears in flight and the update
 * read later, so a card also changes gears that are already out. Fire() lists the targets of a
 * volley and ShootGear() uses them up one by one; a gear that hits calls back into ShootPointer().
 * CustomUpdate() runs beside the casts and drives the time stops and the slowing of near enemies.
 */
#include "battle/weapons/machinery/gear_weapon.h"

#include "battle/choices/choose_skill_mgr.h"
#include "battle/core/factors.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/party.h"
#include "battle/scene/targets.h"
#include "battle/scene/time_stop.h"
#include "battle/units/hero.h"
#include "battle/weapons/machinery/gear_effect.h"
#include "battle/weapons/other_heroes.h"
#include "tables/hero_tables.h"
#include "util/random.h"

REGISTER(GearData);
REGISTER(GearWeapon);

namespace Skill = Const::SkillType;

namespace {

// Removes a random element from a list that is not empty.
template <class T>
T TakeRandom(std::vector<T>& list) {
  const auto drawn = list.begin() + Utils::Fight().Below(int32_t(list.size()));
  T taken = *drawn;
  list.erase(drawn);
  return taken;
}

}  // namespace

void GearWeapon::OnLevel() {
  _passthrough = data->PassthoughAmount;
  interval = data->GearShootInterval;
}

void GearWeapon::OnEquip() {
  EffectAmount += data->GearAmount + Trunc(Gem(Skill::GemGearAmountUp));
  dmgParam += Gem(Skill::GemGearDmgUp);
  AddNegativeBuffDuration += Gem(Skill::GemGearNegativeUp);
  AddHeroNotTimeStopProba += Gem(Skill::GemGearProbaAddNotimeStop);
  // This and the next two wait in fields of their own. Added straight to GearExplodeDmgParam, the
  // gem alone would raise it above 0 and so turn explosions on without the card.
  AddGearExplodeDmgParam += Gem(Skill::GemGearExplodeDmg);
  AddPointerDmgParam += Gem(Skill::GemGearPointerDmg);
  AddCDParam += Gem(Skill::GemGearAllHeroCDDown);
}

void GearWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::GearDmgUp:
      dmgParam += p[1];
      break;
    case Skill::GearAmountUp:
      EffectAmount += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::GearExplodeDmg:
      GearExplodeDmgParam += p[5] + AddGearExplodeDmgParam;
      // Sets the base that GearExplodeRangeUp multiplies. Until then the range is 0, and scaling
      // leaves it at 0.
      GearExplodeRange = data->GearExplodeRange;
      break;
    case Skill::GearShootSpeedUp:
      dmgParam += p[1];
      SetCoolDown(p[2]);
      break;
    case Skill::GearRangeUp:
      GearRange += p[1];
      break;
    case Skill::GearPassthoughUp:
      dmgParam += p[1];
      EffectpassthroughAmout += p.n(2);
      break;
    case Skill::GearExplodeRangeUp:
      GearExplodeRange *= 1 + p[1];
      break;
    case Skill::GearPointer:
      PointerAmount = p.n(1);
      // A p[5] of 0 or less counts as the full share of 1, so with a gem bonus of 0.5 the pointers
      // get 1.5.
      PointerDmgParam = (p[5] > 0 ? p[5] : 1) + AddPointerDmgParam;
      break;
    case Skill::GearExplodeDmgUp:
      GearExplodeDmgParam += p[1];
      break;
    case Skill::GearEnergyDmgUp:
      InBattle<Party>().AddTempAttackTypeBuff(Skill::EnergyDmgUp, p[1]);
      break;
    case Skill::GearEnemyAtkDown:
      EnemyAtkDownBuffID = data->AtkDownBuffID;
      break;
    case Skill::GearEnemySpeedDown:
      EnemySpeedDownBuffID = data->SpeedDownBuffID;
      break;
    case Skill::GearEnemyStopMove:
      EnemyStopMoveProba += p[1];
      EnemyStopMoveBuffID = data->StopMoveBuffID;
      break;
    case Skill::GearTimeStop:
      time_stop_.period = p[1];
      TimeStopDuration = p[2];
      // The first stop comes with the card, not one period later. During a restore only the
      // numbers are set, as a stop would halt the fight again and might raise
      // NotTimeStopHeroAmount once more.
      if (!InBattle<FightSave>().Restoring()) StopTime();
      break;
    case Skill::GearAllHeroCDDown:
      HastenOtherHeroes(p[1] + AddCDParam);
      break;
    case Skill::GearRandomHeroNotTimeStop:
      ++NotTimeStopHeroAmount;
      break;
    case Skill::GearTimeStopDurationUp:
      TimeStopDurationParam += p[1];
      break;
    case Skill::GearAtkRangeUp:
      TriggerRangeRate += p[1];
      break;
    case Skill::GearCDDown:
      SetCoolDown(p[1]);
      break;
  }
}

bool GearWeapon::CardHelps(int32_t type) const {
  switch (type) {
    case Skill::GearAllHeroCDDown:
      return !OtherHeroes(*this).empty();
    case Skill::GearRandomHeroNotTimeStop:
      // Each of these cards spares one more hero. With three other heroes it helps at an amount of
      // 2, but at 3 nobody is left to spare.
      return int32_t(OtherHeroes(*this).size()) > NotTimeStopHeroAmount;
    default:
      return true;
  }
}

// Heroes who join later find the change among the run's bonuses.
void GearWeapon::HastenOtherHeroes(float change) {
  ChooseSkillMgr::Instance().AddEquipSkill(Skill::GearAllHeroCDDown, change);
  for (Hero* hero : OtherHeroes(*this))
    if (BaseWeapon* weapon = hero->FirstWeapon()) weapon->SetCoolDown(change);
}

// ---- Gears

Task<> GearWeapon::Cast() {
  co_await Act("atk1");
  co_await Act("atk3");
  Launch();
  co_await Act("atk4");
}

Task<> GearWeapon::Fire() {
  const TargetList& visible = InBattle<Targets>().visibleEnemyList;
  // Copied once for each volley, because ShootGear() removes whomever it aims at. That way no
  // enemy is drawn twice in a volley.
  GearAllEnemys.assign(visible.begin(), visible.end());
  if (GearAllEnemys.empty()) GearAllEnemys.push_back(NearestEnemy(0));  // a crate that lies there alone
  return Volley([this](int32_t) { ShootGear(); });
}

void GearWeapon::ShootGear() {
  // Enemies may go between two gears of a volley, and their entries turn null. When the list runs
  // out the remaining gears are not fired: three gears against two enemies send two.
  std::erase_if(GearAllEnemys, [](const auto& enemy) { return !enemy; });
  if (GearAllEnemys.empty()) return;
  const Vec2 from = owner()->WPosition();
  const Vec2 direction = Toward(from, TakeRandom(GearAllEnemys).Get());
  Emit<GearEffect>(ResName(), from,
                   [=, this](auto& gear) { gear.InitGear(*this, direction, damage(), false); });
}

// With fewer other enemies than pointers, all fly at the first.
void GearWeapon::ShootPointer(IAtkable& hit) {
  if (PointerAmount < 1) return;
  // A copy, since both the erasing here and the drawing below change it.
  TargetList others = InBattle<Targets>().visibleEnemyList;
  std::erase(others, &hit);
  if (others.empty()) return;
  // Decided before the loop because each draw shortens the list. Three pointers with four others
  // fly at three different enemies; with two others all three take the front one.
  const bool enough = int32_t(others.size()) >= PointerAmount;
  const int32_t dmg = Share(PointerDmgParam);
  for (int32_t i = 0; i < PointerAmount; ++i) {
    const Vec2 direction = Toward(hit.ActorPosCache, enough ? TakeRandom(others) : others.front());
    Emit<GearEffect>(data->PointerResName, hit.ActorPosCache,
                     [=, this, spared = LifeRef<IAtkable>(hit)](auto& pointer) {
                       pointer.InitGear(*this, direction, dmg, true);
                       // The pointer starts on the enemy that was just hit and would otherwise
                       // strike it first.
                       pointer.Ignore(spared.Get());
                     });
  }
}

// ---- Time

void GearWeapon::CustomUpdate() {
  if (time_stop_.period > 0 && time_stop_.Tick(Now().step)) StopTime();
  // The ticker is not advanced until the card has set the buff. After that the enemies within
  // trigger range get it anew at each tick.
  if (EnemySpeedDownBuffID < 1 || !slow_.Tick(Now().step)) return;
  for (IAtkable* enemy : InBattle<Targets>().visibleEnemyList)
    if (enemy->ActorPosCache.y <= triggerRange()) Afflict(*enemy, EnemySpeedDownBuffID, this);
}

void GearWeapon::StopTime() {
  // Rolled before the draw, so a hero gained here is already spared by this stop as well as by the
  // later ones.
  if (Utils::Fight().Chance(AddHeroNotTimeStopProba)) ++NotTimeStopHeroAmount;
  // The weapon's own role heads the list and does not count towards NotTimeStopHeroAmount.
  IntList spared{tableData->Role};
  for (const Hero* hero : Utils::NoRepeatRandom(NotTimeStopHeroAmount, OtherHeroes(*this)))
    spared.push_back(hero->roleTable->Id);
  // The bonus is a share of the card's duration: 4 seconds with a bonus of 0.5 last 6.
  InBattle<TimeStop>().Begin(TimeStopDuration * (1 + TimeStopDurationParam), std::move(spared));
  Emit<GearTimeStop>(data->TimeStopResName, data->TimeStopPos,
                     [this](auto& clock) { clock.InitGearTimeStop(*this); });
}
