// Every row of the developer console, pressed in the whole game.
#include "app/player_helpers.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/drops/turntables.h"
#include "battle/enemies/enemy.h"
#include "battle/scene/battle_cheats.h"
#include "battle/scene/run_counters.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/hero.h"
#include "battle/waves/enemies_spawn.h"
#include "battle/weapons/base_weapon.h"
#include "data/challenges/ruins.h"
#include "data/challenges/ruins_rules.h"
#include "data/equipment/equipment.h"
#include "data/handbook/handbooks.h"
#include "data/levels/level_rules.h"
#include "data/levels/levels.h"
#include "data/offers/limited_gifts.h"
#include "data/player/energy.h"
#include "data/player/server_storage.h"
#include "engine/ui/input_field.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "framework/constants.h"
#include "game/game_screens.h"
#include "inventory.pb.h"
#include "tables/level_tables.h"
#include "tables/wave_tables.h"
#include "ui/player_screens.h"
#include "ui/screens/battle/cards/weapon_select_item.h"
#include "ui/screens/settings/console_commands.h"
#include "util/scene_search.h"

namespace {

// Chosen so that nothing of this holds yet when its row is used; kLockedLevel, for one, must still
// be closed to the player at the start.
constexpr int32_t kLockedLevel = 6, kGift = 3504, kGoldMine = 2103, kWave = 103;
constexpr int32_t kFarChallenge = 2043;  // for players who have passed more levels
constexpr int32_t kIceWeapon = 10900, kFireCard = 10601;

struct Console : GameScreens {
  // One use of a console row: the values for its inputs and a condition that has to turn from
  // false to true.
  struct Step {
    const char* row;
    StringList values;
    std::function<bool()> holds;  // false before the row is used, true afterwards
    // Runs before the first look at holds, to note a starting value or to bring the game into a
    // state where the row has something to do.
    std::function<void()> prepare = {};
  };

  // The starting amount is read in prepare, not when the table is built, because earlier rows
  // change what the player owns. Both lambdas copy the shared pointer and so see the same number.
  static Step Adds(const char* row, StringList values, int32_t item, int32_t count) {
    const auto before = std::make_shared<int64_t>();
    return {row, std::move(values), [=] { return Owned(item) == *before + count; },
            [=] { *before = Owned(item); }};
  }
  // The screen must already be open, as the result of FindUI is used directly. A missing widget
  // throws with its name, which also catches a misspelt row.
  Object& Widget(const char* screen, const char* name) {
    Object* found = Utils::FindChild(Utils::UI::FindUI(screen)->object(), name);
    if (!found) throw Missing(name);
    return *found;
  }
  // Works a row as a player would: fills its inputs, then moves its slider, flips its toggle or
  // presses Run, whichever the row has.
  void Use(const char* name, const StringList& values) {
    if (!Utils::UI::IsOpen("UIGM")) Utils::UI::OpenUI("UIGM");
    game.Play(1);
    Object& row = Widget("UIGM", name);
    const auto inputs = row.AllBelow<engine::InputField>(false);
    // Values go to the inputs by position. A step with fewer values than the row has inputs throws
    // from at().
    for (size_t i = 0; i < inputs.size(); ++i) inputs[i]->SetText(values.at(i));
    if (auto* slider = row.FindBelow<engine::Slider>())
      slider->SetValue(std::stof(values.at(0)));
    else if (auto* toggle = row.FindBelow<engine::Toggle>())
      engine::Click(toggle->object());
    else
      engine::Click(*row.Child("Run"));
    // Gives a confirmation box time to open; rows that don't ask simply pass on.
    game.Play(0.6);
    if (Utils::UI::IsOpen("UIMessageBox")) Tap("OnClickOk");
    // Has to go before the condition is checked: an open console stops the game clock in battle,
    // and the effects of many rows need time to run.
    Utils::UI::DeleteUI("UIGM");
  }
  static Hero& Leader() { return *TheBattle().controlHero; }
  static BaseWeapon& Weapon() { return *Leader().FirstWeapon(); }
  static int32_t Enemies() { return TheBattle().enemiesSpawn->EnemyCount; }
  // Matches the whole text of a toast, not a part of it.
  static bool Told(const char* text) { return std::ranges::count(PlayerRun::Texts("UITips"), text) > 0; }
};

}  // namespace

