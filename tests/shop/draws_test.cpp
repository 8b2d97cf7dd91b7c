/*
 * Tests drawing from the shop's pools: prices, limits, odds, guarantees, repeated heroes and the
 * daily discounted draw. Several tests walk through the schedule table instead of naming pools, so
 * they skip rows without a shop or a running pool and some check that enough was left. Most draws
 * go through the client's Shop, while the odds are measured on the server function itself and
 * rolled back. Balances are set to the exact amount needed, so that what is left tells the price.
 * The discount tests must call InitDailyDiscountInfo first, because there is no offer to roll or
 * draw before it.
 */
#include <set>

#include "data/player/drop_tables.h"
#include "data/shop/discount_draws.h"
#include "data/shop/draw_pools.h"
#include "data/shop/draw_rules.h"
#include "framework/enumerations/items.h"
#include "game/whole_game.h"
#include "localserver/calls/shop/pools.h"
#include "localserver/heroes.h"
#include "shop_run.h"
#include "tables/draw_tables.h"
#include "tables/equipment_tables.h"
#include "tables/hero_tables.h"
#include "tables/load.h"
#include "tables/pass_tables.h"
#include "ui/widgets/item_look.h"
#include "util/time_help.h"

using Const::TableDefine::GachaType;
using Const::TableDefine::Quality;
using Utils::Table::LoadAll;

struct ShopDraws : ShopRun {
  // Flattens all tiers of a drop into one set of items. Amounts and chances are lost, so it
  // answers only whether something can be won.
  static std::set<int32_t> GoodsOf(int32_t drop) {
    std::set<int32_t> ids;
    for (auto& tier : TiersOf(drop))
      for (auto& line : tier.lines) ids.insert(line.item);
    return ids;
  }
  // A refusal comes back as null, so the result tells only whether the server accepted the draw.
  bool Draw(int32_t pool, int32_t count, bool free = false) {
    return Await(Global<Shop>().PrcBuyEquipGacha(ShopRow(pool), count, free)) != nullptr;
  }
  // Draws on the server from a fresh pool, running or not. A hero who came as keepsakes is listed as himself.
  std::vector<ItemCount> DrawAndRollBack(const DRGachaSchedule& schedule, int32_t count) {
    const DRShop& row = *ShopRow(schedule.ShopId);
    proto::shop::RspGacha answer;
    run.Change([&](localserver::CallContext& call) {
      auto& group = GroupIn(call.player.Change<proto::shop::ShopInfo>(), GroupOfStore(row.Type));
      // The pool is entered under the shop row by hand, with the schedule's id, which is why a
      // pool that is not running can be drawn from too.
      auto& pool = (*group.mutable_gachas())[row.Id];
      pool.set_id(schedule.Id);
      pool.set_total_count(1);  // the very first recruit is fixed
      answer = localserver::Draw(call, row, count);
      // The pushes are dropped together with the changes, so the client is not told of items that
      // the rollback takes away again.
      call.pushes.clear();
      call.player.Rollback();
    });
    std::vector<ItemCount> all;
    for (const auto& result : answer.rewards()) {
      const int32_t item = std::stoi(result.id());
      // A converted result names the keepsake, not the hero. The hero is the one whose UnlockItem
      // has that item, and he is counted once however many keepsakes came.
      const auto owner = [&](const DRRole& hero) { return hero.UnlockItem.Has(item); };
      all.push_back(result.trans() ? ItemCount{Utils::Table::FindItem<DRRole>(owner)->Id, 1}
                                   : ItemCount{item, result.num()});
    }
    return all;
  }
};

TEST_F(ShopDraws, PoolsHoldEveryHeroAndEveryLineOfEquipment) {
  std::set<int32_t> goods, lines;
  for (const DRGachaSchedule& schedule : LoadAll<DRGachaSchedule>())
    if (schedule.ShopId != 0) goods.merge(GoodsOf(ShopRow(schedule.ShopId)->Content));
  // Heroes with ShowState 3 are exempt and need not be in a pool.
  for (const DRRole& hero : LoadAll<DRRole>())
    EXPECT_TRUE(hero.ShowState == 3 || goods.count(hero.Id)) << hero.Id;
  for (const DREquipment& piece : LoadAll<DREquipment>())
    if (goods.count(piece.Id)) lines.insert(piece.Id - piece.QualityLevel);
  for (const DREquipment& piece : LoadAll<DREquipment>())
    EXPECT_TRUE(lines.count(piece.Id - piece.QualityLevel)) << piece.Id;
}

