// What is for sale, valued at the shop's own prices: badges say what is so, a dearer offer gives more for the
// money, and nobody is given twice what he can own only once.
#include <gtest/gtest.h>

#include "consts.pb.h"
#include "data/offers/award_offers.h"
#include "data/offers/limited_gifts.h"
#include "data/offers/pass_rules.h"
#include "data/shop/draw_pools.h"
#include "data/shop/draw_rules.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "framework/enumerations/items.h"
#include "tables/activity_shop_tables.h"
#include "tables/draw_tables.h"
#include "tables/function_unlock_tables.h"
#include "tables/gift_pack_tables.h"
#include "tables/hero_tables.h"
#include "tables/idle_reward_tables.h"
#include "tables/level_tables.h"
#include "tables/load.h"
#include "tables/pass_tables.h"
#include "tables/patterns.h"
#include "tables/season_tables.h"
#include "tables/seven_day_tables.h"
#include "tables/shop_tables.h"
#include "tables/task_tables.h"
#include "tables/wall_tables.h"
#include "tables/wheel_draw_tables.h"
#include "util/collections.h"
#include "util/goods.h"
#include "util/item_kind.h"

namespace {

using namespace Const::TableDefine;
using Utils::Table::First;
using Utils::Table::Group;
using Utils::Table::Load;
using Utils::Table::LoadAll;

// What no shop sells for diamonds or gold is worth what its like costs, in diamonds.
constexpr std::pair<int32_t, double> kLike[] = {
    {210009, 2},    // festival coin: 60 of them buy a letter
    {292202, 100},  // mystery blue gem, where others pay a gold key
    {292211, 80},   // mystery relic: a draw of the Relic Treasure
    {292212, 240},  // a blue one is merged from three
    {292230, 4},    // temper stone: ten for the price of a silver key
    {293400, 160},  // mystery blue equipment
    {293601, 150},  // star compass: the wish feather of another event
    {293704, 40},   // moon lantern: the lucky ticket of the wheel
    {293750, 30},   // card chip: what a card brings on average
    {293751, 5},    // festival bloom: what a vote wins
};

// Heroes are valued by this pool alone: its guarantee says how many recruits a rank takes, and its
// ten-draw says what a recruit costs.
const DRShop& RecruitingOffice() { return *First(&DRShop::Type, int32_t(StoreType::RoleRecruit)); }

// The prices of the shop for a player at a main level, in diamonds.
class Prices {
 public:
  // The order of filling matters. Neither emplace nor insert replaces a key that is there, so the
  // first source of a price wins: currencies, then draw tickets, then the daily shop, then the
  // estimates of kLike.
  explicit Prices(int32_t level) {
    constexpr int32_t kHeroLevels = 6;  // that players have trained for each main level
    // Gold packs are measured in units of the patrol's Display1, so gold gets cheaper as the
    // player advances. Level 5 looks for the row whose range holds 5 * 6 = 30 trained levels; the
    // level asked for must have such a row.
    const auto* patrol =
        InRange(LoadAll<DRPatrol>(), &DRPatrol::CurrentLevel, level * kHeroLevels, UpTo::Excluded);
    const DRShop& gold = *Group(&DRShop::Type, int32_t(StoreType::Gold)).back();
    // Gold must stand here before the daily shop is read, because goods sold for gold are
    // converted through its price.
    prices_ = {{Const::DiamondID, 1},
               {Const::GoldID, double(gold.Price) / (gold.ShopNum * patrol->Display1)},
               {Const::EnergyID, Const::GetTableFloatConst(proto::consts::GemBuyInitEnerge) /
                                     Const::GetTableFloatConst(proto::consts::GemBuyEnergeNum)}};
    // A ticket costs what a single draw costs, shared among the tickets that draw takes: a pool at
    // 300 diamonds or 2 tickets makes a ticket worth 150. If several pools take the same ticket,
    // the first one sets its price.
    for (const DRShop& pool : LoadAll<DRShop>())
      for (const auto& [ticket, count] : pool.ItemId)
        if (CurrencyOf(pool) == Const::DiamondID) prices_.emplace(ticket, pool.Price / double(count));
    // Free slots say nothing about value and are passed over. For the others the price per piece
    // is turned into diamonds: 5 pieces for 1000 gold, with gold at 0.01, come to 1000 / 5 * 0.01
    // = 2.
    for (const DRDailyShop& slot : LoadAll<DRDailyShop>())
      if (const int32_t currency =
              CurrencyType(slot.Type) == CurrencyType::Gold ? Const::GoldID : Const::DiamondID;
          CurrencyType(slot.Type) != CurrencyType::Free) {
        const DRShop& goods = *Load<DRShop>(slot.Id);
        prices_.emplace(goods.Content, goods.Price / double(goods.ShopNum) * prices_.at(currency));
      }
    // The estimates come last, so an item that the shop really sells for gold or diamonds keeps
    // that price even if it is listed in kLike.
    prices_.insert(std::begin(kLike), std::end(kLike));
  }

