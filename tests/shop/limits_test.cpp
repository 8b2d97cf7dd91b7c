/*
 * Tests what the shops sell, how often they sell it and what they refuse. Most tests repeat a
 * purchase with UseUp until it is refused and compare the number of successes with the limit, so
 * they grant more currency than the limit can use or just enough to make the price visible. Days
 * are passed by moving the app's clock. Requests go through the client's Shop and ExchangeShops,
 * and the server's data is changed directly where a state would take too long to reach.
 */
#include "data/guild/guild.h"
#include "data/shop/daily_goods.h"
#include "data/shop/exchange_shops.h"
#include "data/walls/wall_rules.h"
#include "engine/core/text.h"
#include "shop_run.h"
#include "util/time_help.h"
#include "wall.pb.h"

using namespace proto::shop;

namespace {

// The text holds the id of the goods and the number wanted, as in "100101,1".
Task<bool> BuyCommonGoods(const std::string& extra) {
  CommonShopReq request;
  request.set_action(COMMONSHOP_BUY);
  request.set_extra(extra);
  return Global<ExchangeShops>().ReqCommonShopInfo(request);
}

}  // namespace

struct ShopLimits : ShopRun {
  // Stops at the first refusal, whatever its reason, so the currency must outlast the limit. Goods
  // without a limit would end at 30 and not hang the test.
  int UseUp(const std::function<Task<bool>()>& buy) {
    int times = 0;
    while (times < 30 && Await(buy())) ++times;
    return times;
  }
};

TEST_F(ShopLimits, ADayAWeekAndAMonthRenewWhatTheyShould) {
  run.Grant({{Const::CommonShopCostId, 9000}, {Const::GuildShopCostId, 9000}, {Const::VoidItemId, 9000}});
  EXPECT_FALSE(Await(BuyCommonGoods("300101,5"))) << "only for members of a guild";
  engine::Finish(Global<Guild>().RpcGuildApplyJoin("100101"), 0.1);
  // The four columns are a daily slot, two goods with weekly limits and the guild's goods with a
  // monthly one. The braces keep the calls in this order.
  const auto buyAll = [&] {
    return IntList{UseUp([] { return Global<Shop>().BuyShop(BUY_ITEM, 1, 1); }),
                   UseUp([] { return BuyCommonGoods("100101,1"); }),
                   UseUp([] { return Global<ExchangeShops>().RepCostVacuityShop(3, 5); }),
                   UseUp([] { return BuyCommonGoods("300101,5"); })};
  };
  const auto pass = [&](int days) {
    run.app.PassBy(double(days * Utils::TimeHelp::day));
    // The play after the jump lets the client notice the new day before it buys.
    run.Play(5);
  };
  EXPECT_EQ(buyAll(), (IntList{3, 3, 2, 2}));
  pass(1);  // from Thursday, 1 January
  EXPECT_EQ(buyAll(), (IntList{3, 0, 0, 0}));
  // Now Monday, 5 January: a new week has begun, but the month is the same and the last column
  // stays at 0.
  pass(3);
  EXPECT_EQ(buyAll(), (IntList{3, 3, 2, 0}));
  // Monday, 2 February, so the week and the month are both new.
  pass(28);
  EXPECT_EQ(buyAll(), (IntList{3, 3, 2, 2}));
}

