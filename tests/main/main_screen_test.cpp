// The main screen with a player who has logged in against the embedded server.
#include "consts.pb.h"
#include "data/levels/levels.h"
#include "data/main/return_page.h"
#include "data/player/energy.h"
#include "data/player/rewards.h"
#include "data/player/wallet.h"
#include "engine/assets/resources.h"
#include "engine/core/scene.h"
#include "engine/render/snapshot.h"
#include "engine/ui/press.h"
#include "engine/ui/scroll.h"
#include "framework/constants.h"
#include "framework/enumerations/shop.h"
#include "framework/open_ui.h"
#include "shots.h"
#include "tables/level_tables.h"
#include "ui/framework/check_func_open.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/logic_ui_base.h"
#include "ui/player_screens.h"
#include "ui/screens/main/ui_main.h"
#include "ui/widgets/scroll_to.h"
#include "ui/widgets/tabs.h"
#include "user.pb.h"
#include "util/scene_search.h"
#include "util/table.h"
#include "util/text.h"

using engine::Press;
using testing::Contains;
using testing::ElementsAre;

namespace {

// With the 0.8 floor on shrinking in TextsFitTheirPlaces, a label that shrinks as far as it may
// needs a size of at least 26.25, since 26.25 × 0.8 = 21.
constexpr float kReadable = 21;  // canvas units

// A page without content or behavior of its own. Tests write it into a page's file through SetPage
// and then find it by its type, which tells them that exactly that page was built.
class TestPage : public BaseMainPage {
  DESCRIBE()
};
REGISTER(TestPage);

// Each test speaks for the server through run.link, lets time pass with run.Play and reads what
// the screens then show. Nothing moves between two calls of Play, so messages sent without one in
// between meet the same state of the screens.
struct MainScreens : PlayerScreens {
  engine::Resources& files = App::State<engine::Resources>();
  // Two seconds pass before the screen is handed out, so tests start from a settled one. After
  // UIMain has been deleted or closed, a test must call this again instead of using the old
  // reference.
  UIMain& Open() {
    Utils::UI::OpenUI("UIMain");
    run.Play(2);
    return *Utils::UI::FindUI<UIMain>("UIMain");
  }
  // Replaces the page's file where the resources find one and otherwise adds one under ui/main/. A
  // screen that has already tried to load the page does not show the new file at once; see
  // GoOnWithoutAPageThatFails.
  void SetPage(const std::string& name, const std::string& text) {
    const std::string path = files.Find(name);
    files.Write(path.empty() ? "ui/main/" + name : path, text);
  }
  // The record holds the level to play next, not the last one won: WinLevels(7) stores 8, and
  // WinLevels(0) stores 1.
  void WinLevels(int count) {
    Global<Levels>().LevelInfo.Change([&](auto& info) { info.set_level_now(count + 1); });
    run.Play(0.2);
  }
  // A page without a tab is passed over silently, so callers check curPage() or the tips
  // afterwards.
  void Tap(PageType page) {
    run.Play(1);  // buttons take no hasty taps
    for (auto* tab : App::State<engine::Scene>().All<MenuScaleButton>())
      if (tab->index == page) Press(tab->object());
    run.Play(0.2);
  }
  // UIAward must be open, since the result of FindUI is used unchecked.
  static size_t Cells() {
    return Utils::UI::FindUI("UIAward")->object().AllBelow<ItemCommonPrefab>(false).size();
  }
};

}  // namespace

