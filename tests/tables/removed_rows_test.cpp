// An update may remove a row with which the player is in the middle of something.
#include "activity.pb.h"
#include "app/count_everything.h"
#include "app/player_steps.h"
#include "data/challenges/ruins.h"
#include "data/challenges/trial_tower.h"
#include "data/guild/guild.h"
#include "data/handbook/bonds.h"
#include "data/heroes/heroes.h"
#include "data/idle/placements.h"
#include "data/machines/war_machines.h"
#include "data/main/chapter_chests.h"
#include "data/offers/passes.h"
#include "data/offers/purchases.h"
#include "data/offers/season_rewards.h"
#include "data/social/mailbox.h"
#include "data/tasks/sign_ins.h"
#include "data/tasks/target_tasks.h"
#include "data/tasks/tasks.h"
#include "data/walls/wall_lords.h"
#include "data/walls/wall_rules.h"
#include "data/walls/walls.h"
#include "engine/core/text.h"
#include "engine/services/data_table.h"
#include "framework/constants.h"
#include "framework/enumerations/levels.h"
#include "guild.pb.h"
#include "inventory.pb.h"
#include "localserver/mail.h"
#include "localserver/tasks.h"
#include "mail.pb.h"
#include "tables/game_data_row_base.h"
#include "tables/hero_tables.h"
#include "tables/idle_reward_tables.h"
#include "tables/ruins_mode_tables.h"
#include "tables/seven_day_tables.h"
#include "tables/shop_tables.h"
#include "tables/task_tables.h"
#include "tables/wall_tables.h"
#include "tables/war_machine_tables.h"
#include "task.pb.h"
#include "ui/framework/ui_display.h"
#include "ui/screens/idle/post_state.h"
#include "util/contains.h"

namespace {

using proto::task::TaskNode;
using Utils::Table::Load;

void Remove(const std::string& table, const IntList& ids) {
  const std::string file = engine::ReadFile(engine::ContentPath("Index/Tables/" + table + ".txt")).value();
  std::string left;
  for (const auto line : engine::Split(file, '\n')) {
    const auto cells = engine::Split(line, '\t');
    if (cells.size() > 1 && !Contains(ids, engine::ParseOr0(cells[1]))) left += std::string(line) + "\n";
  }
  ASSERT_TRUE(LoadTable(table, left));
}

struct RemovedRows : testing::Test {
  DataFolder device;
  std::optional<PlayerRun> run;
  int day = 0;

