/*
 * Fills the shared Battle state with the wall, the heroes and the war machines, and answers
 * questions about the controlled hero. Init has to run before CreateAll, because choosing a base
 * skill reaches LoadHero through the OnChooseHero handler that Init adds. LoadHero enters the role
 * id in roster before it waits and the hero in Battle::heroes afterwards, so the two lists differ
 * in size while a hero is loading, and Complete relies on that. The first hero to arrive becomes
 * the controlled one and sets off the loading of saved hero data and of the level buffs.
 */
#include "battle/scene/party.h"

#include <array>

#include "battle/allies/war_machine.h"
#include "battle/choices/card_draw.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/equipment/equipmeng_eff.h"
#include "battle/modes/ruins_run.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/handbook_bonuses.h"
#include "battle/scene/level_buffs.h"
#include "battle/units/equip_skill_data.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/weapons/base_weapon.h"
#include "data/challenges/trial_tower.h"
#include "data/heroes/fight_bonuses.h"
#include "data/heroes/hero_actions.h"
#include "data/heroes/hero_model.h"
#include "data/heroes/heroes.h"
#include "data/machines/machine_rules.h"
#include "data/machines/war_machines.h"
#include "data/player/game_session.h"
#include "engine/host/input.h"
#include "framework/constants.h"
#include "framework/loading/actor_loaders.h"
#include "inventory.pb.h"
#include "tables/hero_tables.h"
#include "tables/skill_tables.h"
#include "tables/war_machine_tables.h"
#include "util/collections.h"
#include "util/contains.h"

using Utils::Table::Load;

namespace {

constexpr std::string_view kWallTag = "WallPos";
constexpr size_t kSpecialEffects = 5;  // of one weapon
constexpr size_t kCollidersUnderFinger = 16;

// The skin of an owned role wins over the model in the role's row. When no row is found for the
// skin, the role's own model is used.
std::string TemplateOf(const DRRole& role) {
  const auto owned = Global<Heroes>().GetRole(role.Id);
  const auto skin = Load<DRRoleSkin>(owned ? owned->skin() : 0);
  return skin ? skin->Model : role.Model;
}

// Heroes beyond the last slot share it.
Vec2 SlotPosition(size_t index) {
  const Object& born = *TheBattle().bornPoint;
  const auto& slots = born.children();
  // With three slots, index 1 gives the second one and index 5 is cut to 2, the last one. Testing
  // for an empty list first also keeps size() - 1 from wrapping around.
  return slots.empty() ? born.Position() : slots[std::min(index, slots.size() - 1)]->Position();
}

// Null turns the line off for all heroes, since no hero's pointer equals it.
void ShowRangeLine(Hero* shown) {
  for (const Ref<Hero>& hero : TheBattle().heroes)
    if (BaseWeapon* weapon = hero ? hero->FirstWeapon() : nullptr)
      weapon->RenderRangeLine(hero.Get() == shown);
}

}  // namespace

void Party::Init() {
  auto& cards = ChooseSkillMgr::Instance();
  cards.Init();
  cards.OnChooseHero.Add(*this, [this](int32_t role, Action<> ready) { return LoadHero(role, ready); });
  TheBattle().HeroAmount = int32_t(Global<Heroes>().GetBattleAndStopRoles().battleList.size());
  InitEquipData();
}

void Party::InitEquipData() {
  auto& cards = ChooseSkillMgr::Instance();
  TheBattle().equip_atk = Global<Heroes>().heroModel->Atk();
  const FightBonuses bonuses = GetFightBonuses();
  for (const int32_t skill : bonuses.skills) cards.AddEquipSkill(skill);
  for (const auto& [type, value] : bonuses.values) cards.AddEquipSkill(type, value);
}

IntList Party::GetHeroBattleSkills() const {
  if (TheBattle().gameMode == GameMode::Trial && Global<GameSession>().battleData->TrialTable)
    return {HeroCardOf(*Global<TrialTower>().curTowerFightHeroID)};
  IntList skills;
  const auto add = [&skills](const proto::inventory::Role& role) {
    const int32_t card = HeroCardOf(engine::ParseOr0<int32_t>(role.role_id()));
    if (role.battle() && role.active() && card != kNoCard) Utils::Collections::ListAdd(skills, card);
  };
  const auto roles = Global<Heroes>().RoleInfo.Get();
  for (const auto& role : roles->battle_roles()) add(role);  // the leader first, who wears the equipment
  for (const auto& [id, role] : InOrder(roles->list())) add(role);
  // An empty line-up would bring no hero, so the battle role's card is taken without the checks
  // above.
  if (skills.empty()) skills.push_back(HeroCardOf(Global<Heroes>().GetBattleRole()->Id));
  return skills;
}

