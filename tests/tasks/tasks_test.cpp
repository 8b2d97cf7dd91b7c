/*
 * Plays the task lists of a logged-in player against the local server, comparing what he has
 * before and after a press or a claim. In TaskScreens, Do and Edit change his data on the server
 * side, Open brings up a screen at a tab, PressRow and PressBox act on it, and Succeeds waits for
 * a claim made without the screen. Tests about a changed game build their own PlayerRun and hand
 * the player on through one data folder. The last test looks at the tables alone.
 */
#include "data/tasks/tasks.h"

#include "activity.pb.h"
#include "app/player_steps.h"
#include "data/core/server_connection.h"
#include "data/handbook/bonds.h"
#include "data/main/main_screen.h"
#include "data/offers/passes.h"
#include "data/player/ad_chances.h"
#include "data/player/functions.h"
#include "data/player/red_dots.h"
#include "data/player/server_storage.h"
#include "data/player/wallet.h"
#include "data/tasks/sign_ins.h"
#include "data/tasks/target_tasks.h"
#include "framework/constants.h"
#include "game/finger.h"
#include "inventory.pb.h"
#include "localserver/tasks.h"
#include "shop.pb.h"
#include "tables/activity_tables.h"
#include "tables/seven_day_tables.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/screens/tasks/medals_info.h"
#include "ui/widgets/tabs.h"
#include "ui/widgets/task_list.h"
#include "user.pb.h"
#include "util/scene_search.h"

namespace {

using namespace proto::task;
using testing::Contains;
using Utils::Table::Load;
using Utils::UI::IsOpen;
using Kind = Tasks::Kind;

// In seconds, the unit that Wait takes.
constexpr int64_t kDay = 86'400;

struct TaskScreens : PlayerScreens {
  Tasks& tasks = Global<Tasks>();

