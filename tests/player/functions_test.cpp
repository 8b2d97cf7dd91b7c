// Functions that open: when, how they are announced, and when there is nothing in them.
#include "data/player/functions.h"

#include <array>

#include "activity.pb.h"
#include "app/player_run.h"
#include "data/activities/activities.h"
#include "data/levels/levels.h"
#include "data/main/main_screen.h"
#include "data/offers/limited_gifts.h"
#include "data/shop/shop.h"
#include "data/tasks/novice_gifts.h"
#include "framework/constants.h"
#include "framework/loading/dictionaries.h"
#include "framework/open_ui.h"
#include "shop.pb.h"
#include "tables/function_unlock_tables.h"
#include "ui/framework/ui_display.h"
#include "user.pb.h"
#include "util/loading.h"
#include "util/time_help.h"

using Const::TableDefine::Function;

namespace {

// A player's run with the two tables that these tests share, and helpers to win a level and to go
// through the announcements.
struct FunctionRun : PlayerRun {
  Functions& functions = Global<Functions>();
  explicit FunctionRun(const std::string& data = "") : PlayerRun(data) {
    for (auto* table : {"FunctionCfg", "NewbieReward"}) LoadTable(table);
  }
  void WinLevel(int32_t level) {
    // Winning level 11 puts the player at 12. The number is set twice: in the account that a later
    // Login reads, and in the running game's own LevelInfo.
    Change([&](auto& visit) {
      visit.player.template Change<proto::user::LevelInfo>().set_level_now(level + 1);
    });
    Global<Levels>().LevelInfo.Change([&](auto& info) { info.set_level_now(level + 1); });
  }
  // Closes one announcement after the other.
  std::vector<int32_t> Announced() {
    std::vector<int32_t> ids;
    // Play(0.5) lets the pop-up open before it is looked for, and Play(0.2) lets it close before
    // the next check. If none appears the loop ends instead of asking forever.
    while (functions.CheckNewFuncOpen()) {
      Play(0.5);
      auto* pop_up = Utils::UI::FindUI<UIDisplay<Utils::UIParameter::UINewFuncUnlock>>("UINewFuncUnlock");
      if (!pop_up) break;
      ids.push_back(pop_up->DisplayData->function->Id);
      pop_up->CloseSelf();
      Play(0.2);
    }
    return ids;
  }
};

TEST(Functions, OpenWhenTheirConditionIsMetAndAreAnnouncedOnce) {
  // The folder outlives both runs. The inner block ends the first run, so the second relies on
  // what was kept in the folder: Equip is still open and is not announced again.
  DataFolder folder;
  {
    FunctionRun run(folder.path);
    int heard = 0;
    run.functions.OnFuncUnLockEvent.Add(Owner(run.ears), [&] { ++heard; });
    EXPECT_FALSE(run.functions.FuncUnLock(Function::ChapterAward)) << "before the login";
    run.Login();
    EXPECT_TRUE(run.functions.FuncUnLock(Function::ChapterAward));
    EXPECT_EQ(heard, 1);
    EXPECT_TRUE(run.Announced().empty());
    EXPECT_FALSE(run.functions.FuncUnLock(Function::Equip, 0, true));
    run.Play(0.2);
    EXPECT_EQ(run.Texts("UITips").size(), 1u) << "he is told why";

    run.WinLevel(11);
    // One more event for the win, although it opens several functions at once.
    EXPECT_EQ(heard, 2);
    EXPECT_TRUE(run.functions.FuncUnLock(Function::Equip));
    EXPECT_EQ(run.Announced(), (std::vector<int32_t>{41, 81, 102}));
    EXPECT_FALSE(run.functions.UnLockFuncing());
  }
  FunctionRun run(folder.path);
  run.Login();
  EXPECT_TRUE(run.functions.FuncUnLock(Function::Equip));
  EXPECT_TRUE(run.Announced().empty());
}

TEST(Functions, AreAnnouncedOnceThereIsSomethingInThem) {
  constexpr int32_t kStarSummon = 93204;  // a row of Shop
  constexpr int32_t kDraws = int32_t(Function::Security);
  FunctionRun run;
  LoadTable("Shop");
  run.Login();
  run.WinLevel(14);
  // The level is reached, but without a draw there is nothing to show, so the announcement is held
  // back. The entry stored below, with an end time that is never reached, releases it.
  EXPECT_THAT(run.Announced(), testing::Not(testing::Contains(kDraws)));
  Global<Shop>().ShopInfo.Change([](auto& shop) {
    auto& draw = (*shop.mutable_activity_gacha()->mutable_gachas())[1];
    draw.set_shop_id(kStarSummon);
    draw.set_end_time(INT64_MAX);
  });
  EXPECT_THAT(run.Announced(), testing::ElementsAre(kDraws));
  LoadDictionaries();
  Utils::UI::OpenUI("UINewFuncUnlock",
                    Utils::UIParameter::UINewFuncUnlock{Utils::Table::Load<DRFunctionCfg>(kDraws)});
  run.Play(10);  // it waits for a tap
  EXPECT_THAT(run.Texts("UINewFuncUnlock"), testing::Contains("Find it under Events."));
}

TEST(Functions, AnnouncementsDoNotFollowIntoAnotherScene) {
  FunctionRun run;
  run.Login();
  run.WinLevel(11);
  // Winning level 11 leads to three announcements, as the first test shows. This call brings up
  // one of them, which the change of scene closes, so Announced() finds the other two.
  run.functions.CheckNewFuncOpen();
  run.Play(0.5);
  Utils::IsLoading() = true;
  Utils::UI::CloseAll();
  run.Play(1);
  Utils::IsLoading() = false;
  EXPECT_FALSE(Utils::UI::IsOpen("UINewFuncUnlock"));
  EXPECT_EQ(run.Announced().size(), 2u) << "the others are kept";
}

TEST(Functions, AnEventsJumpWaitsForItsFunction) {
  FunctionRun run;
  run.Login();
  std::vector<std::array<int32_t, 3>> ways;
  Global<MainScreen>().Skip.Add(Owner(run.ears), [&](const MainScreen::Jump& to) {
    ways.push_back({int32_t(to.page), to.type, to.taskJump});
  });
  // Six jumps are asked for right after a login, and Skip fires for three. The others leave
  // nothing in ways.
  for (int32_t jump : {2, 7, 9, 12, 13, 99}) Global<MainScreen>().UIMainSkip(jump);
  EXPECT_EQ(ways, (std::vector<std::array<int32_t, 3>>{{0, -1, -1}, {2, 11, -1}, {1, 0, 9}}));
}

TEST(Functions, TheServerMayChangeTheTable) {
  constexpr int32_t kWinLevel = 1, kPlayerLevel = 6;
  struct {
    proto::user::FunctionInfo rule;
    bool open;
  } cases[3];
  // The first two rules share a condition that a new player already meets, so state alone decides:
  // 0 keeps the shop closed, 1 opens it. The third has state 1 but asks for a player level of 2,
  // which he has not reached.
  auto set = [&](int i, int32_t kind, int32_t value, int32_t state, bool open) {
    cases[i].rule.set_id(int32_t(Function::Shop));
    cases[i].rule.set_condition_type(kind);
    cases[i].rule.set_condition_value(value);
    cases[i].rule.set_state(state);
    cases[i].open = open;
  };
  set(0, kWinLevel, 0, 0, false);
  set(1, kWinLevel, 0, 1, true);
  set(2, kPlayerLevel, 2, 1, false);
  for (auto& c : cases) {
    FunctionRun run;
    LoadDictionaries();
    run.Login();
    run.Change(
        [&](auto& visit) { *visit.player.template Change<proto::user::FunctionList>().add_list() = c.rule; });
    // The rule was put into the account, so a second login has to bring it to Functions.
    run.Login();  // anew
    EXPECT_EQ(run.functions.FuncUnLock(Function::Shop), c.open) << c.rule.ShortDebugString();
    // A value of 0 is skipped; for the third rule the text has to contain "2".
    if (const int32_t value = c.rule.condition_value())
      EXPECT_THAT(run.functions.ConditionText(*Utils::Table::Load<DRFunctionCfg>(int32_t(Function::Shop))),
                  testing::HasSubstr(std::to_string(value)));
  }
}

// A table of rows that only fill a few columns, by place; the first is the id.
std::string Rows(int columns, const std::vector<std::map<int, std::string>>& rows) {
  std::string table;
  // Copied, because row[i] adds an empty cell for each column that is missing, which a const map
  // does not allow.
  for (auto row : rows) {
    for (int i = 0; i < columns; ++i) table += "\t" + row[i];
    table += "\n";
  }
  return table;
}

TEST(Functions, CloseWhenThereIsNothingInThem) {
  FunctionRun run;
  // Gift 1 may be bought once; gift 2 leaves the kTimes column empty, so nine purchases do not use
  // it up.
  constexpr int kType = 8, kTimes = 13;  // of a limited gift
  LoadTable("LimitGift", Rows(30, {{{0, "1"}, {kType, "1"}, {kTimes, "1"}}, {{0, "2"}, {kType, "2"}}}));
  LoadTable("ActivityList", Rows(9, {{{0, "1"}, {3, "1"}, {5, "29"}}}));
  run.Login();
  const int64_t now = Utils::TimeHelp::CurTime(), day = Utils::TimeHelp::day;
  auto& gifts = Global<LimitedGifts>().LimitGiftInfo;
  auto gift = [&](int32_t id, int32_t bought, int64_t end) {
    // Each call stores a list with this one gift, so the gift of an earlier case is gone.
    proto::user::LimitGifts all;
    auto& one = (*all.mutable_limit_gifts())[id];
    one.set_gift_id(id);
    one.set_buy_times(bought);
    one.set_end_time(end);
    gifts.Store(all);
  };
  auto activity = [&](int64_t begin, int64_t end) {
    proto::activity::ActivityInfoList all;
    auto& one = (*all.mutable_infos())[1];
    one.set_begintime(begin);
    one.set_endtime(end);
    Global<Activities>().Read(ToJson(all));
  };
  auto signing = [&](int64_t begin) {
    proto::user::NoviceSign info;
    info.set_begin_time(begin);
    Global<NoviceGifts>().NewbieInfo.Store(info);
  };
  struct {
    std::function<void()> given;
    Function function;
    int32_t special;
    // True means that CloseFunction finds something in the function. A gift or activity that ends
    // at now is already over, while an end time of 0 on a gift means no end. A sign-in begun
    // exactly GetTableConst(68) days ago is over as well.
    bool there;
  } const cases[] = {
      {[&] { gifts.Store(proto::user::LimitGifts()); }, Function::LimitGift, 0, false},
      {[&] { gift(1, 0, 0); }, Function::LimitGift, 0, true},
      {[&] { gift(1, 0, 0); }, Function::LimitGift, 2, false},
      {[&] { gift(1, 1, 0); }, Function::LimitGift, 0, false},
      {[&] { gift(1, 1, now + 60); }, Function::LimitGift, 0, false},
      {[&] { gift(1, 0, now); }, Function::LimitGift, 0, false},
      {[&] { gift(2, 9, 0); }, Function::LimitGift, 2, true},
      {[&] { gift(2, 9, 0); }, Function::LimitGift, 0, false},
      {[&] { activity(now, now + 60); }, Function::FestivalActivity, 0, false},  // a lucky draw has no page
      {[&] { activity(now, now + 60); }, Function::LuckyDraw, 0, true},
      {[&] { activity(now, now + 60); }, Function::HalloweenActivity, 0, false},
      {[&] { activity(now, now); }, Function::LuckyDraw, 0, false},
      {[&] { activity(now, now + 60); }, Function::PayActivity, 0, false},
      {[&] { signing(now); }, Function::NoviceSignIn, 0, true},
      {[&] { signing(now - Const::GetTableConst(68) * day); }, Function::NoviceSignIn, 0, false},
      {[] {}, Function::Talent, 0, true},
  };
  // One run serves all cases. A case replaces only its own kind of data, so the last gift stays in
  // place while activities and the sign-in are checked.
  for (auto& c : cases) {
    c.given();
    EXPECT_EQ(run.functions.CloseFunction(c.function, c.special), c.there) << &c - cases;
  }
}

}  // namespace
