/*
 * Writes the running battle into the local save every few seconds and rebuilds it from there. For
 * a restore, BeginRestore takes the record and blocks saving, and LoadSaveFightData sets the
 * counters and starts LoadHeroWeaponData. That task brings back wall, heroes, cards and enemies in
 * turn, waits for their weapons, and allows saving again near its end. Lasting state is written
 * and read through the same visiting functions, so that names and order agree in both directions.
 */
#include "battle/scene/fight_save.h"

#include "battle/allies/ally_weapon_controler.h"
#include "battle/allies/war_machine.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/drops/drop_item_manager.h"
#include "battle/drops/pickups.h"
#include "battle/enemies/enemy.h"
#include "battle/enemy_skills/enemy_weapon_controler.h"
#include "battle/equipment/equipmeng_eff.h"
#include "battle/modes/tower_run.h"
#include "battle/result/level_settle.h"
#include "battle/scene/kills.h"
#include "battle/scene/level_buffs.h"
#include "battle/scene/party.h"
#include "battle/scene/revival.h"
#include "battle/scene/run_counters.h"
#include "battle/scene/targets.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/waves/enemies_spawn.h"
#include "battle/weapons/base_weapon.h"
#include "data/levels/levels.h"
#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "tables/hero_tables.h"
#include "tables/saturate.h"
#include "tables/skill_tables.h"
#include "tables/trial_level_tables.h"
#include "tables/war_machine_tables.h"
#include "user.pb.h"
#include "util/loading.h"

