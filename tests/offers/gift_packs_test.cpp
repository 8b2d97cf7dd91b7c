// Limits of gift packs, and the ladder of packs bought.
#include "data/offers/gift_packs.h"

#include "../ui/player_screens.h"
#include "activity.pb.h"
#include "app/days_run.h"
#include "data/offers/pass_rules.h"
#include "data/offers/passes.h"
#include "data/offers/purchases.h"
#include "data/offers/recharge_rewards.h"
#include "data/player/red_dots.h"
#include "data/shop/shop.h"
#include "shop.pb.h"
#include "tables/gift_pack_tables.h"
#include "tables/shop_tables.h"
#include "user.pb.h"
#include "util/table.h"
#include "util/time_help.h"

namespace {

using engine::Finish;

TEST_F(PlayerScreens, GiftPacksKeepTheirLimitsAndRenew) {
  constexpr int32_t kDailyVideo = 1, kDailyPaid = 2, kDailyPaidShop = 93412;
  constexpr int32_t kWeeklyVideo = 4, kMonthlyVideo = 7;
  auto& packs = Global<GiftPacks>();
  EXPECT_FALSE(Finish(packs.PrcBuyGiftBag(kDailyPaid)));
  EXPECT_TRUE(Finish(packs.PrcBuyGiftBag(kDailyVideo)));
  EXPECT_FALSE(Finish(packs.PrcBuyGiftBag(kDailyVideo)));
  run.Play(Utils::TimeHelp::day, 60);
  EXPECT_TRUE(Finish(packs.PrcBuyGiftBag(kDailyVideo)));

  EXPECT_FALSE(Finish(packs.PrcReceiveAccRefill(1)));
  Task<bool> buying = Global<Purchases>().Buy(*Utils::Table::Load<DRShop>(kDailyPaidShop));
  run.Play(1);
  engine::Press("OnClickTestBuy");
  EXPECT_TRUE(Finish(buying, 0.1));
  for (const int32_t video : {kWeeklyVideo, kMonthlyVideo}) EXPECT_TRUE(Finish(packs.PrcBuyGiftBag(video)));
  EXPECT_TRUE(CheckRedDot(RedDotType::GiftBag)) << "the ladder";
  EXPECT_TRUE(Finish(packs.PrcReceiveAccRefill(1)));
  EXPECT_FALSE(CheckRedDot(RedDotType::GiftBag));
  EXPECT_FALSE(Finish(packs.PrcReceiveAccRefill(1)));

  run.Change(
      [](auto& call) { call.player.template Change<proto::user::GiftBags>().set_top_up_accumulate(7); });
  EXPECT_TRUE(Finish(packs.PrcReceiveAccRefill(3)));
  EXPECT_TRUE(Finish(packs.PrcReceiveAccRefill(2)));
  EXPECT_EQ(RefillLadder(*packs.GiftBagsInfo)[1].target, 7 + 3) << "the ladder starts again";
  EXPECT_FALSE(Finish(packs.PrcReceiveAccRefill(1)));
}

TEST_F(PlayerDays, TheLadderOfPacksSurvivesAnUpdateOfItsSteps) {
  constexpr int32_t kRemoved = 99;
  const auto& bags = Global<GiftPacks>().GiftBagsInfo;
  const auto claimed = [&](const IntList& steps) {
    run->Change([&](auto& call) {
      auto& record = call.player.template Change<proto::user::GiftBags>();
      record.set_top_up_accumulate(7);
      record.mutable_get_rewards()->Assign(steps.begin(), steps.end());
    });
  };
  claimed({kRemoved, 1});
  EXPECT_TRUE(Finish(Global<GiftPacks>().PrcReceiveAccRefill(2)));
  EXPECT_EQ(bags->cycle_times(), 0) << "the last step is still to be claimed";
  claimed({1, 2, 3});
  Visit(1);
  EXPECT_EQ(Global<GiftPacks>().GiftBagsInfo->cycle_times(), 1) << "none would ever be";
}

TEST_F(PlayerScreens, APurchaseCountsForTheTimeAtWhichItWasOrdered) {
  constexpr int32_t kDailyPaid = 2, kDailyPaidShop = 93412, kSeasonTier = 93550, kDiamonds = 301;
  const auto orderBefore = [this](int64_t midnight, int32_t product) {
    run.app.PassBy(double(midnight - Utils::TimeHelp::CurTime() - 20));
    run.Login();
    Task<bool> buying = Global<Purchases>().Buy(*Utils::Table::Load<DRShop>(product));
    run.Play(1);
    run.app.PassBy(60);
    engine::Press("OnClickTestBuy");
    return Finish(buying, 0.1);
  };
  OpenAllFunctions(run);
  EXPECT_TRUE(orderBefore(Utils::TimeHelp::GetAfterDawnTime(), kDailyPaidShop));
  EXPECT_GT(Global<GiftPacks>().Left(*Utils::Table::Load<DRGiftBag>(kDailyPaid)), 0) << "today's pack";
  const auto& streak = Global<RechargeRewards>().CoiledRechargeData->list();
  EXPECT_GT(streak.at(1).recharge(), 0);
  EXPECT_EQ(streak.at(2).recharge(), 0);

  const auto& season = Global<Passes>().SeasonInfo;
  EXPECT_FALSE(orderBefore(season->season().end_time(), kSeasonTier)) << "its price comes back";
  EXPECT_FALSE(OwnsGear(season->list(), 1));

  using Utils::TimeHelp::Period;
  EXPECT_TRUE(orderBefore(Utils::TimeHelp::PeriodEnd(Period::month, Utils::TimeHelp::CurTime()), kDiamonds));
  EXPECT_TRUE(Global<Shop>().ShopInfo->season_double().at(std::to_string(kDiamonds))) << "of the new month";
}

TEST_F(PlayerScreens, TheTimeOfGiftPacksStartsAgainAtMidnight) {
  Utils::UI::OpenUI("UIGiftBag");
  run.app.PassBy(double(13 * Utils::TimeHelp::hour));
  run.Play(5);
  EXPECT_THAT(run.Texts("UIGiftBag"), testing::Contains(testing::HasSubstr("22h 59m")));
}

}  // namespace
