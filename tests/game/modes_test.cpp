// Every kind of fight, from the button that starts it to the screen to which the player returns.
#include "battle/drops/pickups.h"
#include "battle/modes/guild_fight.h"
#include "battle/modes/tower_run.h"
#include "battle/result/battle_result.h"
#include "battle/scene/battle_cheats.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/kills.h"
#include "battle/units/wall.h"
#include "data/challenges/ruins.h"
#include "data/challenges/ruins_rules.h"
#include "data/challenges/trial_tower.h"
#include "data/guild/guild.h"
#include "data/guild/guild_raid.h"
#include "data/heroes/heroes.h"
#include "data/levels/level_rules.h"
#include "data/machines/war_machines.h"
#include "data/main/main_screen.h"
#include "data/player/game_session.h"
#include "engine/core/content.h"
#include "engine/core/text.h"
#include "engine/ui/scroll.h"
#include "framework/constants.h"
#include "framework/loading/scene_change.h"
#include "game/game_screens.h"
#include "game/scripted_player.h"
#include "tables/draw_tables.h"
#include "tables/guild_tables.h"
#include "tables/hero_tables.h"
#include "tables/level_tables.h"
#include "tables/ruins_mode_tables.h"
#include "tables/trial_level_tables.h"
#include "ui/screens/activities/new_activity.h"
#include "ui/screens/battle/pause/pause_page.h"
#include "ui/screens/challenges/ruins_capsule.h"
#include "ui/screens/challenges/ruins_map_item.h"
#include "user.pb.h"
#include "util/contains.h"
#include "util/scene_search.h"
#include "util/text.h"

