// The shop and recruit tabs, the summon hub and their pop-ups, played as a player would.
#include "activity.pb.h"
#include "data/equipment/equipment.h"
#include "data/guild/guild.h"
#include "data/player/ad_chances.h"
#include "data/player/functions.h"
#include "data/player/red_dots.h"
#include "data/shop/exchange_shops.h"
#include "engine/assets/resources.h"
#include "engine/render/snapshot.h"
#include "shop_run.h"
#include "shots.h"
#include "tables/pass_tables.h"
#include "ui/screens/main/base_main_page.h"
#include "ui/screens/shop/ad_resource_info.h"
#include "ui/screens/shop/daily_shop_prefab.h"
#include "ui/screens/shop/goods_lists.h"
#include "ui/screens/shop/open_box.h"
#include "ui/screens/shop/supply_box.h"
#include "ui/widgets/buy_button.h"
#include "ui/widgets/scroll_to.h"
#include "ui/widgets/tabs.h"
#include "ui/widgets/void_shop_cost.h"
#include "user.pb.h"
#include "util/contains.h"
#include "util/scene_search.h"

using Const::DiamondID;
using Const::TableDefine::StoreType;
using testing::Contains;
using testing::Each;
using testing::Not;
using Utils::UI::IsOpen;

// `page` holds the one page or widget under test, and Goto, Cell and many checks look for their
// objects below it. Tests that open nothing but pop-ups leave it empty, so ShowPage must come
// before Goto and Cell, which dereference it.
struct ShopScreens : ShopRun {
  Ref<Object> page;

  // What pops up in the first second is closed here, so a later IsOpen or Tap meets the test's own
  // pop-ups and not a greeting.
  ShopScreens() {
    OpenAllFunctions(run);
    run.Play(1);
    Utils::UI::CloseAll();
  }
  // An error in the log fails a test whose own checks have passed. gtest evaluates the streamed
  // text on failure alone, so an empty log is no problem for back() in a good run.
  void TearDown() override { EXPECT_EQ(run.log.errors, 0) << run.log.lines.back().text; }

  // A tab's page alone, without the main screen and its pop-ups.
  void ShowPage(const std::string& name) {
    page = App::State<engine::Resources>().Get(name).New(&App::State<engine::Scene>().interface());
    page->SetSiblingIndex(0);
    page->Get<BaseMainPage>().ShowPage();
    run.Play(1);
  }
  // Takes the name of the section's object below the page, not the caption that a player reads.
  // The short play afterwards lets the list settle before a tap or a shot.
  void Goto(const char* section) {
    ScrollTo(*page->FindBelow<engine::ScrollArea>(), *Utils::FindChildByName(*page, section));
    run.Play(0.3);
  }
  // Several objects share handler names such as OnClickCostBtn, so `within` picks the one that is
  // meant. The two seconds let the call be answered and the pop-up appear; tests that must look
  // sooner use engine::Press and play for less.
  void Tap(const char* handler, Object* within = nullptr) {
    within ? engine::PressBelow(*within, handler) : engine::Press(handler);
    run.Play(2);
  }
  // Finds the first cell whose goods suit. Without a match it returns null, which Tap takes as "no
  // limit" and would then press by handler name alone, so the wanted cell has to exist.
  Object* Cell(const std::function<bool(const DailyShopPrefabModel&)>& wanted) {
    for (auto* cell : page->AllBelow<DailyShopPrefab>())
      if (wanted(*cell->data)) return &cell->object();
    return nullptr;
  }
  // Returns whole label texts, so Contains("×10") wants a label that reads exactly that; "×100"
  // does not match.
  static std::vector<std::string> Texts(const Object& root) {
    std::vector<std::string> all;
    for (auto* label : root.AllBelow<Label>(false)) all.push_back(label->text);
    return all;
  }
  // The award pop-up shows this, and once it is closed nothing else comes.
  void ExpectOneAward(const std::string& count) {
    EXPECT_THAT(run.Texts("UIAward"), Contains(count));
    Utils::UI::DeleteUI("UIAward");
    run.Play(2);
    EXPECT_FALSE(IsOpen("UIAward"));
  }
  void Shot(const std::string& name) {
    if (WantsShots()) engine::Snapshot(750, 1334).Save(ShotFile(name));
  }
};