// Spawns its tasks without waiting for them, so wall, heroes and machines may still be loading
// when it returns. Complete tells when the wall and the heroes are there.
void Party::CreateAll() {
  Spawn(CreateWall());  // first, so that it stands when the heroes' weapons look for it
  if (TheBattle().IsRuinsMode())
    Spawn(InBattle<RuinsRun>().LoadRuinsSkill());
  else
    for (int32_t skill : GetHeroBattleSkills()) ChooseSkillMgr::Instance().ChooseSkill(skill);
  Spawn(CreatePet());
}

Task<> Party::LoadHero(int32_t roleId, std::function<void()> ready) {
  const auto role = Load<DRRole>(roleId);
  // Entered before the wait, so that CanJoin refuses the same role and counts its place while the
  // model is still loading.
  roster.push_back(roleId);
  const Ref<Hero> hero = co_await Utils::Actor::LoadHero<Hero>(role ? TemplateOf(*role) : "");
  // A failure has to take the role off the roster again, or Complete would never see equal sizes.
  // The flag is set because ChooseHeroes would otherwise wait for this hero's weapon forever, and
  // `ready` is called so that the chooser gets an answer.
  if (!hero) {  // the battle goes on without him
    LogError("hero " + std::to_string(roleId) + " could not be loaded");
    Utils::Collections::ListRemove(roster, roleId);
    is_load_hero_weapon_complate = true;
    if (ready) ready();
    co_return;
  }
  Battle& battle = TheBattle();
  // Read before push_back, while an empty list still means that nobody has arrived. For the same
  // reason heroes.size() is the newcomer's own slot index in the next line.
  const bool first = battle.heroes.empty();
  hero->SetPosition(SlotPosition(battle.heroes.size()));
  battle.heroes.push_back(hero);
  if (first) battle.controlHero = hero;
  // `ready` is moved into the hero here and must not be called by this method afterwards.
  hero->InitTowerHero(role, std::move(ready));
  hero->EquEff->AddWornEffects(first);
  // Saved data goes onto a hero that is already set up and wears his equipment. This step and the
  // next run for the first hero only, so later arrivals do not repeat them.
  if (first && battle.ContinueFight) InBattle<FightSave>().LoadSaveHeroData();
  if (first) InBattle<LevelBuffs>().InitLevelBuffData();
  battle.OnHeroInitEvent.Raise(hero.Get());
}

bool Party::CanJoin(int32_t roleId) const {
  return roster.size() < kMaxHeroesInBattle && !Contains(roster, roleId);
}

bool Party::Unwanted(const DRRole& role) const {
  const auto owned = Global<Heroes>().GetRole(role.Id);
  // A role that is not owned or is already on the roster is never unwanted, even if its weapon is
  // sealed.
  if (!owned || Contains(roster, role.Id)) return false;
  return owned->disable() || InBattle<HandbookBonuses>().isBanWeapon(MainWeaponOf(role));
}

IntList Party::HeroCards() const {
  IntList cards;
  for (int32_t role : roster)
    if (const int32_t card = HeroCardOf(role); card != kNoCard) cards.push_back(card);
  return cards;
}

Task<> Party::ChooseHeroes(IntList cards) {
  // Waiting for each hero before choosing the next keeps the arrivals in the order of the cards,
  // which decides the slots and who is controlled.
  for (int32_t card : cards) {
    if (!IsHeroCard(card)) continue;  // the tables have changed since it was saved
    // Cleared before the choice, because the load may finish or fail while ChooseSkill runs.
    // Clearing it afterwards could wipe out that signal and leave the loop below without an end.
    is_load_hero_weapon_complate = false;
    ChooseSkillMgr::Instance().ChooseSkill(card);
    while (!is_load_hero_weapon_complate) co_await NextStep();
  }
}

Task<> Party::CreateWall() {
  const Ref<Wall> wall = co_await Utils::Actor::LoadHero<Wall>("Wall");
  // Stored even when the load failed. The wall is then null and Complete stays false.
  TheBattle().wall = wall;
  if (!wall) co_return LogError("the wall could not be loaded");
  wall->SetPosition(App::State<engine::Scene>().FindTagged(kWallTag).at(0)->Position());
  wall->InitData();
}

Task<> Party::CreatePet() {
  std::vector<Task<>> loads;
  for (const auto& machine : Global<WarMachines>().GetAllBattlePet()) loads.push_back(LoadPet(machine));
  for (Task<>& load : loads) co_await load;
  // Raised once, after the last load has ended, even if some loads brought no machine. With no
  // machines to load it is not raised at all.
  if (!loads.empty()) TheBattle().WarMachineLoadFinish.Raise();
}

bool Party::Complete() const {
  const Battle& battle = TheBattle();
  // A roster of three with two heroes on the field means that one is still on his way. The
  // restoring of a save and the arrival of a ruins team also hold this back, since either may
  // still change who is here.
  return battle.controlHero && battle.wall && is_load_hero_weapon_complate &&
         battle.heroes.size() == roster.size() && !InBattle<FightSave>().Restoring() &&
         !InBattle<RuinsRun>().TeamArrives();
}