namespace {

using Const::TableDefine::FestivalActivityType;
using Utils::UI::FindUI;

// Declared early because the two types need each other: Modes::Enter takes a Mode, and the
// function in a Mode takes Modes.
struct Mode;

// Prepares a player and brings him into a fight and through it. The tests below walk through
// kModes with these helpers; PLAYER replaces the usual save and widens EveryFightComesToAnEnd from
// a few short fights to all that are wanted.
struct Modes : GameScreens {
  const char* player = std::getenv("PLAYER");  // the folder of a device
  bool IsWanted(const std::string& fight) const;
  void ComeBack() {  // a week later
    constexpr int64_t kLater = WholeGame::kFirstMidnight + 7 * WholeGame::kDay + 8 * WholeGame::kHour;
    game.TakeOver(player ? player : engine::ContentPath("../tests/saves/1"), kLater);
    ReachMainScreen();
  }
  void Enter(const Mode& mode);
  void FightToTheEnd(const std::string& name);
  void TakeFromRuin(const proto::user::RuinsCell& cell, bool wall_is_good);
  bool GoOnInRuins(bool deep);
  // Makes the player rich, lets days pass and sends him a machine, in this order. The main screen
  // must be reached after the start and again after the restart, before anything is asked of the
  // game.
  void BeARichPlayer() {
    constexpr int kDaysUntilTheFestival = 4;
    constexpr int32_t kFirstMachine = 801;
    game.MakeRich(kAllOpen);
    ReachMainScreen();
    game.Restart(game.Time() + kDaysUntilTheFestival * WholeGame::kDay);
    ReachMainScreen();
    // Spawn only starts the request; the second of play gives it time to finish.
    Spawn(Global<WarMachines>().ReqBattleMecha({kFirstMachine}));
    game.Play(1);
    // Forgets what the preparations have logged, so that complaints found later come from the
    // fights.
    game.complaints.clear();
  }
  void Open(const char* screen, std::any parameter = {}) {
    Utils::UI::OpenUI(screen, std::move(parameter));
    game.Play(2);
    Utils::UI::DeleteUI("UIBuffInfo");  // the rules of the day
    game.Play(0.5);
  }
  void Challenge(const char* card, const char* handler) {
    Open("UIChallenge");
    Object& hub = FindUI("UIChallenge")->object();
    Object& found = *Utils::FindChild(hub, card);
    const auto& cards = found.parent()->children();
    // The children are held by smart pointers, so the projection turns each into a plain pointer
    // to compare with the card.
    const auto place = std::ranges::find(cards, &found, [](auto& each) { return each.get(); });
    // A card has to be in view before it is pressed. The first four are reached with the area at
    // its top, the others at its bottom: index 3 gives place 1, index 4 gives place 0.
    hub.FindBelow<engine::ScrollArea>()->SetPlace({0, place - cards.begin() < 4 ? 1.0f : 0.0f});
    game.Play(0.3);
    engine::PressBelow(found, handler);
  }
};

// One way into a fight: its name for traces and filters, the screen that must be open after
// leaving it, and the presses that start it.
struct Mode {
  const char *name, *returns;
  void (*enter)(Modes&);
};
// The order and the names matter: the last test takes the first entry as the chapters, and
// kShortOnes picks entries by name.
const Mode kModes[] = {
    {"chapters", "UIMain", [](Modes& m) { m.Tap("OnClickBattle"); }},
    {"daily challenge", "UIChallenge", [](Modes& m) { m.Challenge("challengeObj", "OnClickChallengeBtn"); }},
    {"gold mine", "UIChallenge", [](Modes& m) { m.Challenge("Mine", "OnClickFight"); }},
    {"tower", "UIMain", [](Modes& m) { m.Challenge("challengeTower", "OnClickEnter"); }},
    {"heroes' hall", "UIChallenge", [](Modes& m) { m.Challenge("Heroes", "OnClickFight"); }},
    {"oil works", "UIChallenge", [](Modes& m) { m.Challenge("Cogs", "OnClickFight"); }},
    {"machine yard", "UIChallenge", [](Modes& m) { m.Challenge("Machines", "OnClickFight"); }},
    {"errands", "UIChallenge",
     [](Modes& m) {
       m.Challenge("Errands", "OnClickActivities");
       m.game.Play(1);
       m.Tap("OnClickStarBtn");
     }},
    {"heroes' trial", "UIMain",
     [](Modes& m) {
       m.Challenge("Trial", "OnClickTrial");
       m.game.Play(1);
       m.Tap("OnClickHero");
       m.Tap("OnClickFight");
     }},
    {"ruins", "UIRuinsMap",
     [](Modes& m) {
       m.Challenge("Ruins", "OnEnter");
       m.game.Play(1);
       const auto cells = FindUI("UIRuinsMap")->object().AllBelow<UIRuinsMapItem>(false);
       const auto first = std::ranges::find_if(cells, [](auto* cell) { return cell->canMove->Active(); });
       // A failed assertion leaves only this lambda. Enter then goes on to its own wait for the
       // battle.
       ASSERT_NE(first, cells.end());
       engine::Press((*first)->object());
       m.game.Play(1);
       m.Tap("OnClickEnterRuins");
     }},
    {"guild's boss", "UIGuildBoss",
     [](Modes& m) {
       Global<MainScreen>().Skip.Raise({PageType::MainGuild});
       m.game.Play(2);
       Utils::UI::CloseAll("UIMain");
       m.game.Play(0.5);
       // The boss belongs to a guild, so a player without one joins first.
       if (!Global<Guild>().InGuild()) m.Tap("OnClickAutoJoin");
       m.Tap("OnClickFightBoss");
       m.Tap("OnClickFight");
     }},
    {"a hero event's trial", "UIMain",
     [](Modes& m) {
       m.Open("UINewActivity", Utils::UIParameter::UINewActivity{.type = FestivalActivityType::Trail});
       m.Tap("OnClickEnter");
     }},
    {"a festival's dungeon", "UIMain",
     [](Modes& m) {
       m.Open("UIFestivalActivity",
              Utils::UIParameter::UIFestivalActivity{FestivalActivityType::DungeonLevel});
       m.Tap("OnClickEnter");
     }},
};

// An ordered map makes two sets of rewards comparable whatever order they come in, and counts
// under the same id are added up.
std::map<int32_t, int32_t> Sorted(const IntMap& goods) {
  std::map<int32_t, int32_t> sorted;
  for (const auto& [id, count] : goods) sorted[id] += count;
  return sorted;
}

// A few seconds into a fight, in which 30 gold was found and no more enemies come.
void Modes::Enter(const Mode& mode) {
  Utils::UI::CloseAll("UIMain");
  game.Play(0.5);
  mode.enter(*this);
  // The presses only ask for the fight. What follows needs both the battle and its screen, so both
  // are awaited, for ten seconds at most.
  ASSERT_TRUE(game.Until([&] { return game.InBattle() && UIBattle::Instance(); }, 10));
  InBattle<BattleCheats>().GM_SpawnStop(true);
  Fight(2);
  // Pages that come up at the start pause the fight, and the back key closes them. The limit of
  // ten keeps a pause that never lifts from holding the test forever.
  for (int popUps = 0; popUps < 10 && App::Current().Paused(); ++popUps) {
    App::State<engine::BackKeys>().Press();
    game.Play(1);
  }
  InBattle<Pickups>().PickGold(30);
}

// Leaves each mode through its pause page and checks three things: the settlement equals what that
// page promised, the result names the same fight without calling it a victory, and the right
// screen follows.
TEST_F(Modes, LeavingPaysWhatThePausePageSaysAndLeadsBack) {
  BeARichPlayer();
  for (const Mode& mode : kModes) {
    SCOPED_TRACE(mode.name);
    Enter(mode);
    Tap("OnClickPausePage");
    // Copied now, because the battle's screen may be gone when the result is checked.
    const std::string name = UIBattle::Instance()->pausePage->ChapterName->text;
    const auto promised = Sorted(RewardGroup::GetRewardData());
    Tap("OnClickReturnHome");
    Tap("OnClickOk", 6);
    // Leaving may end in either result page, depending on the mode. The texts are checked below,
    // so a page of victory is accepted as long as it does not say so.
    const LogicUIBase* result = FindUI("UILevelFail") ? FindUI("UILevelFail") : FindUI("UILevelVictory");
    ASSERT_TRUE(result);
    EXPECT_EQ(Sorted(InBattle<BattleSettlement>().Rewards()), promised);
    // Cuts what the engine adds to the name of an instance: "UILevelFail(Clone)" becomes
    // "UILevelFail". A name without a bracket stays whole.
    const auto texts = PlayerRun::Texts(result->object().name.substr(0, result->object().name.find('(')));
    EXPECT_THAT(texts, testing::Contains(name));
    EXPECT_THAT(texts, testing::Not(testing::Contains("Victory!")));
    engine::PressBelow(result->object(), "OnClickOK");
    EXPECT_TRUE(game.Until([&] { return game.InMainScene() && FindUI(mode.returns); }, 10));
    // The challenge hub must be open exactly when the mode returns to it. For a mode that returns
    // to UIMain, finding it open is an error.
    EXPECT_EQ(FindUI("UIChallenge") != nullptr, mode.returns == std::string("UIChallenge"));
    game.Play(2);
  }
  EXPECT_EQ(game.Disagreement(), "");
}

// Saves the fight, kills the game and declines to go on after the restart. He must then receive
// what the pause page had promised.
TEST_F(Modes, WhoClosesTheGameAndDoesNotGoOnIsPaidAsIfHeHadLeft) {
  BeARichPlayer();
  for (const Mode& mode : kModes) {
    SCOPED_TRACE(mode.name);
    Enter(mode);
    Tap("OnClickPausePage");
    // Saved while the pause page is open, so the stored fight matches the rewards read in the next
    // line.
    InBattle<FightSave>().SaveBattle();
    const auto promised = RewardGroup::GetRewardData();
    std::map<int32_t, int64_t> before;
    // The stock is read before the restart, because payment can only be seen as a difference from
    // it.
    for (const auto& [id, count] : promised) before[id] = Owned(id);
    game.Restart(game.Time() + 1, WholeGame::End::Killed);
    ASSERT_TRUE(game.Until([] { return FindUI("UIMessageBox") != nullptr; }, 30));
    game.GiveUpFight();
    game.Play(2);
    // The award page must appear if anything was promised, and must stay away if nothing was.
    EXPECT_EQ(FindUI("UIAward") != nullptr, !promised.empty());
    // Experience is left out. For the rest, 100 owned before and 30 promised must give 130 now.
    for (const auto& [id, count] : promised)
      if (id != Const::ExpID) EXPECT_EQ(Owned(id) - before[id], count) << id;
    // A fight that he has given up must not be offered again.
    EXPECT_FALSE(Global<Levels>().CanResume());
  }
  EXPECT_EQ(game.Disagreement(), "");
}

// With FIGHTS=ruins,2101 only those with one of these words in their name, or with one of these levels.
bool Modes::IsWanted(const std::string& fight) const {
  const char* wanted = std::getenv("FIGHTS");
  // Without FIGHTS everything is wanted. A word may match anywhere in the text, and upper and
  // lower case differ. Levels match because the caller appends them to the name, as in "some fight
  // 2101".
  return !wanted || std::ranges::any_of(engine::Split(wanted, ','),
                                        [&](auto word) { return fight.find(word) != fight.npos; });
}

// A fight that is entered without a button. Calling enter sets up the session that exists at that
// moment, not the one in which the list was made.
struct OtherFight {
  std::string name;
  int32_t level;
  std::function<void()> enter;
};

// Fights to which no button leads this player today: those of other days, easier mines, and how far he may
// yet come. The server is not asked, because it would refuse most.
std::vector<OtherFight> OtherFights() {
  using enum LevelType;
  using Utils::Table::Load, Utils::Table::LoadAll;
  std::vector<OtherFight> fights;
  const auto add = [&](int32_t level, std::string detail, const IntList& rules,
                       std::function<void(BattleData&)> prepare) {
    // Captured by value, because the function is called after this helper's variables are gone.
    // The level has to be set before prepare adds what is special to the mode, and the scenery it
    // returns is loaded last.
    const auto enter = [=] {
      BattleData& data = *Global<GameSession>().battleData;
      const std::string scenery = data.SetLevelTable(Load<DRLevel>(level), -1, rules);
      prepare(data);
      GoToBattle(scenery);
    };
    fights.push_back({Utils::Text::GetLanguageText(Load<DRLevel>(level)->Name) + detail, level, enter});
  };
  const auto add_offer = [&](Row<DRLevelSpecialTime> offer) {
    add(offer->LevelID, "", offer->Term, [offer](BattleData& data) { data.SetGoldModeSpecialTable(offer); });
  };
  const int32_t progress = Global<Levels>().LevelInfo->level_now();
  // The daily challenge varies with the day, so all seven variants are added. The types in the
  // next loop are added once, with day 1.
  for (int32_t day = 1; day <= 7; ++day)
    add_offer(Utils::Game::OfferedVariant(DailyChallenge, progress, day));
  for (const LevelType type : {DailyActivity, Chip, HeroDebris, Pet, Christmas})
    add_offer(Utils::Game::OfferedVariant(type, progress, 1));
  // Adds the mines open at his level, easier ones included: at level 20 a mine that needs 20 is
  // added, one that needs 21 is not.
  for (const DRLevelSpecialTime* mine : Utils::Table::Group(&DRLevelSpecialTime::Type, int32_t(Gold)))
    if (mine->NeedLv <= Global<Wallet>()->level) add_offer(Row<DRLevelSpecialTime>(mine));
  for (const DRGachaTrail& trial : LoadAll<DRGachaTrail>()) add(trial.LevelID, "", {}, [](auto&) {});
  for (const DRTrialLevel& stage : LoadAll<DRTrialLevel>()) {
    proto::user::TrialInfo trial;
    trial.set_stage(stage.Id);
    // Stages that he may already sweep are left out; the others are fights still ahead of him.
    if (MaySweepTrial(trial, progress)) continue;
    // The stage's number is added to the name to tell stages with the same level name apart. The
    // row is captured by reference, so the table must stay loaded until the fight is entered.
    add(stage.LevelId[0], " " + std::to_string(stage.Id), {}, [&stage](BattleData& data) {
      // Asked when the fight is entered, so it is the hero of the player loaded by then.
      const int32_t hero = Global<Heroes>().GetBattleRole()->Id;
      *Global<TrialTower>().curTowerFightHeroID = hero;
      data.SetTrialTable(Row<DRTrialLevel>(&stage), hero);
    });
  }
  for (const DRGuildBossData& boss : LoadAll<DRGuildBossData>())
    add(boss.LevelID, "", {},
        [&boss](auto&) { *Global<GuildRaid>().CurEnterGuildLevel_new = Row<DRGuildBossData>(&boss); });
  return fights;
}

// Fights as the scripted player does. With PLAYER it prints how that went.
void Modes::FightToTheEnd(const std::string& name) {
  constexpr int kTenMinutes = 600;
  constexpr double kMostPauses = 900;  // seconds
  // Without PLAYER a mode that does not start is a failure. With it the line only says that the
  // mode is not open, as the given player may not have reached it.
  if (!game.Until([&] { return game.InBattle() && UIBattle::Instance(); }, 10)) {
    EXPECT_TRUE(player) << name << " does not start";
    std::printf("%-22s | not open\n", name.c_str());
    return;
  }
  const Battle& battle = TheBattle();
  FightRecord record;
  float lowest = 1;
  int32_t guild_level = 0, last_level_after = 0;
  {
    // The inner block ends the scripted player and the watch before the record is read for
    // printing.
    ScriptedPlayer him(game);
    FightWatch watch(record);
    // The fight's own clock may stand still during a pause, so real time is limited too: 600 + 900
    // = 1500 seconds.
    const double latest = Now().real + kTenMinutes + kMostPauses;
    while (!battle.Settlement && battle.FightTime() < kTenMinutes && Now().real < latest) {
      watch.Look();
      him.ActInBattle();
      game.Play(0.6);
      // The upper bound is the lowest value so far, so it can only fall: after 0.6 a wall at 0.8
      // leaves 0.6, and a rate below zero counts as 0.
      if (battle.wall) lowest = std::clamp(battle.wall->WallHpRate(), 0.0f, lowest);
      // Notes the time of each change of level, so that the last one remains when the loop ends.
      if (battle.IsGuildMode() && guild_level != InBattle<GuildFight>().CurGuildBossLevel) {
        guild_level = InBattle<GuildFight>().CurGuildBossLevel;
        last_level_after = battle.FightTime();
      }
    }
  }
  // Only an end is asked for; a defeat serves as well as a victory.
  EXPECT_TRUE(battle.Settlement) << name << " never ends";
  if (!player) return;
  const char* end = !battle.Settlement ? "never ends" : battle.IsVictory ? "won" : "lost";
  std::string result;
  if (battle.IsTowerMode()) result = "floor " + std::to_string(InBattle<TowerRun>().TowerFloorCount);
  if (battle.IsGuildMode())
    result = "damage " + std::to_string(InBattle<GuildFight>().CountedDamage()) + ", level " +
             std::to_string(guild_level) + " after " + std::to_string(last_level_after) + " s";
  if (battle.IsGoldMode()) result = std::to_string(InBattle<Kills>().EscapeEnemyAmout) + " escaped";
  // The clock is split into minutes and seconds, so 125 seconds print as 2:05. The wall's rate may
  // be below zero after a defeat and is printed as 0.
  std::printf("%-22s | %5d | %-10s | %2d:%02d | %3.0f%% %3.0f%% | %4.1f | %3d s | %s\n", name.c_str(),
              battle.Level->Id, end, battle.FightTime() / 60, battle.FightTime() % 60,
              100 * std::max(0.0f, battle.wall->WallHpRate()), 100 * lowest, record.view.InView(),
              record.lulls[0].first, result.c_str());
}

TEST_F(Modes, EveryFightComesToAnEnd) {
  constexpr std::string_view kShortOnes[] = {"gold mine", "heroes' trial", "ruins", "guild's boss"};
  const auto times = player ? EnvironmentOr("TIMES", 1) : 1;  // each with other luck
  if (player)
    std::printf("mode | level | end | clock | wall left, lowest | enemies in view | few of them for\n");
  for (const Mode& mode : kModes) {
    // With PLAYER the words in FIGHTS decide; without it only the short fights run.
    if (player ? !IsWanted(mode.name) : !Contains(kShortOnes, mode.name)) continue;
    for (int i = 0; i < times; ++i) {
      ComeBack();
      // If a button cannot be pressed, no battle starts, and FightToTheEnd reports that after its
      // wait.
      try {
        mode.enter(*this);
      } catch (const std::exception&) {  // its button is hidden
      }
      FightToTheEnd(mode.name);
    }
  }
  // OtherFights depends on the progress of the player who is loaded, so he has to be back before
  // the list is first made.
  if (player) ComeBack();
  // The player is tested first, so the list is not built without PLAYER. It is made anew at each
  // use, since every ComeBack loads the game again; the same save gives the same order, which
  // keeps the index valid.
  for (size_t i = 0; player && i < OtherFights().size(); ++i) {
    const OtherFight next = OtherFights()[i];
    if (!IsWanted(next.name + ' ' + std::to_string(next.level))) continue;
    for (int time = 0; time < times; ++time) {
      ComeBack();
      const OtherFight fight = OtherFights()[i];
      fight.enter();
      FightToTheEnd(fight.name);
    }
  }
  if (player) game.complaints.clear();  // about fights that the server has not begun
}

// ---- A run through the ruins

// Takes what a cell without a fight offers: all that he can buy, or one of the choices. While the wall is
// good he prefers capsules, else what mends it.
void Modes::TakeFromRuin(const proto::user::RuinsCell& cell, bool wall_is_good) {
  using Utils::UI::IsOpen;
  const auto& choices =
      cell.has_eventcelldata() ? cell.eventcelldata().evtids() : cell.supplycelldata().evtids();
  // What he cannot afford ranks lowest, at -2. With a bad wall, a choice that mends ranks 1, one
  // that leaves the wall alone 0, and one that harms it -1. With a good wall Param2 decides.
  const auto worth = [&](int32_t id) {
    const auto choice = Utils::Table::Load<DRExploreSubEvent>(id);
    const ruins::ChoiceKind kind = ruins::KindOf(*choice);
    if (!ruins::CanAfford(*choice, Global<::Ruins>().ruinsInfo->explorecoin())) return -2;
    return wall_is_good ? choice->Param2 : !kind.OfHp() ? 0 : kind.loss ? -1 : 1;
  };
  // The first of several equal choices wins. An empty list gives 0, which does no harm as there is
  // then no button to count.
  const auto best = std::ranges::max_element(choices, {}, worth) - choices.begin();
  int place = 0;
  for (const Widget& button : VisibleWidgets()) {
    if (!button.object()) break;  // his choice has closed the page
    const bool sells = button.Is("UIExploreShop*OnClickBuy");
    const bool offers = button.Is("UIExploreEvent*OnClickSelect") || button.Is("UIExploreSupply*OnClickBtn");
    // Shop buttons are all pressed. For the others, place counts only buttons that offer a choice,
    // so they must stand in the same order as the choices: if the third is best, two are passed
    // over.
    if (!sells && !(offers && place++ == best)) continue;
    engine::Press(*button.object());
    game.Play(1);
  }
  if (IsOpen("UIExploreShop")) Tap("OnClickOver");
  // A refused capsule leaves the page open, so each turn tries the next one and starts over after
  // the last: with three offers 0, 1, 2, 0.
  for (size_t turn = 0; IsOpen("UIExploreCapsule"); ++turn) {  // it refuses what would do nothing
    const auto offer = FindUI("UIExploreCapsule")->object().AllBelow<ExploreCommonCapsule>(false);
    engine::Press(offer[turn % offer.size()]->object());
    game.Play(1);
  }
  while (IsOpen("UIExploreCapsuleObtain")) Tap("OnClickCapsule");
}

// Enters a cell of the next row, or the next floor. While the wall is good he looks for fights, because they
// bring cards, else for help. Returns false after a defeat.
bool Modes::GoOnInRuins(bool deep) {
  using namespace proto::user;
  constexpr float kGoodWall = 0.6f;
  const auto& ruins = Global<::Ruins>();
  // Reads the wall anew at each call, since a cell may change it. Without a known maximum it
  // counts as whole.
  const auto wall = [&] {
    const auto [hp, most] = ruins.RuinsGetBlood();
    return most > 0 ? float(hp) / float(most) : 1;
  };
  const bool good = wall() > kGoodWall;
  const int32_t floor = ruins.ruinsInfo->season().currstage();
  std::vector<std::pair<Object*, Shared<const RuinsCell>>> next;
  for (const auto* item : FindUI("UIRuinsMap")->object().AllBelow<UIRuinsMapItem>(false)) {
    const std::string& platform = item->object().parent()->name;
    // The number behind the underscore in the platform's name is the cell's position: "cell_12"
    // gives 12.
    if (item->canMove->Active())
      next.emplace_back(&item->object(), ruins.FindByPos(std::stoi(platform.substr(platform.find('_') + 1))));
  }
  // No cell to enter means that this floor is done. The deep way is taken only at the fork and
  // only in a run that wants it; the step itself counts as a success.
  if (next.empty()) {
    Tap(deep && floor == ruins::kForkStorey ? "OnEnterNextHigh" : "OnEnterNextNormal");
    if (Utils::UI::IsOpen("UIMessageBox")) Tap("OnClickOk");
    return true;
  }
  // With a good wall the highest type wins. Otherwise the type nearest to Supply does: Supply
  // itself scores 0, a type two numbers away -2.
  const auto [place, cell] = std::ranges::max(next, {}, [&](const auto& each) {
    const RuinsCellType type = each.second->type();
    return good ? type : -std::abs(type - RuinsCellType::Supply);
  });
  const std::string name = "floor " + std::to_string(floor) + ", " + RuinsCellType_Name(cell->type());
  engine::Press(*place);
  game.Play(1);
  bool won = true;
  if (cell->has_fightcelldata()) {
    Tap("OnClickEnterRuins");
    FightToTheEnd(name);
    // Read before the result is closed, because closing it leads out of the battle.
    won = TheBattle().IsVictory;
    ScriptedPlayer(game).Fight();  // closes the result
    game.Until([] { return FindUI("UIRuinsMap") != nullptr; }, 10);
    game.Play(2);
  } else {
    TakeFromRuin(*cell, good);
    std::printf("%-22s |       |            |       | %3.0f%%\n", name.c_str(), 100 * wall());
  }
  Utils::UI::DeleteUI("UIAward");
  return won;
}

// Wall and cards go from fight to fight, so what counts is how far he comes. Every second run takes the deep
// floor.
TEST_F(Modes, EveryFightOfARunThroughTheRuins) {
  // Needs a player from a device, and is skipped unless FIGHTS admits "ruins".
  if (!player || !IsWanted("ruins")) GTEST_SKIP();
  constexpr int kMostDefeats = 3;  // in one cell
  for (int run = 1; run <= EnvironmentOr("TIMES", 1); ++run) {
    std::printf("run %d\n", run);
    ComeBack();
    Challenge("Ruins", "OnEnter");
    game.Play(1);
    // A success sets the count back to 0, so three defeats must follow each other to end the run.
    // The page of victory ends it too.
    for (int defeats = 0; defeats < kMostDefeats && !FindUI("UIExploreWin");)
      defeats = GoOnInRuins(run % 2 == 0) ? 0 : defeats + 1;
  }
}

// The server gets the news of a victory, but its answer is lost and the game is killed. After the
// restart the award must be shown and the next level must be open.
TEST_F(Modes, AVictoryThatNobodyHasHeardOfIsShownAfterTheRestart) {
  constexpr int32_t kLevel = 4;
  game.MakeRich(kLevel - 1);
  ReachMainScreen();
  Enter(kModes[0]);
  TheBattle().PassLevel();
  // Set before the game plays on, so that the settlement goes out but no answer to it comes back.
  game.link->lose_answers = INT32_MAX;
  // Waits until the request has been sent; killing the game sooner would leave the server without
  // the victory.
  ASSERT_TRUE(game.Until([&] { return game.link->Count("rpc/rpc_level_settle") > 0; }, 5));
  game.Restart(game.Time() + 1, WholeGame::End::Killed);
  EXPECT_TRUE(game.Until([] { return FindUI("UIAward") != nullptr; }, 30));
  // Level 4 was won, so he must now stand at 5.
  EXPECT_EQ(Global<Levels>().Levelid(), kLevel + 1);
  game.complaints.clear();  // about the line
}

}  // namespace