TEST_F(ShopDraws, EveryRunningPoolTakesExactlyItsPrice) {
  for (const DRGachaSchedule& schedule : LoadAll<DRGachaSchedule>()) {
    const auto row = ShopRow(schedule.ShopId);
    if (!row || !Global<Shop>().Pool(*row)) continue;
    for (int32_t count : {1, 10}) {
      SCOPED_TRACE(std::to_string(row->Id) + " x" + std::to_string(count));
      // The price depends on the tickets owned, so they are emptied before PriceOf is asked.
      for (auto& [ticket, each] : row->ItemId) SetOwned(ticket, 0);
      const DrawCost cost = Global<Shop>().PriceOf(*row, count);
      // One short must be refused and the missing one must be enough. With a price of 1080, 1079
      // fails and 1080 leaves 0, so the pool takes neither more nor less than it says.
      SetOwned(cost.item, cost.amount - 1);
      EXPECT_FALSE(Draw(row->Id, count));
      run.Grant({{cost.item, 1}});
      EXPECT_TRUE(Draw(row->Id, count));
      EXPECT_EQ(Owned(cost.item), 0);
    }
  }
}

// "2% chance of 1 more letter with each draw, up to 1 a day" and "50 gold with every draw".
TEST_F(ShopDraws, BoxLevelsAddTheirGiftsUpToTheDailyNumber) {
  constexpr int32_t kCertain = 10'000, kDraws = 10;
  // One draw for each group, and for boxes one each for the ordinary and the high gifts, which
  // have separate lists in the table. Other pools of the same kind are skipped.
  std::set<std::pair<int32_t, bool>> tried;
  for (const DRGachaSchedule& schedule : LoadAll<DRGachaSchedule>()) {
    const auto row = ShopRow(schedule.ShopId);
    if (!row || !Global<Shop>().Pool(*row) || row->BoxExp < 1) continue;
    const auto group = int32_t(GroupOfStore(row->Type));
    const auto& levels = GetBoxPrivilegeList(group);
    const bool boxes = PoolGroup(group) == PoolGroup::Equip, high = boxes && BoxIndex(*row) > 1;
    if (levels.empty() || !tried.emplace(group, high).second) continue;
    SCOPED_TRACE(row->Id);
    // Writes into the loaded table itself, so the changed chance also holds for later rounds. They
    // read other lists, because tried lets each list through once.
    auto& level = const_cast<DRBoxPrivilege&>(*levels.front());
    IntList& chance = high ? level.HighExtraDraw : level.ExtraDraw;
    chance[0] = kCertain;
    // With a certain chance ten draws would give ten gifts, so only the daily number in chance[1]
    // holds them back. Pools that are not boxes add a fixed gift for each draw: 50 gold make 500
    // after ten.
    IntMap gifts = localserver::Times(high ? level.HighExtraItem : level.ExtraItem, chance[1]);
    if (!boxes) gifts.Add(level.BounsItem, level.Bouns * kDraws);
    // Emptied so that what is owned after the draw is just what the draw gave.
    for (const auto& [gift, count] : gifts) SetOwned(gift, 0);
    const DrawCost cost = Global<Shop>().PriceOf(*row, kDraws);
    SetOwned(cost.item, cost.amount);
    ASSERT_TRUE(Draw(row->Id, kDraws));
    for (const auto& [gift, count] : gifts) EXPECT_EQ(Owned(gift), count) << gift;
  }
  // Guards against a table in which the loop skips nearly everything and passes without testing.
  EXPECT_GT(tried.size(), 3u);
}

TEST_F(ShopDraws, TicketsComeFirstAndOnlyTheFirstTenAreCheaper) {
  run.Grant({{Const::RecruitCard, 10}, {Const::DiamondID, 600 + 1080}});
  // The loop value is what must be left after the draw. Ten tickets pay alone and leave 1680. Nine
  // are not enough, so the next ten draws cost 600 and leave 1080, and the ten after that cost the
  // full 1080.
  for (int64_t diamondsLeft : {1680, 1080, 0}) {
    SetOwned(Const::RecruitCard, diamondsLeft == 1680 ? 10 : 9);
    ASSERT_TRUE(Draw(kRecruit, 10));
    EXPECT_EQ(Owned(Const::DiamondID), diamondsLeft);
  }
}