TEST_F(MainScreens, ShowWhatTheServerGrants) {
  TopPrefab& top = *Open().top;
  // The wallet message carries the new totals and the notice after it only what to celebrate. The
  // top bar has to hold the totals back until the pop-up is closed.
  run.link->Say(proto::consts::WalletUpdate,
                R"({"level":"2","201001":"12","203001":"7000000000","204001":"23456","210001":"3"})");
  run.link->Say(proto::consts::RewardNotice, R"({"204001":23456,"210001":3})");
  run.Play(1);
  EXPECT_THAT(run.Texts("UIAward"), testing::AllOf(Contains("×23K"), Contains("×3")));
  EXPECT_NE(top.goldNum->text, "23.46K") << "the numbers wait for the coins";
  Press("OnClickBackGround");
  // Closing the pop-up sends the goods flying to the top bar. Four seconds are enough for that to
  // end, which the last check confirms.
  run.Play(4);
  EXPECT_EQ(top.playerlevel->text, "2");
  EXPECT_EQ(top.physicalNum->text, "12/30");
  EXPECT_EQ(top.diamondNum->text, "7000M");
  // Further decimals are cut off, not rounded: 23456 is 23.456K and shows as 23.45K.
  EXPECT_EQ(top.goldNum->text, "23.45K");
  EXPECT_FALSE(Utils::UI::IsOpen("UIAwardAnimation"));
}

TEST_F(MainScreens, ShowWhatWasPaidWithoutAnAward) {
  TopPrefab& top = *Open().top;
  // No RewardNotice follows, so there is no pop-up whose closing could release the number; it has
  // to appear by itself.
  run.link->Say(proto::consts::WalletUpdate, R"({"203001":"80"})");
  run.Play(4);
  EXPECT_EQ(top.diamondNum->text, "80");
}

TEST_F(MainScreens, ShowHowMuchEnergyThereCanBeAlsoWhenACardEnds) {
  TopPrefab& top = *Open().top;
  // This writes to the server's record behind the client's back. The client learns of the card
  // only through the Renew below.
  run.Change([](auto& call) {
    auto& card = *call.player.template Change<proto::user::MonthCards>().add_month_card_list();
    card.set_card_id(1);
    card.set_end_time(call.now + 60);
  });
  Global<LoginBatch>().Renew();
  run.Play(30);
  EXPECT_EQ(top.physicalNum->text, "30/40");
  // The card lasts 60 seconds. After 30 it still raises the limit to 40; after 30 + 40 = 70 it has
  // run out, and the limit must fall to 30 without another message.
  run.Play(40);
  EXPECT_EQ(top.physicalNum->text, "30/30");
}

TEST_F(MainScreens, AnAwardWaitsForTheEndOfAFight) {
  // A reference, so that the assignments below switch the connection's own flag.
  bool& fights = Global<ServerConnection>().inFight;
  fights = true;
  run.link->Say(proto::consts::RewardNotice, R"({"204001":5})");
  run.Play(1);
  EXPECT_FALSE(Utils::UI::IsOpen("UIAward"));
  fights = false;
  run.Play(1);
  EXPECT_TRUE(Utils::UI::IsOpen("UIAward"));
}

TEST_F(MainScreens, ShowANewLevelWhileTheOldExperienceStillRuns) {
  TopPrefab& top = *Open().top;
  // The updates come 0.3 seconds apart, so the one with the new level arrives while the display is
  // still busy with those before it.
  for (auto* change : {R"({"202001":"5"})", R"({"204001":"9"})", R"({"level":"3","202001":"7"})"}) {
    Global<Wallet>().ReceiveInfo->Immediately = true;
    run.link->Say(proto::consts::WalletUpdate, change);
    run.Play(0.3);
  }
  run.Play(2);
  EXPECT_EQ(top.playerlevel->text, "3");
}

TEST_F(MainScreens, CelebrateANewLevelAfterEnergyHasGrownInAFight) {
  Open();
  run.Change([](auto& call) { Spend(call, {{Const::EnergyID, 5}}, "Test"); });
  run.Play(3);
  // Energy was spent, so it can grow again, and it does so while no main screen exists to show it.
  // The screen opened afterwards must still be able to announce a level.
  Utils::UI::DeleteUI("UIMain");
  run.app.PassBy(600);
  run.Play(70, 0.5);
  Open();
  run.link->Say(proto::consts::WalletUpdate, R"({"level":"2"})");
  run.Play(3);
  EXPECT_TRUE(Utils::UI::IsOpen("UIPlayerLevelUp"));
}

