/*
 * Holds everything the developer console offers in three constant tables: commands that run once
 * with up to two numbers, and switches and sliders that read and write a state through a pair of
 * functions. Account commands mostly send a request and show a toast when it succeeds; battle
 * commands act directly on the running battle or its cheats. The console's rows check whether a
 * battle is needed before they call an entry, so most battle functions here reach for it without
 * asking. An entry that touches the battle must therefore be marked as needing one.
 */
#include "ui/screens/settings/console_commands.h"

#include "battle/battle.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/drops/pickups.h"
#include "battle/drops/turntables.h"
#include "battle/enemies/enemy.h"
#include "battle/scene/battle_cheats.h"
#include "battle/units/hero.h"
#include "battle/waves/enemies_spawn.h"
#include "data/levels/level_entry.h"
#include "data/levels/level_rules.h"
#include "data/player/energy.h"
#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "data/player/price.h"
#include "data/player/server_storage.h"
#include "data/player/wallet.h"
#include "data/settings/developer_commands.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "framework/message_box.h"
#include "framework/open_ui.h"
#include "framework/tips.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "tables/level_tables.h"
#include "tables/player_tables.h"
#include "tables/skill_tables.h"
#include "ui/framework/hide_objs_by_gm.h"

using Utils::Table::Load;

