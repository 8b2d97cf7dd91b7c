// The tutorial, followed by tapping where it points.
#include "app/player_helpers.h"
#include "app/player_steps.h"
#include "data/main/main_screen.h"
#include "data/shop/shop.h"
#include "data/tasks/target_tasks.h"
#include "data/tutorial/guide_component.h"
#include "data/tutorial/guide_progress.h"
#include "engine/render/snapshot.h"
#include "engine/ui/pointer.h"
#include "inventory.pb.h"
#include "localserver/tasks.h"
#include "shop.pb.h"
#include "shots.h"
#include "tables/item_tables.h"
#include "tables/shop_tables.h"
#include "task.pb.h"
#include "ui/screens/tutorial/guide_prefab.h"
#include "ui/screens/tutorial/ui_guide.h"

namespace {

using testing::ElementsAre;
using Utils::UI::FindUI;
using Utils::UI::IsOpen;

// No level brings kCardStep by itself: FollowToTheEnd lets it stay undone, and the tests that want
// it hand over a target of their own. A round of steps ends at kFightStep, because the tap on it
// starts a level.
constexpr int32_t kCardStep = 3, kFightStep = 1102;
constexpr int32_t kFirstHero = 501001, kWallStone = 209003, kSeal = 241001;
constexpr int32_t kLastLevel = 9;  // of the tutorial

// The folder is declared before the run, so it is destroyed after it, and one folder serves all
// the runs of a test.
struct Tutorial : testing::Test {
  DataFolder device;
  std::optional<PlayerRun> run;
  // Steps in the order in which they showed, with repeats. A restart does not empty it, which lets
  // FollowToTheEnd recognise a step that it has met before.
  IntList seen;

  Tutorial() { Start(); }
  // Starts the game, or restarts it on the same device folder. The time argument is worked out
  // before emplace destroys the old run, so a restart begins ten seconds after the moment that the
  // old run had reached. Only the first start begins at kMidnight.
  void Start() {
    run.emplace(device.path, run ? Now().unix_ms / 1000 + 10 : kMidnight);
    LoadContent();
    Guide().SwitchOn();
    run->Login();
  }
  static GuideComponent& Guide() { return Global<GuideComponent>(); }
  static bool Done(int32_t step) { return Global<GuideProgress>().GuideComplete(step); }

  // Windows are closed before the battle, so nothing left over from the last round lies over the
  // main screen when the steps are looked for.
  void ComeHomeFrom(int32_t level) {
    Utils::UI::CloseAll();
    WinLevel(*run, level);
    Utils::UI::OpenUI("UIMain");
  }
  // Closes whatever else opens. Returns the step that is ready for a tap, or 0 when none comes.
  int32_t NextStep() {
    // Forty turns of 0.7 seconds give a step 28 seconds of game time to show.
    for (int turn = 0; turn < 40; ++turn) {
      run->Play(0.7);
      if (GuidePointsAt()) return Guide().CurGuide();
      // An open guide that does not point yet is left alone. Pop-ups are closed only while it is
      // away, since closing everything but the main screen would take the guide with it.
      if (!IsOpen("UIGuide")) ClosePopUps();
    }
    // Zero ends the loops of the form while (step = NextStep()), so no step may have the number 0.
    return 0;
  }
  // The main screen must be open, because it is looked up and used without a check. An
  // announcement is closed by a click on its background, and anything else by closing all but the
  // main screen.
  static void ClosePopUps() {
    if (FindUI("UIMain")->IsTopActive()) return;
    if (auto* announcement = FindUI("UINewFuncUnlock"))
      announcement->OnClickBackGround();
    else
      Utils::UI::CloseAll("UIMain");
  }
  // SHOTS=/tmp/shots ./check 'Tutorial.Makes*' saves each step there.
  void Picture(int32_t step) {
    // Without this early return each picture would add two seconds of game time to an ordinary
    // run.
    if (!WantsShots()) return;
    engine::Snapshot picture(750, 1334);
    run->Play(2);
    picture.Save(ShotFile("guide_" + std::to_string(step)));
  }
  // Call it only after NextStep has returned a step, as the target is used without a check. The
  // tap goes to a place on the screen and not to the object, so whatever lies on top there
  // receives it.
  void TapTarget() {
    engine::TapAt(GuidePointsAt()->WorldRect().mid);
    run->Play(0.3);
  }
  // Asks the server's side for the count. Change is used only to reach the call context, and the
  // result leaves through the captured variable.
  int64_t Total(proto::task::TaskMainType what) {
    int64_t total = 0;
    run->Change([&](auto& call) { total = localserver::TaskTotal(call, what); });
    return total;
  }