TEST_F(MainScreens, OnePopUpShowsAllNewLevelsAlsoToTheBackKey) {
  Open();
  for (const char* level : {"2", "3"}) {  // the second while it shows the first
    run.link->Say(proto::consts::WalletUpdate, std::string(R"({"level":")") + level + "\"}");
    run.Play(3);
  }
  // The pop-up must outlast the first press and go on to level 3; only the second press closes it.
  App::State<engine::BackKeys>().Press();
  run.Play(1);
  EXPECT_THAT(run.Texts("UIPlayerLevelUp"), Contains("3"));
  App::State<engine::BackKeys>().Press();
  // Looks after each of 100 steps of 0.05 seconds, five seconds in all, so that even a pop-up that
  // flashes up for a single step is caught.
  for (int frame = 0; frame < 100; ++frame) {
    run.Play(0.05, 0.05);
    ASSERT_FALSE(Utils::UI::IsOpen("UIPlayerLevelUp")) << "again, with nothing to show";
  }
}

TEST_F(MainScreens, OpenATabWithItsFunction) {
  SetPage("ShopPage", "+TestPage fill");
  UIMain& main = Open();
  // Taken while the entry is still hidden, so the same object can be checked before and after the
  // functions open.
  Object& patrol = *main.pagesRoots[2]->Child("Battle/Controls/Entries/Home/Patrol");
  Tap(PageType::Shop);
  EXPECT_EQ(main.curPage(), PageType::Battle);
  EXPECT_THAT(run.Texts("UITips"), Contains("Clear level 4 to open the shop."));
  Tap(PageType::Recruit);
  EXPECT_THAT(run.Texts("UITips"), Contains("Clear level 7 to open."));
  EXPECT_FALSE(patrol.Active());

  // The functions open under a screen that is already there; it has to follow without being opened
  // again.
  OpenAllFunctions(run);
  EXPECT_TRUE(patrol.Active());
  Tap(PageType::Shop);
  EXPECT_EQ(main.curPage(), PageType::Shop);
  EXPECT_TRUE(main.object().FindBelow<TestPage>()->object().ActiveInTree());
  // The page that was left is kept and only switched off.
  EXPECT_FALSE(main.pagesRoots[2]->FindBelow<BaseMainPage>()->object().Active());
}

TEST_F(MainScreens, GoOnWithoutAPageThatFails) {
  SetPage("ShopPage", "+Image");  // no page
  SetPage("RolePage", "+TestPage fill");
  // Counted before the screen opens, so the comparison at the end covers the whole test: a page
  // that fails is logged, but not as an error.
  const int errors = run.log.errors;
  UIMain& main = Open();
  OpenAllFunctions(run);
  EXPECT_TRUE(run.log.Find("without the page Shop"));
  Tap(PageType::Role);
  EXPECT_EQ(main.curPage(), PageType::Role);

  SetPage("ShopPage", "+TestPage fill");
  // This tap still finds no page and answers with a tip, but it also makes the screen load the
  // page again, now from the mended file.
  Tap(PageType::Shop);
  EXPECT_EQ(main.curPage(), PageType::Role);
  EXPECT_THAT(run.Texts("UITips"), Contains("Not open yet. Come back soon!"));
  Tap(PageType::Shop);  // it was asked for again
  EXPECT_EQ(main.curPage(), PageType::Shop);
  EXPECT_EQ(run.log.errors, errors);
}

