// Every offer, taken on its screen: it is charged, granted and shown once, whatever the finger and the link
// do, and comes back when its period has passed.
#include "activities/activity_run.h"
#include "activity.pb.h"
#include "data/offers/ad_totals.h"
#include "data/offers/award_offers.h"
#include "data/offers/energy_station.h"
#include "data/offers/funds.h"
#include "data/offers/gift_packs.h"
#include "data/offers/limited_gifts.h"
#include "data/offers/month_cards.h"
#include "data/offers/pass_rules.h"
#include "data/offers/passes.h"
#include "data/offers/purchases.h"
#include "data/offers/recharge_rewards.h"
#include "data/player/red_dots.h"
#include "data/shop/shop.h"
#include "engine/assets/resources.h"
#include "engine/ui/list_view.h"
#include "shop.pb.h"
#include "tables/gift_pack_tables.h"
#include "tables/shop_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/visit.h"
#include "ui/screens/main/base_main_page.h"
#include "ui/widgets/scroll_to.h"

namespace {

using Const::DiamondID;
using Const::GoldID;
using engine::Finish;
using Utils::Table::Load;
using Utils::TimeHelp::CurTime;
using Utils::TimeHelp::Period;
using Utils::UI::FindUI;
using Utils::UI::IsOpen;

// Like kNoAdsCard, compared by address and not by content. Rows of the table must use the constant
// itself; an equal literal would not be recognized.
constexpr char kShopPage[] = "ShopPage";
constexpr char kNoAdsCard[] = "ForEverCard";  // at the end of its list

// OfferCase takes the fixture in a callback, while the fixture is built on OfferCase, so one of
// them has to be declared ahead.
struct EveryOffer;

// Press narrows the search step by step: from the screen to the object named by `within`, then to
// one cell of the list there, and only below that does it look for the handler. This tells apart
// buttons that share a handler, as those of the packs do.
struct Button {
  const char* handler = nullptr;
  const char* value = "";
  const char* within = nullptr;  // the name of an object of the screen
  int cell = -1;                 // and, if that is a list, which of its cells
};

// The rows are filled in by position, so a new field belongs at the end or in every row. Zero
// dollars means that no purchase dialog follows the button. `taken` has no default and is called
// for each offer, so no row may leave it out.
struct OfferCase {
  const char* name;
  std::function<void(EveryOffer&)> account{};  // brings the player to where he can take it
  const char* screen;                          // or kShopPage
  int32_t tab = 0;
  Button button;
  float dollars = 0;
  std::pair<int32_t, int32_t> reward{};  // one of its goods; none for what only unlocks
  std::function<bool()> taken;           // by the client's record
  Period renews = Period::None;
  RedDotType dot = RedDotType::None;  // lit until it is taken
  Button panel{};                     // opens the panel on which `button` lies
};

// GoogleTest finds this by the type of its argument and uses it in messages; without it a case
// would be printed as raw bytes.
void PrintTo(const OfferCase& offer, std::ostream* out) { *out << offer.name; }

// Searches depth first, beginning with the root itself. If several objects share a name, the first
// in the order of the tree wins; null means that there is none.
Object* Named(Object& root, std::string_view name) {
  if (root.name == name) return &root;
  for (const auto& child : root.children())
    if (Object* found = Named(*child, name)) return found;
  return nullptr;
}

// SetUp logs in, prepares the account and visits the screen, which also records what the player
// owns and has paid. A test then takes the offer, and ExpectTakenOnce compares the server's record
// with those numbers. After any step that grants or charges something by itself, Visit must run
// again before the next comparison.
struct EveryOffer : ActivityScreens, testing::WithParamInterface<OfferCase> {
  const OfferCase& offer = GetParam();
  Ref<Object> screen;
  int64_t owned = 0;
  float paid = 0;