// Three claims a day: two at once, the third after a wait. The third tap comes too early and must
// add nothing, which leaves 2 × 10 = 20 diamonds; once the clock has moved on it pays, and a
// fourth tap just brings a tip.
TEST_F(ShopScreens, FreeGoodsComePlainThenForVideosWithAWait) {
  ShowPage("ShopPage");
  Shot("top");
  Goto("dailyshop");
  // A price of 0 marks the free goods. Cells made from a table row have no `daily`, hence the
  // check before the price. The pointer is used until the goods are sold out, so a claim has to
  // refresh this cell in place and not build a new one.
  Object* free = Cell([](auto& goods) { return goods.daily && goods.daily->price() == 0; });
  for (const char* label : {"Free (1)", "Free (2)"}) {
    EXPECT_THAT(Texts(*free), Contains(label));
    Tap("OnClickCostBtn", free);
    ExpectOneAward("×10");
  }
  Shot("daily");
  Tap("OnClickCostBtn", free);  // the wait is running
  EXPECT_EQ(Owned(DiamondID), 20);
  // Moves the clock by the length of the wait itself, so the test holds when that length changes.
  run.app.PassBy(AdChances::assetCd());
  run.Play(3);
  Tap("OnClickCostBtn", free);
  ExpectOneAward("×10");
  EXPECT_THAT(Texts(*free), Contains("Sold out"));
  Tap("OnClickCostBtn", free);
  EXPECT_THAT(run.Texts("UITips"), Contains("Sold out for today."));

  constexpr int32_t kSilverKey = 210002;
  // Scrolling moves the boxes, so their height tells whether the page has jumped.
  const auto heightOfBoxes = [&] { return page->FindBelow<SupplyBox>()->object().Position().y; };
  const float height = heightOfBoxes();
  run.Grant({{kSilverKey, 1}});
  // Calls the page's own ShowPage. The fixture's would build a second page, which could not show
  // whether the first one kept its place.
  page->Get<BaseMainPage>().ShowPage();
  run.Play(0.1);
  EXPECT_EQ(heightOfBoxes(), height) << "the page stays where it was left";
}

// The privilege raises the three free claims to four. After three claims one is left and the
// refresh must ask; after the fourth none is left and it must not.
TEST_F(ShopScreens, NewGoodsAskFirstWhileAFreeClaimIsLeft) {
  constexpr int32_t kFreeDiamonds = 33;  // a privilege: one more claim a day
  run.Change([&](auto& call) {
    auto& videos = call.player.template Change<proto::activity::AdvertisementTotal>();
    (*videos.mutable_privilege())[kFreeDiamonds] = proto::activity::Received;
  });
  // The change was made to the server's player, so a new login comes before the page is built from
  // it.
  run.Login();
  ShowPage("ShopPage");
  for (const bool left : {true, false}) {
    // Claims through Shop and not through the cell, so the wait between videos does not hold up
    // the test.
    for (int i = 0; i < (left ? 3 : 1); ++i) Await(Global<Shop>().BuyShop(proto::shop::BUY_ITEM, 1, 1));
    Utils::UI::CloseAll();
    run.Play(1);
    Tap("OnClickRefreshBtn", &page->FindBelow<DailyShop>()->object());
    EXPECT_EQ(IsOpen("UIMessageBox"), left);
  }
}

// The first tap opens a question and the second, inside it, pays. The daily goods are charged at
// their discounted price from DailyPrice, row 402 at a fixed 50.
TEST_F(ShopScreens, PaidGoodsAskFirstAndCostWhatTheyShow) {
  OpenAllFunctions(run);
  run.Login();
  run.Grant({{DiamondID, 1000}});
  ShowPage("ShopPage");
  // A copy, not a reference, since the purchases below may renew ShopInfo while the price is still
  // needed.
  const auto daily = Global<Shop>().ShopInfo->daily_shop().shop_items().at(3);
  const struct {
    const char* section;
    int32_t row, price;
  } cases[] = {{"dailyshop", daily.shop_id(), DailyPrice(daily)}, {"gold", 402, 50}};
  for (auto& c : cases) {
    const int64_t before = Owned(DiamondID);
    Goto(c.section);
    // A cell carries either a table row or daily goods, so the id is read from whichever is set.
    Tap("OnClickCostBtn",
        Cell([&](auto& goods) { return (goods.table ? goods.table->Id : goods.daily->shop_id()) == c.row; }));
    EXPECT_THAT(run.Texts("UICostCommon"), Contains("×" + std::to_string(c.price)));
    // The button in the question has the same handler as the cells behind it; without the limit
    // the press could land on a cell again.
    Tap("OnClickCostBtn", &Utils::UI::FindUI("UICostCommon")->object());
    EXPECT_EQ(Owned(DiamondID), before - c.price);
    EXPECT_TRUE(IsOpen("UIAward"));
    Utils::UI::CloseAll();
  }
}

