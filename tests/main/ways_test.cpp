// Where the main screen sends a player, in the whole game with every function open.
#include "data/levels/level_entry.h"
#include "data/main/main_screen.h"
#include "data/player/functions.h"
#include "data/player/local_save.h"
#include "data/player/wallet.h"
#include "engine/ui/list_view.h"
#include "framework/enumerations/shop.h"
#include "framework/open_ui.h"
#include "game/game_screens.h"
#include "tables/item_tables.h"
#include "ui/framework/logic_ui_base.h"
#include "ui/framework/visit.h"
#include "ui/screens/main/ui_main.h"

using Utils::UI::FindUI;
using Utils::UI::IsOpen;

namespace {

// The tests play the whole game, restarts included. They first get a player for whom everything is
// open and then follow one way at a time from the main screen.
struct Ways : GameScreens {
  void StartRich() {
    game.Until([&] { return game.InBattle(); }, 30);
    game.MakeRich(kAllOpen);
  }
  // Events come by the calendar.
  void WaitFor(Functions::Function function) {
    // Moves on two days at a time, with at most 14 restarts, and does nothing if the function is
    // already open. It does not report a function that stays closed; the caller's checks have to
    // show that.
    for (int days = 0; days < 28 && !Global<Functions>().FuncUnLock(function); days += 2) {
      game.Restart(game.Time() + 2 * WholeGame::kDay);
      game.Until([&] { return game.InMainScene(); }, 30);
      game.Play(2);
      Utils::UI::CloseAll("UIMain");
    }
  }
};

TEST_F(Ways, EachLeadsFromAShortageToItsPlace) {
  StartRich();
  ReachMainScreen();
  std::vector<DRGetWayConfig> ways;  // copies: the tables end with a restart
  std::ranges::copy(Utils::Table::LoadAll<DRGetWayConfig>(), std::back_inserter(ways));
  for (const DRGetWayConfig& way : ways) {
    SCOPED_TRACE(way.Name);
    if (way.functionID > 0) WaitFor(Functions::Function(way.functionID));
    const std::string id = std::to_string(way.Id);
    // Looked up only after WaitFor, since a restart there would end the table this row comes from.
    // Any item that names the way among its own will do.
    const auto item = Utils::Table::FindItem<DRItem>(
        [&](const DRItem& row) { return std::ranges::count(row.GetWay, id) > 0; });
    ASSERT_TRUE(item);
    // Even a rich player does not own INT32_MAX of an item, so this always ends in the pop-up
    // about the shortage.
    Global<Wallet>().IsEnoughCurrency(Const::TableDefine::CurrencyType::Item, INT32_MAX, item->Id, {}, true);
    game.Play(1);
    auto* list = FindUI("UIMaterialDeficiency")->object().FindBelow<engine::ListView>();
    // The list shows the ways in the order of GetWay, so the position there is also that of the
    // cell. It is scrolled into view before the cell is asked for.
    const auto index = int32_t(std::ranges::find(item->GetWay, id) - item->GetWay.begin());
    list->ScrollTo(index);
    game.Play(0.2);
    engine::PressBelow(*list->CellOf(index), "OnClickGoBtn");
    game.Play(1);
    game.Picture("way-" + id);
    EXPECT_FALSE(IsOpen("UIMaterialDeficiency"));
    EXPECT_EQ(FindUI<UIMain>("UIMain")->curPage(), PageType(way.ParentSys));
    EXPECT_TRUE(way.prefabPath.empty() || IsOpen(way.prefabPath));
    Utils::UI::CloseAll("UIMain");
  }
}

TEST_F(Ways, TheTopBarUncoversTheShop) {
  StartRich();
  ReachMainScreen();
  for (const char* screen : {"UITalent", "UIMonthlyPass", "UIChallenge"}) {
    Utils::UI::Visit("UICostCommon");  // leads to the month cards
    Utils::UI::OpenUI(screen);
    game.Play(1);
    Utils::UI::DeleteUI("UIBuffInfo");  // today's rules, which challenges show first
    game.Play(1);
    engine::PressBelow(FindUI(screen)->object(), "OnClickGoldBtn");
    game.Play(1);
    EXPECT_FALSE(IsOpen(screen) || IsOpen("UICostCommon")) << screen;
    EXPECT_EQ(FindUI<UIMain>("UIMain")->curPage(), PageType::Shop) << screen;
    // Back to the battle page; otherwise the next round would start in the shop and its check of
    // the page would prove nothing.
    Global<MainScreen>().UIMainSkip(1);
  }
}

TEST_F(Ways, NothingPopsUpWhileABattleIsResumed) {
  StartRich();
  game.Until([&] { return game.InMainScene(); }, 30);
  ASSERT_TRUE(engine::Finish(Utils::Game::RequestEnterFight(1), 0.1));
  // The restart can only offer to resume a fight that has been saved, so this has to come first.
  ASSERT_TRUE(game.Until([] { return Global<LocalSave>()->hasFightData; }, 30));
  game.Restart(game.Time() + 1);
  game.Until([&] { return game.InMainScene(); }, 30);
  game.Play(3);
  ASSERT_TRUE(IsOpen("UIMessageBox"));
  // Every function has just been opened, so there is something to announce, but the question about
  // the battle goes first.
  EXPECT_FALSE(IsOpen("UINewFuncUnlock"));
  Tap("OnClickOk", 5);
  EXPECT_TRUE(game.InBattle());
  EXPECT_FALSE(IsOpen("UINewFuncUnlock"));
}

}  // namespace
