// Every kind of activity is opened in its window and played, lights its red dot, shows its reward exactly
// once, and begins anew in its next run.
#include "activities/activity_run.h"
#include "challenges/challenge_run.h"
#include "data/offers/purchases.h"
#include "data/shop/shop.h"
#include "data/social/mailbox.h"
#include "engine/core/text.h"
#include "framework/enumerations/items.h"
#include "localserver/tasks.h"
#include "shop.pb.h"
#include "tables/level_tables.h"
#include "tables/shop_tables.h"
#include "task.pb.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/ui_display.h"
#include "ui/widgets/draw.h"
#include "util/contains.h"
#include "util/item_kind.h"

namespace {

struct Fighting : testing::Test {
  ChallengeRun run;
};
using Player = WithActivities<Fighting>;

// The dot that leads to what is pressed; every kind must answer.
constexpr RedDotType kPageDot = RedDotType(-1);  // that of its page, whichever host shows it
constexpr RedDotType kNoDot = RedDotType::None;  // nothing there is free or waits to be claimed

// One way to win something in an activity. The test below enters the activity, calls `prepare`,
// checks `dot`, opens the page, makes the presses in order, calls `finish` and then waits for the
// window `shownOn`. The mail test at the end reuses the rows that have a dot.
struct Kind {
  const char* name;
  int32_t activity;
  // kPageDot is resolved from the activity's table row by ShowsItsDot. kNoDot skips that check and
  // also keeps the row out of the mail test.
  RedDotType dot;
  std::vector<const char*> presses;  // handlers, or "Handler:value", on whichever screen has them
  const char* screen = nullptr;      // null: the activity's page in its host
  std::function<void(Player&)> prepare = [](auto&) {};
  const char* shownOn = "UIAward";
  std::function<void(Player&)> finish = [](auto&) {};  // what follows the presses
  // Added back when the wallet is compared, because the wallet shows only the difference between
  // what was won and what was paid.
  IntMap stake = {};                                   // paid in the currency that is won
};

// GoogleTest finds this through the namespace of Kind and prints the row's name in failures
// instead of its bytes.
void PrintTo(const Kind& kind, std::ostream* out) { *out << kind.name; }

// The items are captured by value, since the returned function stays in kKinds long after the
// argument is gone.
auto Holding(IntMap items) {
  return [items](Player& test) { test.run.Grant(items); };
}

void Nothing(Player&) {}

// Buys through the purchase flow and not with DeliverPurchase. The pop-up with the purchased goods
// is closed here, so that it isn't mistaken for the reward of the activity.
void PayOneDollar(Player& test) {
  auto buying = Global<Purchases>().Buy(*Utils::Table::Load<DRShop>(93412));
  test.run.Play(1);
  engine::Press("OnClickTestBuy");
  test.run.Play(2);
  CloseAward(test.run);
}

// Grants the price of the draws first and then calls the shop directly, without a screen.
void DrawTenTimes(Player& test) {
  const auto pool = Utils::Table::Load<DRShop>(93600);
  test.run.Grant(Global<Shop>().PriceOf(*pool, kTenDraw).Price());
  engine::Finish(Global<Shop>().PrcBuyEquipGacha(pool, kTenDraw));
}

void WinTheBattle(Player& test) {
  test.run.Enter([] { engine::Press("OnClickEnter"); });
  test.run.Finish(true);
}

// The place is paid by mail once the ranking is over. So the clock goes to the end of 1414, the
// player logs in again to get his mails, and reading them all opens the award window for which the
// row waits.
void ClaimTheRankingMail(Player& test) {
  test.WaitForEndOf(1414);
  test.LogInAgain();
  Utils::UI::CloseAll();
  test.Open("UIEmail");
  EXPECT_THAT(test.run.Texts("UIEmail"), testing::Contains("Your place in the draw ranking"));
  engine::Press("OnClickReadAll");
}

void BuyDoubledGoods(Player& test) {
  // The slot is copied because `goods` and `usual` refer into it, and the purchase may change the
  // shop's own record.
  const auto slot = Global<Shop>().ShopInfo->daily_shop().shop_items().at(1);
  const auto& [goods, usual] = *slot.rewards().begin();
  const int64_t before = Owned(engine::ParseOr0(goods));
  engine::Finish(Global<Shop>().PrcBuyDailyShop(1));
  test.run.Play(1);
  // The slot still lists the usual amount while the event doubles what is delivered: a slot of 5
  // must add 10.
  EXPECT_EQ(Owned(engine::ParseOr0(goods)) - before, 2 * usual);
}

void WinADoubledChallenge(Player& test) {
  test.run.OpenHub();
  test.run.Enter([&] { test.run.TapOn("challengeObj", "OnClickChallengeBtn", 0); });
  const int32_t usual = TheBattle().Level->JoinReward.Get(Const::GoldID);
  // Counted after the battle has begun, so that nothing that happens on the way in is part of the
  // difference.
  const int64_t before = Owned(Const::GoldID);
  test.run.Finish(true);
  EXPECT_EQ(Owned(Const::GoldID) - before, 2 * usual);
}

void DrawAtADiscount(Player& test) {
  test.run.Play(3);  // the strips run
  engine::Press("OnClickPurchaseBtn");
}

constexpr int32_t kFestivalCoin = 210009;
constexpr int32_t kDragonKey = 293702, kMoonLantern = 293704;

// An activity has several rows when it can be won in several ways: 1101, 3001 and 3501 stand here
// twice, with other screens, dots or presses.
const Kind kKinds[] = {
    {"SignIn", 1101, kPageDot, {"OnClickActivityBtn"}},
    {"LongSignIn", 1401, kPageDot, {"OnReceiveBtn"}},
    {"LuckyDraw", 2901, RedDotType::LuckyDraw, {"OnClickFree"}, "UILuckyDraw"},
    {"DragonTreasure",
     3201,
     kNoDot,
     {"OnClickOptional", "OnClickSelect", "OnClickOptionOk", "OnClickTurnOne"},
     "UIDragonTreasure",
     Holding({{kDragonKey, 1}})},
    {"Wheel",
     3001,
     RedDotType::HalloweenActivity,
     {"TurnOnce", "OnClickCell", "OnClickConfirm", "TurnRound"},
     "UIWheelDraw",
     Holding({{kMoonLantern, 7}})},
    {"WheelPacks",
     3001,
     RedDotType::HalloweenActivityGiftbag,
     {"OnClickGiftBagBtn", "OnClickPurchaseBtn"},
     "UIWheelDraw"},
    {"Gacha", 1503, kNoDot, {"OnClickPurchaseBtn"}, nullptr, Holding({{293601, 1}}), "UIOpenBox"},
    {"CumulativeRecharge", 1106, kPageDot, {"OnClickReceiveBtn"}, nullptr, PayOneDollar},
    {"GiftBag", 1202, kPageDot, {"OnClickPurchaseBtn"}},
    {"Shop", 1505, kNoDot, {"OnCostBtn", "OnCostBtn"}, nullptr, Holding({{kFestivalCoin, 100}})},
    {"TurnCard", 1104, kNoDot, {"OnClickBtn"}, nullptr, Holding({{293750, 1}})},
    {"Vote",
     1209,
     kPageDot,
     {"OnClickEntryBtn", "OnClickVoteBtn", "OnCostBtn"},
     nullptr,
     Holding({{293751, 1}})},
    {"TotalRecharge",
     3101,
     RedDotType::NewTotalRecharge,
     {"OnClickTask"},
     "UITotalRecharge",
     [](auto& test) { test.PayDollars(1); }},
    {"Cashback",
     3501,
     RedDotType::PayBack,
     {"OnClickDrewBtn"},
     "UIRechargeRebates",
     [](Player& test) {
       // Granted before the wallet is first read, so the grant is not taken for a gain. It covers
       // the stake of 20 below.
       test.run.Grant({{Const::DiamondID, 100}});
       test.PayDollars(1);
     },
     "UIAward",
     Nothing,
     {{Const::DiamondID, 20}}},
    {"Cultivation", 1413, RedDotType::NewActivity, {"OnReceive"}, "UIGachaCultivate", Holding({{501026, 1}})},
    {"Pass", 1415, kPageDot, {"OnClickIconBtn:0"}},
    {"Resident", 1101, RedDotType::ResidentActivity, {"OnClickTask"}, "UIResidentActivity"},
    {"Task",
     1407,
     kPageDot,
     {"OnClickTask"},
     nullptr,
     [](Player& test) {
       // Counts ten defeated bosses on the server, which saves the battles.
       test.run.Change([](auto& call) { localserver::CountTasks(call, proto::task::DefeatBossCount, 10); });
     }},
    {"DrawRewards", 1412, RedDotType::NewActivity, {"OnClickBox", "OnReceiveBtn"}, nullptr, DrawTenTimes},
    {"Discount",
     3501,
     kNoDot,
     {},
     "UIDailyDiscounts",
     Holding({{Const::DiamondID, 5000}}),
     "UIOpenBox",
     DrawAtADiscount},
    {"Ranking", 1414, kNoDot, {}, nullptr, DrawTenTimes, "UIAward", ClaimTheRankingMail},
    {"Dungeon", 1108, kNoDot, {}, nullptr, Nothing, "UILevelVictory", WinTheBattle},
    {"Trial", 1417, kNoDot, {}, nullptr, Nothing, "UILevelVictory", WinTheBattle},
    {"DoubleShop", 1211, kNoDot, {"OnClickGoBtn"}, nullptr, Nothing, "UIAward", BuyDoubledGoods},
    {"DoubleChallenge",
     1210,
     kNoDot,
     {"OnClickGoBtn"},
     nullptr,
     Nothing,
     "UILevelVictory",
     WinADoubledChallenge},
};

// The steps that AllKinds and Visit share.
struct Activity : Player {
  using Amounts = std::map<int32_t, int64_t>;

