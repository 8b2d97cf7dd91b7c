/*
 * Sets up one hero's fight for weapon tests and moves it along. The constructor starts the battle
 * and evens out his attack and reach; after that the helpers change his cards and gems, put
 * enemies or a tower on the field and let time pass until something has happened. What is asked
 * for arrives later through a callback, so Equip and Tower play on until it has filled their Ref.
 * Wear replaces the weapon object, so a reference got from weapon() before must be fetched again.
 */
#include "battle/weapons/weapon_run.h"

#include <sstream>

#include "battle/choices/choose_skill_mgr.h"
#include "battle/level_events/base_level_event.h"
#include "battle/scene/battle_cheats.h"
#include "battle/scene/targets.h"
#include "battle/units/equip_weapons_controler.h"
#include "tables/enemy_tables.h"
#include "tables/item_tables.h"
#include "tables/level_tables.h"
#include "tables/skill_tables.h"

namespace {

// Goes depth first: if B needs A, asking for B appends A and then B. A card that is already listed
// is skipped, so shared prerequisites appear once. Prerequisites must not form a circle, since a
// card is listed only after its own are done.
void AddAfterPrerequisites(int32_t card, IntList& order) {
  if (IsHeroCard(card) || std::ranges::count(order, card)) return;
  for (int32_t before : Utils::Table::Load<DRSkill>(card)->PreSkillId) AddAfterPrerequisites(before, order);
  order.push_back(card);
}

}  // namespace

WeaponRun::WeaponRun(int32_t role) : role_(role) {
  EqualHeroes();
  Start({.heroes = {role}, .waves = false});
  InBattle<BattleCheats>().GM_God = true;
  // Corrects the base by what the total is off: with Atk() at 130, _atk goes down by 30.
  hero()._atk += kAttack - hero().Atk();
  hero().SetData(ActorAttribute::CritProb, ActorBase::Origin::Equip, -1000);
  weapon().Effect_TriggerRange = kReach - weapon().triggerRange();
}

BaseWeapon& WeaponRun::Equip(int32_t weapon_id) {
  Ref<BaseWeapon> arrived;
  hero().weaponControl->SetEquipWeapon(weapon_id, 0, {}, [&](BaseWeapon* weapon) { arrived = weapon; });
  Until([&] { return bool(arrived); }, 1);
  return *arrived;
}

IntList WeaponRun::CardsOf(int32_t role) {
  IntList order;
  for (const DRSkill* card : Utils::Table::Group(&DRSkill::roleid, role))
    AddAfterPrerequisites(card->Id, order);
  // The prerequisites may bring in cards of other roles, which are dropped here. UpTo keeps them.
  std::erase_if(order, [&](int32_t card) { return Utils::Table::Load<DRSkill>(card)->roleid != role; });
  return order;
}

IntList WeaponRun::UpTo(int32_t card) {
  IntList order;
  AddAfterPrerequisites(card, order);
  return order;
}

void WeaponRun::Wear(const IntList& gems) {
  for (int32_t gem : gems) ChooseSkillMgr::Instance().AddEquipSkill(gem);
  const int32_t id = weapon().ID();
  // Saved before the old weapon goes, since the new one starts without it and without the
  // mainWeapon mark.
  const CooldownCallback bar = weapon().CoolDownCallback;
  hero().weaponControl->ClearEquipWeapon();
  Equip(id).CoolDownCallback = bar;
  weapon().mainWeapon = true;
}

void WeaponRun::TakeAllCards() {
  IntList gems;
  for (const DRItem& gem : Utils::Table::LoadAll<DRItem>())
    if (gem.SkillId > 0 && std::ranges::count(gem.Role, role_)) gems.push_back(gem.SkillId);
  // Gems go first because Wear replaces the weapon, and the cards are meant for the one that
  // stays.
  Wear(gems);
  for (int32_t card : CardsOf(role_)) ChooseSkillMgr::Instance().HandChooseSkill(card);
}

BaseLevelEvent& WeaponRun::Tower(Vec2 at) {
  constexpr int32_t kTower = 3;
  auto& row = Edit<DRLevelEvent>(kTower);
  row.Param1 = row.Times = 10'000;
  row.Param2 = row.Param1 + 1;
  Ref<BaseLevelEvent> tower;
  BattleEntityPool::Get<BaseLevelEvent>(
      row.Prefab, EntityType::LevelEvent, *this, [&](BaseLevelEvent& event) {
        tower = event;
        event.InitShow(at);
        event.SetData(Utils::Table::Load<DRLevelEvent>(kTower), BattleDropType::AutoSpawn);
      });
  Until([&] { return bool(tower); }, 1);
  return *tower;
}

void WeaponRun::FireOnce() {
  BaseWeapon& fired = weapon();
  const int32_t before = fired.Launches();
  fired.ReadyIn(0);
  // The count of launches tells a new launch from an earlier one. A weapon that waits for a target
  // needs an enemy within reach, or this ends in the exception.
  if (!Until([&] { return fired.Launches() > before; }, 10))
    throw std::runtime_error("the weapon did not launch");
  fired.ReadyIn(1e6);
  Frame();
}

void WeaponRun::Fight(double seconds, size_t enemies, int64_t hp) {
  // Or one could die on a burning patch before its hit points are set.
  for (int32_t id : {kGrunt, kFlyer}) Edit<DREnemy>(id).Hp = kDummyHp;
  for (const double end = Now().real + seconds; Now().real < end;) {
    if (InBattle<Targets>().LivingEnemies().size() >= enemies) {
      Play(0.1);
      continue;
    }
    // Seven lanes, in an order that does not look like a line; every fifth enemy flies.
    ++spawned_;
    // The fifth, for example, is a flyer at x = 15 % 7 - 3 = -2 and y = 7 + 1 = 8.
    Enemy& enemy =
        Spawn(spawned_ % 5 == 0 ? kFlyer : kGrunt, {float(spawned_ * 3 % 7 - 3), 7 + float(spawned_ % 4)});
    enemy.Hp = hp;
    enemy._maxHp = hp;
    enemy.ExpectHp = hp;
  }
}

void WeaponRun::KillAll() {
  for (Enemy* enemy : InBattle<Targets>().LivingEnemies()) enemy->Kill();
}

IntList AllRoles() {
  IntList roles;
  std::istringstream table(engine::ReadFile(engine::ContentPath("Index/Tables/Role.txt")).value());
  for (std::string line; std::getline(table, line);)
    if (!line.empty() && line[0] != '#') roles.push_back(std::stoi(line.substr(line.find('\t') + 1)));
  return roles;
}