// An open question refers to goods of the old day. It has to close when the day is renewed, or a
// tap on it would pay for something that is no longer offered.
TEST_F(ShopScreens, NobodyIsAskedAboutYesterdaysGoods) {
  OpenAllFunctions(run);
  run.Login();
  run.Grant({{DiamondID, 1000}});
  ShowPage("ShopPage");
  Goto("dailyshop");
  const int32_t goods = Global<Shop>().ShopInfo->daily_shop().shop_items().at(3).shop_id();
  Tap("OnClickCostBtn", Cell([&](auto& cell) { return cell.daily && cell.daily->shop_id() == goods; }));
  ASSERT_TRUE(IsOpen("UICostCommon"));
  // Raises the event by hand, without moving the clock, so the closing is tied to the renewal and
  // to nothing else.
  Global<ServerConnection>().Renewed.Raise();  // as after midnight
  run.Play(1);
  EXPECT_FALSE(IsOpen("UICostCommon"));
}

TEST_F(ShopScreens, PacksForMoneyAreGrantedOnceAndLeaveTheList) {
  ShowPage("ShopPage");
  EXPECT_THAT(Texts(*page), Contains("$3.96"));  // 400% of $0.99
  // Buying for money takes two steps: the pack's button opens UITestPurchase, and the button there
  // stands in for the payment.
  Tap("OnClickBuy");
  Tap("OnClickTestBuy");
  ExpectOneAward("×200");
  EXPECT_THAT(Texts(*page), Not(Contains("Militia Gift")));

  Goto("diamond");
  Shot("diamonds");
  // The first purchase of row 301 pays double, 160, and the second the plain 80.
  for (const char* count : {"×160", "×80"}) {
    Tap("OnClickCostBtn", Cell([](auto& goods) { return goods.table && goods.table->Id == 301; }));
    Tap("OnClickTestBuy");
    ExpectOneAward(count);
  }
  // 200 from the gift, 160 and 80 from the two purchases. A pack granted twice would show up here
  // even if its pop-up looked right.
  EXPECT_EQ(Owned(DiamondID), 440);
}

// The next gift, or the video for more, lies where he has tapped.
TEST_F(ShopScreens, WhoGoesOnTappingBuysNothingMoreAndSeesNoVideo) {
  ShowPage("ShopPage");
  // Plays a mere 0.3 seconds after closing, so the next tap falls into the moment in which the
  // page must ignore it. A failed ASSERT leaves this lambda and not the test.
  const auto closeAward = [&] {
    ASSERT_TRUE(IsOpen("UIAward"));
    Utils::UI::DeleteUI("UIAward");
    run.Play(0.3);
  };
  Tap("OnClickBuy");
  Tap("OnClickTestBuy");
  closeAward();
  Tap("OnClickBuy");
  EXPECT_FALSE(IsOpen("UITestPurchase"));

  Goto("dailyshop");
  Object* free = Cell([](auto& goods) { return goods.daily && goods.daily->price() == 0; });
  Tap("OnClickCostBtn", free);
  closeAward();
  // This claim would be the one for a video. No new award means that the tap was dropped.
  Tap("OnClickCostBtn", free);
  EXPECT_FALSE(IsOpen("UIAward"));
}

// Ten boxes cost 360, so a double charge could not be paid and 45 must remain. The single box
// bought from the result costs 40 and leaves 5.
TEST_F(ShopScreens, TenBoxesAreChargedOnceAndBuyingAgainKeepsTheButtons) {
  run.Grant({{DiamondID, 360 + 45}});
  ShowPage("ShopPage");
  Goto("supplyBoxes");
  Shot("boxes");
  SupplyBox& silver = *page->FindBelow<SupplyBox>();
  // The first answer gets lost on the way, so the purchase has to be asked for again; together
  // with the double press this gives two chances to charge twice.
  run.link->lose_answers = 1;
  silver.OnClickCostTenBtn();
  silver.OnClickCostTenBtn();
  run.Play(8);
  EXPECT_EQ(Owned(DiamondID), 45);
  Shot("reveal");
  Tap("OnClickSkipBtn");
  Shot("grid");
  // The day's limit is 100 boxes, and ten are open.
  EXPECT_THAT(run.Texts("UIOpenBox"), Contains("90 left today"));

  SetOwned(210002, 0);  // a gift key would pay instead
  Tap("OnClickBuy", &Utils::UI::FindUI("UIOpenBox")->object());
  EXPECT_EQ(Owned(DiamondID), 5);
  Shot("one");
  // Closing the result leads on to the award pop-up, which sums up what has come.
  Tap("OnClickCloseBtn");
  EXPECT_FALSE(IsOpen("UIOpenBox"));
  EXPECT_TRUE(IsOpen("UIAward"));
  // The single box bought last must not have changed the price on the page's button for ten.
  EXPECT_THAT(Texts(silver.object()), Contains("×360"));
}