namespace {

constexpr double kSaveInterval = 3;

// The counters that are written and read back as they are: `use(saved, live)`.
template <class Data, class Use>
void EachCounter(Data& data, Use use) {
  // Saving and loading both go through this list, so a counter that is added here is covered in
  // both directions.
  auto& counters = InBattle<RunCounters>();
  use(data.ResetWeaponCount, counters.RefreshWeaponAmount);
  use(data.GodCount, counters.GodCount);
  use(data.ADRefreshWeaponCount, counters.ADRefreshWeaponCount);
  use(data.ADGetAllWeaponCount, counters.ADGetAllWeaponCount);
  use(data.UIMarqueeADCountInBattle, counters.UIMarqueeADUseCountInBattle);
  use(data.killAmount, InBattle<Kills>().KillAmount);
  use(data.killBossAmount, InBattle<Kills>().KillBossAmount);
  use(data.battleGetGold, InBattle<Pickups>().Gold);
  use(data.getEquipment, InBattle<Pickups>().getEquipment);
  use(data.ResurrectionCount, InBattle<Revival>().CurBattleResurrectionCount);
  use(data.EquipResurrectionCount, InBattle<Revival>().EquipResurrectionCount);
}

std::vector<PairData> ToPairs(const IntMap& map) {
  std::vector<PairData> pairs;
  for (const auto& [id, value] : map) pairs.push_back({id, value});
  return pairs;
}
IntMap FromPairs(const std::vector<PairData>& pairs) {
  IntMap map;
  for (const PairData& pair : pairs) map.Add(pair.id, pair.value);
  return map;
}

void RecordLevelBuffs(SaveFightData& data) {
  data.LevelBuffs.clear();
  for (const LevelBuffData& buff : InBattle<LevelBuffs>().Datas) data.LevelBuffs.push_back(buff.ID);
}

// Needs the hero, the wall and the spawner. SaveBattle checks the first two before it calls this.
void RecordProgress(SaveFightData& data) {
  const Battle& battle = TheBattle();
  EachCounter(data, [](auto& saved, const auto& live) { saved = live; });
  data.fightTime = battle.FightTime();
  data.battleWave = battle.enemiesSpawn->CurWave;
  data.bossWave = battle.enemiesSpawn->BossFighting;
  const auto trial = Global<GameSession>().battleData->TrialTable;
  // Holds the trial's id in a trial and the tower floor otherwise.
  data.TrailStage = trial ? trial->Id : InBattle<TowerRun>().TowerFloorCount;
  data.heroLevel = battle.controlHero->Level;
  data.heroExp = battle.controlHero->Exp;
  // These are the wall's hit points, not the hero's. LoadHeroWeaponData takes a value below 1 to
  // mean that the wall had fallen.
  data.heroHp = Saturate(battle.wall->GetHp());
  data.fightADCount = ToPairs(InBattle<RunCounters>().ADDatas);
  data.getItems = ToPairs(InBattle<Pickups>().getItems);
  data.Result = ToJson(GetLeavingSettle());
  RecordLevelBuffs(data);
}

// curCooldown and FightWeapons are filled side by side, so the same index means the same weapon in
// both, and RestoreCooldowns relies on that. A hero without a weapon is left out of both.
void RecordHeroes(SaveFightData& data) {
  data.hero_skill_id_list = InBattle<Party>().HeroCards();
  data.curCooldown.clear();
  data.FightWeapons.clear();
  for (const Ref<Hero>& hero : TheBattle().heroes) {
    const BaseWeapon* weapon = hero ? hero->FirstWeapon() : nullptr;
    if (!weapon) continue;
    data.curCooldown.push_back(weapon->GetCurCooldown());
    data.FightWeapons.push_back({weapon->ID(), weapon->TotalDamage, weapon->TotalCD});
  }
  data.picked_skill_id_list = ChooseSkillMgr::Instance().picked_skill_id_list;
  data.select_skill_list = ChooseSkillMgr::Instance().pick_up_list;
}

// The first hero has his own weapon and those that he found on the field.
void RecordWeapons(SaveFightData& data) {
  const EquipWeaponsControler& set = *TheBattle().controlHero->weaponControl;
  data.MainWeaponID = set.GetMainWeaponID();
  data.getWeapons.clear();
  for (const auto* weapons : {&set.EquipWeapons, &set.PassiveWeapons})
    for (const Ref<BaseWeapon>& weapon : *weapons)
      if (weapon && weapon->isEquip) data.getWeapons.push_back({weapon->ID(), weapon->Level()});
}

// Some cards raise a weapon's level. Taken again, they would come on top of the saved one.
void RestoreLevels(const SaveFightData& data) {
  // Levels are only ever lowered here: a weapon that the cards brought to 4 goes back to a saved
  // 3, and one at or below its saved level is left alone.
  for (const auto& [id, level] : data.getWeapons)
    if (BaseWeapon* weapon = InBattle<Party>().GetWeapon(id); weapon && weapon->Level() > level)
      weapon->SetLevel(level);
}

// Or every restart would give all heroes a volley.
void RestoreCooldowns(const SaveFightData& data) {
  // Weapons are matched by id and not by position, so a hero who did not come back does not shift
  // the cooldowns of the others. The shorter list sets the limit.
  for (size_t i = 0; i < std::min(data.FightWeapons.size(), data.curCooldown.size()); ++i)
    for (BaseWeapon* weapon : BaseWeapon::HeroWeapons())
      if (weapon->ID() == data.FightWeapons[i].id) weapon->SetCurCooldown(data.curCooldown[i]);
}

// The four lists run in parallel, with one entry for each machine at the same index.
void RecordWarMachines(SaveFightData& data) {
  data.war_machine_id.clear();
  data.war_machine_pos.clear();
  data.war_machine_use_count.clear();
  data.war_machine_left_time.clear();
  for (const Ref<WarMachine>& machine : TheBattle().war_machine) {
    data.war_machine_id.push_back(machine->WarMachineTable->Id);
    data.war_machine_pos.push_back(machine->WPosition());
    data.war_machine_use_count.push_back(machine->UseCount);
    data.war_machine_left_time.push_back(machine->CoolDown);
  }
}

// A machine that was on the field comes back for the rest of its time.
void ResumeWarMachines() {
  for (const Ref<WarMachine>& machine : TheBattle().war_machine) {
    // Remembered before BattleIn and written back after it, so the saved time holds whatever that
    // call sets.
    const float fought = machine->CoolDown;
    // With a MaxCoolDown of 10, a machine at 4 resumes, while 0 and 10 both mean that it was not
    // on the field.
    if (fought <= 0 || fought >= machine->MaxCoolDown) continue;
    machine->BattleIn(true);
    machine->CoolDown = fought;
  }
}

// ---- What lasts. It is read back in this order: what strengthens somebody comes before his hit points.

using Visit = std::function<void(const std::string& name, Lasting& one)>;

// A weapon's entry is named after its owner and its id, such as Hero12/305, and is visited before
// the owner himself.
void EachOf(ActorBase& actor, const std::string& name, const BaseWeaponController* weapons,
            const Visit& visit) {
  if (weapons)
    for (const Ref<BaseWeapon>& weapon : weapons->EquipWeapons)
      if (weapon) visit(name + "/" + std::to_string(weapon->ID()), *weapon);
  visit(name, actor);
}

// Each enemy has a record of its own, so the names need no prefix: the enemy is stored under the
// empty name and a weapon under a name like /305.
void EachOfEnemy(Enemy& enemy, const Visit& visit) {
  if (!enemy.Triggers().Empty()) visit("Triggers", enemy.Triggers());
  EachOf(enemy, "", enemy.Weapon(), visit);
}

// The names are the keys of the record, so saving and restoring must arrive at the same ones.
// Heroes and machines are named by table id, which does not depend on their order. A feature is
// named after its type, so renaming the class loses its entry in existing saves.
void EachOfOurs(const Visit& visit) {
  Battle& battle = TheBattle();
  for (const auto get : LastingFeatures()) {
    Lasting& feature = get();
    visit(engine::ShortName(typeid(feature)), feature);
  }
  visit("Drops", *battle.dropItemMng);
  for (const Ref<Hero>& hero : battle.heroes) {
    const std::string name = "Hero" + std::to_string(hero->roleTable->Id);
    visit(name + "/Equipment", *hero->EquEff);
    EachOf(*hero, name, hero->weaponControl.Get(), visit);
  }
  for (const Ref<WarMachine>& machine : battle.war_machine)
    EachOf(*machine, "Machine" + std::to_string(machine->WarMachineTable->Id), machine->weaponControl.Get(),
           visit);
  if (battle.wall) EachOf(*battle.wall, "Wall", battle.wall->weaponControl.Get(), visit);
}

// The visitor holds a reference, so the record must outlive it. Whoever has nothing to write gets
// no entry.
Visit WriteTo(TextMap& record) {
  record.clear();
  return [&record](const std::string& name, Lasting& one) {
    if (std::string text = WriteLasting(one); !text.empty()) record.Set(name, std::move(text));
  };
}
// Calls ReadLasting for everyone visited, even when the record has no entry under that name.
Visit ReadFrom(const TextMap& record) {
  return [&record](const std::string& name, Lasting& one) { ReadLasting(one, record.Get(name)); };
}

void RecordEnemies(SaveFightData& data) {
  auto last = std::exchange(data.enemies, {});  // its memory is used again, since there can be hundreds
  data.enemies.reserve(last.size());
  for (Enemy* enemy : InBattle<Targets>().LivingEnemies()) {
    SaveSpawnInfo& saved = data.enemies.emplace_back(ToSave(enemy->ComesBackAs()));
    const size_t index = data.enemies.size() - 1;
    // Takes over the map that stood at the same index in the last save, whichever enemy that
    // belonged to, and empties it. Only its memory is of use.
    saved.Lasting = index < last.size() ? std::move(last[index].Lasting) : TextMap();
    saved.Lasting.clear();
    // An enemy without hit points to come back with keeps an empty record.
    if (saved.hp > 0) EachOfEnemy(*enemy, WriteTo(saved.Lasting));
  }
  TheBattle().enemiesSpawn->Save(data);
}

// Weapons and skills load by themselves once their owner has arrived.
bool StillArriving() {
  const Battle& battle = TheBattle();
  const auto arming = [](const auto& actor) { return actor->weaponControl->IsLoading(); };
  return battle.enemiesSpawn->Restoring() || std::ranges::any_of(battle.heroes, arming) ||
         (battle.wall && arming(battle.wall)) ||
         std::ranges::any_of(InBattle<Targets>().LivingEnemies(), [](const Enemy* enemy) {
           // Only enemies with saved state are waited for, because that state can be read into
           // their weapons only when these are there.
           return !enemy->spawninfo.Lasting.empty() && enemy->Weapon() && enemy->Weapon()->IsLoading();
         });
}

void RestoreLasting(const SaveFightData& data) {
  EachOfOurs(ReadFrom(data.Lasting));
  // The exchange empties the enemy's record, so its state is applied once and StillArriving no
  // longer waits for this enemy. The temporary map lives until EachOfEnemy has returned.
  for (Enemy* enemy : InBattle<Targets>().LivingEnemies())
    EachOfEnemy(*enemy, ReadFrom(std::exchange(enemy->spawninfo.Lasting, {})));
}

}  // namespace