  // The account is prepared before the visit, so that purchases made for it do not count as part
  // of the offer. The red dot must be lit exactly when the row names one. A failed ASSERT here
  // keeps the test body from running.
  void SetUp() override {
    LogInAgain();
    Global<RedDotManage>().InitRedDotDict();
    if (offer.account) offer.account(*this);
    Visit();
    ASSERT_FALSE(offer.taken());
    EXPECT_EQ(CheckRedDot(offer.dot), offer.dot != RedDotType::None);
  }

  // The purchase cannot finish until its dialog is answered, so it is started first, given a
  // second to open the dialog, confirmed, and only then awaited.
  template <class Product>
  void Buy(int32_t id) {
    auto buying = Global<Purchases>().Buy(*Load<Product>(id));
    run.Play(1);
    engine::Press("OnClickTestBuy");
    ASSERT_TRUE(Finish(buying, 0.1));
  }
  // Puts the server one video short and lets the client report the last one: for Watch(5), 4 are
  // written and the report makes it 5. The client thus gets the new total in the answer.
  void Watch(int32_t videos) {
    run.Change([&](auto& call) {
      call.player.template Change<proto::activity::AdvertisementTotal>().set_times(videos - 1);
    });
    Finish(Global<AdTotals>().ReportAdTotal(), 0.1);
  }

  // The shop is a page of the main screen and not a screen to visit, so it is built here alone,
  // without UIMain. Index 0 keeps it behind the pop-ups, and the page of an earlier visit is
  // removed first.
  void ShowShop() {
    if (screen) screen->Destroy();
    screen = App::State<engine::Resources>().Get(kShopPage).New(&App::State<engine::Scene>().interface());
    screen->SetSiblingIndex(0);
    screen->Get<BaseMainPage>().ShowPage();
    run.Play(1);
    if (const char* section = offer.button.within)
      ScrollTo(*screen->FindBelow<engine::ScrollArea>(), *Named(*screen, section));
  }
  void OpenScreen() {
    // This screen is opened for a type of gift, which Visit cannot pass on. The name is compared
    // by content here, unlike kShopPage.
    if (offer.screen == std::string("UILimitedGiftBag"))
      Global<LimitedGifts>().OpenLimitedGifts(LimitedGifts::Type::Talent);
    else
      Utils::UI::Visit(offer.screen);
    run.Play(1);
    ASSERT_TRUE(IsOpen(offer.screen));
    screen = FindUI(offer.screen)->object();
    // Tab 0 stands for the one the screen opens with.
    if (offer.tab > 0) screen->FindBelow<Tabs>()->Select(offer.tab);
    if (offer.button.within == kNoAdsCard) screen->FindBelow<engine::ScrollArea>()->SetPlace({0, 0});
  }
  void Visit() {
    run.Play(1);
    Utils::UI::CloseAll();
    Global<LocalSave>()->isFirstWatchAds = CurTime();
    run.Play(1);
    offer.screen == kShopPage ? ShowShop() : OpenScreen();
    run.Play(1);
    // Read only after the screen has opened, so that whatever opening it may change is not counted
    // as the offer's doing.
    owned = offer.reward.first ? Owned(offer.reward.first) : 0;
    paid = Paid();
  }
  // Asks the server's record, not the client's, so a payment that was charged twice but shown once
  // would still be noticed.
  float Paid() {
    float dollars = 0;
    run.Change(
        [&](auto& call) { dollars = call.player.template Get<proto::user::UserInfo>().recharge_amount(); });
    return dollars;
  }
  void OpenPanel() {
    if (!offer.panel.handler) return;
    engine::PressBelow(*screen, offer.panel.handler, offer.panel.value);
    run.Play(1);
  }
  void Press() {
    Object* root = screen.Get();
    if (offer.button.within) root = Named(*root, offer.button.within);
    // The list is scrolled first so that the wanted cell is there to be asked for. A missing
    // container throws, which fails the test unless Twice expects it.
    if (root && offer.button.cell >= 0) {
      auto& list = *root->FindBelow<engine::ListView>();
      list.ScrollTo(offer.button.cell);
      root = list.CellOf(offer.button.cell);
    }
    if (!root) throw std::runtime_error("the button is not on the screen");
    engine::PressBelow(*root, offer.button.handler, offer.button.value);
  }
  // The second tap may meet a cover instead of the button.
  static void Twice(const std::function<void()>& tap) {
    // Only the second tap may fail. If the first one finds no button, the exception goes on and
    // fails the test.
    tap();
    try {
      tap();
    } catch (const std::exception&) {
    }
  }
  // For an offer that costs money, the press only opens the dialog; confirming it here starts the
  // payment. The caller still has to let time pass for the goods to arrive.
  void Take() {
    OpenPanel();
    Press();
    run.Play(1);
    if (offer.dollars > 0) engine::Press("OnClickTestBuy");
  }