// DRAWS=100000 asks for more.
TEST_F(ShopDraws, EveryPoolFollowsItsShownOddsAndKeepsItsGuarantees) {
  constexpr int32_t kBatch = 500;  // rolled back afterwards, so that the bag stays small
  // A number that is not a multiple of kBatch is rounded up to whole batches.
  const int64_t draws = EnvironmentOr("DRAWS", 2000);
  for (const DRGachaSchedule& schedule : LoadAll<DRGachaSchedule>()) {
    const auto row = ShopRow(schedule.ShopId);
    if (!row || TiersOf(row->Content).empty()) continue;  // a pool without goods never opens
    SCOPED_TRACE(row->Id);
    // The last tier holds the lowest goods. A guarantee that could win exactly these would promise
    // nothing.
    std::set<int32_t> lowest;
    for (auto& line : TiersOf(row->Content).back().lines) lowest.insert(line.item);
    for (auto& [every, drop] : row->BoxGuarantee)
      EXPECT_NE(GoodsOf(drop), lowest) << "draw " << every << " cannot win more";
    // Those of activities show a chance for each prize, the others one for each group.
    const bool byLine = GachaType(schedule.type) == GachaType::Activity;
    if (byLine)
      for (const int32_t prize : GoodsOf(row->BoxGuarantee.At(1).second))
        EXPECT_EQ(LookOf(prize).quality, int32_t(Quality::Golden)) << "announced as legendary";
    const DrawCardsData shown = *(byLine ? GetDrawCardsDataXXX : GetDrawCardsData)(row->Content);
    // By line, the item and its amount must both match the entry. By group, the item is looked up
    // among the goods of that group and must have the amount shown there.
    const auto belongs = [&](const ItemCount& won, size_t entry) {
      if (!byLine) return shown.itemlist.At(entry).second.Get(won.Item) == won.Count;
      return shown.id_rateList[entry].id == won.Item && shown.id_rateList[entry].nums == won.Count;
    };
    std::vector<int32_t> hits(shown.probility.size());
    int32_t ordinary = 0, missed = 0;
    for (int64_t done = 0; done < draws; done += kBatch) {
      // Starts again with each batch, because the rollback leaves a fresh pool and the guarantees
      // count from its beginning.
      int32_t number = 0;
      for (const ItemCount& won : DrawAndRollBack(schedule, kBatch)) {
        ++number;
        int32_t sure = 0;
        // When several guarantees fall on one draw, the last in the list wins. With steps of 10
        // and 50 in that order, draw 50 is checked against the drop of 50.
        for (auto& [every, drop] : row->BoxGuarantee)
          if (number % every == 0) sure = drop;
        if (sure) missed += !GoodsOf(sure).count(won.Item);
        // Guaranteed draws stay out of the odds, as they would push the better prizes above their
        // shown chance.
        if (sure) continue;
        ++ordinary;
        for (size_t entry = 0; entry < hits.size(); ++entry) hits[entry] += belongs(won, entry);
      }
    }
    EXPECT_EQ(missed, 0);
    ASSERT_GT(hits.size(), 1u);
    for (size_t entry = 0; entry < hits.size(); ++entry) {
      const double chance = shown.probility[entry];
      // The standard deviation of a share in that many draws. For a chance of 0.02 and 1800 draws
      // it is about 0.0033, which allows 0.0158 either way. The added 0.001 covers shown chances
      // that are cut to three digits.
      const double deviation = std::sqrt(chance * (1 - chance) / ordinary);
      EXPECT_NEAR(double(hits[entry]) / ordinary, chance, 4.5 * deviation + 0.001) << "entry " << entry;
    }
  }
}

TEST_F(ShopDraws, APageShowsAPoolInItsTiers) {
  std::string rows;
  const auto add = [&](const std::string& id, const std::string& choices, const std::string& goods = "",
                       const std::string& title = "") {
    rows += "\t" + id + "\t2\t1\t" + choices + "\t" + title + "\t" + goods + "\t\t\t\t\t\t\t\t\n";
  };
  // Drop 1 chooses between 2 with weight 1 and 3 with weight 2, which gives 0.333 and 0.666, cut
  // and not rounded. These two are the tiers of the page, and all that lies below them is gathered
  // into them.
  add("1", "(2,1);(3,2)");
  add("2", "(4,1)");
  add("3", "(5,1);(6,1)");
  add("4", "", "(203001,5,1)");
  add("5", "", "(204001,7,9);(205003,1,1)");
  add("6", "", "(206001,2,1)", "Shop_Supplies");
  ASSERT_TRUE(LoadTable("Drop", rows));
  const DrawCardsData shown = GetDrawCardsData(1).value();
  EXPECT_EQ(shown.probility, (FloatList{0.333f, 0.666f}));
  // Key 2 is the second tier, drop 3, with the goods of 5 and 6 together. The amount shown is the
  // second number of an entry, so (204001,7,9) appears as 7. The title of drop 6 passes up to the
  // tier as well.
  EXPECT_EQ(shown.itemlist.Get(2), (IntMap{{204001, 7}, {205003, 1}, {206001, 2}}));
  EXPECT_EQ(shown.titleDic, (IntStringMap{{2, "Shop_Supplies"}}));
}