void FightSave::Start() { next_save_time_ = Now().game + kSaveInterval; }

// Records the level buffs alone. It does not mark the save as holding a fight, which is left to
// SaveBattle.
void FightSave::SaveFightInitData() {
  LocalSave& save = Global<LocalSave>();
  save.ChangeFight([](SaveFightData& data) { RecordLevelBuffs(data); });
  save.Save();
}

void FightSave::Update() {
  if (Now().game <= next_save_time_) return;
  // Counted from now and not from the missed time, so a long step is not followed by several saves
  // in a row. It also moves on when SaveBattle declines.
  next_save_time_ = Now().game + kSaveInterval;
  SaveBattle();
}

void FightSave::SaveBattle() {
  const Battle& battle = TheBattle();
  // During a restore the battle is only half built, and saving it would replace the complete
  // record. After the settlement there is nothing left to resume.
  if (restoring_ || battle.Settlement || !battle.controlHero || !battle.wall) return;
  LocalSave& save = Global<LocalSave>();
  save.ChangeFight([&](SaveFightData& data) {
    RecordProgress(data);
    RecordHeroes(data);
    RecordWeapons(data);
    RecordWarMachines(data);
    RecordEnemies(data);
    EachOfOurs(WriteTo(data.Lasting));
    // Listeners can still add to the record here, before it is written out.
    OnSaveBattle.Raise(&data);
  });
  save->hasFightData = true;
  save->run = Global<Levels>().LevelRevive->seed();  // until now it would be offered as one that never began
  save.Save();
}