  double Of(const IntMap& goods) const {
    double sum = 0;
    for (const auto& [item, count] : goods) sum += count * Of(item);
    return sum;
  }

 private:
  // Heroes are recognised before the price list is asked, since their value follows from rank. An
  // item without a price fails the test but counts as 0, so the sum goes on and one run can name
  // several unpriced items.
  double Of(int32_t item) const {
    if (const auto hero = Load<DRRole>(item)) return OfHero(*hero);
    const auto price = prices_.find(item);
    EXPECT_NE(price, prices_.end()) << "What is " << item << " worth?";
    return price != prices_.end() ? price->second : 0;
  }
  // The recruits after which one of his rank is certain.
  static double OfHero(const DRRole& hero) {
    // B takes one recruit, A the first threshold of the guarantee and any other rank the last,
    // which relies on the thresholds rising. With thresholds 10 and 80 and ten recruits for 2000,
    // an A hero is worth 10 * 200 = 2000 and a higher one 16000.
    const IntMap& certain = RecruitingOffice().BoxGuarantee;
    const int32_t recruits = RoleRank(hero.Rank) == RoleRank::B   ? 1
                             : RoleRank(hero.Rank) == RoleRank::A ? certain.begin()->first
                                                                  : std::prev(certain.end())->first;
    return recruits * RecruitingOffice().TenTimesPrice / 10.0;
  }