  TaskScreens() {
    OpenAllFunctions(run);
    run.Login();
  }
  // Counts the deed directly in the player's data on the server, without playing it.
  void Do(TaskMainType what, int64_t times) {
    run.Change([&](auto& call) { localserver::CountTasks(call, what, times); });
  }
  // Moves the clock in one jump, then plays on a little so that whatever has fallen due can
  // happen.
  void Wait(int64_t seconds) {
    run.app.PassBy(double(seconds));
    run.Play(2);
  }
  Object& Open(const char* screen, int32_t tab) {
    // Everything is closed first, so the screen is opened anew and not merely found open with an
    // earlier state.
    Utils::UI::CloseAll();
    run.Play(0.2);
    Utils::UI::OpenUI(screen);
    run.Play(1);
    Object& root = Utils::UI::FindUI(screen)->object();
    // Each tab bar below the screen gets the same number, bars for sub-tabs included. PressRow
    // selects again for the row it looks for.
    for (Tabs* bar : root.AllBelow<Tabs>(false)) bar->Select(tab);
    run.Play(0.5);
    return root;
  }
  // Presses the button of a task's row and returns how the row looked.
  TaskLook PressRow(Object& screen, int32_t id) {
    const DRTask& task = *Load<DRTask>(id);
    for (Tabs* bar : screen.AllBelow<Tabs>(false)) bar->Select(TargetSubTab(task.Type, task.TagGroup));
    OSAListAdapter& list = *screen.FindBelow<TaskList>()->list;
    for (int i = 0; i < list.Count(); ++i) {
      // A copy taken before the press: a row that gets claimed is returned as Claimable, although
      // the list shows something else afterwards.
      const TaskLook look = list.Item<TaskRowModel>(i).look;
      if (look.id != id) continue;
      // The list has to show the row before CellOf can give a cell to press.
      list.ScrollTo(i);
      run.Play(0.2);
      engine::PressBelow(*list.CellOf(i), "OnClickTask");
      run.Play(1);
      return look;
    }
    // Marks the test as failed but does not stop it. The caller gets an empty look.
    ADD_FAILURE() << "no row " << id;
    return {};
  }
  // Presses the nth box and returns what it holds.
  IntMap PressBox(Object& screen, size_t n) {
    // Boxes count from 0, and a number beyond the last one throws.
    MedalsBox& box = *screen.AllBelow<MedalsBox>(false).at(n);
    // Copied before the press, which may claim the box and change what it shows.
    const IntMap rewards = box.Shown().rewards;
    box.OnClickMilestone();
    run.Play(1);
    return rewards;
  }
  template <class F>
  void Edit(F change) {
    // The change reaches only the server's data. Fetching the task info afterwards brings the
    // client's copy, and with it the screens, up to date.
    run.Change([&](auto& call) { change(call.player.template Change<TaskInfo>()); });
    Spawn(tasks.PrcGetTaskInfo());
    run.Play(0.5);
  }
  bool Succeeds(Task<bool> claim) {
    // The claim has this long to finish before its result is read.
    run.Play(1);
    return claim.Get();
  }
};

TEST_F(TaskScreens, EveryListGoesThereThenClaimsOnce) {
  // One entry for each list. The medals are a function because they are read again after each
  // claim. Tabs above 3 belong to the target pages, which claim by another request and open the
  // award pop-up.
  const struct {
    const char* screen;
    int32_t tab, task;
    PageType leadsTo;
    std::function<int32_t()> medals;
  } lists[] = {
      {"UITask", 1, 1004, PageType::Equip, [&] { return tasks.TaskInfo->daily_tasks().medal_num(); }},
      {"UITask", 2, 2003, PageType::Battle, [&] { return tasks.TaskInfo->weekly_tasks().medal_num(); }},
      {"UITask", 3, 3061, PageType::Talent, [&] { return tasks.TaskInfo->achieve_tasks().achieve_point(); }},
      {"UITargetTask", 10, 10101, PageType::Role, [] { return Global<TargetPages>().Page(10)->medal_num(); }},
      {"UITargetTask", 11, 11201, PageType::Battle,
       [] { return Global<TargetPages>().Page(11)->medal_num(); }},
  };
  PageType jumped = PageType::None;
  // Notes where a "Go" button leads, so the test can check the page without visiting it.
  Global<MainScreen>().Skip.Add(Owner(run.ears), [&](MainScreen::Jump jump) { jumped = jump.page; });
  EXPECT_TRUE(Succeeds(tasks.RpcReceiveTask(1001)));  // for logging in; would be claimed with another
  for (const auto& list : lists) {
    SCOPED_TRACE(list.task);
    const DRTask& task = *Load<DRTask>(list.task);
    // Nothing has been done for the task yet, so its button leads to the place where it can be
    // done and closes the list.
    EXPECT_EQ(PressRow(Open(list.screen, list.tab), task.Id).state, ClaimState::Open);
    // Reading also resets the page, so a jump from one list cannot pass for a jump from the next.
    EXPECT_EQ(std::exchange(jumped, PageType::None), list.leadsTo);
    EXPECT_FALSE(IsOpen(list.screen));

    Do(TaskMainType(task.MainType), task.Require);
    // Only the first item of the award is followed. For a task without an award, gold stands in
    // and must not change.
    const int32_t item = task.Award.empty() ? Const::GoldID : task.Award.begin()->first;
    const int64_t before = Owned(item);
    const int32_t medals = list.medals();
    Object& screen = Open(list.screen, list.tab);
    EXPECT_EQ(PressRow(screen, task.Id).state, ClaimState::Claimable);
    EXPECT_EQ(list.medals(), medals + task.Medals);
    EXPECT_EQ(Owned(item) - before, task.Award.Get(item));
    EXPECT_EQ(IsOpen("UIAward"), list.tab > 3);
    Utils::UI::DeleteUI("UIAward");
    run.Play(3);
    // A task with a successor gives up its row to it. The last of a chain keeps its row and shows
    // Claimed.
    if (task.Next > 0)
      EXPECT_GE(PressRow(screen, task.Next).value, task.Require) << "the successor keeps the progress";
    else
      EXPECT_EQ(PressRow(screen, task.Id).state, ClaimState::Claimed);
    // The second claim skips the screen, so it is the server that has to refuse it. The medals
    // must stay as they are too.
    EXPECT_FALSE(Succeeds(list.tab > 3 ? tasks.PrcReceiveTask(task.Id) : tasks.RpcReceiveTask(task.Id)));
    EXPECT_EQ(list.medals(), medals + task.Medals);
  }
}

// Each claim opens the award pop-up. In the end "Go" lies under his finger.
TEST_F(TaskScreens, WhoGoesOnTappingInOnePlaceIsNotLedAway) {
  run.Change([](auto& call) { localserver::RaiseTasks(call, PassMainLevel, 2); });
  Do(PatrolGainCount, 5);
  const std::pair<const char*, const char*> lists[] = {{"UITargetTask", "OnClickTask"},
                                                       {"UIResidentActivity", "OnClickReceiveBtn"}};
  for (const auto& [screen, button] : lists) {
    SCOPED_TRACE(screen);
    Object& root = Open(screen, int32_t(Kind::LevelTask));
    // Where the chosen tab holds no task list, the list is reached by one more button.
    if (!root.FindBelow<TaskList>()) engine::Press("OnClickBtn", "2");
    run.Play(0.5);
    const auto widgets = ReachableWidgets();
    const auto claim = std::ranges::find_if(widgets, [&](auto& widget) { return widget.Is(button); });
    ASSERT_NE(claim, widgets.end());
    // The point is worked out once. Later taps land there whatever has moved under the finger
    // meanwhile.
    const Vec2 finger = engine::TapPoint(*claim->object()).value();
    const auto tap = [&] {
      engine::TapAt(finger);
      run.Play(0.6);
    };
    tap();
    EXPECT_TRUE(IsOpen("UIAward"));
    // With 0.6 played after each tap, the second and third fall at 0.6 and 1.2 after the first,
    // and neither may lead away. The extra 0.3 puts the fourth at 2.1, a gap of 0.9, and this one
    // counts as meant.
    tap();
    tap();
    EXPECT_TRUE(IsOpen(screen));
    run.Play(0.3);
    tap();
    EXPECT_FALSE(IsOpen(screen));
  }
}

TEST_F(TaskScreens, ADeedCountsAsOftenInWhateverWayItIsDone) {
  constexpr int32_t kSpare = 301104, kFirstKeyTalent = 12, kSilverBox = 601;
  run.Grant({{kSpare, 10}, {Const::ExpID, 50'000}, {Const::GoldID, 9'000'000}, {Const::DiamondID, 9'000}});
  run.Grant({{209001, 500}, {213001, 500}, {210002, 20}});
  StringList spare;
  run.Change([&](auto& call) {
    // The ids are kept with their quotation marks, ready to be pasted into the JSON of the merge
    // requests.
    for (const auto& [uid, piece] :
         call.player.template Get<localserver::Pieces<proto::inventory::InventoryEquip>>().all)
      if (piece.cid() == kSpare) spare.push_back('"' + uid + '"');
  });
  // "1" learns the plain talent of a step, "0" the key talent beside it.
  const auto learn = [](int32_t talent, const char* how) {
    return Call{"rpc_up_evolve", TextMap{{"evolve", std::to_string(talent)}, {"active", how}}};
  };
  // Steps are learned in order, so 1 to 11 have to come first to make step 12 the next.
  for (int32_t talent = 1; talent < kFirstKeyTalent; ++talent) EXPECT_EQ(RefusalOf(learn(talent, "1")), "");
  const auto open = [&](int32_t count) {
    proto::shop::ReqGacha draw;
    draw.set_shop_id(kSilverBox);
    draw.set_count(count);
    return Call{"rpc_gacha", draw};
  };
  // Each entry names a request and how much it must add to the total of its deed. The calls run in
  // this order, and the plain talent 12 has to precede its key talent. The two merges use
  // different spares, because the ids are fixed here, before the first merge uses any up.
  const struct {
    TaskMainType what;
    int64_t times;
    Call call;
  } ways[] = {
      {mergeEquipCount, 1, {"rpc_merge_equip", "[" + spare[0] + "," + spare[1] + "]"}},
      {mergeEquipCount,
       2,  // two quality levels at once
       {"rpc_merge_equip_ex",
        R"({"base":)" + spare[2] + R"(,"materials":[)" + spare[3] + "," + spare[4] + "," + spare[5] + "]}"}},
      {UnlockTalentCount, 1, learn(kFirstKeyTalent, "1")},
      {UnlockTalentCount, 1, learn(kFirstKeyTalent, "0")},  // the key talent beside it
      {UpLevelEquipCount, 1, {"rpc_intensify_equip", R"({"parts":[1]})"}},
      {OpenBoxCount, 1, open(1)},
      {OpenBoxCount, 10, open(10)},
  };
  // Reads the total on the server, so a difference shows what one request has counted.
  const auto total = [&](TaskMainType what) {
    int64_t count = 0;
    run.Change([&](auto& call) { count = localserver::TaskTotal(call, what); });
    return count;
  };
  for (const auto& way : ways) {
    SCOPED_TRACE(way.call.id + way.call.payload.text);
    const int64_t before = total(way.what);
    EXPECT_EQ(RefusalOf(way.call), "");
    EXPECT_EQ(total(way.what) - before, way.times);
  }
}

// A new version of the game can bring further tasks, and ask less of others.
TEST_F(PlayerScreens, ATaskClosesItsListAlsoWhenItLeadsToALockedPlace) {
  constexpr int32_t kCollectPatrolIncome = 1005;
  // This fixture does not go through the OpenAllFunctions of TaskScreens, so places can still be
  // locked at this level.
  SetLevelNow(run, 4);
  Utils::UI::OpenUI("UITask");
  run.Play(1);
  Object& screen = Utils::UI::FindUI("UITask")->object();
  screen.FindBelow<Tabs>()->Select(1);
  run.Play(0.5);
  OSAListAdapter& list = *screen.FindBelow<TaskList>()->list;
  // A missing row needs no check of its own: nothing would be pressed, and the list would still be
  // open at the end.
  for (int i = 0; i < list.Count(); ++i)
    if (list.Item<TaskRowModel>(i).look.id == kCollectPatrolIncome) {
      list.ScrollTo(i);
      run.Play(0.2);
      engine::PressBelow(*list.CellOf(i), "OnClickTask");
    }
  run.Play(0.5);
  EXPECT_FALSE(IsOpen("UITask"));
}

TEST(Tasks, AChainThatHasGrownGoesOnForWhoeverHadEndedIt) {
  constexpr int32_t kPage = 11, kKeys = int32_t(Kind::SecretKeyTask), kFirstLevel = 301;
  constexpr int32_t kEased = 3051;
  constexpr int32_t kNew[] = {3024, 11403, 92413};  // an achievement, a goal of a page, one for a key
  // Tables hand out their rows as const. The cast changes the loaded rows in place, which turns
  // the tables of the first run into those of a smaller game.
  const auto edit = []<class T>(Row<T> row) -> T& { return const_cast<T&>(*row); };
  // Outlives both runs, so the second one finds the player whom the first has left behind.
  DataFolder device;
  {
    PlayerRun run(device.path);
    LoadContent();
    for (const int32_t id : kNew) {
      // Type 0 takes the row out of its list, and clearing Next in the row before ends the chain
      // there: without 3024, the chain stops at 3023.
      edit(Load<DRTask>(id)).Type = 0;
      edit(Load<DRTask>(id - 1)).Next = 0;
    }
    const int32_t line = Utils::Table::First(&DRTask::Type, int32_t(Kind::MainLineTask))->Id;
    edit(Load<DRTask>(line)).Next = 0;
    // Rows after the first achievement level lose their type as well, so that level is the last
    // one he can claim.
    for (const DRActivity& level : Utils::Table::LoadAll<DRActivity>())
      if (level.Id > kFirstLevel) edit(Load<DRActivity>(level.Id)).Type = 0;
    // With 1001 asked and 1000 counted below, the task stays unfinished in this run. The unchanged
    // table of the second run asks less.
    edit(Load<DRTask>(kEased)).Require = 1001;
    run.Login();
    OpenAllFunctions(run);
    run.Change([&](auto& call) {
      localserver::CountTasks(call, DefeatBossCount, 1000);
      localserver::CountTasks(call, TaskMainType(Load<DRTask>(line)->MainType), 1000);
      auto& heroes =
          call.player.template Change<proto::inventory::BondDatas>();  // the goals for their levels
      // The first of these goals is marked as claimed, with none taken up after it.
      heroes.set_taskid(1);
      heroes.set_status(Bonds::kLevelRewardClaimed);
    });
    Tasks& tasks = Global<Tasks>();
    for (const int32_t end : kNew)
      for (int32_t id = end / 10 * 10 + 1; id < end; ++id)
        EXPECT_TRUE(Await(end == kNew[0] ? tasks.RpcReceiveTask(id) : tasks.PrcReceiveTask(id))) << id;
    EXPECT_TRUE(Await(tasks.PrcReceiveTaskMedal(kFirstLevel)));
    EXPECT_EQ(RefusalOf({"rpc_get_mainline", TextMap{{"action", "REWARD"}, {"extra", std::to_string(line)}}}),
              "");
  }
  PlayerRun run(device.path, kMidnight + 2 * kDay);
  // Loads the tables again without the edits, so the rows hidden before are back when the player
  // logs in.
  LoadContent();
  run.Login();
  const auto info = Global<Tasks>().TaskInfo.Get();
  const auto& goals = info->target_tasks().data().at(kPage).nodes();
  // From here on, each chain ended in the first run has to have moved on: the new tasks are there,
  // the eased one is finished without another deed, and the level and the hero goal each stand one
  // further.
  EXPECT_TRUE(info->achieve_tasks().tasks().contains(std::to_string(kNew[0])));
  EXPECT_EQ(info->achieve_tasks().tasks().at(std::to_string(kEased)).state(), TaskFinished);
  EXPECT_EQ(goals.at(Load<DRTask>(kNew[1])->Group).id(), std::to_string(kNew[1]));
  EXPECT_TRUE(info->common_tasks().task_info().at(kKeys).tasks().contains(std::to_string(kNew[2])));
  EXPECT_EQ(info->achieve_tasks().achieve_id(), kFirstLevel + 1);
  EXPECT_NE(Global<Tasks>().MainlineTaskInfo->node().id(), "");
  EXPECT_EQ(Global<Bonds>().bondDatas->taskid(), 2);
}

TEST(Tasks, TheMainLineGoesOnWithoutATaskThatAnUpdateHasRemoved) {
  DataFolder device;
  // Three runs on one folder, each with the task expected at login and whether it is claimed.
  // Unclaimed, 6001 has to come back in the second run. Claimed there, it has to give way to 6003
  // in the third.
  for (const auto& [task, claims] : {std::pair(6001, false), {6001, true}, {6003, false}}) {
    PlayerRun run(device.path);
    LoadContent();
    run.Login();
    EXPECT_EQ(Global<Tasks>().MainlineTaskInfo->node().id(), std::to_string(task));
    run.Change([&](auto& call) {
      localserver::CountTasks(call, TaskMainType(Load<DRTask>(task)->MainType), Load<DRTask>(task)->Require);
    });
    if (claims) EXPECT_EQ(RefusalOf({"rpc_get_mainline", R"({"action":"REWARD","extra":"6001"})"}), "");
    // Done last in each run, so the next login finds the player on a task that the tables do not
    // have.
    run.Change(
        [](auto& call) { call.player.template Change<MainlineTaskInfo>().mutable_node()->set_id("6999"); });
  }
}

TEST_F(TaskScreens, AChampionGoalRaisesTheSeason) {
  const DRTask& goal = *Utils::Table::First(&DRTask::Type, int32_t(Kind::SroleTask));
  Do(TaskMainType(goal.MainType), goal.Require);
  // A reference, so the later reading sees the season after the claim, while the number before is
  // a copy.
  const auto& season = Global<Passes>().SeasonInfo;
  const int32_t before = season->exp();
  EXPECT_TRUE(Succeeds(tasks.PrcReceiveTask(goal.Id)));
  EXPECT_EQ(season->exp() - before, goal.SeasonExp);
}

TEST_F(TaskScreens, AGoalOfWearingAQualityIsReachedAtOnce) {
  // Any task that asks for a quality above 2 will do, so that one quality less is still a real
  // one.
  const DRTask& blue = *Utils::Table::FindItem<DRTask>(
      [](auto& row) { return row.MainType == UseEquipMaxQuality && row.Require > 2; });
  TaskNode node;
  for (const int32_t worn : {blue.Require - 1, blue.Require}) {
    node.set_value(worn);
    const TaskLook look = TaskLook::Of(node, blue);
    // The look shows reached or not reached instead of the quality itself. If 3 is asked, wearing
    // 2 reads 0 of 1 and wearing 3 reads 1 of 1.
    EXPECT_EQ(look.value, worn == blue.Require);
    EXPECT_EQ(look.goal, 1);
  }
}

TEST_F(TaskScreens, EveryBoxShowsItsContentsThenPaysOnce) {
  // For each bar, the count that its first box asks for and a way to bring the player to a given
  // count.
  const struct {
    const char* screen;
    int32_t tab, goal;
    std::function<void(int32_t)> reach;
  } bars[] = {
      {"UITask", 1, 20,
       [&](int n) { Edit([&](auto& all) { all.mutable_daily_tasks()->set_medal_num(n); }); }},
      {"UITask", 2, 20,
       [&](int n) { Edit([&](auto& all) { all.mutable_weekly_tasks()->set_medal_num(n); }); }},
      {"UITargetTask", 11, 60,
       [&](int n) {
         // The pages are kept in a map by their number, here the page of the tab opened below.
         Edit([&](auto& all) { (*all.mutable_target_tasks()->mutable_data())[11].set_medal_num(n); });
       }},
      {"UITask", 0, 2,
       [&](int) {
         // The number is ignored, since sign-ins cannot be set but have to be made. Each call adds
         // one, and the two calls of the loop make the 2 that are asked for.
         Wait(7 * kDay);  // first come the newcomers' gifts
         EXPECT_TRUE(Succeeds(Global<SignIns>().PrcSignInSeven()));
       }},
  };
  for (const auto& bar : bars) {
    SCOPED_TRACE(bar.tab);
    bar.reach(bar.goal - 1);
    // One short of the goal, the press only shows the contents. They are kept to be compared with
    // what the box pays later.
    const auto [item, count] = *PressBox(Open(bar.screen, bar.tab), 0).begin();
    EXPECT_TRUE(IsOpen("UICommonInfo"));
    bar.reach(bar.goal);
    // Read after the goal is reached, so that anything a sign-in pays stays out of the difference.
    const int64_t before = Owned(item);
    PressBox(Open(bar.screen, bar.tab), 0);
    EXPECT_TRUE(IsOpen("UIAward"));
    // The third press neither pays nor shows the contents again.
    PressBox(Open(bar.screen, bar.tab), 0);
    EXPECT_FALSE(IsOpen("UIAward") || IsOpen("UICommonInfo"));
    EXPECT_EQ(Owned(item) - before, count);
  }
}

TEST_F(TaskScreens, OneBoxOpensAllThatAreReachedAndMidnightBringsNewOnes) {
  // The task for logging in is claimed first. Left open, it would keep the red dot lit after the
  // boxes are emptied.
  EXPECT_TRUE(Succeeds(tasks.RpcReceiveTask(1001)));
  Edit([](auto& all) { all.mutable_daily_tasks()->set_medal_num(60); });
  // 60 medals reach the boxes 101 to 103 but not 104. Claiming 101 then takes all three at once.
  EXPECT_FALSE(Succeeds(tasks.PrcReceiveTaskMedal(104)));
  EXPECT_TRUE(Succeeds(tasks.PrcReceiveTaskMedal(101)));
  EXPECT_THAT(tasks.TaskInfo->daily_tasks().get_rewards(), testing::ElementsAre(101, 102, 103));
  EXPECT_FALSE(CheckRedDot(RedDotType::Task, 1));
  Wait(kDay);
  EXPECT_EQ(tasks.TaskInfo->daily_tasks().medal_num(), 0);
  EXPECT_TRUE(CheckRedDot(RedDotType::Task, 1));
  // The weekly count goes on over midnight while the daily medals start again from 0.
  EXPECT_EQ(tasks.TaskInfo->weekly_tasks().tasks().at("2001").value(), 2);
}

TEST_F(TaskScreens, AVideoDoublesAnAchievementLevelAndRaisesTheLaterOnes) {
  Edit([](auto& all) { all.mutable_achieve_tasks()->set_achieve_point(60); });
  // The first level pays 20, doubled by the video. The second is claimed plainly and pays its 30
  // with 10 on top, which the earlier video has added.
  for (const auto& [button, pays] : {std::pair{"OnClickOkBtn", 20 * 2}, {"OnClickCancelBtn", 30 + 10}}) {
    const int64_t before = Owned(Const::DiamondID);
    engine::PressBelow(Open("UITask", 3), "OnClickItemBtn");
    run.Play(1);
    engine::PressBelow(Utils::UI::FindUI("UIDoubleAward")->object(), button);
    run.Play(8);
    EXPECT_EQ(Owned(Const::DiamondID) - before, pays);
    EXPECT_THAT(run.Texts("UIAward"), Contains("×" + std::to_string(pays)));
  }
  // Levels use up their points: of the 60 set above, 5 are left towards the next 50, so the two
  // claims took 55. The raise of 10 is still promised there.
  EXPECT_THAT(run.Texts("UITask"), testing::IsSupersetOf({"5/50", "×40<color=#69ff00>(+10)</color>"}));
}

TEST_F(TaskScreens, TheVideosOfANewDayFindTheirPlaceBesideThePlainClaim) {
  Edit([](auto& all) { all.mutable_achieve_tasks()->set_achieve_point(60); });
  auto& used = Global<ServerStorage>().StorageData->AchLevelAdTotalTimes;
  // With this many videos used none is offered, and the plain button stands in the middle.
  used = 50;
  engine::PressBelow(Open("UITask", 3), "OnClickItemBtn");
  run.Play(1);
  const Object* plain = Utils::FindChildByName(Utils::UI::FindUI("UIDoubleAward")->object(), "receiveBtn");
  EXPECT_EQ(plain->LocalPosition().x, 0) << "alone";
  used = 0;
  // The pop-up stays open meanwhile and has to make room by itself. The same button is looked at
  // before and after, now moved to the left.
  Global<ServerConnection>().Renewed.Raise();
  EXPECT_LT(plain->LocalPosition().x, 0);

  for (int videos = 0; videos < 3; ++videos) Global<AdChances>().Use(AdChances::Kind::AchLevel);
  engine::Press("OnClickOkBtn");
  run.Play(1);
  EXPECT_TRUE(IsOpen("UIDoubleAward")) << "the next video has to wait, the plain claim need not";
}

TEST_F(TaskScreens, SignInsRunThroughTheirCycles) {
  Do(RoleRecruitmentTimes, 1);  // begins the newcomers' gifts, which come first
  Wait(7 * kDay);
  SignIns& signIns = Global<SignIns>();
  for (int day = 1; day <= 32; ++day) {
    SCOPED_TRACE(day);
    // The days run from 1 to 7 and start over: the 8th sign-in is day 1 again, the 32nd is day 4.
    ASSERT_EQ(signIns.DueDay()->Days, (day - 1) % 7 + 1);
    // Pressing the background claims nothing. The close button does claim, so the day can be taken
    // only once and the request after it must fail.
    engine::PressBelow(Open("UITask", 0), "OnClickBackGround");
    run.Play(1);
    EXPECT_FALSE(IsOpen("UIAward"));
    engine::PressBelow(Open("UITask", 0), "OnClickCloseBtn");
    run.Play(1);
    EXPECT_TRUE(IsOpen("UIAward"));
    CloseAward(run);
    EXPECT_FALSE(Succeeds(signIns.PrcSignInSeven()));
    // Every second sign-in reaches a gift for the total number. On odd days there is nothing to
    // claim and the request fails. On both kinds of day the dot ends up dark.
    EXPECT_EQ(CheckRedDot(RedDotType::SignIn), day % 2 == 0);
    EXPECT_EQ(AnyClaimable(signIns.CumulativeLadder()), day % 2 == 0);
    EXPECT_EQ(Succeeds(signIns.PrcSignInAward()), day % 2 == 0);
    EXPECT_FALSE(CheckRedDot(RedDotType::SignIn));
    Wait(kDay);
  }
}

TEST_F(TaskScreens, TheHeroPageGivesOneGiftAndEnds) {
  TargetPages& targets = Global<TargetPages>();
  engine::PressBelow(Open("UITargetTask", 10), "OnGuildReceive");
  run.Play(1);
  EXPECT_TRUE(IsOpen("UIAward"));
  EXPECT_FALSE(Succeeds(targets.ReqTaragetTaskGuildAward()));
  Do(RoleRecruitmentTimes, 2);
  // Two recruitments finish something under the second sub-tab and leave the third without a dot.
  EXPECT_TRUE(CheckRedDot(RedDotType::TargetTask, TargetSubTab(10, 2)));
  EXPECT_FALSE(CheckRedDot(RedDotType::TargetTask, TargetSubTab(10, 3)));
  // After this the page has ended: its tab and dot are gone, and even a task that was reached can
  // no longer be claimed.
  Wait(15 * kDay);
  EXPECT_THAT(run.Texts("UITargetTask"), testing::Not(Contains("Hero tasks")));
  EXPECT_FALSE(CheckRedDot(RedDotType::TargetTask, 10));
  EXPECT_FALSE(Succeeds(tasks.PrcReceiveTask(10201)));
}

TEST_F(TaskScreens, TheHeroPagePaysWhatWasReachedThoughItsFunctionHasClosed) {
  Do(RoleRecruitmentTimes, 2);
  SetLevelNow(run, 1);                                 // as when an update opens the page later
  EXPECT_TRUE(Succeeds(tasks.PrcReceiveTask(10201)));  // so does the mail at its end
}

TEST_F(TaskScreens, WhoHasTheHeroOfTheLastBoxIsPromisedKeepsakes) {
  constexpr int32_t kHero = 501020, kKeepsake = 226020;
  const auto cells = [](Object& parent) { return parent.AllBelow<ItemCommonPrefab>(false); };
  const auto tips = Contains(App::State<engine::Localization>().Raw("TargetTask_HeroOwned"));
  // The last cell on the bar belongs to the last box. It shows the hero himself as long as the
  // player does not have him.
  EXPECT_EQ(cells(Open("UITargetTask", 10).FindBelow<MedalsInfo>()->object()).back()->data->modelid, kHero);
  EXPECT_THAT(run.Texts("UITargetTask"), testing::Not(tips));
  run.Grant({{kHero, 1}});
  Object& screen = Open("UITargetTask", 10);
  EXPECT_EQ(cells(screen.FindBelow<MedalsInfo>()->object()).back()->data->modelid, kKeepsake);
  EXPECT_THAT(run.Texts("UITargetTask"), tips);
  // Box 4 is the fifth, as they count from 0. What its pop-up lists has to agree with the cell on
  // the bar.
  PressBox(screen, 4);
  EXPECT_EQ(cells(Utils::UI::FindUI("UICommonInfo")->object()).front()->data->modelid, kKeepsake);
}

TEST_F(PlayerScreens, TasksGiveEnoughMedalsForEveryBox) {
  std::map<int32_t, int32_t> medals;
  // Adds up, for each type, the medals that all its tasks can give. A type without tasks counts as
  // 0.
  for (const DRTask& task : Utils::Table::LoadAll<DRTask>()) medals[task.Type] += task.Medals;
  for (const auto& box : Utils::Table::LoadAll<DRTargetActivity>())
    EXPECT_LE(box.ActivityNum, medals[box.Type]);
  for (const auto& box : Utils::Table::LoadAll<DRActivity>()) {
    EXPECT_LE(box.MedalsNum, medals[box.Type]) << box.Id;
    // Achievement levels use their medals up, so each takes its share from what is left for the
    // rest. With 100 medals and levels asking 40 and 70, the first leaves 60 and the second fails.
    // Other boxes only ask for a count to be reached.
    if (Kind(box.Type) == Kind::Achievement) medals[box.Type] -= box.MedalsNum;
  }
}

}  // namespace
