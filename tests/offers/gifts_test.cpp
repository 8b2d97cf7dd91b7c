// Limited gifts, the rewards for purchases, the energy station and payback, played through their screens.
#include <set>

#include "activity.pb.h"
#include "app/player_steps.h"
#include "consts.pb.h"
#include "data/activities/payback.h"
#include "data/heroes/heroes.h"
#include "data/levels/levels.h"
#include "data/offers/award_offers.h"
#include "data/offers/energy_station.h"
#include "data/offers/limited_gifts.h"
#include "data/offers/purchases.h"
#include "data/offers/recharge_rewards.h"
#include "data/player/functions.h"
#include "data/player/red_dots.h"
#include "data/player/rewards.h"
#include "inventory.pb.h"
#include "tables/draw_tables.h"
#include "tables/gift_pack_tables.h"
#include "tables/pass_tables.h"
#include "tables/seven_day_tables.h"
#include "tables/shop_tables.h"
#include "ui/screens/main/pop_ups.h"
#include "ui/screens/offers/limited_packs_list.h"
#include "ui/widgets/tabs.h"
#include "util/time_help.h"

namespace {

using engine::Finish;
using testing::AllOf;
using testing::Contains;
using testing::Not;
using Utils::TimeHelp::day;
using Utils::TimeHelp::hour;
using Utils::UI::IsOpen;
using Utils::UI::OpenUI;
using Type = LimitedGifts::Type;

constexpr int32_t kFreeGift = 3501, kRecruitsKit = 3502, kVeteransKit = 3503, kTalentGift = 3505;
constexpr int32_t kContract = Const::ManyDaysLimitsPackageId;

struct Gifts : PlayerScreens {
  LimitedGifts& gifts = Global<LimitedGifts>();
  RechargeRewards& recharge = Global<RechargeRewards>();