TEST_F(ShopDraws, ADropThatIsFilledByRulePaysOutsideDrawsToo) {
  constexpr int32_t kGreenPieces = 932012;
  // No draw and no pool is involved here, so the goods must be worked out from the rule alone.
  const auto won = ProcessDropData(kGreenPieces);
  ASSERT_EQ(won.size(), 1u);
  EXPECT_TRUE(GoodsOf(kGreenPieces).count(won[0].Item));
}

TEST_F(ShopDraws, AHeroDrawnAgainComesAsKeepsakesAndTrainsTheOthers) {
  constexpr int32_t kScroll = 233001;
  // The first recruit is fixed, so owning 501011 beforehand makes this draw a repeat.
  run.Grant({{Const::RecruitCard, 1}, {501011, 1}});
  // Taken before the draw, because the scrolls are checked by their increase, while the keepsakes
  // are compared with the whole amount owned.
  const int64_t scrolls = Owned(kScroll);
  const DrawAnswer won = Await(Global<Shop>().PrcBuyEquipGacha(ShopRow(kRecruit), 1));
  ASSERT_TRUE(won);
  EXPECT_TRUE(won->rewards(0).trans());
  EXPECT_EQ(won->rewards(0).id(), "291311");
  EXPECT_EQ(won->rewards(0).num(), Owned(291311));
  ASSERT_GT(Owned(kScroll), scrolls);
  EXPECT_EQ(won->p_rewards(0).id(), std::to_string(kScroll));
  EXPECT_EQ(won->p_rewards(0).num(), Owned(kScroll) - scrolls);
}

TEST_F(ShopDraws, AFreeOpenWaitsNoLongerWhenTheClockIsSetBack) {
  ASSERT_TRUE(Draw(kSilverBox, 1, true));
  run.Change([](localserver::CallContext& call) {
    // The free opening was noted at a time that now lies ahead of the clock. UpdatePools must pull
    // it back to the present, or the player would wait the ten hours on top.
    const int64_t now = call.now - 10 * Utils::TimeHelp::hour;
    localserver::CallContext setBack{call.player, call.user, call.payload, now, call.random};
    localserver::UpdatePools(setBack);
    const auto& shop = call.player.Get<proto::shop::ShopInfo>();
    EXPECT_EQ(FindPool(shop, *ShopRow(kSilverBox))->free_time(), now);
  });
}