// All steps run in one game and build on each other: first the rows for the main screen, then
// those for a fight in one level up to its victory, then a second battle for the rest. Moving a
// step can therefore break later ones.
TEST_F(Console, EveryRowDoesWhatItSays) {
  game.MakeRich(1);
  // Needed before the first row is used, because UIGM doesn't open without it.
  App::State<BuildSettings>().GM = true;
  ReachMainScreen();
  // A function rather than a reference: the table is built on the main screen, before there is a
  // battle to take the cheats from, and two battles follow.
  const auto cheats = [] { return &InBattle<BattleCheats>(); };
  const auto pieces = [] { return Global<Equipment>().Equips.All().size(); };
  const auto mainShows = [&] { return Widget("UIMain", "Dock").ActiveInTree(); };
  const auto battleShows = [&] { return Widget("UIBattle", "Bottom").ActiveInTree(); };
  const auto discovered = [] {
    const auto& monsters = Global<Handbooks>().HandbookInfo->monster().list();
    // The check for an empty list matters, since all_of is true when there is nothing to look at.
    return !monsters.empty() &&
           std::ranges::all_of(monsters, [](auto& entry) { return entry.second.active(); });
  };
  // Asks for the battle first, so that TheBattle() isn't touched while there is none.
  const auto fighting = [&] { return game.InBattle() && TheBattle().UIReadyOK; };
  // Clears the way into a fight. After the windows are closed, the loop takes the first card
  // offered for as long as a choice is open, letting the game run 2 seconds before each look.
  const auto begin = [&] {
    game.Play(3);
    Tap("OnClickClose");  // of the enemies ahead, and of the rules above them
    for (game.Play(2); HudRun::Choosing(); game.Play(2))
      engine::Press(UIBattle::Instance()->LvUpPage->object().FindBelow<WeaponSelectItem>(false)->object());
  };
  const auto leave = [&] {
    TheBattle().ReturnMainScene(true);
    game.Play(8);
    Utils::UI::CloseAll("UIMain");
  };
  // Shared by the steps that compare with an earlier value. That works because each of them sets
  // it again in prepare; the counts kept here are small enough for a float to hold exactly.
  float before = 0;
  // Some rows come twice on purpose. Bomb is first refused outside a battle and later clears the
  // enemies, Item is also given a value that is no number, and the switches for hiding and for
  // speed are pressed again to show that they turn back. While an interface is hidden, GMBtn must
  // stay, or there would be no way back to the console.
  const Step steps[] = {
      Adds("Gold", {"700"}, Const::GoldID, 700),
      Adds("Diamonds", {"70"}, Const::DiamondID, 70),
      Adds("Item", {"210001", "30"}, 210001, 30),
      {"Item", {"210001", "x"}, [] { return Told("x 格式错误"); }},
      {"Bomb", {}, [] { return Told("仅可在战斗中使用!"); }},
      {"Equipment",
       {"301104", "30"},
       [&] { return float(pieces()) == before + 30; },
       [&] { before = float(pieces()); }},
      {"Delete equipment", {}, [&] { return pieces() == 1; }},
      {"Ruins item",
       {std::to_string(ruins::MedalId), "9"},
       [] { return Global<Ruins>().ruinsInfo->medal() == 9; }},
      {"Limited gift",
       {std::to_string(kGift)},
       [] { return Global<LimitedGifts>().OnOffer(kGift) != nullptr; }},
      {"Challenge level",
       {std::to_string(kGoldMine)},
       [] { return Utils::Game::GetLevelSpecialTime(LevelType(21))->Id == kGoldMine; }},
      {"Refill energy",
       {},
       [] { return Owned(Const::EnergyID) == Global<Energy>().EnergeMax(); },
       [&] {
         // Energy is emptied on the server first; with a full store the condition would hold
         // before the row is used.
         game.OnServer([](auto& call) {
           localserver::Spend(call, {{Const::EnergyID, int32_t(Owned(Const::EnergyID))}}, "Test");
         });
       }},
      {"Player level +1",
       {},
       [&] { return float(Global<Wallet>()->level) == before + 1; },
       [&] { before = float(Global<Wallet>()->level); }},
      {"Reset the day",
       {},
       [] { return Global<ServerStorage>().StorageData->TodayADCount == 0; },
       [] { Global<ServerStorage>().Count(&ServerStorageData::TodayADCount); }},
      {"Open all levels",
       {},
       [] {
         // The condition tries to select the level and reads back what is selected. While the
         // level is closed the attempt has no effect, so it can be repeated until the row has
         // worked.
         Global<Levels>().SetLevelid(kLockedLevel);
         return Global<Levels>().Levelid() == kLockedLevel;
       }},
      {"Whole handbook", {}, discovered},
      Adds("Hero fragments", {}, 226003, 2000),
      {"Hide main interface", {}, [&] { return !mainShows() && Widget("UIMain", "GMBtn").ActiveInTree(); }},
      {"Hide main interface", {}, mainShows},

      {"Enter level", {std::to_string(kLockedLevel)}, fighting},
      {"No experience", {}, [&] { return cheats()->GM_FixedLv; }, begin},
      {"Invulnerable", {}, [&] { return cheats()->GM_God; }},
      {"No weapons", {}, [&] { return cheats()->SkillsDisabled(); }},
      {"Free card refreshes", {}, [&] { return cheats()->GM_Reselect; }},
      {"Drops %", {"0"}, [&] { return cheats()->GM_DropModifyValue == 0; }},
      {"Camera", {"2"}, [&] { return cheats()->GM_CamModifyValue == 2; }},
      {"Add wave", {std::to_string(kWave)}, [] { return TheBattle().enemiesSpawn->WavesTable->Id == kWave; }},
      {"No spawning", {}, [] { return TheBattle().enemiesSpawn->Stop; }},
      {"Add enemies", {"1001", "30"}, [] { return Enemies() >= 30; }},
      {"Bomb", {}, [] { return Enemies() == 0; }},
      {"Enemy hit points",
       {"100000"},
       [&] {
         // Each look adds an enemy of its own, because the Bomb step has just removed them and
         // spawning is off. Before the row none may exceed 10,000 hit points.
         TheBattle().enemiesSpawn->GM_AddEnemy(1001, 1);
         game.Play(0.5);
         return std::ranges::any_of(App::State<engine::Scene>().world().AllBelow<Enemy>(false),
                                    [](Enemy* enemy) { return enemy->MaxHp() > 10'000; });
       }},
      {"Cooldown",
       {"0.5"},
       [&] { return Weapon().RealCoolDown() < before; },
       [&] { before = Weapon().RealCoolDown(); }},
      {"Weapon size", {"0", "200"}, [] { return Weapon().GM_SizeRate == 2; }},
      {"Weapon off", {"0", "1"}, [] { return Weapon().Disable; }},
      {"Add weapon", {std::to_string(kIceWeapon)}, [] { return Leader().GetWeapon(kIceWeapon) != nullptr; }},
      {"Add skill",
       {std::to_string(kFireCard)},
       [&] { return float(ChooseSkillMgr::Instance().GetSkillCountById(kFireCard)) > before; },
       [&] { before = float(ChooseSkillMgr::Instance().GetSkillCountById(kFireCard)); }},
      {"Heal", {}, [] { return Leader().Hp > 1; }, [] { Leader().Hp = 1; }},
      {"Speed x50", {}, [] { return App::Current().speed == 50; }},
      {"Speed x50", {}, [] { return App::Current().speed == 1; }},
      {"Hide battle interface",
       {},
       [&] { return !battleShows() && Widget("UIBattle", "GMBtn").ActiveInTree(); }},
      {"Hide battle interface", {}, battleShows},
      {"Win the level", {}, [] { return Utils::UI::IsOpen("UILevelVictory"); }},

      {"Enter level", {std::to_string(kFarChallenge)}, fighting, leave},
      {"Hero level +1", {}, HudRun::Choosing, begin},
      {"Turntable", {}, [] { return InBattle<Turntables>().Waiting() == 1; }},
      {"Kill the hero", {}, [] { return Leader().Hp <= 0; }},
  };
  // A set, because several rows are used more than once and must count once.
  std::set<std::string> used;
  for (const Step& step : steps) {
    if (step.prepare) step.prepare();
    game.Play(0.2);
    // Without this a row that does nothing would pass whenever its effect was already there.
    EXPECT_FALSE(step.holds()) << step.row;
    Use(step.row, step.values);
    // Effects may take a while, entering a level above all, so the condition is asked again for up
    // to 20 seconds.
    EXPECT_TRUE(game.Until(step.holds, 20)) << step.row;
    used.insert(step.row);
  }
  // Ties the table to the console: a command, switch or slider added there fails here until it
  // gets a step.
  EXPECT_EQ(used.size(), ConsoleCommands().size() + ConsoleSwitches().size() + ConsoleSliders().size());
}

// With the switch left off, the window doesn't open and the calls are refused by themselves, so
// neither relies on the other. NotAllowed has to come before a complaint about the empty
// arguments.
TEST_F(PlayerScreens, TheConsoleAndItsCallsNeedTheSwitch) {
  Utils::UI::OpenUI("UIGM");
  run.Play(1);
  EXPECT_FALSE(Utils::UI::IsOpen("UIGM"));
  for (const char* call : {"rpc_add_money", "rpc_add_equip", "rpc_del_equip", "rpc_ruins_add",
                           "rpc_gift_show", "rpc_unlock_all_hb", "rpc_level_cheating", "rpc_frund_buy"})
    EXPECT_EQ(RefusalOf({call, "{}"}), "NotAllowed") << call;
}

TEST(ConsoleInBattle, PausesWhileItIsOpen) {
  BattleRun run;
  App::State<BuildSettings>().GM = true;
  // Without waves nothing else in the fight can stop the clock or open a window.
  run.Start({.waves = false});
  Utils::UI::OpenUI("UIGM");
  run.Play(1);
  // Read a second after opening, when the pause has taken hold. From then on the game time must
  // stand exactly still, although the run goes on for another second.
  const double pausedAt = Now().game;
  run.Play(1);
  EXPECT_EQ(Now().game, pausedAt);
  Utils::UI::DeleteUI("UIGM");
  // Removing the console must also lift the pause, or the battle would stay frozen behind it.
  run.Play(1);
  EXPECT_GT(Now().game, pausedAt);
}