// A machine without a row or a template is left out.
Task<> Party::LoadPet(Shared<const proto::inventory::Mecha> record) {
  const auto row = GetPetRow(record->id(), record->star());
  const Ref<WarMachine> machine = co_await Utils::Actor::LoadPet<WarMachine>(row ? row->Model : "");
  if (!machine) co_return;
  // The record is held by a shared pointer taken by value, so it is still alive after the wait
  // above.
  machine->InitData(*record);
  while (machine->Loading()) co_await NextStep();
  // Added only when it has finished loading, so that users of the list do not meet a half-built
  // machine.
  TheBattle().war_machine.push_back(machine);
}

int32_t Party::GetWeaponLevel(int32_t weaponId) const {
  return TheBattle().CheckHeroVaild() ? TheBattle().controlHero->GetWeaponLevel(weaponId) : -1;
}

BaseWeapon* Party::GetWeapon(int32_t weaponId) const {
  return TheBattle().CheckHeroVaild() ? TheBattle().controlHero->GetWeapon(weaponId) : nullptr;
}

// RotaryCutter has a fixed limit, whatever the hero has unlocked. In other modes 0, from the hero
// or for want of one, means the ordinary maximum.
int32_t Party::GetPassiveMaxLevel(int32_t weaponId) const {
  const Battle& battle = TheBattle();
  if (battle.gameMode == GameMode::RotaryCutter) return Const::MaxLimitPassiveWeaponLevel;
  const int32_t unlocked = battle.controlHero ? battle.controlHero->GetUnlockPassiveMaxLevel(weaponId) : 0;
  return unlocked ? unlocked : Const::MaxPassiveWeaponLevel;
}

void Party::UnLockWeaponSpecialEff(int32_t weaponId, const IntList& gear) {
  Hero* hero = TheBattle().controlHero.Get();
  if (!hero || gear.empty()) return;
  // The hero gets five flags however long `gear` is: {2, 0, 1} becomes true, false, true, false,
  // false, and a sixth entry is ignored.
  std::vector<bool> unlocked(kSpecialEffects);
  for (size_t i = 0; i < std::min(gear.size(), kSpecialEffects); ++i) unlocked[i] = gear[i] > 0;
  hero->UnLockWeaponSpecialEff(weaponId, unlocked);
}

void Party::CheckWeaponSettleData() {
  const Hero* hero = TheBattle().controlHero.Get();
  // Leaves before the map is cleared, so without a hero or his weapons the result of an earlier
  // call stays.
  if (!hero || !hero->weaponControl) return;
  GetWeaponMap.clear();
  // Equipped weapons go first, so an id found in both lists keeps the equipped one's level. A
  // weapon at level 0 is entered as 1.
  for (const auto* weapons : {&hero->weaponControl->EquipWeapons, &hero->weaponControl->PassiveWeapons})
    for (const Ref<BaseWeapon>& weapon : *weapons)
      if (weapon && !GetWeaponMap.Has(weapon->ID())) GetWeaponMap.Set(weapon->ID(), weapon->Level() + 1);
}

void Party::AddTempAttackTypeBuff(int32_t skillType, float value) {
  // Stored before the loop, which then gives the heroes on the field their data anew.
  ChooseSkillMgr::Instance().AddEquipSkill(skillType, value);
  for (const Ref<Hero>& hero : TheBattle().heroes)
    if (hero) Utils::Game::SetActorEquipSkillData(*hero);
}

void Party::UpdateRangeLines() {
  const auto& touches = App::State<engine::Input>().touches;
  if (touches.empty() || touches.front().phase >= engine::Touch::kEnded) {
    // The exchange hides the line once after the finger has left, not at every call without a
    // touch.
    if (std::exchange(range_shown_, false)) ShowRangeLine(nullptr);
    return;
  }
  const Vec2 point = App::State<engine::Screen>().CanvasToWorld(touches.front().at);
  std::array<engine::Collider*, kCollidersUnderFinger> colliders;
  const size_t count = App::State<engine::Physics>().AtPoint(point, ~0u, colliders);
  // Over empty ground the line stays as it was, while a collider that belongs to no hero hides it
  // below.
  if (count == 0) return;
  Hero* touched = nullptr;
  for (size_t i = 0; i < count && !touched; ++i) touched = colliders[i]->object().Find<Hero>();
  ShowRangeLine(touched);
  range_shown_ = touched;
}

Hero* Party::FindHero(int32_t roleId) const {
  for (const Ref<Hero>& hero : TheBattle().heroes)
    if (hero && hero->roleTable->Id == roleId) return hero.Get();
  return nullptr;
}