  std::map<int32_t, double> prices_;
};

// What the diamond packs give for the same money.
double DiamondsFor(double dollars) {
  // The last pack in table order that the money covers is taken, so the packs must stand from
  // cheap to dear. The first pack serves when none is affordable. The 0.001 keeps a price equal to
  // the pack's from failing by rounding.
  const DRShop* best = nullptr;
  for (const DRShop* pack : Group(&DRShop::Type, int32_t(StoreType::Diamond)))
    if (!best || pack->Price <= dollars + 0.001) best = pack;
  // The pack is scaled to the exact sum: 12 dollars against a pack of 10 count as 1.2 packs.
  return dollars / best->Price * best->ShopNum;
}

// The tests fill this by position, so changing the order of the fields changes what they mean
// there.
struct Offer {
  std::string name;
  double dollars = 0;
  IntMap goods;
  int32_t level = 0;  // after which it is sold
  int32_t badge = 0;  // percent; 0: none
};

double Worth(const Offer& offer) { return Prices(offer.level).Of(offer.goods) / DiamondsFor(offer.dollars); }

// Offers among which a player compares.
void CheckShelf(std::vector<Offer> offers) {
  // The offers are sorted by price and then walked with the best value so far as the bar. Values
  // of 4.5, 4.8 and 4.6 fail at the third. The bar starts at 1, so even the cheapest has to match
  // plain diamonds.
  Utils::Collections::StableSort(offers, &Offer::dollars);
  double best = 1;
  for (const Offer& offer : offers) {
    const double worth = Worth(offer);
    EXPECT_GE(worth, best) << offer.name << " gives less for its money than a cheaper one, or than diamonds";
    if (offer.badge > 0) {
      // A badge may understate the value by less than a tenth and may not overstate it: 450
      // accepts a worth from 4.5 up to, but not including, 4.95.
      EXPECT_GE(worth * 100, offer.badge) << offer.name;
      EXPECT_LT(worth * 100, offer.badge * 1.1) << offer.name << " is better than its badge";
    }
    // The bar does not drop after a poor offer, so those behind it are still measured against the
    // best one before.
    best = std::max(best, worth);
  }
}

int32_t LevelOf(Function function) { return Load<DRFunctionCfg>(int32_t(function))->ConditionsValue; }

// "450%" and "1_450"
int32_t Percent(const std::string& badge) {
  // Without an underscore find gives npos, and adding 1 wraps round to 0, so "450%" is read from
  // its start. In "1_450" reading begins at 2, and the missing percent sign yields a huge length
  // that substr cuts to the end of the text.
  const size_t begin = badge.find('_') + 1;
  return engine::ParseOr0(badge.substr(begin, badge.find('%') - begin));
}

// The paid tiers of a ladder, each with all that it pays in the end. `shops`: what sells them.
template <class Steps, class ShopOf>
void CheckTiers(const std::string& name, const Steps& steps, int32_t level, ShopOf shopOf) {
  std::vector<Offer> tiers;
  for (int32_t gear = 1; gear < kPassGears; ++gear) {
    const auto shop = Load<DRShop>(shopOf(gear));
    // A ladder may have fewer paid tiers than kPassGears allows; a tier whose shop row does not
    // exist is left out of the comparison.
    if (!shop) continue;
    Offer& tier = tiers.emplace_back(name + ", tier " + std::to_string(gear), shop->Price, IntMap(), level);
    // The presents of all steps are added up, so a tier is valued as if the buyer finishes the
    // ladder. Its badge stays 0, and CheckShelf then tests only that dearer tiers give more.
    for (const auto* step : steps) AddGoods(tier.goods, PresentsOf(*step, gear));
  }
  CheckShelf(tiers);
}

// The App is built before SetUp runs, so there is one to load the tables into. If loading fails,
// the fatal assertion keeps the test body from running on missing rows.
struct OfferValues : testing::Test {
  engine::App app;
  void SetUp() override { ASSERT_TRUE(LoadAllTables()); }
};

TEST_F(OfferValues, PacksAndCardsGiveMoreForMore) {
  std::map<int32_t, std::vector<Offer>> packs;
  for (const DRGiftBag& pack : LoadAll<DRGiftBag>()) {
    // The pack's Price is the id of a shop row; the money is in that row's own Price.
    const DRShop& product = *Load<DRShop>(pack.Price);
    const bool shop =
        pack.Type <= int32_t(GiftBagType::MonthGift);  // daily, weekly and monthly stand together
    // Packs that cost nothing are left out, because Worth would divide by their price. The rest go
    // to shelf 0 if the shop shows them together, otherwise to a shelf of their type.
    if (product.Price > 0)
      packs[shop ? 0 : pack.Type].push_back(
          {"GiftBag " + std::to_string(pack.Id), product.Price, pack.Award,
           LevelOf(shop ? Function::DailyRechargeGift : Function::FestivalActivity), pack.Discount});
  }
  for (auto& [type, shelf] : packs) CheckShelf(shelf);

  // A chapter gift is valued at the later of two levels, that of the function and its own
  // LevelLimit, so a gift without a limit makes at() throw.
  std::vector<Offer> chapters, tickets;
  for (const DRShop* gift : Group(&DRShop::Type, int32_t(StoreType::ChapterGift)))
    chapters.push_back({"Shop " + std::to_string(gift->Id), gift->Price, gift->Content2,
                        std::max(LevelOf(Function::ChapterGift), gift->LevelLimit.at(0)),
                        Percent(gift->Discount)});
  for (const DRShop* pack : Group(&DRShop::Type, int32_t(StoreType::SecretCardPools)))
    tickets.push_back({"Shop " + std::to_string(pack->Id),
                       pack->Price,
                       {{pack->Content, pack->ShopNum}},
                       LevelOf(Function::BlindBox),
                       Percent(pack->Discount)});
  CheckShelf(chapters);
  CheckShelf(tickets);

  for (const auto type : {MonthCardType::Diamond, MonthCardType::Role}) {
    std::vector<Offer> cards;
    for (const DRMonth* card : Group(&DRMonth::Type, int32_t(type))) {
      if (card->DailyReward.empty()) continue;  // sold for its privileges
      Offer& offer =
          cards.emplace_back("Month " + std::to_string(card->Id), card->Price, card->PurchaseReward,
                             LevelOf(Function::MonthCard), Percent(card->Discount));
      // The daily reward is added once per day on top of what the purchase itself gives: 300
      // diamonds at once and 100 a day for 30 days count as 3300.
      for (int32_t day = 0; day < card->Duration; ++day) AddGoods(offer.goods, card->DailyReward);
    }
    CheckShelf(cards);
  }
}

TEST_F(OfferValues, DearerTiersOfFundsAndPassesGiveMoreForMore) {
  for (const auto type : {FundType::Grow, FundType::Elite, FundType::Expert}) {
    // The first step's shop ids speak for the whole fund, since a tier is bought once and not step
    // by step.
    const auto& steps = Group(&DRFund::Type, int32_t(type));
    CheckTiers("Fund " + std::to_string(int32_t(type)), steps, LevelOf(Function::GrowthFund),
               [&](int32_t gear) { return gear == 1 ? steps[0]->T1ShopId : steps[0]->T2ShopId; });
  }
  for (int32_t type = 1; type <= kLevelPasses; ++type)
    CheckTiers("BattlePass " + std::to_string(type), Group(&DRBattlePass::Type, type),
               LevelOf(Function::BattlePass), [&](int32_t gear) { return PassShopId(type, gear); });
  // Gears count from 1 and the season's shop list from 0, hence the minus one. A season with too
  // few shops makes at() throw.
  for (const DRSeasonSchedule& season : LoadAll<DRSeasonSchedule>())
    CheckTiers("SeasonReward " + std::to_string(season.RewardType),
               Group(&DRSeasonReward::Type, season.RewardType), LevelOf(Function::Season),
               [&](int32_t gear) { return season.ShopID.at(size_t(gear) - 1); });
}

TEST_F(OfferValues, LargerPacksOfDiamondsAndGoldAreCheaper) {
  for (const auto type : {StoreType::Diamond, StoreType::Gold}) {
    const auto& packs = Group(&DRShop::Type, int32_t(type));
    const auto each = [](const DRShop* pack) { return pack->Price / double(pack->ShopNum); };
    // With greater as the order, the price per piece may fall or stay equal from row to row but
    // not rise: 0.010, 0.009, 0.009 passes.
    EXPECT_TRUE(std::ranges::is_sorted(packs, std::greater(), each)) << "Shop, type " << int32_t(type);
  }
}

TEST_F(OfferValues, DiscountsAreDiscounts) {
  for (const DRLimitGift& gift : LoadAll<DRLimitGift>()) {
    const auto product = Load<DRShop>(gift.ShopID);
    if (!product) continue;
    // The gift is valued at the latest of its conditions, because the price of gold depends on the
    // level at which it can be bought.
    const int32_t level = std::max(
        {LevelOf(GateOf(gift)), gift.UnlockLevel, gift.Function > 0 ? LevelOf(Function(gift.Function)) : 0});
    // The price before the discount is worked back from the one paid: 2 dollars at a discount of
    // 0.6 were 2 / 0.4 = 5. The goods must be worth at least that, or the discount would be an
    // invention.
    const Offer usual{"", product->Price / (1 - gift.Discounts), ContentOf(gift), level};
    EXPECT_GE(Worth(usual), 1) << "LimitGift " << gift.Id << " is not worth its usual price";
  }
  // The rewards of all days are counted together, as one payment brings them all.
  for (const auto& pack : Utils::Game::FirstPurchaseAwards()) {
    Offer offer{"", Load<DRShop>(pack->BTestShopId)->Price, {}, 2};
    for (const IntMap& day : Utils::Game::RewardsByDay(*pack)) AddGoods(offer.goods, day);
    EXPECT_GE(Worth(offer), 1) << "Award " << pack->Id;
  }
  for (const DRShop& pool : LoadAll<DRShop>())
    if (pool.TenTimesPrice > 0) EXPECT_LE(pool.TenTimesPrice, 10 * pool.Price) << "Shop " << pool.Id;
  // The first ten draws must be strictly cheaper than the usual ten, whereas the ten-draw above
  // may equal ten single ones.
  for (const DRGachaSchedule& pool : LoadAll<DRGachaSchedule>())
    if (pool.FirstPrice > 0)
      EXPECT_LT(pool.FirstPrice, Load<DRShop>(pool.ShopId)->TenTimesPrice) << "GachaSchedule " << pool.Id;
}

// Heroes, skins and walls; enough keepsakes are a hero, too.
TEST_F(OfferValues, WhatCanBeOwnedOnceIsPromisedOnce) {
  // Maps each prize to the first place that promises it, so a second promise can name both places.
  std::map<int32_t, std::string> promised;
  const auto promise = [&](const IntMap& goods, const std::string& where) {
    for (const auto& [item, count] : goods) {
      int32_t prize = 0;
      const TableType kind = Utils::Game::GetItemType(item);
      if (kind == TableType::Role || kind == TableType::Skin) prize = item;
      // A wall is entered under the item that unlocks it, so two rewards with that item collide.
      for (const DRWall& wall : LoadAll<DRWall>())
        if (wall.UnlockItemCost.Has(item)) prize = item;
      // Keepsakes count as the hero only if a single reward holds enough of them: for a hero at
      // 80, a reward of 80 is a promise and one of 79 is not. Smaller amounts from several places
      // are not added up.
      for (const DRRole& hero : LoadAll<DRRole>())
        if (const int32_t* price = hero.UnlockItem.Find(item); price && count >= *price) prize = hero.Id;
      if (prize == 0) continue;
      const auto [first, isNew] = promised.emplace(prize, where);
      EXPECT_TRUE(isNew) << prize << " is promised by " << first->second << " and by " << where;
    }
  };
  // The row type is deduced from the member pointer, so naming a column also picks the table to
  // read.
  const auto promiseAll = [&]<class T>(IntMap T::* goods) {
    for (const T& row : LoadAll<T>())
      promise(row.*goods, engine::ShortName(typeid(T)) + " " + std::to_string(row.Id));
  };
  promise({{Const::GetTableConst(proto::consts::TheFirstRoleRecruitment), 1}}, "the first recruit");
  for (const auto chest :
       {&DRLevel::ChallengeRewardBox1, &DRLevel::ChallengeRewardBox2, &DRLevel::ChallengeRewardBox3})
    promiseAll(chest);
  for (const auto day : {&DRAward::Content, &DRAward::Day2Content, &DRAward::Day3Content}) promiseAll(day);
  for (const DRLimitGift& gift : LoadAll<DRLimitGift>())
    promise(ContentOf(gift), "DRLimitGift " + std::to_string(gift.Id));
  promiseAll(&DRGuideReward::Reward);
  promiseAll(&DRTargetActivity::Award);
  promiseAll(&DRSevenDaysReward::Award);
  promiseAll(&DRTask::Award);
  promiseAll(&DRWheelDrawPool::Award);
  promiseAll(&DRDragonTreasureOptional::Award);
}

// Whoever trains a hero has him, and so has whoever has drawn long enough for his keepsakes.
TEST_F(OfferValues, NobodyIsPaidInKeepsakesOfAHeroWhomHeMustHave) {
  // Any number of the hero's keepsakes is refused here, even one, since he is already owned.
  const auto check = [](const IntMap& reward, const DRRole& hero, const std::string& where) {
    EXPECT_FALSE(reward.Has(hero.UnlockItem.First().first)) << where;
  };
  for (const DRRoleCultivate& step : LoadAll<DRRoleCultivate>())
    check(step.Reward, *Load<DRRole>(step.Roleid), "RoleCultivate " + std::to_string(step.Id));
  for (const DRGachaTimesReward& step : LoadAll<DRGachaTimesReward>()) {
    const DRGachaSchedule& pool = *First(&DRGachaSchedule::TimesRewardID, step.Group);
    IntMap certain;
    // The draws are replayed one by one to find what the guarantees alone must have given. With
    // thresholds 10 and 80, draw 80 is due for both, and the later entry wins, so the thresholds
    // have to rise.
    for (int32_t draw = 1; draw <= step.Times; ++draw) {
      int32_t drop = 0;  // of the rarest guarantee that is due
      for (const auto& [threshold, guaranteed] : Load<DRShop>(pool.ShopId)->BoxGuarantee)
        if (draw % threshold == 0) drop = guaranteed;
      // A tier is counted by its first line, so no tier may be empty.
      for (const DrawTier& tier : TiersOf(drop)) certain.Add(tier.lines.at(0).item, tier.lines.at(0).count);
    }
    // Only heroes whose keepsakes are certain to have reached the price are checked; one who is
    // merely likely by then may still be paid for.
    for (const DRRole& hero : LoadAll<DRRole>())
      if (const auto [keepsake, price] = hero.UnlockItem.First(); certain.Get(keepsake) >= price)
        check(step.Reward, hero, "GachaTimesReward " + std::to_string(step.Id));
  }
}

}  // namespace