// The same button is pressed twice after the award is closed: 0.3 seconds later it must do
// nothing, a second after that it must buy. The second half shows that the block ends by itself.
TEST_F(ShopScreens, WhoTapsHisWayThroughAResultDoesNotBuyTheNextDraw) {
  run.Grant({{DiamondID, 200}});
  ShowPage("ShopPage");
  SupplyBox& silver = *page->FindBelow<SupplyBox>();
  silver.OnClickCostBtn();
  run.Play(8);
  Tap("OnClickCloseBtn");
  ASSERT_TRUE(IsOpen("UIAward"));
  Utils::UI::DeleteUI("UIAward");
  // Read after the first draw is paid, so the comparisons below see the later presses alone.
  const int64_t diamonds = Owned(DiamondID);
  run.Play(0.3);
  silver.OnClickCostBtn();
  run.Play(1);
  EXPECT_EQ(Owned(DiamondID), diamonds);
  silver.OnClickCostBtn();
  run.Play(1);
  EXPECT_LT(Owned(DiamondID), diamonds);
}

TEST_F(ShopScreens, KeepsakesChipsAndRelicsComeOutOfAChest) {
  proto::shop::GachaResUnit prize;
  prize.set_id(std::to_string(Const::SoulCoinID));
  prize.set_num(1);
  for (int32_t pool : {93202, 93205, 93206}) {  // their icons show a coin, a chip and a ring
    // Opens the result directly with a made-up prize, so no draw, price or chance plays a part.
    Utils::UI::OpenUI("UIOpenBox", Utils::UIParameter::UIOpenBox{.table = ShopRow(pool), .rewards = {prize}});
    run.Play(2);
    const Object* box = Utils::FindChildByName(Utils::UI::FindUI("UIOpenBox")->object(), "Picture");
    EXPECT_EQ(box->Get<engine::Image>().sprite.name, "chest_open") << pool;
  }
}

TEST_F(ShopScreens, OnlyAPrizeWithAnotherBehindItSaysSo) {
  proto::shop::GachaResUnit prize;
  prize.set_id(std::to_string(Const::SoulCoinID));
  prize.set_num(1);
  Utils::UI::OpenUI("UIOpenBox",
                    Utils::UIParameter::UIOpenBox{.table = ShopRow(kSilverBox), .rewards = {prize, prize}});
  run.Play(2);
  EXPECT_THAT(run.Texts("UIOpenBox"), Contains("Tap for the next one"));
  // With a prize still to come, the close button moves on to it and leaves the screen open, now
  // with the text for the last one.
  Tap("OnClickCloseBtn");
  EXPECT_THAT(run.Texts("UIOpenBox"), Contains("Tap to continue"));
}

TEST_F(ShopScreens, SkipDoesNotWaitForTheTurningCardOfAnSPiece) {
  proto::shop::GachaResUnit crown;
  crown.set_id("303104");
  crown.set_num(1);
  Utils::UI::OpenUI("UIOpenBox",
                    Utils::UIParameter::UIOpenBox{.table = ShopRow(kSilverBox), .rewards = {crown, crown}});
  run.Play(1);  // the box is open, and the card turns
  EXPECT_THAT(run.Texts("UIOpenBox"), Not(Contains("Dawn Crown")));
  // Not Tap, whose two seconds would give the card time to finish turning by itself and so prove
  // nothing about the skip.
  engine::Press("OnClickSkipBtn");
  run.Play(0.3);
  EXPECT_THAT(run.Texts("UIOpenBox"), Contains("Dawn Crown"));
}

// Nine rounds of ten go straight to the server and the tenth through the button, which makes the
// 100 of a day. At 360 a round that takes 3600 diamonds at most, so 5000 cannot run out and be the
// reason for the refusal.
TEST_F(ShopScreens, WhoHasOpenedTheDaysLastBoxIsToldWhyHeGetsNoMore) {
  run.Grant({{DiamondID, 5000}});
  ShowPage("ShopPage");
  Goto("supplyBoxes");
  for (int i = 0; i < 9; ++i) Await(Global<Shop>().PrcBuyEquipGacha(ShopRow(kSilverBox), 10));
  // The picture behind the price for ten. The same object is looked at before and after, so it
  // must turn grey without the page being opened again.
  const auto* tenMore = page->FindBelow<SupplyBox>()->tenPrice->object().parent()->Find<engine::Image>();
  EXPECT_FALSE(tenMore->grey);
  page->FindBelow<SupplyBox>()->OnClickCostTenBtn();
  run.Play(8);
  App::State<engine::BackKeys>().Press();  // skips, and does not hide what has come
  run.Play(2);
  EXPECT_THAT(run.Texts("UIOpenBox"), Contains("0 left today"));
  // Gifts on the page have an OnClickBuy too, so the press is limited to the result screen.
  engine::PressBelow(Utils::UI::FindUI("UIOpenBox")->object(), "OnClickBuy");
  run.Play(0.5);
  EXPECT_THAT(run.Texts("UITips"), Contains("The limit is reached."));
  EXPECT_TRUE(tenMore->grey);
}

