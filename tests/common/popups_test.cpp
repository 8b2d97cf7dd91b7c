// The pop-ups that every area opens.
#include "../ui/player_screens.h"
#include "activity.pb.h"
#include "data/offers/ad_totals.h"
#include "data/player/price.h"
#include "data/player/rewards.h"
#include "data/player/server_storage.h"
#include "data/player/wallet.h"
#include "data/social/rolling_notices.h"
#include "engine/ui/list_view.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "framework/tips.h"
#include "platform/channel_logic.h"
#include "tables/constant_tables.h"
#include "tables/item_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/item_info.h"
#include "ui/screens/common/check_content.h"
#include "ui/screens/main/ui_main.h"
#include "util/loading.h"
#include "util/time_help.h"

namespace {

using engine::Press;
using testing::Contains;
using testing::IsSupersetOf;
using namespace Utils::UI;

struct Popups : PlayerScreens {
  // The answer tells whether the video earned its reward. The two seconds beforehand let windows
  // and messages from earlier steps settle.
  bool Watch() {
    run.Play(2);
    return engine::Finish(ChannelLogic::PlayVedio("AdType_Test"));
  }
  // The time before the press lets a window that was just opened arrive, and the second after it
  // lets the handler's effects show.
  void Tap(std::string_view handler, std::string_view value = "") {
    run.Play(2);
    Press(handler, value);
    run.Play(1);
  }
};

TEST_F(Popups, ATipStaysOnTheScreenBesideItsAnchor) {
  Object& canvas = App::State<engine::Scene>().interface();
  Object& anchor = Object::New("Anchor", &canvas);
  anchor.SetSize({100, 100});
  // One anchor in the middle and two near opposite corners, where a tip that always opened to the
  // same side would leave the canvas.
  for (Vec2 at : {Vec2{0, 0}, Vec2{-320, 600}, Vec2{320, -600}}) {
    anchor.SetPosition(at);
    OpenItemInfo(Const::GoldID, anchor);
    run.Play(1);
    EXPECT_THAT(run.Texts("UICommonInfo"), Contains("Gold"));
    const Rect tip = FindUI("UICommonInfo")->object().Child("Middle/item")->WorldRect();
    // With its lowest and its highest corner inside, the whole upright rectangle is inside.
    EXPECT_TRUE(canvas.WorldRect().Has(tip.Min()) && canvas.WorldRect().Has(tip.Max()));
    // Only the anchor's centre is tested, not its full 100 by 100.
    EXPECT_FALSE(tip.Has(at));
    // Removed so that the next turn finds a tip placed for its own anchor.
    DeleteUI("UICommonInfo");
  }
}

TEST_F(Popups, ARelicTellsWhatItDoes) {
  constexpr int32_t kBlueRing = 410103;
  // The item decides which window opens: gold above comes up in UICommonInfo, this ring in
  // UIAccessoryInfor.
  OpenItemInfo(kBlueRing);
  run.Play(1);
  EXPECT_THAT(run.Texts("UIAccessoryInfor"), Contains("Attack +28"));
}

TEST_F(Popups, ManyRewardsFillTheWindowBeforeItScrolls) {
  Global<Rewards>().ShowUIAward({{301104, 40}});
  run.Play(1);
  auto* scroll = FindUI("UIAward")->object().FindBelow<engine::ScrollArea>();
  // Place().y runs from 1 at the start of the list to 0 at its end. After one second the list must
  // still stand at its start, and four seconds later it has run down to the last rewards.
  EXPECT_EQ(scroll->Place().y, 1);
  run.Play(4);
  EXPECT_LT(scroll->Place().y, 0.1f);
}

TEST_F(Popups, ACellOfAChestOpensItsTipAndTheContentsStay) {
  ShowContents({{219001, 2}}, {});
  Tap("OnClickIconBtn");
  // The 2 given to ShowContents has to reach the tip as "×2", beside the description of the item
  // itself.
  EXPECT_THAT(run.Texts("UICommonInfo"), IsSupersetOf({"×2", "An hour of patrol income: 120 gold."}));
}

TEST_F(Popups, AModuleTellsItsPlaceAndItsSet) {
  OpenItemInfo(1000002);
  run.Play(1);
  // Contains compares whole texts, so the place and both set bonuses must stand in one label, in
  // this order and with these line breaks.
  EXPECT_THAT(
      run.Texts("UICommonInfo"),
      Contains("Fits into a war machine. Place: Left\nTwo pieces: Attack +2.0%\nFour pieces: Attack +6.0%"));
}

TEST_F(Popups, OddsAreInPercent) {
  // The chances belong to the groups by position: 0.0375 to the first and 0.5 to the second. They
  // are shown as 3.75% and 50%, so decimals appear only where they are needed.
  OpenUI("UICheckContent",
         Utils::UIParameter::UICheckContent{{{4, {{301104, 1}}}, {2, {}}}, {0.0375f, 0.5f}, {}});
  run.Play(1);
  EXPECT_THAT(run.Texts("UICheckContent"), IsSupersetOf({"Chance: 3.75%", "Chance: 50%"}));
}

TEST_F(Popups, AShortageLeadsToAnOpenWayOnly) {
  OpenUI("UIMain");
  OpenUI("UIBannerList");
  run.Grant({{Const::DiamondID, 50}});
  run.Play(2);
  bool left = false;
  // Owning exactly the price is enough: 50 of 50 passes and opens no window.
  EXPECT_TRUE(RequirePrice({{Const::DiamondID, 50}}));
  // The shortage is 300 - 50 = 250. The callback runs only if the player really leaves by one of
  // the ways, which the checks on left below rely on.
  EXPECT_FALSE(RequirePrice({{Const::DiamondID, 300}}, {App::Current().Lifetime(), [&] { left = true; }}));
  run.Play(1);
  EXPECT_THAT(run.Texts("UIMaterialDeficiency"), Contains("Diamond: you need 250 more."));

  auto* ways = FindUI("UIMaterialDeficiency")->object().FindBelow<engine::ListView>();
  engine::PressBelow(*ways->CellOf(2), "OnClickGoBtn");  // tasks, which a new player has not unlocked
  // Pressing a locked way must change nothing: the window stays and the callback has not run.
  EXPECT_TRUE(IsOpen("UIMaterialDeficiency") && !left);
  engine::PressBelow(*ways->CellOf(1), "OnClickGoBtn");  // levels
  run.Play(1);
  EXPECT_TRUE(left);
  // Leaving also closes the banner list that lay over the main screen, since it would otherwise
  // cover the page the player was sent to.
  EXPECT_FALSE(IsOpen("UIMaterialDeficiency") || IsOpen("UIBannerList"));
  EXPECT_EQ(FindUI<UIMain>("UIMain")->curPage(), PageType::Battle);
}

TEST_F(Popups, EnergyGetsDearerAndItsVideosRunOut) {
  run.Grant({{Const::DiamondID, 50}});
  constexpr auto kRecommendedFrom = int32_t(Const::TableDefine::ConstType::MonthCardAndAdLevel);
  // Writes into the loaded table row itself, so that the level from which the card is recommended
  // is already reached by a new player.
  const_cast<DRConst&>(*Utils::Table::Load<DRConst>(kRecommendedFrom)).Data = 1;
  const char* card = "One card, and no more videos.";
  OpenUI("UICostCommon");
  Tap("OnClickEnergyBtn", "false");
  // Read after the first purchase, so ×60 is already the price of the next one.
  EXPECT_THAT(run.Texts("UICostCommon"), IsSupersetOf({"×60", "4 left today", card}));
  // Pressed once more than there are videos to play; the last press has to do nothing.
  for (int i = 0; i < 4; ++i) Tap("OnClickEnergyBtn", "true");
  EXPECT_THAT(run.Texts("UICostCommon"), testing::Not(Contains(card)));
  // 75 in all: 30 before the purchases, 15 bought with diamonds and 10 from each of three videos.
  EXPECT_EQ(Global<Wallet>()->energe, 30 + 15 + 3 * 10);
  EXPECT_EQ(Global<AdTotals>().AdTotalInfo->times(), 3) << "the fourth was not played";
}

TEST_F(Popups, VideosPauseAfterTenAndEndWithTheDaysLimit) {
  for (int i = 0; i < 10; ++i) EXPECT_TRUE(Watch());  // the desktop's videos count as well paid
  EXPECT_FALSE(Watch());
  // A minute is enough to end the pause that ten videos in a row bring on.
  run.Play(60, 1);
  EXPECT_TRUE(Watch());
  // Five more minutes rule out the pause as a reason, so the refusal below can only come from the
  // day's count.
  run.Play(300, 1);
  Global<ServerStorage>().StorageData->TodayADCount = 41;
  EXPECT_FALSE(Watch());
}

TEST_F(Popups, TheFirstVideoOfADayOffersTheNoAdsCard) {
  const struct {
    std::vector<const char*> taps;
    bool earned;
  } cases[] = {
      {{"CloseSelf"}, false}, {{"OnClickContinueBtn"}, true}, {{"OnClickBuy", "OnClickTestBuy"}, true}};
  for (auto& c : cases) {
    // Marks the next video as the day's first again, since each case needs the offer to come up.
    Global<LocalSave>()->isFirstWatchAds = 0;
    // Started but not awaited: the video waits for the player's choice, which the taps below make
    // in the meantime.
    Task<bool> video = ChannelLogic::PlayVedio("AdType_Test");
    for (auto* tap : c.taps) Tap(tap);
    EXPECT_EQ(engine::Finish(video, 0.1, 50), c.earned) << c.taps[0];
  }
  // Closing the offer plays nothing, continuing plays one video, and buying the card earns the
  // reward without one. That leaves a count of 1.
  EXPECT_EQ(Global<ServerStorage>().StorageData->TodayADCount, 1) << "the card skipped the last one";
  // Far above the count of 41 that was refused in the test before, yet with the card the reward is
  // still given.
  Global<ServerStorage>().StorageData->TodayADCount = 999;
  EXPECT_TRUE(Watch());
}

TEST_F(Popups, NoticesRollOneAfterTheOther) {
  auto& notices = Global<RollingNotices>();
  // With a rollCount of 1 each text is shown for one pass, so the three must follow each other
  // without repeats.
  for (std::string text : {"One", "Two", "Three"})
    notices.UpdateRollingNotice(R"({"lanaugeNotice":{"English":{"rollCount":1,"content":")" + text + "\"}}}");
  run.Play(3);
  EXPECT_THAT(run.Texts("UIRollingAnnouncement"), Contains("One"));
  run.Play(5);
  EXPECT_THAT(run.Texts("UIRollingAnnouncement"), Contains("Two"));
  Utils::UI::CloseAll();  // the scene changes
  // "Two" was on its way when everything was closed. It has to come back instead of being skipped,
  // and "Three" has to wait until it is through.
  run.Play(3);
  EXPECT_THAT(run.Texts("UIRollingAnnouncement"), Contains("Two"));
  run.Play(5);
  EXPECT_THAT(run.Texts("UIRollingAnnouncement"), Contains("Three"));
  run.Play(8);
  EXPECT_THAT(run.Texts("UIRollingAnnouncement"), testing::IsEmpty());
}