TEST_F(ShopDraws, Refusals) {
  run.Grant({{Const::DiamondID, 100'000}});
  // Uses up the free opening, so that the first case below is refused for asking again.
  EXPECT_TRUE(Draw(kSilverBox, 1, true));
  // There are diamonds enough for all of these, so no refusal comes from an empty purse, and none
  // may cost anything.
  const struct {
    int32_t pool, count;
    bool free;
  } cases[] = {{kSilverBox, 1, true}, {kGoldBox, 10, true},  {kRecruit, 1, true}, {kGoldBox, 0, false},
               {kGoldBox, -1, false}, {kGoldBox, 11, false}, {301, 1, false}};
  for (auto& c : cases) EXPECT_FALSE(Draw(c.pool, c.count, c.free)) << c.pool << " x" << c.count;
  EXPECT_EQ(Owned(Const::DiamondID), 100'000);

  // The free opening counts too: 1 + 9 * 10 = 91, so ten more would go over the hundred while nine
  // just fit.
  for (int i = 0; i < 9; ++i) ASSERT_TRUE(Draw(kSilverBox, 10));
  EXPECT_FALSE(Draw(kSilverBox, 10));  // nine of the day's hundred are left
  EXPECT_TRUE(Draw(kSilverBox, 9));
  EXPECT_GT(Global<Shop>().ShopInfo->equip_gacha().gacha_box_privilege().lv(), 1);
}

TEST_F(ShopDraws, TheDiscountComesOffTheFirstPriceAndUsesItUp) {
  constexpr int32_t kSlot = 1, kRecruitPool = 6;
  auto& discounts = Global<DiscountDraws>();
  ASSERT_TRUE(Await(discounts.InitDailyDiscountInfo()));
  // The offer is rolled at random, so the slot is pinned to the recruit pool at 0.8. The slot must
  // exist already, since at() throws for a missing one.
  run.Change([&](auto& call) {
    auto& slot = call.player.template Change<proto::shop::RandomGachaDatas>().mutable_data()->at(kSlot);
    slot.mutable_unit()->set_id(kRecruitPool);
    slot.mutable_unit()->set_shop_id(kRecruit);
    slot.set_discount(0.8);
  });
  // 0.8 of the first price of 600 is 480. Afterwards ten draws cost 1080, so the cheap first price
  // cannot be used a second time.
  run.Grant({{Const::DiamondID, 480}});
  EXPECT_TRUE(Await(discounts.RpcRandomGacha(kSlot)));
  EXPECT_EQ(Owned(Const::DiamondID), 0);
  EXPECT_EQ(Global<Shop>().PriceOf(*ShopRow(kRecruit), 10).amount, 1080);
}

TEST_F(ShopDraws, ANewRollOfTheDiscountNeverRepeatsTheLast) {
  auto& discounts = Global<DiscountDraws>();
  ASSERT_TRUE(Await(discounts.InitDailyDiscountInfo()));
  run.Grant({{Const::DiamondID, 10'000}});
  // An offer is the pool together with its discount. A new roll may keep one of them but not both.
  const auto offer = [&] {
    const auto slot = discounts.GetOpenRandomGacha().gacha;
    return std::pair(slot->unit().id(), slot->discount());
  };
  for (int roll = 0; roll < 60; ++roll) {
    // Clearing the count of rolls before each one keeps the daily limit from ending the loop.
    // Sixty rolls make a chance repeat very likely to show.
    run.Change([](auto& call) {
      for (auto& [id, slot] : *call.player.template Change<proto::shop::RandomGachaDatas>().mutable_data())
        slot.clear_refresh_times();
    });
    const auto before = offer();
    ASSERT_TRUE(Await(discounts.RandomDailyDiscountInfo(1)));
    EXPECT_NE(offer(), before);
  }
}

TEST_F(ShopDraws, TheDiscountDrawCostsItsShareOnceADay) {
  auto& discounts = Global<DiscountDraws>();
  EXPECT_FALSE(discounts.GetOpenRandomGacha().gacha);
  ASSERT_TRUE(Await(discounts.InitDailyDiscountInfo()));
  run.Grant({{Const::DiamondID, 100}});
  // Three rolls are accepted and the fourth is refused.
  for (bool allowed : {true, true, true, false})
    EXPECT_EQ(Await(discounts.RandomDailyDiscountInfo(1)), allowed);

  const auto slot = discounts.GetOpenRandomGacha().gacha;
  const DRShop& pool = *ShopRow(slot->unit().shop_id());
  // Both prices are taken before the draw, because drawing can change what the pool costs next.
  const DrawCost regular = Global<Shop>().PriceOf(pool, 10);
  const int32_t price = DiscountPrice(pool, Global<Shop>().Pool(pool).get(), slot->discount()).amount;
  EXPECT_EQ(price, std::lround(regular.amount * slot->discount()));
  // Enough for two, so the second draw is refused because the day's draw is used and not for want
  // of diamonds.
  SetOwned(Const::DiamondID, 2 * price);
  EXPECT_TRUE(Await(discounts.RpcRandomGacha(1)));
  EXPECT_FALSE(Await(discounts.RpcRandomGacha(1)));
  EXPECT_EQ(Owned(Const::DiamondID), price);
  // Discounted draws count in the pool like regular ones.
  EXPECT_EQ(Global<Shop>().Pool(pool)->total_count(), 10);

  run.app.PassBy(double(Utils::TimeHelp::day));
  run.Play(5);
  ASSERT_TRUE(Await(discounts.InitDailyDiscountInfo()));
  run.Grant({{Const::DiamondID, 10'000}});
  ASSERT_TRUE(Await(discounts.RpcRandomGacha(1)));
  EXPECT_FALSE(Await(discounts.RandomDailyDiscountInfo(1))) << "there is no draw left to roll for";
}