TEST_F(ShopScreens, AFreeOpenStartsItsWaitAndTheLastOnePutsOutTheDot) {
  // Uses up the other free goods of the shop first. Otherwise they would keep the dot lit after
  // the last free box, and the final check would say nothing about the boxes.
  for (int i = 0; i < 3; ++i) {
    Await(Global<Shop>().BuyShop(proto::shop::BUY_ITEM, 1, 1));
    Await(Global<Shop>().BuyShop(proto::shop::BUY_GOLD, 401));
  }
  ShowPage("ShopPage");
  Goto("supplyBoxes");
  // The dot must still be lit before the second open, since one free box is left then.
  for (int box = 0; box < 2; ++box) {
    Utils::UI::CloseAll();
    run.Play(1);
    EXPECT_TRUE(CheckRedDot(RedDotType::Shop));
    Tap("OnClickAdsBtn");
    EXPECT_TRUE(IsOpen("UIOpenBox"));
  }
  // A key would pay for a box and could light the dot as well, so both kinds are taken away before
  // the check.
  for (int32_t key : {210001, 210002}) SetOwned(key, 0);
  EXPECT_FALSE(CheckRedDot(RedDotType::Shop));
}

// He looks at yesterday's goods until today's have arrived.
TEST_F(ShopScreens, JustAfterMidnightNobodyBuysWhatHeHasNotSeen) {
  run.Grant({{DiamondID, 5000}, {Const::GoldID, 5000}});
  Await(Global<Shop>().RefreshShopWhenTimeOver());  // all functions have opened since the login
  ShowPage("ShopPage");
  Utils::UI::OpenUI("UIDailyDiscounts");
  run.Play(10);
  // Stops five seconds before the day changes. The next 4.5 seconds of play leave half a second of
  // the old day, in which the question is opened.
  run.app.PassBy(double(Utils::TimeHelp::GetAfterDawnTime() - Utils::TimeHelp::CurTime() - 5));
  run.Play(4.5);
  // Added up because the goods may cost either currency; the sum falls whichever one is charged.
  const auto bought = Owned(DiamondID) + Owned(Const::GoldID);
  // Answers now take a second. 0.8 seconds of play end 0.3 seconds into the new day, while the new
  // goods are still on their way and the old ones are on the screen.
  run.link->delay = 1;
  // Spawned and not awaited: the click goes on until its question is answered, and that press
  // comes further down.
  Spawn(page->FindBelow<DailyShop>()->object().AllBelow<DailyShopPrefab>(false).at(1)->OnClickCostBtn());
  run.Play(0.8);  // the day's first calls are under way
  engine::PressBelow(Utils::UI::FindUI("UICostCommon")->object(), "OnClickCostBtn");
  engine::PressBelow(Utils::UI::FindUI("UIDailyDiscounts")->object(), "OnClickPurchaseBtn");
  run.Play(5);
  EXPECT_EQ(Owned(DiamondID) + Owned(Const::GoldID), bought);
}

// The order of the steps follows the pop-ups: level, rewards of the show, extra rewards,
// privileges. Each comes after the one before it is gone, so closing them all in one go would
// leave the later ones in the way of the next taps.
TEST_F(ShopScreens, RecruitingCountsDownItsGuaranteesAndAnnouncesALevel) {
  SetOwned(Const::RecruitCard, 10);
  ShowPage("RecruitPage");
  Shot("recruit");
  // The second cost button is the draw for ten cards.
  page->AllBelow<ShopCostBtn>()[1]->OnClickPurchaseBtn();
  // Long enough for the level to be announced and short enough to catch it, since the announcement
  // goes away by itself within the next three seconds.
  run.Play(1.6);
  EXPECT_TRUE(IsOpen("UIPrivilegeLevelUp"));
  Shot("level");
  EXPECT_THAT(Texts(*page), Contains("Draws to an S-rank hero: <color=#ffd95a>40</color>"));
  run.Play(3);
  EXPECT_FALSE(IsOpen("UIPrivilegeLevelUp"));
  Utils::UI::CloseAll();
  run.Play(1);
  Utils::UI::CloseAll();  // the extra rewards, which follow the show
  run.Play(3);
  Tap("OnCloseBtn");  // of the new level's privileges, which follow them
  Tap("CheckBtn");
  Shot("odds");
  Utils::UI::CloseAll();
  run.Play(1);
  Tap("OpenBoxLevel");
  Shot("levels");
  Tap("OnCloseBtn");
  // Tabs are selected by the number of their StoreType, not by their place in the row.
  page->FindBelow<Tabs>()->Select(int32_t(StoreType::SpecialRecruit));
  run.Play(0.3);
  Shot("keepsakes");
  EXPECT_THAT(Texts(*page), Contains("Keepsake Market"));
}