TEST_F(MainScreens, AreReachedFromBattlesAndJumps) {
  SetPage("RolePage", "+TestPage fill");
  SetPage("ShopPage", "+TestPage fill");
  OpenAllFunctions(run);
  Global<MainScreen>().IsGuiding = [] { return true; };  // holds the pop-ups back
  // Must be set before Open, which reads it once and puts it back to Normal, so that a later
  // opening does not lead to the same page again.
  Utils::Game::ReturnPage() = BattleReturnPage::Role;
  UIMain& main = Open();
  EXPECT_EQ(main.curPage(), PageType::Role);
  EXPECT_EQ(Utils::Game::ReturnPage(), BattleReturnPage::Normal);
  Press("OnClickGoldBtn");
  EXPECT_EQ(main.curPage(), PageType::Shop);
  Global<MainScreen>().UIMainSkip(1);
  EXPECT_EQ(main.curPage(), PageType::Battle);
}

TEST_F(MainScreens, JumpsOpenTheShopWhereItWasAndChooseAPoolOfHeroes) {
  using Const::TableDefine::StoreType;
  constexpr int32_t kToShop = 2, kToRecruiting = 8;
  OpenAllFunctions(run);
  auto& jumps = Global<MainScreen>();
  jumps.IsGuiding = [] { return true; };  // holds the pop-ups back
  UIMain& main = Open();
  auto& scroll = *main.Page(PageType::Shop)->object().FindBelow<engine::ScrollArea>();
  // The shelf moves with the content of the scroll area, so the height of its upper edge tells how
  // far the shop is scrolled.
  const Object& gold = *Utils::FindChildByName(scroll.object(), "gold");
  jumps.UIMainSkip(kToShop);
  run.Play(0.5);
  ScrollTo(scroll, gold);
  run.Play(0.5);
  const float height = gold.WorldRect().Max().y;
  // Leaving the shop and coming back by a jump must not scroll it, while the buttons of the top
  // bar, pressed inside the shop, do.
  jumps.UIMainSkip(kToRecruiting);
  jumps.UIMainSkip(kToShop);
  run.Play(0.5);
  EXPECT_EQ(gold.WorldRect().Max().y, height);
  Press("OnClickGemsBtn");
  run.Play(0.5);
  const float diamonds = gold.WorldRect().Max().y;
  EXPECT_LT(diamonds, height) << "whoever is in the shop is led to the shelf";
  Press("OnClickGoldBtn");
  run.Play(0.5);
  EXPECT_EQ(gold.WorldRect().Max().y, height);

  jumps.UIMainSkip(kToRecruiting);
  // Chooses another pool first; otherwise the check below would also pass if the jump left the
  // pools alone.
  jumps.Skip.Raise({PageType::Recruit, int32_t(StoreType::SpecialRecruit)});
  jumps.UIMainSkip(kToRecruiting);
  const Tabs& pools = *main.Page(PageType::Recruit)->object().FindBelow<Tabs>();
  EXPECT_EQ(pools.Current(), int32_t(StoreType::RoleRecruit));
}

TEST_F(MainScreens, AddRewardsToThePopUpThatIsOpen) {
  auto& rewards = Global<Rewards>();
  std::vector<int> closed;
  // Each action notes its number on closing, so `closed` shows both who was told and in which
  // order.
  auto tell = [&](int who) { return Action<>{rewards, [&, who] { closed.push_back(who); }}; };
  // With nothing to show, the callback runs at once and no pop-up opens.
  rewards.ShowUIAward({}, tell(0));
  EXPECT_FALSE(Utils::UI::IsOpen("UIAward"));
  EXPECT_THAT(closed, ElementsAre(0));

  rewards.ShowUIAward({{204001, 5}}, tell(1));
  rewards.ShowUIAward({{203001, 5}}, tell(2));  // it is opening
  run.Play(1);
  EXPECT_EQ(Cells(), 2u);
  // Three pieces of equipment take three cells, which makes 2 + 3 = 5. The callback asks for
  // another award while the pop-up is closing; that one must get a pop-up of its own with a single
  // cell, not join the old goods.
  rewards.ShowUIAward({{301104, 3}}, {rewards, [&, tell] {
                                        tell(3)();
                                        rewards.ShowUIAward({{204001, 1}});  // the next one
                                      }});
  run.Play(1);
  EXPECT_EQ(Cells(), 5u) << "each piece of equipment stands by itself";
  EXPECT_THAT(closed, ElementsAre(0));
  Press("OnClickBackGround");
  run.Play(1);
  EXPECT_THAT(closed, ElementsAre(0, 1, 2, 3));
  EXPECT_EQ(Cells(), 1u);
  Press(Utils::UI::FindUI("UIAward")->object().FindBelow<engine::ScrollArea>()->object());  // beside the cell
  run.Play(1);
  EXPECT_FALSE(Utils::UI::IsOpen("UIAward"));
}