void FightSave::BeginRestore() {
  saved_ = Global<LocalSave>().BeginResume();
  restoring_ = true;
}

void FightSave::LoadSaveFightData() {
  // The same list as in RecordProgress, with source and target swapped.
  EachCounter(saved_, [](const auto& saved, auto& live) { live = saved; });
  InBattle<Pickups>().getItems = FromPairs(saved_.getItems);
  InBattle<RunCounters>().ADDatas = FromPairs(saved_.fightADCount);
  InBattle<LevelBuffs>().SetTerms(saved_.LevelBuffs);
  TheBattle().enemiesSpawn->LoadSaveData(saved_);
  // Runs on over many steps, so the refresh below shows the restored counters while heroes and
  // enemies may still be loading.
  Spawn(LoadHeroWeaponData());
  TheBattle().OnRefreshUI.Raise();
}

// The order matters. Cards act on heroes who are already there, levels and cooldowns need the
// weapons that heroes and cards bring, and lasting state is read only when everybody has arrived.
Task<> FightSave::LoadHeroWeaponData() {
  co_await InBattle<Party>().CreateWall();
  IntList heroes = saved_.hero_skill_id_list;
  std::erase_if(heroes, [](int32_t card) { return !IsHeroCard(card); });  // the tables may have changed
  // Without any valid hero card in the record, the party's own selection is used, so the battle is
  // not resumed without heroes.
  if (heroes.empty()) heroes = InBattle<Party>().GetHeroBattleSkills();
  co_await InBattle<Party>().ChooseHeroes(heroes);
  co_await InBattle<Party>().CreatePet();

  auto& cards = ChooseSkillMgr::Instance();
  // Taken again in the order in which they were picked. Cards that the tables no longer have are
  // skipped.
  for (int32_t card : saved_.picked_skill_id_list)
    if (Utils::Table::Load<DRSkill>(card)) cards.ChooseSkill(card);
  // Heroes and cards can set off the loading of weapons, and the two calls below reach only
  // weapons that are present.
  co_await Arrivals();
  RestoreLevels(saved_);
  RestoreCooldowns(saved_);
  IntList offer = saved_.select_skill_list;
  // A card that no longer exists is replaced and not removed, so the others keep their places in
  // the offer.
  for (int32_t& card : offer)
    if (!Utils::Table::Load<DRSkill>(card)) card = kNoCard;
  cards.SetCurrPickUpSkills(std::move(offer));
  while (Utils::IsLoading()) co_await NextStep();  // or the enemies would attack behind the loading view
  for (const SaveSpawnInfo& enemy : saved_.enemies) TheBattle().enemiesSpawn->Restore(FromSave(enemy));
  // A second wait, this time for the restored enemies and those of their weapons that have saved
  // state.
  co_await Arrivals();
  ResumeWarMachines();
  OnRestore.Raise(&saved_);
  // Comes after the machines and the listeners of OnRestore, so the saved lasting state is laid
  // over whatever they have set.
  RestoreLasting(saved_);
  TheBattle().OnRefreshUI.Raise();
  // From here on Update can save again, since the battle is complete.
  restoring_ = false;
  Global<LocalSave>().EndResume();
  TheBattle().enemiesSpawn->OfferSupport();  // only now is it known who is here already
  // The game was closed while the player was asked to revive his hero.
  if (Hero* hero = TheBattle().controlHero.Get(); hero && Global<LocalSave>()->deadState) hero->KillSelf();
  if (saved_.heroHp < 1) TheBattle().PassFail();  // the wall had fallen
}

Task<> FightSave::Arrivals() {
  while (StillArriving()) co_await NextStep();
  co_await NextStep();  // what has just been loaded joins its set
}

// Needs the hero, while the wall may be missing. The event lets listeners pick up the restored
// experience.
void FightSave::LoadSaveHeroData() {
  Battle& battle = TheBattle();
  battle.controlHero->SetSaveData(saved_);
  if (battle.wall) battle.wall->SetSaveData(saved_);
  battle.OnHeroExpUpdateEvent.Raise();
}