namespace {

constexpr int32_t kFragmentsOfEach = 2000, kExpWhenFull = 100, kBottlePercent = 30;
constexpr float kFastForward = 50;
constexpr int32_t kHeroMaterials[] = {238001, 238002, 238003, 238004, 239001, 239002, 239003};

// Needs a running battle, as the cheats are fetched from it.
BattleCheats& Cheats() { return InBattle<BattleCheats>(); }
void Say(const char* text) { Utils::UI::OpenUITips(text, false); }

// Turns a plain function into a command.
template <auto run>
Task<> Do(int32_t first, int32_t second) {
  // Runs to its end without waiting. The wrapper gives plain functions the same signature as the
  // coroutines, so both fit into one table.
  run(first, second);
  co_return;
}

Task<> Send(Task<bool> request, const char* done = "已发送!") {
  // A request that fails shows nothing here.
  if (co_await request) Say(done);
}

Task<> LevelUp(int32_t, int32_t) {
  // What the present level still lacks: with Exp 500 in the table and 420 held, 80 points are
  // sent.
  const int64_t missing = Load<DRPlayerLevel>(int32_t(Global<Wallet>()->level))->Exp - Global<Wallet>()->exp;
  if (missing > 0) return Send(GM_AddItem(Const::ExpID, int32_t(missing)));
  // With nothing missing, a fixed amount is sent instead. The toast spells out the number, so it
  // has to change together with kExpWhenFull.
  return Send(GM_AddItem(Const::ExpID, kExpWhenFull), "经验已满，增加100点!");
}

Task<> RefillEnergy(int32_t, int32_t) {
  const int64_t missing = Global<Energy>().EnergeMax() - Global<Wallet>()->energe;
  // Energy can stand above its maximum. With a maximum of 30 and 45 held the difference is -15,
  // and 0 is sent instead of a deduction.
  return Send(GM_AddItem(Const::EnergyID, int32_t(std::max<int64_t>(0, missing))));
}

Task<> AddHeroMaterials(int32_t, int32_t) {
  // Keyed by item id, so an item that several heroes or the fixed list share is still sent once
  // with 2000 and does not add up.
  IntMap items;
  // Only the first item of a price is taken, and an empty price adds nothing.
  auto add_first = [&](const IntMap& price) {
    if (!price.empty()) items.Set(price.begin()->first, kFragmentsOfEach);
  };
  for (const DRRole& role : Utils::Table::LoadAll<DRRole>()) {
    add_first(role.UnlockItem);
    // Only a hero's first skin counts. A hero without skins looks up id 0, and a lookup that finds
    // no row is skipped.
    if (const auto skin = Load<DRRoleSkin>(role.Skin.empty() ? 0 : role.Skin.front()))
      add_first(skin->UnlockItem);
  }
  for (int32_t id : kHeroMaterials)
    if (Load<DRItem>(id)) items.Set(id, kFragmentsOfEach);
  return Send(GM_AddAllItem(items));
}

void AskToDeleteEquipment(int32_t, int32_t) {
  // Nothing is deleted until the box is confirmed. The callback is tied to the life of the app and
  // not of the console, which may be closed by then.
  Utils::UI::OpenMsgBox({.OnOkEvent = {App::Current().Lifetime(), [] { Spawn(GM_DelAllEquip()); }},
                         .content = "是否删除装备，只剩一个"});
}

void ResetDay(int32_t, int32_t) {
  Global<ServerStorage>().ClearDay();
  Global<LocalSave>().Save();
  Say("已发送!");
}

void OpenAllLevels(int32_t, int32_t) {
  Global<GameSession>().gameData->OpenAllLevel = true;
  LogInfo("开放所有关卡");
}

void SetChallengeLevel(int32_t id, int32_t) {
  // An unknown id leaves the earlier challenge level in place.
  if (!Load<DRLevelSpecialTime>(id)) return Say("请添加LevelSpecialTime配表中的id");
  App::State<BuildSettings>().GM_challengeLevelID = id;
  Say("添加成功!");
}

Task<> EnterLevel(int32_t id, int32_t) {
  // Ids below 1 end here silently, before a price is worked out. Otherwise the level's energy must
  // be at hand, as for an ordinary entry.
  if (id < 1 || !RequirePrice({{Const::EnergyID, Utils::Game::GetLevelCostEnergy(id)}})) co_return;
  co_await Utils::Game::RequestEnterFight(id);
}

Task<> PassLevel(int32_t, int32_t) {
  // The battle is looked for after the wait, because it may have ended while the request was under
  // way.
  if (co_await GM_LevelPass() && Battle::Instance()) TheBattle().PassLevel();
}

void AddWeapon(int32_t id, int32_t) {
  if (id == 0) return;
  Cheats().GM_AddWeapon(id);
  Say("添加成功!");
}

void AddSkill(int32_t id, int32_t) {
  // An id found in either of the two tables is enough.
  if (!Load<DRSkill>(id) && !Load<DRSkillValue>(id)) return Say("技能不存在!");
  ChooseSkillMgr::Instance().HandChooseSkill(id);
  // Closes the console here instead of through kBattleAndCloses, which would close it after a
  // refused id as well.
  Utils::UI::DeleteUI("UIGM");
  Say("技能添加成功!");
}

void SetEnemyHp(int32_t percent, int32_t) {
  // Percent becomes a factor: 150 gives 1.5.
  const float factor = float(percent) / 100;
  Enemy::SetGMHP(factor);
  LogInfo("修改成功 系数为" + engine::ToText(factor));
}

void OpenTurntable(int32_t, int32_t) {
  InBattle<Turntables>().PickTurnTableBox(Const::TableDefine::MarqueeType::Skill, BattleDropType::Boss);
  LogInfo("开启转盘");
}

using enum ConsoleCommand::Needs;
// The name is both the row's title and the name of its object, so it should be unique. Hints left
// out are null and hide their fields. Commands whose effect is to be seen in the battle use
// kBattleAndCloses, since closing the console also ends the pause.
constexpr ConsoleCommand kCommands[] = {
    {"Gold",
     kAnywhere,
     {"count"},
     [](int32_t count, int32_t) { return Send(GM_AddItem(Const::GoldID, count)); }},
    {"Diamonds",
     kAnywhere,
     {"count"},
     [](int32_t count, int32_t) { return Send(GM_AddItem(Const::DiamondID, count)); }},
    {"Item",
     kAnywhere,
     {"id", "count"},
     [](int32_t id, int32_t count) { return Send(GM_AddItem(id, count)); }},
    {"Equipment",
     kAnywhere,
     {"id", "count"},
     [](int32_t id, int32_t count) { return Send(GM_AddEquipment(id, count)); }},
    {"Ruins item",
     kAnywhere,
     {"id", "count"},
     [](int32_t id, int32_t count) { return Send(GM_AddRuins(id, count)); }},
    {"Limited gift",
     kAnywhere,
     {"id"},
     [](int32_t id, int32_t) { return Send(GM_AddLimitGiftBag(id), "添加成功!"); }},
    {"Challenge level", kAnywhere, {"id"}, Do<SetChallengeLevel>},
    {"Enter level", kAnywhere, {"id"}, EnterLevel},
    {"Player level +1", kAnywhere, {}, LevelUp},
    {"Refill energy", kAnywhere, {}, RefillEnergy},
    {"Reset the day", kAnywhere, {}, Do<ResetDay>},
    {"Open all levels", kAnywhere, {}, Do<OpenAllLevels>},
    {"Whole handbook",
     kAnywhere,
     {},
     [](int32_t, int32_t) { return Send(GM_UnLockHandBook(), "图鉴全部解锁"); }},
    {"Hero fragments", kAnywhere, {}, AddHeroMaterials},
    {"Delete equipment", kAnywhere, {}, Do<AskToDeleteEquipment>},
    {"Add weapon", kBattle, {"id"}, Do<AddWeapon>},
    {"Add skill", kBattle, {"id"}, Do<AddSkill>},
    {"Add wave",
     kBattleAndCloses,
     {"id"},
     Do<[](int32_t id, int32_t) { TheBattle().enemiesSpawn->GM_AddWave(id); }>},
    {"Add enemies",
     kBattleAndCloses,
     {"id", "count"},
     Do<[](int32_t id, int32_t count) { TheBattle().enemiesSpawn->GM_AddEnemy(id, count); }>},
    {"Enemy hit points", kAnywhere, {"percent"}, Do<SetEnemyHp>},
    {"Weapon size",
     kBattle,
     {"slot", "percent"},
     Do<[](int32_t slot, int32_t percent) { Cheats().GM_ChangeWeaponSlot(slot, float(percent) / 100); }>},
    {"Weapon off",
     kBattle,
     {"slot", "1 or 0"},
     Do<[](int32_t slot, int32_t off) { Cheats().GM_ChangeWeaponSlot(slot, off != 0); }>},
    {"Hero level +1", kBattleAndCloses, {}, Do<[](int32_t, int32_t) { Cheats().GM_HeroLvUp(); }>},
    {"Win the level", kBattleAndCloses, {}, PassLevel},
    {"Bomb", kBattleAndCloses, {}, Do<[](int32_t, int32_t) { InBattle<Pickups>().GMBomb(); }>},
    {"Heal",
     kBattleAndCloses,
     {},
     Do<[](int32_t, int32_t) { InBattle<Pickups>().PickBottleHp(kBottlePercent); }>},
    {"Kill the hero",
     kBattleAndCloses,
     {},
     Do<[](int32_t, int32_t) { TheBattle().controlHero->KillSelf(); }>},
    {"Turntable", kBattle, {}, Do<OpenTurntable>},
};

// The flag is a template argument, so both lambdas know it without a capture and one template
// serves each plain bool among the cheats.
template <bool BattleCheats::* flag>
constexpr ConsoleSwitch Cheat(const char* name) {
  // The true marks the switch as needing a battle, which keeps the rows from calling Cheats()
  // without one.
  return {name, true, [] { return Cheats().*flag; }, [](bool on) { Cheats().*flag = on; }};
}

template <HideObjsByGM::HideType type>
constexpr ConsoleSwitch Hiding(const char* name) {
  // Works without a battle, as hiding is kept outside of it.
  return {name, false, [] { return HideObjsByGM::IsHidden(type); },
          [](bool on) { HideObjsByGM::Hide(type, on); }};
}

constexpr ConsoleSwitch kSwitches[] = {
    Hiding<HideObjsByGM::HideType::Main>("Hide main interface"),
    Hiding<HideObjsByGM::HideType::Battle>("Hide battle interface"),
    Cheat<&BattleCheats::GM_God>("Invulnerable"),
    Cheat<&BattleCheats::GM_DisableAllSkills>("No weapons"),
    Cheat<&BattleCheats::GM_Reselect>("Free card refreshes"),
    Cheat<&BattleCheats::GM_FixedLv>("No experience"),
    {"Speed x50", true, [] { return Cheats().GM_50X; },
     [](bool on) {
       // The getter reads only this flag, so it has to change along with the speed, or a reopened
       // console would show the wrong position. Switching off sets the speed to 1, whatever it was
       // before.
       Cheats().GM_50X = on;
       TheBattle().ChangeFightTimeSpeed(on ? kFastForward : 1);
     }},
    {"No spawning", true, [] { return TheBattle().enemiesSpawn->Stop; },
     [](bool on) { Cheats().GM_SpawnStop(on); }},
};

// The cooldown shows 1 until it is first moved, because its stored value counts only once
// GM_IsChangeCDProgress is set. The drops slider passes on whole numbers, cut and not rounded:
// 12.7 becomes 12.
constexpr ConsoleSlider kSliders[] = {
    {"Cooldown", 0.05f, 2, [] { return Cheats().GM_IsChangeCDProgress ? Cheats().GM_CDProgressValue : 1; },
     [](float value) {
       // Rounds to hundredths, the two decimals that the row shows: 0.337 becomes 0.34.
       Cheats().GM_CDProgressValue = std::round(value * 100) / 100;
       Cheats().GM_IsChangeCDProgress = true;
     }},
    {"Drops %", 0, 100, [] { return float(Cheats().GM_DropModifyValue); },
     [](float value) { Cheats().GM_ModifyDrop(int32_t(value)); }},
    {"Camera", -3, 10, [] { return Cheats().GM_CamModifyValue; },
     [](float value) { Cheats().GM_ModifyCam(value); }},
};

}  // namespace

// The spans point into constant tables that last as long as the program, so the rows may keep
// pointers to single entries.
std::span<const ConsoleCommand> ConsoleCommands() { return kCommands; }
std::span<const ConsoleSwitch> ConsoleSwitches() { return kSwitches; }
std::span<const ConsoleSlider> ConsoleSliders() { return kSliders; }