  // With `restart` the game restarts when a step shows for the first time.
  void FollowToTheEnd(bool restart) {
    // Each round wins one level and follows its steps until none comes or the fight step is
    // tapped. The next round closes what that tap has opened.
    for (int32_t level = 1; level <= kLastLevel; ++level) {
      ComeHomeFrom(level);
      while (const int32_t step = NextStep()) {
        // The count is taken before the step is added. Without restarts a step may thus show once,
        // and with them four times: once before its restart and up to three times after it. More
        // would mean that the tutorial goes round in circles.
        ASSERT_LE(std::ranges::count(seen, step), restart ? 3 : 0) << testing::PrintToString(seen);
        seen.push_back(step);
        // The first sight of a step is not tapped. The game starts anew, and the step has to come
        // back by itself to be followed.
        if (restart && std::ranges::count(seen, step) == 1) {
          Start();
          Utils::UI::OpenUI("UIMain");
          continue;
        }
        Picture(step);
        TapTarget();
        if (step == kFightStep) break;
      }
      EXPECT_FALSE(IsOpen("UIGuide"));
    }
    // From here on the steps are followed without restarts, whatever the argument says.
    run->Grant({{kSeal, 10}});  // for the mayor's second class
    Utils::UI::CloseAll();
    Utils::UI::OpenUI("UIMain");
    // The seals alone must bring no step, so all forty turns have to pass here.
    EXPECT_EQ(NextStep(), 0);
    Global<MainScreen>().Skip.Raise({PageType::Equip});  // nobody is led there for the lords
    while (const int32_t step = NextStep()) {
      Picture(step);
      TapTarget();
    }
    // Goes through the whole table, so a step added there fails this test until something leads to
    // it.
    for (const DRGuide& step : Utils::Table::LoadAll<DRGuide>())
      EXPECT_TRUE(Done(step.Id) || step.Id == kCardStep) << step.Id;
    using namespace proto::task;
    EXPECT_GE(Total(UpLevelEquipCount), 3) << "enough for the second task of the main line";
    run->Change([](localserver::CallContext& call) {
      EXPECT_EQ(call.player.Get<proto::inventory::RoleList>().list().at(std::to_string(kFirstHero)).level(),
                2);
    });
    // These counts are exact and hold for the run with restarts too: a step that shows again must
    // not make the player open, unlock or recruit twice.
    EXPECT_EQ(Total(OpenBoxCount), 1);
    EXPECT_EQ(Total(UnlockTalentCount), 1);
    EXPECT_EQ(Total(RoleRecruitmentTimes), 1);
    EXPECT_EQ(Total(CostGemCount), 0);
    // Eight amounts, 60 stones together, one for each level from 2 to 9.
    EXPECT_EQ(Owned(kWallStone), 4 + 5 + 6 + 7 + 8 + 9 + 10 + 11) << "the stones of level 1 are in the wall";
  }
};

TEST_F(Tutorial, MakesThePlayerUseEachOfTheFirstFunctions) { FollowToTheEnd(false); }

TEST_F(Tutorial, LeadsToTheNextBattleOnlyAfterTheLessonsThatHeWalkedAwayFrom) {
  // Two levels are won before the main screen opens, so the lessons after the first one are still
  // undone when he comes home.
  WinLevel(*run, 1);
  ComeHomeFrom(2);
  ASSERT_EQ(NextStep(), 1001);
  TapTarget();
  ASSERT_EQ(NextStep(), 1002);
  TapTarget();
  // He changes to the equipment page by himself in the middle of the lessons.
  Global<MainScreen>().Skip.Raise({PageType::Equip});
  ASSERT_EQ(NextStep(), 402) << "nobody is led to where he is";
  TapTarget();
  // The check stands in the body and the tap in the loop's last part, so a missing step fails
  // before TapTarget would use a target that is not there. The fight step itself stays untapped
  // for the checks below.
  for (int32_t step; (step = NextStep()) != kFightStep; TapTarget()) ASSERT_NE(step, 0);
  EXPECT_TRUE(Done(503) && Done(402)) << "heroes and equipment";
  // Queues a pop-up just before the tap on the fight step, which must start the level all the
  // same. The requests are counted first because the levels won above may have sent some.
  Global<MainScreen>().PushOpenUI.Raise(PopUI::SignIn);
  const int started = run->link->Count("rpc/rpc_level_start");
  TapTarget();
  EXPECT_EQ(run->link->Count("rpc/rpc_level_start"), started + 1) << "although a pop-up waits";
}

TEST_F(Tutorial, SurvivesARestartAtEveryStep) { FollowToTheEnd(true); }

TEST_F(Tutorial, WaitsWhileANewHeroIsShown) {
  ComeHomeFrom(1);
  ASSERT_NE(NextStep(), 0);
  TapTarget();  // opens the chests, and a hero is in them
  // Gives the award time to open. Only when it is closed does the new hero appear, and the guide
  // has to stay away until that window is gone as well.
  run->Play(2);
  CloseAward(*run);
  EXPECT_TRUE(IsOpen("UIShowRecruit"));
  EXPECT_FALSE(IsOpen("UIGuide"));
  Utils::UI::DeleteUI("UIShowRecruit");
  EXPECT_NE(NextStep(), 0);
}

TEST_F(Tutorial, WaitsForAPlayerWhoHasOpenedSomethingElse) {
  ComeHomeFrom(1);
  // Steps of 0.1 seconds catch the guide soon after it opens, for at most 20 seconds. Pop-ups are
  // closed on turns 6, 13, 20 and so on, every 0.7 seconds as in NextStep, and only while the
  // guide is closed.
  for (int turn = 0; turn < 200 && !IsOpen("UIGuide"); ++turn) {
    if (turn % 7 == 6) ClosePopUps();
    run->Play(0.1);
  }
  ASSERT_TRUE(IsOpen("UIGuide"));
  // The window he opens must stay and the guide must give way. Once the window is deleted, a step
  // has to come again.
  Utils::UI::OpenUI("UITask");
  run->Play(2);
  EXPECT_TRUE(IsOpen("UITask"));
  EXPECT_FALSE(IsOpen("UIGuide"));
  Utils::UI::DeleteUI("UITask");
  EXPECT_NE(NextStep(), 0);
}

TEST_F(Tutorial, LeavesOutAGiftThatIsGoneAndDrawsThatHeHasMadeByHimself) {
  constexpr int32_t kSilverKey = 210002, kLetter = 210005, kSilverBox = 601, kRecruit = 1901;
  // The main screen is not opened between the levels, so the lessons remain due.
  for (int32_t level = 1; level <= kLastLevel; ++level) WinLevel(*run, level);
  run->Grant({{kSilverKey, 1}, {kLetter, 1}});
  const auto draw = [](int32_t pool) {
    return Await(Global<Shop>().PrcBuyEquipGacha(Utils::Table::Load<DRShop>(pool), 1)) != nullptr;
  };
  // Pairs the first step of a lesson with the act that makes it pointless. Each has to be due
  // before, the act has to succeed, and the step must not be due a second later.
  const std::pair<int32_t, std::function<bool()>> lessons[] = {
      {1201, [] { return Await(Global<TargetPages>().ReqTaragetTaskGuildAward()); }},
      {201, [&] { return draw(kSilverBox); }},
      {701, [&] { return draw(kRecruit); }},
  };
  for (const auto& [lesson, use] : lessons) {
    EXPECT_TRUE(Guide().IsDue(lesson)) << lesson;
    EXPECT_TRUE(use()) << lesson;
    run->Play(1);
    EXPECT_FALSE(Guide().IsDue(lesson)) << lesson;
  }
}

// He has played on without his lessons, and spent everything but his diamonds.
TEST_F(Tutorial, SpendsNoDiamonds) {
  static constexpr int kDiamonds = 1000;
  for (int32_t level = 1; level <= kLastLevel; ++level) WinLevel(*run, level);
  run->Change([](localserver::CallContext& call) {
    // Empties the bag of all that the table lists except energy. The diamonds are granted after
    // the loop, so it cannot spend them.
    for (const DRItem& item : Utils::Table::LoadAll<DRItem>())
      if (const int64_t owned = localserver::Owned(call, item.Id); owned > 0 && item.Id != Const::EnergyID)
        localserver::Spend(call, {{item.Id, int32_t(owned)}}, "Test");
    localserver::Grant(call, {{Const::DiamondID, kDiamonds}}, "Test");
  });
  Utils::UI::OpenUI("UIMain");
  while (const int32_t step = NextStep()) {
    seen.push_back(step);
    if (step == kFightStep) break;
    const int64_t diamonds = Owned(Const::DiamondID);
    TapTarget();
    run->Play(1);
    // More diamonds are allowed, since a step may hand some out. Only a fall is an error.
    EXPECT_GE(Owned(Const::DiamondID), diamonds) << step;
  }
  EXPECT_THAT(seen, testing::Contains(702)) << "the letters came from the goals";
}

TEST_F(Tutorial, OnlyItsTargetAndTheSkipButtonsTakeTaps) {
  WinLevel(*run, 1);
  ComeHomeFrom(2);
  ASSERT_EQ(NextStep(), 1001);
  // The tap lands on another button while step 1001 points elsewhere, and must neither start a
  // battle nor end the step.
  engine::TapAt({0, -420});  // Fight
  EXPECT_EQ(NextStep(), 1001);
  // A skip may end more than the step on view: 1001 gives way to 1002 and that to 501, but
  // skipping 501 leads straight to the fight. Step 503 is done without having been shown.
  for (int32_t next : {1002, 501, kFightStep}) {
    run->Play(2);
    engine::Press("OnClickSkip");
    EXPECT_EQ(NextStep(), next);
  }
  EXPECT_TRUE(Done(503));
  // Skipping everything has to be confirmed. It also outlasts a restart: afterwards even a step
  // handed over directly is refused.
  engine::Press("OnClickSkipAllGuide");
  run->Play(1);
  engine::Press("OnClickOk");
  EXPECT_EQ(NextStep(), 0);
  Start();
  EXPECT_FALSE(Guide().AddCheckGuideID(kCardStep, Object::New("Target"), {}, true));
}

TEST_F(Tutorial, AStepWhoseTargetIsGoneEndsUnrecorded) {
  // With 0 the target goes before the guide has pointed at it, with 1 while it is being pointed
  // at. Both must end the step, close the window and leave it undone.
  for (const double shownFor : {0, 1}) {
    Object& target = Object::New("Target", &App::State<engine::Scene>().interface());
    target.SetSize({100, 100});
    ASSERT_TRUE(Guide().AddCheckGuideID(kCardStep, target));
    run->Play(shownFor);
    EXPECT_EQ(bool(GuidePointsAt()), shownFor > 0);
    target.Destroy();
    run->Play(1);
    EXPECT_FALSE(Guide().IsGuiding() || Done(kCardStep) || IsOpen("UIGuide"));
  }
}

TEST_F(Tutorial, AViewMayWaitForASignalOrLeaveItsStepUnrecorded) {
  ComeHomeFrom(1);
  // Looks the view up on each use, because the guide's window may have closed and opened again
  // since the last one.
  const auto view = [] { return FindUI("UIGuide")->object().FindBelow<GuidePrefab>(); };
  ASSERT_EQ(NextStep(), 1001);
  view()->GuideCompClick = true;
  view()->DelayFinish = 1;
  // Gives the view its step again, now that the two settings have been changed.
  view()->SetGuideInfo(Utils::Table::Load<DRGuide>(1001), view()->Target());
  // A signal for another step changes nothing. The right one ends the step, but with a DelayFinish
  // of 1 it is not yet recorded after half a second.
  Guide().ExternalEventClick(1002);
  EXPECT_TRUE(GuidePointsAt());
  Guide().ExternalEventClick(1001);
  run->Play(0.5);
  EXPECT_FALSE(Done(1001));
  ASSERT_EQ(NextStep(), 1002);
  // With SimpleClick the tap closes the guide without recording 1002, so the list still holds 1001
  // alone.
  view()->SimpleClick = true;
  TapTarget();
  EXPECT_THAT(Global<GuideProgress>().guideData->guideIds, ElementsAre(1001));
  EXPECT_FALSE(IsOpen("UIGuide"));
}

TEST_F(Tutorial, StepsKeptOnTheDeviceMoveToTheAccount) {
  Global<LocalSave>()->guideIds = {601};
  EXPECT_TRUE(Done(601));
  // Once the device's list is empty, the step can outlive the restart only through the account.
  Global<LocalSave>()->guideIds.clear();
  run->Play(1);
  Start();
  EXPECT_THAT(Global<GuideProgress>().guideData->guideIds, ElementsAre(601));
}

}  // namespace