// Ten draws cost ten coins, so 9 must leave both dots dark and 10 must light them. The page stays
// open meanwhile, so its tab has to follow the change by itself.
TEST_F(ShopScreens, SoulCoinsForTenDrawsLeadToTheKeepsakes) {
  ShowPage("RecruitPage");
  for (const auto& [coins, lit] : {std::pair{9, false}, {10, true}}) {
    SetOwned(Const::SoulCoinID, coins);
    run.Play(1);
    EXPECT_EQ(CheckRedDot(RedDotType::ChipRecruit), lit) << "on the way to the page";
    EXPECT_EQ(page->FindBelow<Tabs>()->Item(int32_t(StoreType::SpecialRecruit))->dot->Shown(), lit) << coins;
  }
}

// A discount of 8 means eight tenths: 50 becomes 40, which both the card and the charge must show.
// A piece asks its question on the card, UINewEquipTips, and not in UICostCommon.
TEST_F(ShopScreens, APieceInTheDailyShopShowsItsCardWithThePrice) {
  constexpr int32_t kSlot = 4, kGoods = 93311, kPiece = 301102;
  run.Grant({{DiamondID, 100}});
  run.Change([&](auto& call) {
    auto& shop = *call.player.template Change<proto::shop::ShopInfo>().mutable_daily_shop();
    auto& goods = (*shop.mutable_shop_items())[kSlot];
    // Empties the slot first, or rewards of the goods that lay there would remain beside the
    // piece.
    goods.Clear();
    goods.set_shop_id(kGoods);
    goods.set_price(50);
    goods.set_discount(8);
    (*goods.mutable_rewards())[std::to_string(kPiece)] = 1;
  });
  run.Login();
  ShowPage("ShopPage");
  Goto("dailyshop");
  const int64_t before = Global<Wallet>()->gem;
  Tap("OnClickCostBtn", Cell([](auto& goods) { return goods.daily && goods.daily->shop_id() == kGoods; }));
  ASSERT_TRUE(IsOpen("UINewEquipTips"));
  EXPECT_THAT(run.Texts("UINewEquipTips"), Contains("40"));
  Shot("piece");
  Tap("OnClickCostBtn", &Utils::UI::FindUI("UINewEquipTips")->object());
  EXPECT_EQ(Global<Wallet>()->gem, before - 40);
  EXPECT_TRUE(IsOpen("UIAward"));
}

TEST_F(ShopScreens, TheSilverBoxListsItsPlainPieces) {
  ShowPage("ShopPage");
  Goto("supplyBoxes");
  Tap("CheckWeapons");
  Shot("pieces");
  EXPECT_EQ(Utils::UI::FindUI("UINewEquipTips")->object().AllBelow<ItemCommonPrefab>(false).size(), 6u);
}

