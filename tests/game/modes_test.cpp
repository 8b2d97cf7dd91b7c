// Every kind of fight, from the button that starts it to the screen to which the player returns.
#include "battle/drops/pickups.h"
#include "battle/result/battle_result.h"
#include "battle/scene/battle_cheats.h"
#include "battle/scene/fight_save.h"
#include "data/challenges/ruins.h"
#include "data/machines/war_machines.h"
#include "data/main/main_screen.h"
#include "engine/ui/scroll.h"
#include "framework/constants.h"
#include "game/game_screens.h"
#include "ui/screens/activities/new_activity.h"
#include "ui/screens/battle/pause/pause_page.h"
#include "ui/screens/challenges/ruins_map_item.h"
#include "util/scene_search.h"

namespace {

using Const::TableDefine::FestivalActivityType;
using Utils::UI::FindUI;

struct Mode;

struct Modes : GameScreens {
  void Enter(const Mode& mode);
  void BeARichPlayer() {
    constexpr int kDaysUntilTheFestival = 4;
    constexpr int32_t kFirstMachine = 801;
    game.MakeRich(kAllOpen);
    ReachMainScreen();
    game.Restart(game.Time() + kDaysUntilTheFestival * WholeGame::kDay);
    ReachMainScreen();
    Spawn(Global<WarMachines>().ReqBattleMecha({kFirstMachine}));
    game.Play(1);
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
    const auto place = std::ranges::find(cards, &found, [](auto& each) { return each.get(); });
    hub.FindBelow<engine::ScrollArea>()->SetPlace({0, place - cards.begin() < 4 ? 1.0f : 0.0f});
    game.Play(0.3);
    engine::PressBelow(found, handler);
  }
};

struct Mode {
  const char *name, *returns;
  void (*enter)(Modes&);
};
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
       m.Tap("OnClickAutoJoin");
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
  ASSERT_TRUE(game.Until([&] { return game.InBattle() && UIBattle::Instance(); }, 10));
  InBattle<BattleCheats>().GM_SpawnStop(true);
  Fight(2);
  for (int popUps = 0; popUps < 10 && App::Current().Paused(); ++popUps) {
    App::State<engine::BackKeys>().Press();
    game.Play(1);
  }
  InBattle<Pickups>().PickGold(30);
}

TEST_F(Modes, LeavingPaysWhatThePausePageSaysAndLeadsBack) {
  BeARichPlayer();
  for (const Mode& mode : kModes) {
    SCOPED_TRACE(mode.name);
    Enter(mode);
    Tap("OnClickPausePage");
    const std::string name = UIBattle::Instance()->pausePage->ChapterName->text;
    const auto promised = Sorted(RewardGroup::GetRewardData());
    Tap("OnClickReturnHome");
    Tap("OnClickOk", 6);
    const LogicUIBase* result = FindUI("UILevelFail") ? FindUI("UILevelFail") : FindUI("UILevelVictory");
    ASSERT_TRUE(result);
    EXPECT_EQ(Sorted(InBattle<BattleSettlement>().Rewards()), promised);
    const auto texts = PlayerRun::Texts(result->object().name.substr(0, result->object().name.find('(')));
    EXPECT_THAT(texts, testing::Contains(name));
    EXPECT_THAT(texts, testing::Not(testing::Contains("Victory!")));
    engine::PressBelow(result->object(), "OnClickOK");
    EXPECT_TRUE(game.Until([&] { return game.InMainScene() && FindUI(mode.returns); }, 10));
    EXPECT_EQ(FindUI("UIChallenge") != nullptr, mode.returns == std::string("UIChallenge"));
    game.Play(2);
  }
  EXPECT_EQ(game.Disagreement(), "");
}

TEST_F(Modes, WhoClosesTheGameAndDoesNotGoOnIsPaidAsIfHeHadLeft) {
  BeARichPlayer();
  for (const Mode& mode : kModes) {
    SCOPED_TRACE(mode.name);
    Enter(mode);
    Tap("OnClickPausePage");
    InBattle<FightSave>().SaveBattle();
    const auto promised = RewardGroup::GetRewardData();
    std::map<int32_t, int64_t> before;
    for (const auto& [id, count] : promised) before[id] = Owned(id);
    game.Restart(game.Time() + 1, WholeGame::End::Killed);
    ASSERT_TRUE(game.Until([] { return FindUI("UIMessageBox") != nullptr; }, 30));
    game.GiveUpFight();
    game.Play(2);
    EXPECT_EQ(FindUI("UIAward") != nullptr, !promised.empty());
    for (const auto& [id, count] : promised)
      if (id != Const::ExpID) EXPECT_EQ(Owned(id) - before[id], count) << id;
    EXPECT_FALSE(Global<Levels>().CanResume());
  }
  EXPECT_EQ(game.Disagreement(), "");
}

TEST_F(Modes, AVictoryThatNobodyHasHeardOfIsShownAfterTheRestart) {
  constexpr int32_t kLevel = 4;
  game.MakeRich(kLevel - 1);
  ReachMainScreen();
  Enter(kModes[0]);
  TheBattle().PassLevel();
  game.link->lose_answers = INT32_MAX;
  ASSERT_TRUE(game.Until([&] { return game.link->Count("rpc/rpc_level_settle") > 0; }, 5));
  game.Restart(game.Time() + 1, WholeGame::End::Killed);
  EXPECT_TRUE(game.Until([] { return FindUI("UIAward") != nullptr; }, 30));
  EXPECT_EQ(Global<Levels>().Levelid(), kLevel + 1);
  game.complaints.clear();  // about the line
}

}  // namespace