  static int64_t Shown(int32_t item) {
    int64_t count = 0;
    // Adds up the cells, since one item can stand in several. Without an open award the sum is 0.
    if (auto* award = FindUI("UIAward"))
      for (auto* cell : award->object().AllBelow<ItemCommonPrefab>(false))
        if (cell->data && cell->data->modelid == item) count += cell->data->count;
    return count;
  }
  void ExpectTakenOnce() {
    // Long enough for delayed or repeated answers to arrive, so that a second grant would be in
    // the counts below.
    run.Play(20);
    const auto [item, amount] = offer.reward;
    EXPECT_TRUE(offer.taken());
    EXPECT_FALSE(CheckRedDot(offer.dot));
    EXPECT_NEAR(Paid() - paid, offer.dollars, 0.001);
    EXPECT_FALSE(IsOpen("UITestPurchase"));
    // Offers that only unlock something skip this part, so the last check demands that no award
    // opened at all. For the others the award is closed first, and the same check then demands
    // that no second one follows.
    if (item != 0) {
      EXPECT_EQ(Owned(item) - owned, amount);
      EXPECT_EQ(Shown(item), amount);
      CloseAward(run);
    }
    EXPECT_FALSE(IsOpen("UIAward"));
  }
};

// This and the helpers below return functions or are passed as such because kOffers is filled
// before any test runs, when there are neither tables nor records to read. The lookup happens at
// each call, so it also holds after another login.
auto PackTaken(int32_t id) {
  return [id] { return Global<GiftPacks>().Left(*Load<DRGiftBag>(id)) == 0; };
}
auto CardRuns(int32_t id) {
  return [id] { return bool(Global<MonthCards>().Running(id)); };
}
auto GiftGone(int32_t id) {
  return [id] { return !Global<LimitedGifts>().OnOffer(id); };
}
// Looks at the first step of fund 1; `gear` chooses the free tier (0) or the paid one (1).
bool FundTaken(int32_t gear) {
  return FundState(*Global<Funds>().UserFrundsInfo, *Load<DRFund>(1), gear, 1) == ClaimState::Claimed;
}
// Asks the server before looking, so it does not depend on what the client last heard. The row of
// the energy station also calls it while preparing the account, just for that request.
bool NoBonusWaits() {
  Finish(Global<EnergyStation>().RepEnergyInfo(), 0.1);
  return Global<EnergyStation>().Waiting().empty();
}
const auto& Season() { return *Global<Passes>().SeasonInfo; }
const auto& Videos() { return *Global<AdTotals>().AdTotalInfo; }
const auto& Recharge() { return Global<RechargeRewards>(); }
const auto& ShopRecord() { return *Global<Shop>().ShopInfo; }

constexpr int32_t kDailyPack = 93412, kContract = Const::ManyDaysLimitsPackageId;
// On each tab of the gift packs, cell 0 holds the pack without a price and cell 1 the first that
// costs money.
constexpr Button kFirstPack{"OnClickPurchaseBtn", "", "itemlist", 0};
constexpr Button kSecondPack{"OnClickPurchaseBtn", "", "itemlist", 1};

// clang-format off
const OfferCase kOffers[] = {
    {"DailyVideoPack", {}, "UIGiftBag", 1, kFirstPack, 0, {DiamondID, 10}, PackTaken(1), Period::day},
    {"DailyPack", {}, "UIGiftBag", 1, kSecondPack, 0.99f, {DiamondID, 60}, PackTaken(2), Period::day},
    {"WeeklyVideoPack", {}, "UIGiftBag", 2, kFirstPack, 0, {DiamondID, 30}, PackTaken(4), Period::week},
    {"WeeklyPack", {}, "UIGiftBag", 2, kSecondPack, 2.99f, {DiamondID, 180}, PackTaken(5), Period::week},
    {"MonthlyVideoPack", {}, "UIGiftBag", 3, kFirstPack, 0, {DiamondID, 80}, PackTaken(7), Period::month},
    {"MonthlyPack", {}, "UIGiftBag", 3, kSecondPack, 7.99f, {DiamondID, 480}, PackTaken(8), Period::month},
    {"PackLadder", [](auto& t) { t.template Buy<DRShop>(kDailyPack); },
     "UIGiftBag", 0, {"OnClickBtn"}, 0, {DiamondID, 50},
     [] { return RefillLadder(*Global<GiftPacks>().GiftBagsInfo)[0].claimed; }},

    {"FreeCard", {}, "UIMonthlyPass", 0, {"OnClickCostBtn", "", "FreeCard"}, 0, {DiamondID, 10},
     [] { return CardRuns(5)() && !Global<MonthCards>().CanClaimToday(5); }, Period::day, RedDotType::MonthCard},
    {"MonthCard", {}, "UIMonthlyPass", 0, {"OnClickCostBtn", "", "SecondCard"}, 9.99f, {DiamondID, 600},
     CardRuns(2), Period::month},
    {"NoAdsCard", {}, "UIMonthlyPass", 0, {"OnClickBuy", "", kNoAdsCard}, 14.99f, {DiamondID, 1000}, CardRuns(4)},
    {"RecruitPass", {}, "UIRecruitPrivilege", 0, {"OnClickBuy"}, 2.99f, {210005, 3}, CardRuns(21), Period::month},
    {"ChapterGift", {}, kShopPage, 0, {"OnClickBuy"}, 0.99f, {DiamondID, 200},
     [] { return !ShopRecord().shop_level_buys().empty(); }},
    {"DoubledDiamonds", {}, kShopPage, 0, {"OnClickCostBtn", "", "diamond"}, 0.99f,
     {DiamondID, 160}, [] { return ShopRecord().season_double().at("301") == 0; }, Period::month},

    {"FundFreeTier", {}, "UIFund", 0, {"OnClickIconBtn", "0"}, 0, {DiamondID, 20}, [] { return FundTaken(0); }},
    {"FundTier", {}, "UIFund", 0, {"OnClickPurchaseBtn", "1"}, 4.99f, {},
     [] { return Global<Funds>().OpenFrunds(); }},
    {"FundClaimAll", [](auto& t) { t.template Buy<DRShop>(93401); },
     "UIFund", 0, {"OnkeyGet"}, 0, {DiamondID, 220}, [] { return FundTaken(1); }, Period::None, RedDotType::Fund},
    {"LevelPass", {}, "UILevelPack", 0, {"OnClickIconBtn", "0", "itemlist", 0}, 0, {GoldID, 600},
     [] { return IsClaimed(Global<Passes>().PassOf(1), 101, 0); }},
    {"LevelPassTier", {}, "UILevelPack", 0, {"OnClickCostBtn"}, 14.99f, {},
     [] { return OwnsGear(Global<Passes>().PassOf(1), 2); }, Period::None, RedDotType::None,
     {"OnClickPurchaseBtn", "2"}},
    {"LevelPassPaidStep", [](auto& t) { t.template Buy<DRShop>(93542); },
     "UILevelPack", 0, {"OnClickIconBtn", "1", "itemlist", 0}, 0, {DiamondID, 80},
     [] { return IsClaimed(Global<Passes>().PassOf(1), 101, 1); }},

    {"VideoStep", [](auto& t) { t.Watch(5); },
     "UIAdCumulative", 0, {"OnClickIconBtn", "", "adcuList", 5}, 0, {DiamondID, 20},
     [] { return Videos().reward().contains(1); }},
    {"VoidPieces", [](auto& t) { t.Watch(LastAdStep() + 1); t.Watch(LastAdStep() + 2); t.Watch(LastAdStep() + 3); },
     "UIAdCumulative", 0, {"OnClickIconBtn", "", "adcuList", 0}, 0, {Const::VoidDebrisID, 1},
     [] { return Videos().vacuity() == 0; }},

    {"FreeDailyGift", {}, "UILimitedPacksList", 0, {"OnClickEntryBtn"}, 0, {DiamondID, 10}, GiftGone(3501),
     Period::day, RedDotType::LimitGift},
    {"TalentGift", {}, "UILimitedGiftBag", 0, {"OnClickCostBtn"}, 2.99f, {GoldID, 8000}, GiftGone(3505),
     Period::month},

    {"FirstPurchase", {}, "UIRefillSkipBB", 0, {"OnSkipBtn"}, 0.99f, {DiamondID, 100},
     [] { return Utils::Game::GetTotalRechargeState(4) == Utils::Game::eRechargeState::BuyAndFinal; }},
    {"FirstPurchaseSecondDay", [](auto& t) { t.template Buy<DRShop>(93525); t.NextDay(); },
     "UIRefillSkipBB", 5, {"OnGetReward"}, 0, {DiamondID, 200},
     [] { return Utils::Game::GetRechargeServerData(5)->buycount() == 2; }},
    {"Streak", [](auto& t) { t.template Buy<DRShop>(kDailyPack); },
     "UICoiledRecharge", 0, {"ReceiveCoiledRechargeAward"}, 0, {DiamondID, 30},
     [] { return Recharge().CoiledRechargeData->list().at(1).coiled().at(11).state() == RechargeStep::kTaken; },
     Period::None, RedDotType::CoiledRecharge},
    {"StreakYesterday", [](auto& t) { t.template Buy<DRShop>(kDailyPack); t.NextDay(); },
     "UICoiledRecharge", 0, {"ReceiveCoiledRechargeAward"}, 0, {DiamondID, 30},
     [] { return Recharge().CoiledRechargeData->list().at(1).coiled().at(11).state() == RechargeStep::kTaken; }},
    {"TopUp", [](auto& t) { t.template Buy<DRShop>(kDailyPack); },
     "UINewbierecharge", 0, {"OnClickTask"}, 0, {DiamondID, 30},
     [] { return Recharge().NewbieRechargeInfo->data().at(101) == RechargeStep::kTaken; },
     Period::None, RedDotType::NewbieRecharge},
    {"Contract", {}, "UIManyDaysLimitsPackage", 0, {"OnClickRecevied"}, 4.99f, {},
     [] { return Recharge().Package(kContract).enable() != PackageState::kNotBought; }},
    {"ContractDay", [](auto& t) { t.template Buy<DRShop>(93530); },
     "UIManyDaysLimitsPackage", 0, {"OnClickRecevied"}, 0, {DiamondID, 450},
     [] { return Recharge().IsSigned(kContract, 1); }, Period::None, RedDotType::ManyDaysLimitsPackage},
    {"EnergyStation", [](auto& t) { NoBonusWaits(); t.WaitUntil(CurTime() + 7 * Utils::TimeHelp::hour); },
     "UIEnergy", 0, {"OnClickBonus"}, 0, {Const::EnergyID, 10}, NoBonusWaits, Period::day, RedDotType::UIEnergyDot},
    {"Season", {}, "UISeason", 0, {"OnClickIconBtn", "0"}, 0, {GoldID, 540},
     [] { return !Season().list().state().empty(); }, Period::month},
    {"SeasonTier", {}, "UISeason", 0, {"OnClickGear", "1"}, 4.99f, {},
     [] { return OwnsGear(Season().list(), 1); }, Period::month},
    {"SeasonClaimAll", {}, "UISeason", 0, {"OnOneReceiveBtn"}, 0, {GoldID, 540},
     [] { return SeasonClaims(Season()).empty(); }, Period::month},
    // The diamonds would buy five levels. One is charged in each season.
    {"SeasonLevel", [](auto& t) { t.run.Grant({{DiamondID, 1000}}); },
     "UISeason", 0, {"OnCostBtn"}, 0, {},
     [] { return Season().level() == 2 && Owned(DiamondID) == 1000 - 200 * Season().season().season(); },
     Period::month, RedDotType::None, {"OnInstantBtn"}},
};
// clang-format on

TEST_P(EveryOffer, IsTakenOnceAndRenewsInItsPeriod) {
  // Offers with a price are first pressed and then cancelled in the dialog; nothing may be
  // granted, shown or charged. The panel may have to be opened again afterwards, which Take does.
  if (offer.dollars > 0) {
    OpenPanel();
    Press();
    run.Play(1);
    engine::PressBelow(FindUI("UITestPurchase")->object(), "CloseSelf");
    run.Play(2);
    EXPECT_FALSE(offer.taken() || IsOpen("UIAward") || Paid() != paid) << "cancelled";
  }
  Take();
  ExpectTakenOnce();
  EXPECT_EQ(run.log.errors, 0) << run.log.lines.back().text;

  // The run begins on a Thursday, the first of a month.
  for (const Period period : {Period::day, Period::week, Period::month}) {
    // The ends come in rising order because the run begins on the first of a month. A weekly pack
    // must still be taken when the day has ended and be free again after the week; an offer with
    // Period::None stays taken through all three.
    WaitUntil(Utils::TimeHelp::PeriodEnd(period, CurTime()) + 60);
    LogInAgain();
    ASSERT_EQ(offer.taken(), period != offer.renews) << "after period " << int(period);
    if (period != offer.renews) continue;
    // Records the amounts anew, so that what came before the new period does not count.
    Visit();
    Take();
    run.Play(20);
    EXPECT_TRUE(offer.taken());
    // Only growth is asked for, as a renewed offer need not grant the same amount as before.
    if (offer.reward.first) EXPECT_GT(Owned(offer.reward.first), owned);
    return;
  }
}

TEST_P(EveryOffer, SurvivesADoubleTap) {
  OpenPanel();
  // Answers now take 0.3 seconds, so the second tap comes before the client knows the result of
  // the first.
  run.link->delay = 0.3;
  Twice([&] { Press(); });
  run.Play(2);
  // Confirming the dialog is a second place where a double tap could charge twice, so it is tried
  // as well.
  if (offer.dollars > 0) Twice([] { engine::Press("OnClickTestBuy"); });
  ExpectTakenOnce();
  EXPECT_EQ(run.log.errors, 0) << run.log.lines.back().text;
}

TEST_P(EveryOffer, SurvivesALostAnswer) {
  // The loss has to hit the answer that brings the goods. For a free offer that is the one to the
  // button, so it is set before Take; for a paid one the order must get through first.
  if (offer.dollars == 0) run.link->lose_answers = 1;
  Take();
  if (offer.dollars > 0) run.link->lose_answers = 1;  // that of the delivery
  ExpectTakenOnce();
  // The counter goes down with each lost answer, so 0 proves that one was really lost.
  EXPECT_EQ(run.link->lose_answers, 0);
}

// The offer's name becomes part of the test's name, as in
// Offers/EveryOffer.SurvivesADoubleTap/DailyPack. GoogleTest therefore needs it to be unique and
// made of letters, digits or underscores.
INSTANTIATE_TEST_SUITE_P(Offers, EveryOffer, testing::ValuesIn(kOffers),
                         [](const auto& info) { return std::string(info.param.name); });

}  // namespace