// The goods are other ones by then, but a video that began before midnight has been watched.
TEST_F(ShopLimits, TheFirstCallOfADayClaimsWhatIsFreeAndBuysNothing) {
  OpenAllFunctions(run);
  run.Grant({{Const::DiamondID, 1000}, {Const::GoldID, 90'000}});
  for (auto [slot, done] : {std::pair{1, true}, {3, false}}) {
    // Stops 20 seconds before the day changes. The 30 seconds passed below end 10 seconds into the
    // new day, and the purchase is the first call the server gets in it.
    run.app.PassBy(double(Utils::TimeHelp::GetAfterDawnTime() - Utils::TimeHelp::CurTime() - 20));
    EXPECT_TRUE(Await(Global<Shop>().BuyShop(GET, 0)));
    run.app.PassBy(30);
    // Slot 1 is free and still granted. Slot 3 costs something and is refused, as the player would
    // be paying for goods he has not seen.
    EXPECT_EQ(Await(Global<Shop>().BuyShop(BUY_ITEM, slot, 1)), done) << slot;
  }
}

TEST_F(ShopLimits, GoldIsFreeThreeTimesAndThenCostsDiamonds) {
  run.Grant({{Const::DiamondID, 39}});
  // With the free flag set, the fourth request is refused instead of being charged, although 39
  // diamonds would pay for it.
  EXPECT_EQ(UseUp([] { return Global<Shop>().BuyShop(BUY_GOLD, 401, 0, true); }), 3);
  EXPECT_EQ(Owned(Const::DiamondID), 39) << "the free button, after another device has used up the claims";
  // Without the flag one purchase costs 20. The 19 left do not pay for another.
  EXPECT_EQ(UseUp([] { return Global<Shop>().BuyShop(BUY_GOLD, 401); }), 1);
  EXPECT_EQ(Owned(Const::DiamondID), 19);
  // The first 4 is the number of purchases, three free and one paid.
  EXPECT_EQ(Owned(Const::GoldID), 4 * 4 * 120);
}

TEST_F(ShopLimits, ASlotCostsItsDiscountedPriceUntilTheGoodsAreRefreshed) {
  OpenAllFunctions(run);
  run.Login();
  const auto slot = [] { return Global<Shop>().ShopInfo->daily_shop().shop_items().at(3); };
  SetOwned(Const::DiamondID, DailyPrice(slot()) - 1);
  EXPECT_FALSE(Await(Global<Shop>().PrcBuyDailyShop(3)));
  // One diamond completes the price and 1000 are left over, so the second purchase fails because
  // the slot is sold out.
  run.Grant({{Const::DiamondID, 1001}});
  EXPECT_EQ(UseUp([] { return Global<Shop>().PrcBuyDailyShop(3); }), 1);
  EXPECT_EQ(Owned(Const::DiamondID), 1000);
  // A copy of what the screen showed before the goods are refreshed.
  auto shown = slot();
  EXPECT_EQ(UseUp([] { return Global<Shop>().PrcAdsDailyShop(); }), 3);
  EXPECT_EQ(slot().buy_count(), 0);
  // The refresh could happen to bring the same goods at the same price. The changed price makes
  // sure that the copy differs from the slot.
  shown.set_price(slot().price() + 10);
  EXPECT_FALSE(Await(Global<Shop>().BuySlot(shown))) << "another device has refreshed the goods";
  EXPECT_TRUE(Await(Global<Shop>().BuySlot(slot())));
}

TEST_F(ShopLimits, NobodyIsOfferedMaterialsForWhatIsFinished) {
  constexpr int32_t kWallStone = 209003, kTop = 1000;
  OpenAllFunctions(run);
  const auto offered = [&] {
    std::set<int32_t> goods;
    // The goods are random, so thirty fillings are gathered. Clearing the daily shop makes the
    // next GET fill it anew without waiting for a day.
    for (int day = 0; day < 30; ++day) {
      run.Change([](auto& call) { call.player.template Change<proto::shop::ShopInfo>().clear_daily_shop(); });
      EXPECT_TRUE(Await(Global<Shop>().BuyShop(GET, 0)));
      for (const auto& [position, item] : Global<Shop>().ShopInfo->daily_shop().shop_items())
        for (const auto& [id, count] : item.rewards()) goods.insert(engine::ParseOr0(id));
    }
    return goods;
  };
  const auto materials =
      testing::AllOf(testing::Contains(Const::DemonCrystalID), testing::Contains(kWallStone));
  // Both materials must turn up at first, otherwise their absence at the end would prove nothing.
  EXPECT_THAT(offered(), materials);
  run.Change([](auto& call) {
    auto& talents = call.player.template Change<proto::user::EvolveData>();
    talents.set_commons(kTop);
    talents.set_special(kTop);
    auto& wall = call.player.template Change<proto::wall::WallData>();
    wall.set_level(kTop);
    // The wall's level is set first, because the list of its skills depends on it.
    for (const auto& [skill, level] : WallSkillsAt(wall.level()))
      (*wall.mutable_skills())[skill] = Const::MaxWallSkillLevel;
  });
  const auto now = offered();
  EXPECT_FALSE(now.contains(Const::DemonCrystalID) || now.contains(kWallStone));
}

TEST_F(ShopLimits, KeepsakesBecomeCrystalsThatBuyGoods) {
  run.Grant({{226001, 30}});
  EXPECT_TRUE(Await(Global<ExchangeShops>().RepExchangeCrystal({"226001,30"})));
  EXPECT_TRUE(Await(Global<ExchangeShops>().RepCostCrystalShop(1, 1)));
  EXPECT_EQ(Owned(226001), 0);
  EXPECT_EQ(Owned(Const::RecruitCard), 1);
}

TEST_F(ShopLimits, Refusals) {
  // Enough of each currency, so that no request is refused merely for being too dear.
  run.Grant({{Const::DiamondID, 5000}, {Const::CommonShopCostId, 5000}, {Const::VoidItemId, 5000}});
  auto& shop = Global<Shop>();
  auto& exchange = Global<ExchangeShops>();
  // Kept as functions, so that each request starts only when its turn comes. Negative numbers are
  // among them because they would pay the buyer, and 4 is more than the weekly 3.
  const std::function<Task<bool>()> requests[] = {
      [&] { return shop.PrcBuyShopGems(301); },     // costs money
      [&] { return shop.PrcBuyShopLevel(93221); },  // too
      [&] { return shop.BuyShop(BUY_GOLD, 301); },
      [&] { return shop.BuyShop(BUY_ITEM, 99, 1); },
      [&] { return shop.BuyShop(ADGIFT, 5); },  // not the next step
      [&] { return shop.BuyShop(ADGIFT, 1); },  // of the talents
      [&] { return exchange.RepCostVacuityShop(1, -1); },
      [&] { return exchange.RepExchangeCrystal({"203001,5"}); },
      [] { return BuyCommonGoods("100101,-2"); },
      [] { return BuyCommonGoods("100101,4"); },
      [] { return BuyCommonGoods("100101"); },
  };
  for (auto& request : requests) EXPECT_FALSE(Await(request())) << &request - requests;
  // A refused request must not have taken or given any of the currencies.
  for (int32_t item : {Const::DiamondID, Const::CommonShopCostId, Const::VoidItemId})
    EXPECT_EQ(Owned(item), 5000);
}
