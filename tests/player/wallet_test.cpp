// What the player owns, and how it comes: grants, energy, boxes, rewards.
#include "data/player/wallet.h"

#include "app/player_run.h"
#include "data/core/ask.h"
#include "data/player/energy.h"
#include "data/player/rewards.h"
#include "engine/host/device.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "framework/enumerations/shop.h"
#include "localserver/records.h"
#include "tables/constant_tables.h"
#include "tables/item_tables.h"
#include "user.pb.h"

using Const::TableDefine::ConstType;
using Const::TableDefine::CurrencyType;
using engine::Finish;
using proto::user::UserEnergeInfo;

namespace {

// The box used by the two tests that open it. RefusalsChangeNothing also spells 228001 out inside
// its JSON payloads, so a change here has to be made there too.
constexpr int32_t kCrate = 228001;

// Three listeners watch the same grants at different grain: bar collects the gold handed to the
// display, cards counts changes of one item, and all counts changes of whatever kind.
TEST(Wallet, FollowsWhatTheServerGrants) {
  PlayerRun run;
  run.Login();
  auto& wallet = Global<Wallet>();
  std::vector<int64_t> bar;
  int cards = 0, all = 0;
  wallet.WalletUpdate.Add(Owner(run.ears), [&](const UserWallet& w) { bar.push_back(w.gold); });
  wallet.OnItems(Owner(run.ears), {Const::RecruitCard}, [&] { ++cards; });
  wallet.ItemChangeUpdate.Add(Owner(run.ears), [&](const Wallet::Amounts&) { ++all; });
  wallet.ReceiveInfo->Reset();

  // Each grant fits an int32_t, but together they make 4,000,000,000, past the limit of
  // 2,147,483,647. The balance therefore has to be held in 64 bits.
  run.Grant({{Const::GoldID, 2'000'000'000}});
  run.Grant({{Const::GoldID, 2'000'000'000}});
  EXPECT_EQ(wallet->gold, 4'000'000'000);
  EXPECT_EQ(wallet.GetItemCount(Const::GoldID), wallet->gold);
  EXPECT_TRUE(bar.empty()) << "the bar waits for the coins";
  // Two refreshes, yet 4,000,000,000 reaches the bar once: the Reset between them marks it as
  // shown. With Immediately set, the grant of 5 then goes to the bar without a refresh.
  wallet.RefreshWalle();
  wallet.ReceiveInfo->Reset();  // the bar has shown it
  wallet.RefreshWalle();
  wallet.ReceiveInfo->Immediately = true;
  run.Grant({{Const::GoldID, 5}});
  EXPECT_EQ(bar, (std::vector<int64_t>{4'000'000'000, 4'000'000'005}));

  EXPECT_EQ(cards, 0);
  run.Grant({{Const::RecruitCard, 3}});
  // The listener hears of the change, not of each card: three cards in one grant make one call.
  EXPECT_EQ(cards, 1);
  // Four grants so far: gold twice, then 5 gold, then the cards.
  EXPECT_EQ(all, 4);
  const auto bag = wallet.ItemList();
  EXPECT_EQ(bag.back().Table->Id, Const::RecruitCard);
  EXPECT_EQ(bag.back().Count, 3);

  // How many levels the experience is worth depends on the tables, so the test asks just for a
  // rise.
  const int64_t level = wallet->level;
  run.Grant({{Const::ExpID, 100'000}});
  EXPECT_GT(wallet->level, level);
  EXPECT_EQ(wallet.GetItemCount(0), 0);

  // A message counts as a whole or not at all; what is at nothing leaves the bag.
  run.link->Say(1, R"({"204001":1,"210005":"many"})");
  // The good value for 204001 stands next to an unreadable one. Had it been applied on its own,
  // the gold would have changed.
  run.Play(0.2);
  EXPECT_EQ(wallet->gold, 4'000'000'005);
  run.link->Say(1, R"({"content":"{}","sence":"x","change":"?","210005":0,"999999":5})");
  run.Play(0.2);
  // The text members and the unknown 999999 must not make the message fail, or its zero would be
  // lost and the cards would still be here.
  for (auto& item : wallet.ItemList()) EXPECT_NE(item.Table->Id, Const::RecruitCard);
}

TEST(Wallet, ReportsWhyThingsCameAndWent) {
  PlayerRun run;
  run.Login();
  App::State<BuildSettings>().platfrom = PlatformType::Google;
  auto& calls = App::State<engine::Device>().calls;
  // Looks for a piece of text in every argument of every recorded device call, so the checks don't
  // depend on which call carries a report or on its position.
  auto told = [&](const std::string& what) {
    return std::any_of(calls.begin(), calls.end(), [&](auto& call) {
      for (auto& argument : call.arguments)
        if (argument.find(what) != std::string::npos) return true;
      return false;
    });
  };
  // Drops what the login itself has recorded. The list isn't cleared again, so the check that no
  // level-up was reported has to come before the experience is granted.
  calls.clear();
  run.Grant({{Const::GoldID, 5}, {Const::RecruitCard, 2}});
  EXPECT_TRUE(told("resource_change"));
  EXPECT_TRUE(told(R"("reason":"Test")"));
  // The player starts without these cards, so the change and the amount afterwards are both 2.
  EXPECT_TRUE(told(R"("change_num":2,"change_after":2)"));
  EXPECT_FALSE(told("userLevel_up"));
  run.Grant({{Const::ExpID, 100'000}});
  EXPECT_TRUE(told("userLevel_up"));
}

TEST(Wallet, SaysWhatIsMissing) {
  PlayerRun run;
  App::State<BuildSettings>().languageReplace = false;  // toasts show their keys
  run.Login();
  run.Grant({{Const::GoldID, 10}, {Const::DiamondID, 10}, {Const::RecruitCard, 10}});
  const auto& wallet = Global<Wallet>();
  for (auto [type, item] : {std::pair(CurrencyType::Gold, 0),
                            {CurrencyType::Diamond, 0},
                            {CurrencyType::Item, Const::RecruitCard}}) {
    // The limit is inclusive: owning 10 covers a cost of 10 and falls short of 11. The item id
    // matters for CurrencyType::Item; the other two pass 0.
    EXPECT_TRUE(wallet.IsEnoughCurrency(type, 10, item, {}, false));
    EXPECT_FALSE(wallet.IsEnoughCurrency(type, 11, item, {}, false));
  }
  // Money is never covered by the wallet, not even at a cost of 0.
  EXPECT_FALSE(wallet.IsEnoughCurrency(CurrencyType::Money, 0, 0, {}, false));
  EXPECT_TRUE(wallet.CheckDiamondCost(10));
  run.Play(0.2);
  // Four refusals have gone by with false as the last argument, and none may leave a toast. The
  // short Play before gives one time to appear.
  EXPECT_EQ(run.Texts("UITips"), StringList{});
  EXPECT_FALSE(wallet.CheckDiamondCost(11));
  run.Play(0.2);
  EXPECT_EQ(run.Texts("UITips"), StringList{"DiamondNotEnough_Title"});
}

TEST(Wallet, BoxesGiveWhatThePlayerChooses) {
  PlayerRun run;
  LoadTable("Drop");
  run.Login();
  run.Grant({{kCrate, 3}});
  // Contents come from the tables, from the item through its DropId to the first weighted entry,
  // so the test follows a change of the box's data.
  const auto drop = Utils::Table::Load<DRDrop>(Utils::Table::Load<DRItem>(kCrate)->DropId);
  const auto choice = ReadParts<DropEntry>(*drop, &DRDrop::DropWeight).at(0);
  // Taken before the call, so that what the box grants is collected here and not by the pop-up.
  auto rewards = Global<Rewards>().Hold();
  EXPECT_TRUE(Finish(Global<Wallet>().RpcUsingItem(kCrate, 2, choice.Item)));
  EXPECT_EQ(Global<Wallet>().GetItemCount(kCrate), 1);
  // Two boxes opened with one choice give twice that entry's count, as a single sum.
  EXPECT_EQ(rewards.Take(), (IntMap{{choice.Item, 2 * choice.Count}}));
}

TEST(Energy, GrowsWithTimeAndIsSold) {
  PlayerRun run;
  run.Login();
  auto& energy = Global<Energy>();
  auto& wallet = Global<Wallet>();
  const int64_t most = energy.EnergeMax(), interval = energy.EnergeInterval();
  const auto asked = [&] { return run.link->Count("rpc/rpc_buy_energe"); };
  // Longer than one interval, so a store that still had room would have asked by now.
  run.Play(interval + 20, 1);
  EXPECT_EQ(asked(), 0) << "it is full";

  run.Change([&](auto& visit) { Spend(visit, {{Const::EnergyID, 3}}, "Test"); });
  run.Play(2 * interval + 20, 1);
  // Three spent and two intervals passed: most - 3 + 2. The extra 20 seconds leave time for the
  // calls.
  EXPECT_EQ(wallet->energe, most - 1);
  EXPECT_GE(asked(), 2);
  // Bounded from above too, so that the game doesn't keep asking while a point isn't due.
  EXPECT_LT(asked(), 6);
  // One point is missing and three intervals pass, yet the store must stop at its maximum.
  run.app.PassBy(double(3 * interval));
  run.Login();
  EXPECT_EQ(wallet->energe, most) << "at the next login at once";
  run.Change([&](auto& visit) { Spend(visit, {{Const::EnergyID, 1}}, "Test"); });
  // At the login the point is still 20 seconds away; the 30 seconds played afterwards cover it.
  run.app.PassBy(double(interval - 20));
  run.Login();
  run.Play(30, 1);
  EXPECT_EQ(wallet->energe, most) << "also when it is due soon after a login";
  run.Change([&](auto& visit) { Spend(visit, {{Const::EnergyID, 1}}, "Test"); });
  // No login follows this time, so the running game has to notice by itself that the point is
  // overdue.
  run.app.PassBy(double(interval + 10));
  run.Play(5, 1);
  EXPECT_EQ(wallet->energe, most) << "or when the player comes back to the game";

  run.Grant({{Const::DiamondID, 100}});
  const int64_t price = Const::GetTableConst(ConstType(37)), more = Const::GetTableConst(ConstType(36));
  bool shown = false;
  wallet.WalletUpdate.Add(Owner(run.ears), [&](const auto&) { shown = true; });
  EXPECT_TRUE(Finish(energy.PrcBuyEnerge("gem")));
  EXPECT_FALSE(shown) << "the bar waits for the bolts";
  EXPECT_EQ(wallet->gem, 100 - price);
  // Bought energy goes on top of a full store; the maximum limits only what grows with time.
  EXPECT_EQ(wallet->energe, most + more);
  EXPECT_EQ(energy.EnergeInfo->times_gem(), 1);
}

TEST(Energy, WhoSpendsFromAFullStoreIsToldTheRightTimeOfTheNextPoint) {
  PlayerRun run;
  run.Login();
  run.Play(100, 1);
  int64_t counted_from = 0;
  run.Change([&](auto& visit) {
    Spend(visit, {{Const::EnergyID, 1}}, "Test");
    // Read within the same visit, directly after Spend, so this is the server's own time. The
    // client's copy may differ from it by a second at most. The template keyword is needed because
    // visit has a deduced type.
    counted_from = visit.player.template Get<proto::user::UserEnergeInfo>().last_time();
  });
  EXPECT_NEAR(Global<Energy>().EnergeInfo->last_time(), counted_from, 1);
}

TEST(Wallet, RefusalsChangeNothing) {
  PlayerRun run;
  LoadTable("Drop");
  run.Login();
  // One diamond less than 40, which isn't enough for the first case; the single box lets the using
  // cases fail for their own reasons.
  run.Grant({{kCrate, 1}, {Const::DiamondID, 39}});
  struct {
    const char *id, *payload;
    const char* code;
  } const cases[] = {
      {"rpc_buy_energe", "gem", "GemNotEnough"},
      {"rpc_buy_energe", "free", "BadInput"},
      {"rpc_using_item", "{", "BadInput"},
      {"rpc_using_item", R"({"action":"ITEM_USING","item":{"itemId":228001,"num":1},"extra":"1"})",
       "BadInput"},
      {"rpc_using_item", R"({"action":"ITEM_USING","item":{"itemId":228001,"num":-1},"extra":"213001"})",
       "BadInput"},
      {"rpc_using_item", R"({"action":"ITEM_USING","item":{"itemId":210005,"num":1},"extra":"213001"})",
       "BadInput"},
  };
  // Writes the server's wallet and energy records as one text, so that a single comparison catches
  // a change in either.
  const auto server = [&] {
    std::string all;
    run.Change([&](auto& visit) {
      all = engine::WriteRecord(visit.player.template Get<localserver::Wallet>()) +
            ToJson(visit.player.template Get<UserEnergeInfo>());
    });
    return all;
  };
  const std::string before = server();
  for (auto& c : cases) {
    EXPECT_THAT([&] { Finish(AskTextOrThrow({c.id, c.payload})); },
                testing::ThrowsMessage<std::exception>(testing::HasSubstr(c.code)))
        << c.payload;
    // Compared after each case, so a refusal that has already taken something is reported with its
    // own payload.
    EXPECT_EQ(server(), before) << c.payload;
  }
}

}  // namespace