// Buying the first pass pays ×10 at once and ×1 when the day's share is taken. The next pass is
// hidden until then, so its name is looked for before and after.
TEST_F(ShopScreens, ARecruitPassPaysDailyAndOpensTheNextOne) {
  ShowPage("RecruitPage");
  Tap("OpenRecruit");
  EXPECT_THAT(run.Texts("UIRecruitPrivilege"), Not(Contains("Marshal's Licence")));
  // Kept for the loop over the days, so the screen has to stay open when a day ends.
  Object& screen = Utils::UI::FindUI("UIRecruitPrivilege")->object();
  Tap("OnClickBuy", &screen.AllBelow<BuyButton>()[1]->object());
  Tap("OnClickTestBuy");
  ExpectOneAward("×10");
  EXPECT_THAT(run.Texts("UIRecruitPrivilege"), Contains("Marshal's Licence"));
  EXPECT_TRUE(CheckRedDot(RedDotType::RecruitPrivilege));
  Shot("passes");
  Tap("OnClickTakeBtn");
  ExpectOneAward("×1");
  EXPECT_FALSE(CheckRedDot(RedDotType::RecruitPrivilege));

  for (int day = 0; day < 2; ++day) {  // each day begins with the first gift
    Global<LocalSave>()->isFirstWatchAds = Utils::TimeHelp::CurTime();
    Tap("OnClickIconBtn", &screen.FindBelow<AdResourceInfo>()->object());
    ExpectOneAward("×5");
    run.app.PassBy(86'400);
    run.Play(5);
  }
}

TEST_F(ShopScreens, TheBlindBoxLeadsToItsTicketPacks) {
  const auto onSale = [] { return Global<Functions>().FuncUnLock(Functions::Function::BlindBox); };
  // Steps from day to day, with a login on each, until the box is on sale. Four weeks are the most
  // that the calendar may take to come round.
  for (int days = 0; days < 28 && !onSale(); ++days) {  // by the calendar
    run.app.PassBy(86'400);
    run.Login();
  }
  Utils::UI::OpenUI("UIBlindBox");
  run.Play(1);
  Shot("blind");
  // The same button is used twice: without tickets it leads to the packs, and with the three just
  // bought it draws.
  Tap("OnClickPurchaseBtn");
  ASSERT_TRUE(IsOpen("UIBlindGiftBag"));
  Shot("tickets");
  Tap("OnClickBuy");
  Tap("OnClickTestBuy");
  ExpectOneAward("×3");
  Utils::UI::DeleteUI("UIBlindGiftBag");
  run.Play(1);
  Tap("OnClickPurchaseBtn");
  EXPECT_TRUE(IsOpen("UIOpenBox"));
  // One draw has been counted towards the 60.
  EXPECT_THAT(run.Texts("UIBlindBox"), Contains("1/60"));
  Utils::UI::DeleteUI("UIOpenBox");
  for (StoreType pool : {StoreType::GemsRole, StoreType::AccCardPools}) {
    Tabs& tabs = *Utils::UI::FindUI("UIBlindBox")->object().FindBelow<Tabs>();
    tabs.Select(int32_t(pool));
    run.Play(1);
    Shot("tab" + std::to_string(int(pool)));
  }
  // The packs are left open while a week goes by, so that they have to close by themselves.
  Utils::UI::OpenUI("UIBlindGiftBag");
  run.app.PassBy(7 * 86'400);
  run.Play(5);
  EXPECT_FALSE(IsOpen("UIBlindGiftBag")) << "the draw is over for weeks";
}

TEST_F(ShopScreens, WhatAnUpdateHasRemovedIsReplacedTheSameDay) {
  constexpr int32_t kRemoved = 999'999, kSlot = 1;
  constexpr int32_t kStarDust = 206, kFormerSlot = 5, kLostSlot = 7;  // it lies in the sixth slot
  // Opened once so that there are discounts in the player's data; without them the loop below
  // would have nothing to replace.
  Utils::UI::OpenUI("UIDailyDiscounts");
  run.Play(1);
  Utils::UI::CloseAll();
  run.Change([&](auto& call) {
    auto& shop = *call.player.template Change<proto::shop::ShopInfo>().mutable_daily_shop();
    (*shop.mutable_shop_items())[kSlot].set_shop_id(kRemoved);
    // Goods that exist, but in places where they do not belong: slot 5 must be filled anew, and
    // slot 7, which the shop no longer has, must go.
    for (const int32_t slot : {kFormerSlot, kLostSlot})
      (*shop.mutable_shop_items())[slot].set_shop_id(kStarDust);
    auto& discounts = *call.player.template Change<proto::shop::RandomGachaDatas>().mutable_data();
    // Every discount now points to a removed row, so the pop-up opens at the end only if they too
    // have been replaced.
    for (auto& [id, slot] : discounts) slot.mutable_unit()->set_id(kRemoved);
  });
  run.Login();
  const auto& slots = Global<Shop>().ShopInfo->daily_shop().shop_items();
  EXPECT_NE(slots.at(kSlot).shop_id(), kRemoved);
  EXPECT_NE(slots.at(kFormerSlot).shop_id(), kStarDust) << "a press would buy the sixth slot";
  EXPECT_FALSE(slots.contains(kLostSlot));
  Utils::UI::OpenUI("UIDailyDiscounts");
  run.Play(1);
  EXPECT_TRUE(IsOpen("UIDailyDiscounts"));
}

// The player wears a purple piece of each part and owns the three heroes, so none of the six
// listed goods may turn up.
TEST_F(ShopScreens, TheDailyShopOffersNeitherAWorsePieceNorKeepsakesOfAHeroWhoIsThere) {
  constexpr int32_t kPurple[] = {301104, 301304, 301504};  // of each part that it sells
  constexpr int32_t kHeroes[] = {501009, 501024, 501026};  // whose keepsakes it sells
  constexpr int32_t kPieces[] = {93311, 93312, 93313}, kKeepsakes[] = {93317, 93318, 93319};
  constexpr int kShelves = 12;
  for (const int32_t piece : kPurple) run.Grant({{piece, 1}});
  for (const int32_t hero : kHeroes) run.Grant({{hero, 1}});
  StringList uids;
  // The ids are gathered first because putting a piece on may change the list that is being
  // walked.
  for (const auto& [uid, piece] : Global<Equipment>().Equips.All()) uids.push_back(uid);
  for (const std::string& uid : uids) Await(Global<Equipment>().RpcUseEquip(uid));
  // Goods are drawn by chance, and a single shelf could lack the forbidden ones by luck. Emptying
  // the shop before each request makes the server fill it anew.
  for (int i = 0; i < kShelves; ++i) {
    run.Change([](auto& call) {
      call.player.template Change<proto::shop::ShopInfo>().mutable_daily_shop()->clear_shop_items();
    });
    Await(Global<Shop>().RpcDailyShopInfo());
    for (const auto& [position, item] : Global<Shop>().ShopInfo->daily_shop().shop_items())
      EXPECT_FALSE(::Contains(kPieces, item.shop_id()) || ::Contains(kKeepsakes, item.shop_id()))
          << item.shop_id();
  }
}

TEST_F(ShopScreens, TheDiscountIsRolledAgainAndCostsWhatItShows) {
  run.Grant({{DiamondID, 5000}});
  Utils::UI::OpenUI("UIDailyDiscounts");
  run.Play(1);
  Shot("rolling");
  // A press throws when there is no such button to be pressed, which is what is wanted while the
  // strips run.
  EXPECT_ANY_THROW(engine::Press("OnClickRefreshBtn")) << "the strips are running";
  run.Play(3);
  Tap("OnClickRefreshBtn");
  run.Play(2);
  Shot("discount");
  EXPECT_THAT(run.Texts("UIDailyDiscounts"), Contains("Roll again (2)"));
  // Taken before the purchase, since the pop-up changes afterwards.
  const auto shown = run.Texts("UIDailyDiscounts");
  Tap("OnClickPurchaseBtn");
  // The second roll has cost 20 of the 5000. What is missing from 4980 is the price paid: with
  // 4900 left, ×80 must have been on the screen.
  EXPECT_THAT(shown, Contains("×" + std::to_string(4980 - Owned(DiamondID))));
  EXPECT_THAT(run.Texts("UIDailyDiscounts"), Contains("Roll again (0)")) << "the day's draw is made";
}

TEST_F(ShopScreens, ThePickerBuysFromEveryExchangeShop) {
  auto& shops = Global<ExchangeShops>();
  // The guild shop needs a guild, so the player joins one before its goods are loaded.
  engine::Finish(Global<::Guild>().RpcGuildApplyJoin("100101"), 0.1);
  ASSERT_TRUE(Await(shops.InitCommonShopInfo()) && Await(shops.InitGuildShopInfo()));
  page = App::State<engine::Resources>().Get("VoidShopCost").New(&App::State<engine::Scene>().interface());
  page->SetSiblingIndex(0);
  VoidShopCost& picker = page->Get<VoidShopCost>();
  using enum Const::TableDefine::CommonShopType;
  // `total` is the price of the largest amount that the picker allows for these goods.
  const struct {
    std::function<void()> fill;
    int32_t currency, total;
  } cases[] = {
      {[&] { picker.SetData(shops.VacuityShopInfo->list().at(3), 3, {}); }, Const::VoidItemId, 20},
      {[&] { picker.SetCrystalData(shops.CrystalShopInfo->list().at(1), 1, {}, {}); }, Const::CrystalItemId,
       150},
      {[&] { picker.SetGoodsData(shops.CommonShopInfo->goods().at("100101"), {}, Hero); }, 210009, 180},
      {[&] { picker.SetGoodsData(shops.GuildShopInfo->goods().at("300101"), {}, Guild); }, 209007, 400},
  };
  for (auto& c : cases) {
    c.fill();
    picker.OnMostBtn();
    EXPECT_EQ(picker.price->text, std::to_string(c.total));
    // One short comes first: 19 of 20 must stay 19, and then 20 must become 0. The other order
    // would not work, as a purchase closes the picker.
    for (int32_t held : {c.total - 1, c.total}) {
      SetOwned(c.currency, held);
      Tap("OnCostBtn");
      EXPECT_EQ(Owned(c.currency), held == c.total ? 0 : held);
      Utils::UI::CloseAll();
      run.Play(1);
    }
    // The picker hides after the purchase, so the next case's fill has to bring it back.
    EXPECT_FALSE(page->Active());
  }
}