// Labels shrink until their text fits, but not until nobody can read it on a small phone.
TEST_F(MainScreens, TextsFitTheirPlaces) {
  for (auto language : {engine::Language::English, engine::Language::ChineseSimplified}) {
    App::State<engine::Localization>().SetCurrent(language);
    // Has to follow the change of language and come before Open, so that the screen is built with
    // the new texts.
    LoadDictionaries();
    for (auto& level : Utils::Table::FindItems<DRLevel>([](auto& l) { return l.Type == 0; })) {
      // Makes this the level to play next: for level 5, four are won.
      WinLevels(level->Id - 1);
      Global<Levels>().SetLevelid(level->Id);
      Open();
      EXPECT_THAT(run.Texts("UIMain"), Contains(Utils::Text::GetLanguageText(level->Name)));
      for (auto* label : App::State<engine::Scene>().All<engine::Label>()) {
        // Both limits are needed: size 40 at scale 0.6 gives 24 and is readable but shrunk too
        // far, while size 24 at 0.85 gives 20.4 and is too small. Empty labels only have to keep
        // their scale.
        EXPECT_GE(label->Layout().scale, 0.8f) << label->text;
        if (!label->text.empty()) EXPECT_GE(label->size * label->Layout().scale, kReadable) << label->text;
      }
      Utils::UI::CloseAll();
      run.Play(0.2);
    }
  }
}

// SHOTS=/tmp ./check 'MainScreens.Pictures' saves them there.
TEST_F(MainScreens, Pictures) {
  if (!WantsShots()) GTEST_SKIP();
  files.Get("Scenes/ArtScenes/SceneMain").New();
  run.link->Say(proto::consts::WalletUpdate,
                R"({"level":"3","202001":"55","201001":"12","203001":"2310","204001":"128450"})");
  Global<Energy>().EnergeInfo.Change([](auto& info) { info.set_last_time(Utils::TimeHelp::CurTime()); });
  for (auto [w, h] : {std::pair{750, 1334}, {1080, 2400}, {1000, 1334}}) {
    engine::Snapshot picture(w, h);
    // The copy gives the lambda a variable of its own, because not every compiler lets a lambda
    // capture a structured binding. The width ends the file's name, as in main_750.
    auto save = [&, w = w](const std::string& name) {
      picture.Save(ShotFile(name + "_" + std::to_string(w)));
    };
    if (w == 1080) WinLevels(7);
    Open();
    save("main");
    Global<Rewards>().ShowUIAward({{204001, 23456}, {203001, 50}, {210001, 3}});
    // Joins the pop-up just opened and fills it with many more goods: 1080 / 60 asks for 18 of the
    // last item, 1000 / 60 for 16.
    if (w != 750) Global<Rewards>().ShowUIAward({{301104, 2}, {501002, 1}, {301202, w / 60}});
    run.Play(2);
    save("award");
    Press("OnClickBackGround");
    // Stops after 0.6 seconds, while the goods are still on their way to the top bar.
    run.Play(0.6, 0.02);
    save("fly");
    run.Play(2);
    Utils::UI::CloseAll();
  }
}