  // The next day's start of the game, with tables that have changed.
  void Start(const std::function<void()>& update = {}) {
    run.emplace(device.path, kMidnight + 86'400 * ++day);
    LoadContent();
    if (update) update();
    run->Login();
  }
};

TEST_F(RemovedRows, AChainOfTasksGoesOnBehindARemovedOne) {
  constexpr int32_t kGoal = 11401, kKeyTask = 92401;
  Start();
  OpenAllFunctions(*run);
  for (const int32_t id : {kGoal, kKeyTask}) {
    const DRTask& task = *Load<DRTask>(id);
    run->Change([&](auto& call) {
      localserver::CountTasks(call, proto::task::TaskMainType(task.MainType), task.Require);
    });
    ASSERT_TRUE(Await(Global<Tasks>().PrcReceiveTask(id)));
  }
  Start([] {
    Remove("Task", {kGoal + 1, kKeyTask + 1});
    for (const int32_t id : {kGoal, kKeyTask}) const_cast<DRTask&>(*Load<DRTask>(id)).Next = id + 2;
  });
  const auto info = Global<Tasks>().TaskInfo.Get();
  const DRTask& goal = *Load<DRTask>(kGoal);
  EXPECT_EQ(info->target_tasks().data().at(goal.Type).nodes().at(goal.Group).id(), std::to_string(kGoal + 2));
  const auto& keys = info->common_tasks().task_info().at(Load<DRTask>(kKeyTask)->Type).tasks();
  EXPECT_FALSE(keys.contains(std::to_string(kKeyTask)));
  EXPECT_TRUE(keys.contains(std::to_string(kKeyTask + 2)));
}

TEST_F(RemovedRows, ATaskThatHasMovedStandsOnceWhereItCanBeClaimed) {
  constexpr int32_t kGoal = 10401, kAchievement = 3011, kOtherChain = 10450;
  const auto edit = [](int32_t id) -> DRTask& { return const_cast<DRTask&>(*Load<DRTask>(id)); };
  Start();
  OpenAllFunctions(*run);
  Start([&] {
    edit(kGoal).Group = edit(kGoal + 1).Group = kOtherChain;
    edit(kAchievement).Type = 0;
  });
  const DRTask& goal = edit(kGoal);
  run->Change([&](auto& call) {
    localserver::CountTasks(call, proto::task::TaskMainType(goal.MainType), goal.Require);
  });
  ASSERT_TRUE(Await(Global<Tasks>().PrcReceiveTask(kGoal)));
  EXPECT_FALSE(Contains(Global<TargetPages>().Nodes(goal.Type), std::to_string(kGoal), &TaskNode::id));
  EXPECT_FALSE(
      Contains(Global<Tasks>().Nodes(Tasks::Kind::Achievement), std::to_string(kAchievement), &TaskNode::id));
}

TEST_F(RemovedRows, TheSignInBeginsAnewBehindItsNewEnd) {
  constexpr int32_t kClaimed = 6;
  const auto due = [] { return Global<SignIns>().DueDay()->Days; };
  for (int32_t claims = 0; claims < kClaimed; ++claims) {
    Start();
    ASSERT_TRUE(Await(Global<SignIns>().PrcSignInSeven()));
  }
  for (const int32_t expected : {1, 2, 4, 5, 1}) {
    Start([] { Remove("SignInAward", {3, 6, 7}); });
    EXPECT_EQ(due(), expected);
    for (const auto& day : SignIns::Days())
      EXPECT_EQ(Global<SignIns>().IsReceived(*day), day->Days < expected) << day->Days;
    EXPECT_TRUE(Await(Global<SignIns>().PrcSignInSeven()));
    EXPECT_TRUE(Global<SignIns>().IsReceived(*Load<DRSignInAward>(expected)));
  }
}

TEST_F(RemovedRows, WhoHasARemovedAchievementLevelGoesOnBehindIt) {
  constexpr int32_t kLevel = 305, kLast = 313;
  const auto achievements = [] { return Global<Tasks>().TaskInfo->achieve_tasks(); };
  const auto stands = [&](int32_t level, bool finished) {
    run->Change([=](auto& call) {
      auto& now = *call.player.template Change<proto::task::TaskInfo>().mutable_achieve_tasks();
      now.set_achieve_id(level);
      now.set_all_finish(finished);
    });
  };
  Start();
  stands(kLevel, false);
  Start([] { Remove("Activity", {kLevel}); });
  EXPECT_EQ(achievements().achieve_id(), kLevel + 1);
  for (const bool finished : {false, true}) {
    stands(kLast + 1, finished);
    Start([] { Remove("Activity", {kLast + 1}); });
    EXPECT_EQ(achievements().achieve_id(), kLast);
    EXPECT_TRUE(achievements().all_finish());
  }
}

TEST_F(RemovedRows, AGuildGoesOnWithoutRemovedMembersAndLevels) {
  Start();
  ASSERT_TRUE(Await(Global<Guild>().RpcGuildApplyJoin("100101")));
  ASSERT_TRUE(Await(Global<Guild>().RpcGuildInfo()));
  const auto before = Global<Guild>().GuildInfo.Get();
  const int32_t leader = engine::ParseOr0(before->members(0).id());
  Start([&] {
    Remove("Neighbour", {leader});
    Remove("AssociationLv", {before->level()});
  });
  const auto after = Global<Guild>().GuildInfo.Get();
  EXPECT_EQ(after->members_size(), before->members_size() - 1);
  EXPECT_EQ(after->leader_name(), before->members(1).name());
  EXPECT_EQ(after->level(), before->level() - 1);
}

TEST_F(RemovedRows, AMailPaysWhatThereStillIs) {
  constexpr int32_t kRelic = 410201, kGold = 7;
  Start();
  const int64_t gold = Owned(Const::GoldID);
  run->Change([&](auto& call) {
    SendMail(call, {.key = "Social_WelcomeMail", .attachments = {{kRelic, 1}, {Const::GoldID, kGold}}});
    SendMail(call, {.key = "Social_WelcomeMail", .attachments = {{kRelic, 1}}});
  });
  Start([] { Remove("Accessory", {kRelic}); });
  Await(Global<Mailbox>().RpcReceiveEmaikAwardAll());
  EXPECT_GE(Owned(Const::GoldID), gold + kGold);
  EXPECT_EQ(Global<Mailbox>().EmailInfo->mails().rbegin()->state(), MailState::kUnread);
}

TEST_F(RemovedRows, TheNextGoalForHeroLevelsTakesTheRemovedOnesPlace) {
  Start();
  run->Change([](auto& call) { call.player.template Change<proto::inventory::BondDatas>().set_taskid(2); });
  Start([] { Remove("GuideListRoleLv", {2}); });
  EXPECT_EQ(Global<Bonds>().bondDatas->taskid(), 3);
}

TEST_F(RemovedRows, TheFirstHeroTakesAnEmptyField) {
  constexpr int32_t kFirst = 501001, kOther = 501004;
  Start();
  run->Grant({{kOther, 1}});
  using namespace proto::inventory;
  ReqRoleAction request;
  request.set_action(ROLE_BATTLE);
  request.set_role_id(std::to_string(kOther));
  ASSERT_TRUE(Await(Global<Heroes>().RpcGetRoleInfo(request)));
  ASSERT_EQ(Global<Heroes>().GetBattleRole()->Id, kOther);
  Start([] { Remove("Role", {kOther}); });
  EXPECT_EQ(Global<Heroes>().GetBattleRole()->Id, kFirst);
  EXPECT_EQ(Global<Heroes>().GetBattleAndStopRoles().battleList.size(), 1u);
}

TEST_F(RemovedRows, WhatWasPaidForAndIsNoLongerSoldIsRefunded) {
  constexpr int32_t kPack = 93412, kDiamondsFor99Cents = 80;
  Start();
  Spawn(Global<Purchases>().Buy(*Load<DRShop>(kPack)));
  run->Play(1);
  run->link->dead = true;
  engine::Press("OnClickTestBuy");
  run->Play(1);
  Start([] { Remove("Shop", {kPack}); });
  run->Play(1);
  EXPECT_EQ(Owned(Const::DiamondID), kDiamondsFor99Cents);
  EXPECT_TRUE(Global<LocalSave>()->paidOrders.empty());
}

TEST_F(RemovedRows, TheFirstWallAndItsLordTakeTheRemovedOnesPlaces) {
  constexpr int32_t kFirst = 1, kOther = 2, kBessie = 801, kChomper = 802;
  Start();
  auto& lords = Global<WallLords>();
  run->Grant({{248001, 1}, {241001, 20}});
  run->Grant(*MachineStarUpPrice(kChomper, 0));
  ASSERT_TRUE(Await(Global<Walls>().RpcWallUse(kOther)));
  ASSERT_TRUE(Await(lords.RpcWallLordActve(kOther)) && Await(lords.RpcWallLordbattle(kOther)));
  ASSERT_TRUE(Await(Global<WarMachines>().ReqUnlockMecha(kChomper)));
  Start([] {
    Remove("Wall", {kOther});
    Remove("CityLord", {kOther});
    IntList stars;
    for (const DRWarMachine* star : GetPetList(kChomper)) stars.push_back(star->Id);
    Remove("WarMachine", stars);
  });
  EXPECT_EQ(Global<Walls>().wallModel->WallTable->Id, kFirst);
  EXPECT_EQ(Global<WallLords>().GetBattleWallLord()->id(), kFirst);
  EXPECT_TRUE(Global<WallLords>().GetTargetWallLord(kFirst)->isbattle());
  ASSERT_EQ(Global<WarMachines>().PetData->list_size(), 1);
  EXPECT_EQ(Global<WarMachines>().PetData->list(0).id(), kBessie);
}

TEST_F(RemovedRows, WallsAndMachinesAboveTheirNewTopKeepWhatItGives) {
  constexpr int32_t kTopLevel = 30, kBessie = 801, kTopStar = 5;
  Start([] {
    Remove("WallLevel", {kTopLevel});
    Remove("WarMachine", {GetPetRow(kBessie, kTopStar)->Id});
  });
  EXPECT_EQ(WallLevelRow(kTopLevel)->WallLevel, kTopLevel - 1);
  EXPECT_EQ(GetPetRow(kBessie, kTopStar)->Star, kTopStar - 1);
  for (const int32_t above : {0, 1}) {
    EXPECT_FALSE(WallLevelUpPrice(kTopLevel - 1 + above));
    EXPECT_FALSE(MachineStarUpPrice(kBessie, kTopStar - 1 + above));
  }
}

TEST_F(RemovedRows, ATrialOnARemovedStageIsNotOfferedAgain) {
  constexpr int32_t kHero = 501001;
  Start();
  OpenAllFunctions(*run);
  TrialTower& trial = Global<TrialTower>();
  trial.SelectTowerHeroInBattle(kHero);
  ASSERT_TRUE(Await(trial.RpcTrialSaveTeam()));
  *trial.curTowerFightHeroID = kHero;
  ASSERT_TRUE(Await(trial.RpcTrialStart()));
  Start();
  EXPECT_GT(Global<Levels>().UnusedRun(), 0);
  Start([] { Remove("TrialLevel", {1}); });
  EXPECT_EQ(Global<Levels>().UnusedRun(), 0);
}

TEST_F(RemovedRows, APostWaitsForAHeroAgain) {
  constexpr int32_t kZola = 501003, kDummies = 101;
  Start();
  run->Grant({{kZola, 1}});
  proto::inventory::PlacementReq request;
  request.set_action(proto::inventory::PLACEMENT_SET_ROLE);
  request.set_id(kDummies);
  request.set_roleid(std::to_string(kZola));
  ASSERT_TRUE(Await(Global<Placements>().ReqPlacementInfo(request)));
  EXPECT_EQ(PostStateOf(*Load<DRIdlePlacement>(kDummies)).hero, kZola);
  Start([] { Remove("Role", {kZola}); });
  ASSERT_TRUE(Await(Global<Placements>().InitPlacementInfo()));
  EXPECT_EQ(PostStateOf(*Load<DRIdlePlacement>(kDummies)).hero, 0);
}

TEST_F(RemovedRows, ThePedlarOfTheRuinsKeepsHisOtherCapsules) {
  constexpr int32_t kGone = 102, kKept = 201, kGrid = 2;
  Start();
  OpenAllFunctions(*run);
  ASSERT_TRUE(Await(Global<Ruins>().RpcRuinsInfo()));
  run->Change([=](auto& call) {
    auto& map = *call.player.template Change<proto::user::RuinsInfo>().mutable_season()->mutable_mapinfo();
    auto& shop = *(*map.mutable_cellmap())[kGrid].mutable_shopcelldata();
    shop.clear_ids();
    for (const int32_t id : {kGone, kKept}) shop.add_ids(id);
  });
  Start([] { Remove("ExploreCapsule", {kGone}); });
  ASSERT_TRUE(Await(Global<Ruins>().RpcRuinsInfo()));
  EXPECT_THAT(Global<Ruins>().FindByPos(kGrid)->shopcelldata().ids(), testing::ElementsAre(kKept));
}

// Other rows name theirs, or the game needs each.
constexpr std::string_view kWhole[] = {"FunctionCfg",   "GuideList",   "GuideListEx",
                                       "GuildBossData", "PlayerLevel", "RewardSet",
                                       "Shop",          "Task",        "WheelDrawPool"};

// Every third row of each table that pays rewards.
void RemoveRewards() {
  for (const GameTable& table : GameTables()) {
    const auto& columns = table.rows().row_class().columns();
    const bool pays =
        Contains(columns, "Award", &engine::Field::name) || Contains(columns, "Reward", &engine::Field::name);
    if (!pays || Contains(kWhole, table.name)) continue;
    IntList gone;
    for (size_t row = 1; row < table.rows().size(); row += 3)
      gone.push_back(static_cast<const GameDataRowBase*>(table.rows().At(row))->Id);
    Remove(table.name, gone);
  }
}

TEST_F(RemovedRows, EveryScreenOpensWithoutAThirdOfTheRewards) {
  Start();
  OpenAllFunctions(*run);
  run->Change(CountEverything);
  Start(RemoveRewards);
  for (auto* screen = UISystemRegist::First(); screen; screen = screen->next) {
    run->log.lines.clear();
    Utils::UI::OpenUI(screen->name, screen->sample());
    run->Play(0.5);
    Utils::UI::CloseAll();
    for (const auto& line : run->log.lines)
      if (line.kind >= engine::LogLine::kError) ADD_FAILURE() << screen->name << " logs " << line.text;
  }
}

TEST_F(RemovedRows, ACardThatIsNoLongerSoldHasNoPanel) {
  constexpr int32_t kFreeCard = 5;
  Start([] { Remove("Month", {kFreeCard}); });
  Utils::UI::OpenUI("UIMonthlyPass");
  run->Play(1);
  EXPECT_THAT(run->Texts("UIMonthlyPass"), testing::Not(testing::Contains("Claim")));
}

TEST_F(RemovedRows, ASeasonGoesOnWithoutThoseBeforeIt) {
  constexpr int32_t kLevel = 5, kFirst = 1, kDaysUntilTheSecond = 12;
  const auto season = [] { return *Global<Passes>().SeasonInfo; };
  day = kDaysUntilTheSecond;
  Start();
  run->Change(
      [](auto& call) { call.player.template Change<proto::activity::SeasonPassList>().set_level(kLevel); });
  Start([] { Remove("SeasonSchedule", {kFirst}); });
  EXPECT_EQ(season().season().season(), kFirst);
  EXPECT_EQ(season().level(), kLevel);
  day += 28;
  Start();
  EXPECT_EQ(season().level(), 1) << "a new season";
}

TEST_F(RemovedRows, NothingCanBeClaimedBeforeTheFirstSeason) {
  constexpr int32_t kPresent = 1;
  Start();
  EXPECT_FALSE(GetSeasonReceiveList().empty());
  Start([] { Remove("SeasonSchedule", {kPresent}); });
  EXPECT_TRUE(GetSeasonReceiveList().empty());
}

TEST_F(RemovedRows, TheRuinsOfferAnotherFightAndAnotherEvent) {
  constexpr int32_t kFight = 2, kEvent = 4, kOtherLevel = 1;
  const auto cell = [](int32_t grid) { return *Global<Ruins>().FindByPos(grid); };
  Start();
  OpenAllFunctions(*run);
  ASSERT_TRUE(Await(Global<Ruins>().RpcRuinsInfo()));
  const int32_t level = cell(kFight).fightcelldata().levelid();
  const int32_t event = Utils::Table::LoadAll<DRExploreEvent>().front().Id;
  run->Change([=](auto& call) {
    auto& map = *call.player.template Change<proto::user::RuinsInfo>().mutable_season()->mutable_mapinfo();
    auto& changed = (*map.mutable_cellmap())[kEvent];
    changed.clear_fightcelldata();
    changed.set_type(proto::user::RuinsCellType::Event);
    changed.mutable_eventcelldata()->set_eventtypeid(event);
    map.set_currgridnumb(kFight);
  });
  Start([=] {
    Remove("Level", {level});
    Remove("ExploreEvent", {event});
    for (const auto& plan : Utils::Table::LoadAll<DRExploreData>())
      std::ranges::replace(const_cast<DRExploreData&>(plan).LevelGroups, level, kOtherLevel);
  });
  ASSERT_TRUE(Await(Global<Ruins>().RpcRuinsInfo()));
  EXPECT_TRUE(Load<DRLevel>(cell(kFight).fightcelldata().levelid()));
  EXPECT_NE(cell(kEvent).eventcelldata().eventtypeid(), event);
  EXPECT_EQ(Global<Ruins>().ruinsInfo->season().mapinfo().currgridnumb(), kFight);
  for (const auto& [grid, each] : Global<Ruins>().ruinsInfo->season().mapinfo().cellmap())
    EXPECT_TRUE(grid == 1 || Load<DRExploreLevel>(each.id())) << grid << " cannot pay a battle under way";
}

TEST_F(RemovedRows, ChestsAndSweepsGoOnWithTheLevelsThatAreLeft) {
  constexpr int32_t kGone = 2;
  Start();
  for (int32_t level = 1; level <= kGone; ++level) WinLevel(*run, level);
  Start([] {
    IntList levels;
    for (const DRLevel* level : Utils::Game::GetLevelTables(LevelType::Normal))
      if (level->Id >= kGone) levels.push_back(level->Id);
    Remove("Level", levels);
  });
  EXPECT_TRUE(Await(Global<Levels>().RpcLevelBox(false, kAllLevels, 0)));
  EXPECT_FALSE(HasUnclaimedChest());
  EXPECT_TRUE(Await(Global<Levels>().RpcSweetReward()));
}

}  // namespace
