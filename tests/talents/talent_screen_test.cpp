// The talent ladder, played by pressing its widgets.
#include "data/core/server_connection.h"
#include "data/offers/limited_gifts.h"
#include "heroes/screen_run.h"
#include "tables/accessory_tables.h"
#include "ui/screens/shop/ad_resource_info.h"
#include "ui/screens/talents/talent_info.h"

namespace {

constexpr int32_t kStarDust = Const::DemonCrystalID;

struct TalentScreen : ScreenRun {
  static OSAGridAdapter& Ladder() { return Widget<OSAGridAdapter>("UITalent"); }
  // The ladder lists its steps backwards: step 0 sits at the last position, so among 30 cells step
  // 2 is at position 27.
  static int PositionOf(int32_t step) { return Ladder().Count() - 1 - step; }
  static const proto::user::EvolveData& Progress() { return *Global<Talents>().EvolveInfo; }
  void TapStep(int32_t step, const char* icon = "OnClickIconBtn") {
    // A failed assertion leaves only this helper. The missing step is reported and not pressed,
    // and the test goes on.
    ASSERT_TRUE(Ladder().CellOf(PositionOf(step))) << step;
    PressBelow(*Ladder().CellOf(PositionOf(step)), icon);
  }
  // Compares whole texts, so a label that merely contains the words does not count.
  bool Shows(const char* text) { return std::ranges::count(run->Texts("UITalent"), text) > 0; }
};

TEST_F(TalentScreen, StepsAreBoughtInOrder) {
  StartWith({});
  run->Grant({{kGold, 100}});
  Open("UITalent");
  EXPECT_TRUE(CheckRedDot(RedDotType::Talent));
  TapStep(2);
  EXPECT_TRUE(Shows("Opens at player level 2"));
  TapStep(2);
  EXPECT_FALSE(Shows("Opens at player level 2")) << "a second tap closes the bubble";

  const int32_t attack = Attack();
  // Attack and gold are read before buying, so the checks compare differences and do not depend on
  // what a new player starts with.
  const int64_t gold = Owned(kGold);
  TapStep(1);
  Press("OnClickUnlockBtn");
  EXPECT_EQ(Attack(), attack + 2);
  EXPECT_EQ(Owned(kGold), gold - 100);
  EXPECT_FALSE(CheckRedDot(RedDotType::Talent));

  TapStep(1);
  EXPECT_TRUE(Shows("Learned"));
  Ladder().ScrollTo(0);
  Settle();
  EXPECT_FALSE(Shows("Learned")) << "scrolling closes it";
}

TEST_F(TalentScreen, MaterialsAndVideosLeadToAKeyTalent) {
  StartWith({{Const::ExpID, 100000}, {kStarDust, 30}});
  // With eleven plain talents learned, step 12 is the next one, and its key talent stays shut
  // until the plain one is learned.
  run->Change([](auto& call) { call.player.template Change<proto::user::EvolveData>().set_commons(11); });
  Start();
  Open("UITalent");
  const int64_t gold = Owned(kGold);
  TapStep(12, "OnClickKeyEvolvedBtn");
  EXPECT_TRUE(Shows("Learn the talent beside it first"));
  TapStep(12);
  Press("OnClickAdUnlockBtn");
  EXPECT_EQ(Progress().commons(), 12);
  EXPECT_EQ(Owned(kGold), gold);

  // The 30 granted are one short. The video brings what is missing, and learning the talent then
  // leaves nothing over.
  TapStep(12, "OnClickKeyEvolvedBtn");
  Press("OnClickUnlockBtn");
  EXPECT_TRUE(Utils::UI::IsOpen("UIMaterialDeficiency")) << "one is missing";
  Utils::UI::DeleteUI("UIMaterialDeficiency");
  Press("OpenAds");
  PressBelow(Widget<AdResourceInfo>("UITalent").object(), "OnClickIconBtn");
  Settle(3);
  CloseAward();

  TapStep(12, "OnClickKeyEvolvedBtn");
  Press("OnClickUnlockBtn");
  EXPECT_EQ(Progress().special(), 12);
  EXPECT_EQ(Owned(kStarDust), 0);
}

TEST_F(TalentScreen, AnOfferThatWasBoughtWithoutAnAnswerIsGone) {
  constexpr int32_t kOffer = 3505;
  // Reads the countdown off the screen at each call, so it tells what is drawn and not what the
  // data says.
  const auto offers = [&] { return Shows("7h 59m"); };
  StartWith({});
  Open("UITalent");
  EXPECT_TRUE(offers());
  Spawn(Global<LimitedGifts>().Obtain(kOffer));
  Settle();
  Press("OnClickTestBuy");
  // The data has dropped the offer by now. The screen is checked after Renewed is raised.
  EXPECT_FALSE(Global<LimitedGifts>().OnOffer(kOffer));
  Global<ServerConnection>().Renewed.Raise();
  EXPECT_FALSE(offers());
}

TEST_F(TalentScreen, AKeyTalentThatAnUpdateMovesDoesNotBarTheLaterOnes) {
  // The first one was at step 12 when the player learned it.
  extra_rows["Evolved"] = {
      "Id=18 Level=1 Strength=4_1 Gold=1 KeyId=2 KeyEVO=21 KeyEVOPoint=209001;1 KeyEVOCondition=10"};
  Start();
  run->Grant({{kStarDust, 100}});
  run->Change([](auto& call) {
    auto& progress = call.player.template Change<proto::user::EvolveData>();
    // Plain progress is far past the added key talent at 18 while key progress still stands at 12,
    // so 18 is the one due.
    progress.set_commons(24);
    progress.set_special(12);
  });
  const auto refusal = [](const char* step) {
    return RefusalOf({"rpc_up_evolve", TextMap{{"evolve", step}, {"active", "0"}}});
  };
  EXPECT_EQ(refusal("24"), "PreNotFinish") << "18 comes first";
  EXPECT_EQ(refusal("18"), "");
  // A key talent already learned gets the same refusal as one that is not yet due.
  EXPECT_EQ(refusal("18"), "PreNotFinish");
}

}  // namespace