  Gifts() {
    OpenAllFunctions(run);
    Finish(gifts.PrcCreateLimitedGift(), 0.1);
  }
  void Open(const char* screen, Type list = Type::Normal) {
    Utils::UI::CloseAll();
    run.Play(1);
    if (screen == std::string("UILimitedPacksList"))
      OpenUI(screen, Utils::UIParameter::UILimitedPacksList{.type = list});
    else
      OpenUI(screen);
    run.Play(1);
  }
  void Pay(const char* button = "OnClickTestBuy") {
    engine::Press(button);
    run.Play(1);
  }
  void Wait(int64_t seconds) {
    run.Play(double(seconds), 600);
    run.Play(20);
  }
};

struct NewPlayer : PlayerScreens {
  template <class Product>
  void Buy(const Product& product) {
    auto buying = Global<Purchases>().Buy(product);
    run.Play(1);
    engine::Press("OnClickTestBuy");
    EXPECT_TRUE(Finish(buying, 0.1));
  }
};

TEST_F(NewPlayer, WhatHeHasPaidForOpensItsDoor) {
  using Const::TableDefine::Function;
  constexpr int32_t kBakersCard = 1, kFlamePack = 5, kFund = 93401, kLevelPass = 93542;
  const auto doors = [] {
    std::vector<bool> open;
    for (const auto door :
         {Function::MonthCard, Function::RechargeAward, Function::GrowthFund, Function::BattlePass})
      open.push_back(Global<Functions>().FuncUnLock(door));
    return open;
  };
  EXPECT_EQ(doors(), std::vector(4, false));
  Buy(*Utils::Table::Load<DRMonth>(kBakersCard));
  Buy(*Utils::Game::GetShopForArward(kFlamePack));
  Buy(*Utils::Table::Load<DRShop>(kFund));
  Buy(*Utils::Table::Load<DRShop>(kLevelPass));
  EXPECT_EQ(doors(), std::vector(4, true));
  run.Login();
  EXPECT_EQ(doors(), std::vector(4, true));
}

TEST_F(NewPlayer, TheStreakBeginsWhenItsFunctionOpens) {
  constexpr int32_t kDiamonds = 301, kOpen = 16;
  run.Play(5 * day, 600);
  Buy(*Utils::Table::Load<DRShop>(kDiamonds));
  EXPECT_TRUE(Global<RechargeRewards>().CoiledRechargeData->list().empty());
  SetLevelNow(run, kOpen);
  run.Login();
  const auto& streak = Global<RechargeRewards>().CoiledRechargeData->list().at(1);
  EXPECT_FLOAT_EQ(streak.recharge(), 0.99f) << "paid earlier on that day";
  EXPECT_TRUE(Global<Functions>().FuncUnLock(Functions::Function::CoiledRecharge));
  EXPECT_FALSE(Finish(Global<RechargeRewards>().RpcCoiledRecharge(21), 0.1)) << "tomorrow";

  for (int32_t level : {1, kOpen}) {  // as when updates close the function and open it again
    SetLevelNow(run, level);
    run.Play(day, 600);
    run.Login();
  }
  EXPECT_TRUE(Finish(Global<RechargeRewards>().RpcCoiledRecharge(11), 0.1)) << "paid for";
}

TEST_F(NewPlayer, TheOpenStreakShowsAPurchaseThatIsDeliveredLate) {
  constexpr int32_t kDiamonds = 301;
  OpenAllFunctions(run);
  run.Login();
  OpenUI("UICoiledRecharge");
  run.Play(1);
  Buy(*Utils::Table::Load<DRShop>(kDiamonds));
  EXPECT_THAT(run.Texts("UICoiledRecharge"), Contains("Claim"));
}

TEST_F(Gifts, SomeWaitForADefeatOrAFullPurse) {
  constexpr int32_t kAfterDefeat = 3507, kForTheRich = 3508, kLevel = 1, kBothUnlocked = 30;
  SetLevelNow(run, kBothUnlocked);
  WinLevel(run, kLevel);
  run.Play(1);
  EXPECT_FALSE(gifts.OnOffer(kAfterDefeat) || gifts.OnOffer(kForTheRich));

  run.Grant({{Const::GoldID, 20000}, {Const::EnergyID, 5}});
  proto::user::ArgLevelSettle defeat;
  defeat.set_level_now(kLevel);
  ASSERT_TRUE(Finish(Global<Levels>().RpcLevelStart(kLevel), 0.1));
  Finish(Global<Levels>().RpcLevelSettle(defeat), 0.1);
  run.Play(1);
  EXPECT_TRUE(gifts.OnOffer(kAfterDefeat) && gifts.OnOffer(kForTheRich));
}

TEST_F(Gifts, WhatIsOrderedInTimeIsDeliveredAfterTheOfferHasEnded) {
  run.app.PassBy(double(8 * hour - 30));
  run.Play(2);
  auto buying = gifts.Obtain(kRecruitsKit);
  run.Play(60);
  EXPECT_FALSE(gifts.OnOffer(kRecruitsKit));
  Pay();
  EXPECT_EQ(Owned(Const::DiamondID), 120);
  EXPECT_THAT(run.Texts("UITips"), testing::IsEmpty()) << "no refund";
  CloseAward(run);

  constexpr int32_t kContractShop = 93530;
  run.Login();
  run.app.PassBy(double(recharge.Package(kContract).rest_time() - Utils::TimeHelp::CurTime() - 30));
  run.Play(2);
  Task<bool> signing = Global<Purchases>().Buy(*Utils::Table::Load<DRShop>(kContractShop));
  run.Play(60);
  Pay();
  EXPECT_TRUE(Finish(signing, 0.1));
  EXPECT_EQ(recharge.Package(kContract).enable(), PackageState::kRunning);
}

TEST_F(Gifts, APurchaseThatIsAnsweredLateClosesItsOffer) {
  OpenUI("UILimitedGiftBag", Utils::UIParameter::UILimitedGiftBag{.giftlist = {kRecruitsKit}});
  run.Play(1);
  Tap(run, "UILimitedGiftBag", "OnClickCostBtn");
  run.link->lose_answers = INT32_MAX;
  Pay();
  run.Play(95);  // until it is given up
  run.link->Mend();
  run.Play(45);
  CloseAward(run);
  EXPECT_FALSE(IsOpen("UILimitedGiftBag"));
}

TEST_F(Gifts, ACancelledOrLostPurchaseGrantsAtMostOnceAndBringsTheFollowUp) {
  Open("UILimitedPacksList", Type::Beginner);
  Tap(run, "UILimitedPacksList", "OnClickEntryBtn");
  Pay("CloseSelf");
  EXPECT_TRUE(gifts.OnOffer(kRecruitsKit));
  EXPECT_FALSE(gifts.OnOffer(kVeteransKit));
  EXPECT_EQ(Owned(Const::DiamondID), 0);

  Tap(run, "UILimitedPacksList", "OnClickEntryBtn");
  run.link->lose_answers = 1;
  Pay();
  run.Play(15);
  EXPECT_EQ(Owned(Const::DiamondID), 120);
  CloseAward(run);
  EXPECT_THAT(run.Texts("UILimitedGiftBag"), testing::Contains("Veteran's Kit"));
  Tap(run, "UILimitedGiftBag", "OnClickCostBtn");
  Pay();
  EXPECT_EQ(Owned(Const::DiamondID), 620);
  EXPECT_FALSE(IsOpen("UILimitedGiftBag"));
}

TEST_F(Gifts, WhatHasEndedOvernightIsNotPresented) {
  constexpr int32_t kMarketDay = 3509;  // lasts a day
  ASSERT_TRUE(gifts.OnOffer(kMarketDay) && gifts.OnOffer(kRecruitsKit));
  OpenUI("UILimitedGiftBag", Utils::UIParameter::UILimitedGiftBag{.giftlist = {kMarketDay, kRecruitsKit}});
  run.Play(1);
  run.app.PassBy(9 * hour);
  run.Play(3);
  EXPECT_THAT(run.Texts("UILimitedGiftBag"), testing::Contains("Market Day"));
  engine::Press("OnClickClostBtn");
  run.Play(1);
  EXPECT_FALSE(IsOpen("UILimitedGiftBag"));

  run.Login();
  run.app.PassBy(double(recharge.Package(kContract).rest_time() - Utils::TimeHelp::CurTime() - 30));
  run.Login();
  Open("UIManyDaysLimitsPackage");
  EXPECT_THAT(run.Texts("UIManyDaysLimitsPackage"), Contains("$4.99"));
  run.Play(40);
  EXPECT_THAT(run.Texts("UIManyDaysLimitsPackage"), AllOf(Contains("Day 1"), Not(Contains("$4.99"))));
}

TEST_F(Gifts, WhoeverHasPaidFindsTheFirstPurchaseOnlyByItsEntry) {
  constexpr int32_t kDiamonds = 301;
  const auto shows_itself = [] { return IsDue(PopUpOf(PopUI::FirstRecharge)); };
  EXPECT_TRUE(shows_itself());
  auto buying = Global<Purchases>().Buy(*Utils::Table::Load<DRShop>(kDiamonds));
  run.Play(1);
  Pay();
  EXPECT_FALSE(shows_itself());
  EXPECT_TRUE(Global<Functions>().FuncUnLock(Functions::Function::RechargeAward));
}

TEST_F(Gifts, AnOwnedHeroIsNotOfferedAndComesAsKeepsakes) {
  constexpr int32_t kHeroGift = 3504, kFrostPack = 4, kNuvi = 501009, kNuvisKeepsake = 291309;
  for (const auto& pack : Utils::Game::FirstPurchaseAwards())
    EXPECT_FALSE(pack->Content.Has(Const::GetTableConst(proto::consts::TheFirstRoleRecruitment)))
        << "everybody gets him";
  ASSERT_TRUE(gifts.OnOffer(kHeroGift));
  run.Grant({{Utils::Table::Load<DRLimitGift>(kHeroGift)->ShowSkill, 1}, {kNuvi, 1}});
  run.Play(1);
  EXPECT_FALSE(gifts.OnOffer(kHeroGift));

  auto rewards = Global<Rewards>().Hold();
  auto buying = Global<Purchases>().Buy(*Utils::Game::GetShopForArward(kFrostPack));
  run.Play(1);
  Pay();
  const IntMap listed = rewards.Take();
  EXPECT_EQ(listed.Get(kNuvisKeepsake), Owned(kNuvisKeepsake));
  EXPECT_FALSE(listed.Has(kNuvi));
}

TEST_F(Gifts, AHeroFromAGiftIsPresentedOnceAndWaitsToBeSentToTheWall) {
  constexpr int32_t kHeroGift = 3504;
  auto buying = gifts.Obtain(kHeroGift);
  run.Play(1);
  Pay();
  CloseAward(run);
  run.Play(1);
  EXPECT_TRUE(IsOpen("UICheckRole"));
  EXPECT_FALSE(IsOpen("UIShowRecruit"));
  const auto hero = Global<Heroes>().GetRole(Utils::Table::Load<DRLimitGift>(kHeroGift)->ShowSkill);
  EXPECT_TRUE(hero && !hero->battle());
}

TEST_F(Gifts, WhoTapsOnAfterTheFreeGiftIsNotSentToTheStore) {
  Open("UILimitedPacksList");
  for (const bool award : {true, false}) {
    Tap(run, "UILimitedPacksList", "OnClickEntryBtn");
    EXPECT_EQ(IsOpen("UIAward"), award);
    Utils::UI::DeleteUI("UIAward");
    run.Play(0.3);
  }
  EXPECT_EQ(run.link->Count("rpc/rpc_store_order"), 0);
}

TEST_F(Gifts, ADoubleTapBuysOnce) {
  auto first = gifts.Obtain(kRecruitsKit);
  EXPECT_FALSE(Finish(gifts.Obtain(kRecruitsKit), 0.1));
  run.Play(1);
  Pay();
  EXPECT_TRUE(Finish(first, 0.1));
  EXPECT_FALSE(Finish(gifts.Obtain(kRecruitsKit), 0.1)) << "bought out";
  EXPECT_EQ(Owned(Const::DiamondID), 120);
}

TEST_F(Gifts, WhatIsNotEarnedIsRefused) {
  const std::pair<Call, const char*> refused[] = {
      {{"rpc_limit_daily_free_gift", kRecruitsKit}, "BadInput"},
      {{"rpc_store_order", TextMap{{"table", "Shop"}, {"id", "93503"}}}, "OutDate"},
      {{"rpc_coiled_recharge", R"({"action":"REWARD","extra":11})"}, "PreNotFinish"},
      {{"rpc_newbie_recharge_award", 101}, "PreNotFinish"},
      {{"rpc_first_pay_day_reward", R"({"id":5,"day":2})"}, "Unpurchase"},
      {{"rpc_get_recharge_seven_day_reward", R"({"id":2001,"today":1})"}, "Unpurchase"},
      {{"rpc_user_energy_station_reward", "{}"}, "NoRewardFind"},
      {{"rpc_activity_payback_gacha", R"({"actId":3501,"rewardId":3501,"costNum":50})"}, "TimesMaxLimit"},
  };
  for (const auto& [call, error] : refused) EXPECT_EQ(RefusalOf(call), error) << call.id;
  EXPECT_NE(RefusalOf({"rpc_gift_show", kVeteransKit}), "");
}

TEST_F(PlayerScreens, WhatOpensAfterTheLoginIsLoadedAndShown) {
  using enum Functions::Function;
  auto& recharge = Global<RechargeRewards>();
  ASSERT_FALSE(recharge.ManyDaysLimitsPackge.Loaded());
  std::set<Functions::Function> shown;
  Global<Functions>().RefreshFuncUnlock.Add(Owner(run.ears), [&](Functions::Function function, int32_t) {
    if (Global<Functions>().FuncUnLock(function)) shown.insert(function);
  });
  OpenAllFunctions(run);
  run.Play(2);
  EXPECT_TRUE(recharge.ManyDaysLimitsPackge.Loaded());
  EXPECT_TRUE(shown.contains(ManyDaysLimitsPackage) && shown.contains(SevenDays));

  run.Play(Utils::Table::Load<DRSeveralDaysReward>(kContract)->LastTime * day + day, 600);
  EXPECT_EQ(run.log.Find("malformed"), nullptr) << "nothing is claimed for who never bought it";
}

TEST_F(Gifts, ATopUpCountsOnceADay) {
  const auto steps = [&] {
    Open("UINewbierecharge");
    return run.Texts("UINewbierecharge");
  };
  EXPECT_THAT(steps(), Contains("Top up"));
  Spawn(Global<Purchases>().Buy(*Utils::Game::GetShopForArward(4)));
  run.Play(1);
  Pay();
  EXPECT_THAT(steps(), Not(Contains("Top up")));
  Wait(day);
  EXPECT_THAT(steps(), Contains("Top up"));
}

TEST_F(Gifts, DaysRenewAndEndTheOffers) {
  ASSERT_TRUE(Finish(gifts.RpcLimitDailyFreeGiftReceive(kFreeGift), 0.1));
  Open("UIManyDaysLimitsPackage");
  Tap(run, "UIManyDaysLimitsPackage", "OnClickRecevied");
  Pay();
  auto buying = Global<Purchases>().Buy(*Utils::Game::GetShopForArward(5));
  run.Play(1);
  Pay();
  EXPECT_FALSE(Finish(recharge.rpc_first_pay_day_reward(5, 2), 0.1)) << "not before midnight";

  Wait(day);
  Open("UIManyDaysLimitsPackage");
  EXPECT_TRUE(gifts.OnOffer(kFreeGift));
  for (int32_t claimed : {1, 2}) {
    EXPECT_TRUE(CheckRedDot(RedDotType::ManyDaysLimitsPackage));
    Tap(run, "UIManyDaysLimitsPackage", "OnClickRecevied");
    EXPECT_TRUE(recharge.IsSigned(kContract, claimed));
    CloseAward(run);
  }
  EXPECT_FALSE(CheckRedDot(RedDotType::ManyDaysLimitsPackage));
  EXPECT_FALSE(Finish(recharge.RpcGetRewardRechargeSevenDay(3, kContract), 0.1));
  Open("UIRefillSkipBB");
  EXPECT_FALSE(CheckRedDot(RedDotType::FirstCharge)) << "he has seen the offers";
  auto* packs = Utils::UI::FindUI("UIRefillSkipBB")->object().FindBelow<Tabs>();
  packs->Select(5);
  Tap(run, "UIRefillSkipBB", "OnGetReward");
  CloseAward(run);
  EXPECT_EQ(packs->Current(), 4) << "the first that is unfinished";
  EXPECT_FALSE(Finish(recharge.rpc_first_pay_day_reward(5, 3), 0.1));
  EXPECT_TRUE(Finish(recharge.RpcCoiledRecharge(12), 0.1)) << "yesterday's step";
  EXPECT_FALSE(Finish(recharge.RpcCoiledRecharge(21), 0.1));

  Wait(2 * day);
  EXPECT_TRUE(gifts.ListOf(Type::Beginner).empty());
  EXPECT_FALSE(gifts.OnOffer(kTalentGift));
  Wait(9 * day + 14 * hour);  // it comes back at a midnight, for eight hours
  Finish(gifts.PrcCreateLimitedGift(), 0.1);
  EXPECT_TRUE(gifts.OnOffer(kTalentGift));
  EXPECT_FALSE(gifts.OnOffer(kRecruitsKit));
}

TEST_F(Gifts, TheStationServesMealsAndForgetsThoseTaken) {
  auto& station = Global<EnergyStation>();
  Open("UIEnergy");
  EXPECT_FALSE(CheckRedDot(RedDotType::UIEnergyDot));
  Wait(6 * hour);
  EXPECT_EQ(station.Waiting().size(), 1u) << "the open screen reloads";
  Wait(2 * day);
  Open("UIEnergy");
  ASSERT_EQ(station.Waiting().size(), 4u);
  Tap(run, "UIEnergy", "OnClickBonus");
  CloseAward(run);
  EXPECT_THAT(run.Texts("UIEnergy"), testing::Contains("Waiting: 3/4"));
  const int64_t before = Owned(Const::EnergyID);
  Tap(run, "UIEnergy", "OnClickAll");
  EXPECT_EQ(Owned(Const::EnergyID) - before, 30);
  Open("UIEnergy");
  EXPECT_FALSE(CheckRedDot(RedDotType::UIEnergyDot));
}

TEST_F(Gifts, AMealIsShownThoughAnotherIsTakenWhileItIsServed) {
  using namespace Utils::TimeHelp;
  run.app.PassBy(double(GetAfterDawnTime() + 6 * hour - CurTime() - 4));  // the porridge is due in moments
  Open("UIEnergy");
  run.Play(3);
  Tap(run, "UIEnergy", "OnClickBonus");
  CloseAward(run);
  run.Play(5);
  EXPECT_THAT(run.Texts("UIEnergy"), testing::Contains("Waiting: 2/4"));
}

TEST_F(Gifts, TheDotIsOutAfterClaimingAllAlsoWithAMealThatHasJustBeenServed) {
  using namespace Utils::TimeHelp;
  Wait(7 * hour);
  run.app.PassBy(double(GetAfterDawnTime() + 6 * hour - CurTime() - 4));
  Open("UIEnergy");
  run.Play(3);
  engine::Press("OnClickAll");
  run.Play(0.5);
  Utils::UI::CloseAll();
  run.Play(10);
  EXPECT_FALSE(CheckRedDot(RedDotType::UIEnergyDot));
}

TEST_F(Gifts, AMealLightsItsDotThoughNobodyHasAskedAgain) {
  Finish(Global<EnergyStation>().RepEnergyInfo(), 0.1);
  EXPECT_FALSE(CheckRedDot(RedDotType::UIEnergyDot));
  Wait(6 * hour);
  EXPECT_TRUE(CheckRedDot(RedDotType::UIEnergyDot));
}

TEST_F(Gifts, APurchaseEarnsOnePaybackDraw) {
  constexpr int32_t kActivity = 3501, kSmallTier = 3501;
  auto& payback = Global<Payback>();
  auto buying = gifts.Obtain(kRecruitsKit);
  run.Play(1);
  Pay();
  EXPECT_EQ(GetTimes(&payback.PayBackInfo->data().at(kActivity).gacha_info().at(kSmallTier)), 1);
  EXPECT_FALSE(Finish(payback.RepReceiveActivityPaybackAward(kActivity, kSmallTier, 101), 0.1));
  const auto drawn = Finish(payback.RepReceiveActivityPaybackAward(kActivity, kSmallTier, 100), 0.1);
  ASSERT_TRUE(drawn);
  EXPECT_EQ(Owned(Const::DiamondID),
            20 + 100 * Utils::Table::Load<DRPaybackGacha>(drawn->result_id())->Times);
  EXPECT_FALSE(Finish(payback.RepReceiveActivityPaybackAward(kActivity, kSmallTier, 100), 0.1));
}

}  // namespace