TEST_F(Popups, ANoticeLiesAboveWhatOpensMeanwhile) {
  OpenUITips("A toast", false);  // its screen stays in the same group
  run.Play(3);
  Global<RollingNotices>().UpdateRollingNotice(
      R"({"lanaugeNotice":{"English":{"rollCount":1,"content":"One"}}})");
  run.Play(1);
  OpenUI("UIEmail");
  run.Play(1);
  // Compares the groups that hold the screens, not the screens: among siblings the one with the
  // higher index is drawn on top.
  const auto depth = [](const char* screen) { return FindUI(screen)->object().parent()->SiblingIndex(); };
  EXPECT_GT(depth("UIRollingAnnouncement"), depth("UIEmail"));
}

TEST_F(Popups, ANoticeThatASceneChangeKeepsFromOpeningRollsAfterIt) {
  Global<RollingNotices>().UpdateRollingNotice(
      R"({"lanaugeNotice":{"English":{"rollCount":1,"content":"One"}}})");
  // One single step of 0.02, enough for the notice to be asked for but not for its screen to open
  // before the loading begins.
  run.Play(0.02, 0.02);
  Utils::IsLoading() = true;
  Utils::UI::CloseAll();
  run.Play(1);
  // IsLoading returns a reference to the flag, so it has to be put back by hand. Only then may the
  // notice that was held up appear.
  Utils::IsLoading() = false;
  run.Play(1);
  EXPECT_THAT(run.Texts("UIRollingAnnouncement"), Contains("One"));
}

}  // namespace