  // Reads the amounts that the server holds, so a mistake in the client's own copy can't hide in
  // the comparison. Change is used here just to reach the player's records.
  Amounts ServerWallet() {
    Amounts amounts;
    run.Change([&](auto& call) {
      for (auto& [id, count] : call.player.template Get<localserver::Wallet>().amounts)
        amounts[engine::ParseOr0(id)] = count;
    });
    return amounts;
  }
  // A row with its own screen is opened with the sample parameter of that screen's registration.
  // The others go through their host and its tab.
  void OpenPage(const Kind& kind) {
    if (kind.screen)
      Open(kind.screen, UISystemRegist::Find(kind.screen)->sample());
    else
      OpenPageOf(kind.activity);
  }
  // A reward that is shown twice would join the open pop-up, so its cells are added up.
  void ExpectTheGainsAreShown(const Kind& kind, Amounts before) {
    // `before` is taken by value because operator[] below adds an item that is missing, with the
    // amount 0. That is the right start for something the player didn't own.
    Amounts shown, after = ServerWallet();
    for (auto* cell : Utils::UI::FindUI(kind.shownOn)->object().AllBelow<ItemCommonPrefab>(false))
      shown[cell->data->modelid] += cell->data->count;
    EXPECT_FALSE(shown.empty());
    for (const auto& [id, count] : shown) {
      // Other things, such as heroes, are not compared with the wallet; for them it is enough that
      // the window shows them.
      const bool inWallet = Utils::Game::GetItemType(id) == Const::TableDefine::TableType::Item;
      if (!inWallet || id == Const::ExpID) continue;  // a level-up uses experience up
      // With a stake of 20 and 50 diamonds won, the wallet rises by 30, and 30 + 20 is the 50 that
      // the window must show. A reward shown twice would give 100 and fail.
      EXPECT_EQ(count, after[id] - before[id] + kind.stake.Get(id)) << "item " << id;
    }
  }
  static bool ShowsItsDot(const Kind& kind) {
    if (kind.dot != kPageDot) return CheckRedDot(kind.dot);
    const DRActivityList& activity = *Utils::Table::Load<DRActivityList>(kind.activity);
    // Indexed by the table's ActivityType, so the order must follow that enumeration, and kPageDot
    // suits rows with the values 0 to 3. The kind of the activity then selects the page's own dot
    // under that host.
    constexpr RedDotType kHosts[] = {RedDotType::None, RedDotType::FestivalActivity, RedDotType::NewActivity,
                                     RedDotType::PayGachaActivity};
    return CheckRedDot(kHosts[activity.ActivityType], activity.Type);
  }
  void Press(std::string_view press) {
    // Without a colon, find gives npos, which is cut to the length. "OnClickIconBtn:0" splits at
    // 14 into the handler and "0"; "OnClickTask" yields itself and an empty value. The second min
    // keeps substr from starting beyond the end, where it would throw.
    const size_t colon = std::min(press.find(':'), press.size());
    engine::Press(press.substr(0, colon), press.substr(std::min(colon + 1, press.size())));
    run.Play(1);
  }
  bool WaitFor(const char* screen) {
    // Allows up to 40 seconds and stops as soon as the window is there. Asking once more
    // afterwards counts a window that opened in the last second.
    for (int second = 0; second < 40 && !Utils::UI::IsOpen(screen); ++second) run.Play(1);
    return Utils::UI::IsOpen(screen);
  }
};

struct AllKinds : Activity, testing::WithParamInterface<Kind> {
  AllKinds() {
    constexpr int32_t kEquipmentPool = 2;  // heroes show themselves one by one, not in UIOpenBox
    // Rows such as Gacha and Discount wait for UIOpenBox, so the equipment pool is left as the
    // sole entry.
    run.Edit<DRRandomGacha>(1).GachaID = {{kEquipmentPool, 1}};
  }
};

TEST_P(AllKinds, PaysAndShowsItsRewardOnceInEachRun) {
  const Kind& kind = GetParam();
  const DRActivityList& activity = *Utils::Table::Load<DRActivityList>(kind.activity);
  // An activity that has another run after its end time is played twice. The second pass proves
  // that claims and progress of the first one don't carry over.
  const bool returns = localserver::NextRunOf(activity, activity.EndTime).has_value();
  for (int runs = 1; runs <= (returns ? 2 : 1); ++runs) {
    SCOPED_TRACE("run " + std::to_string(runs));
    EnterActivity(kind.activity);
    kind.prepare(*this);
    run.Play(1);
    // Asked after `prepare` has made something claimable and before the page opens, because the
    // dot has to lead the player there.
    EXPECT_TRUE(kind.dot == kNoDot || ShowsItsDot(kind))
        << "no red dot leads to what can be claimed: a page needs a row of kPageDots in "
           "ui/reddot/festival_dots.cpp, a screen a rule beside it";
    OpenPage(kind);
    for (const std::string& record : App::State<Features>().ReadUnloaded())
      EXPECT_THAT(record, testing::Not(testing::HasSubstr("proto::activity")))
          << "no row of app/hub/login_loads.cpp loads it";
    // Read after `prepare`, so that grants and purchases made there don't count as gains. Whatever
    // the presses pay in the currency that is won belongs in `stake`.
    const auto before = ServerWallet();
    for (const char* press : kind.presses) Press(press);
    kind.finish(*this);

    // This must stop the test, since the next steps look into the window.
    ASSERT_TRUE(WaitFor(kind.shownOn)) << "in its second run an activity begins anew by its .new_day hook";
    run.Play(4);  // the cells appear one by one
    EXPECT_NE(ServerWallet(), before);
    ExpectTheGainsAreShown(kind, before);
    // Closing the window makes room for a second one. If the reward was announced twice, it would
    // open within these five seconds. UIAward is asked for by name as well, because `shownOn` may
    // be another window.
    Utils::UI::DeleteUI(kind.shownOn);
    run.Play(5);
    EXPECT_FALSE(Utils::UI::IsOpen(kind.shownOn));
    EXPECT_FALSE(Utils::UI::IsOpen("UIAward"));
    EXPECT_FALSE(ClickLock::Held());
    EXPECT_EQ(run.log.errors, 0);
    Utils::UI::CloseAll();
  }
}

// What is bought, drawn or free ends with its event. The resident activity goes on.
constexpr std::string_view kNeverOwed[] = {"Resident", "LuckyDraw", "Wheel", "WheelPacks", "Gacha",
                                           "GiftBag",  "TurnCard",  "Vote",  "Cashback"};

// TestBody is pure virtual in testing::Test. With an empty one, a whole player can be created as a
// local variable within a test.
struct Visit : Activity {
  void TestBody() override {}
};

// Other lists end on the same day, so two players who differ only in the last press are compared.
TEST(ActivitiesAtTheirEnd, MailWhatIsNotClaimed) {
  for (const Kind& kind : kKinds) {
    if (kind.dot == kNoDot || Contains(kNeverOwed, kind.name)) continue;
    // Plays the row with a fresh player up to the end of the activity and returns what he is
    // mailed. Without `claims` the last press is left out: in DrawRewards he still opens the box
    // but doesn't press OnReceiveBtn.
    const auto mailed = [&](bool claims) {
      Visit visit;
      visit.EnterActivity(kind.activity);
      kind.prepare(visit);
      visit.OpenPage(kind);
      for (const char* press : kind.presses)
        if (claims || press != kind.presses.back()) visit.Press(press);
      visit.WaitForEndOf(kind.activity);
      visit.LogInAgain();
      return MailedAfterEvents();
    };
    const IntMap claimed = mailed(true), left = mailed(false);
    // Mails of other lists reach both players and cancel out. If one gets 20 gold and the other
    // 50, the 30 more can only come from the reward that was left.
    EXPECT_TRUE(std::ranges::any_of(left, [&](auto& item) { return item.second > claimed.Get(item.first); }))
        << kind.name << " mails nothing of what was reached and not claimed: its .ends hook must call "
        << "MailInstead. If it owes nothing, add it to kNeverOwed";
  }
}

using ActivitiesCalendar = PlayerScreens;
// Compares kinds and not ids, so a further activity of a known kind needs no new row.
TEST_F(ActivitiesCalendar, HasOnlyKindsThatAreTestedHere) {
  for (const DRActivityList& activity : Utils::Table::LoadAll<DRActivityList>())
    EXPECT_TRUE(std::ranges::any_of(kKinds,
                                    [&](const Kind& kind) {
                                      return Utils::Table::Load<DRActivityList>(kind.activity)->Type ==
                                             activity.Type;
                                    }))
        << "ActivityList has the kind " << activity.Type << " (" << activity.Id
        << "), which needs a row in kKinds above";
}

// The row's name ends the name of its test. GoogleTest requires such names to be unique and made
// of letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(Activities, AllKinds, testing::ValuesIn(kKinds),
                         [](const auto& info) { return info.param.name; });

}  // namespace
