// An update may remove a row with which the player is in the middle of something.
#include "app/player_helpers.h"
#include "data/challenges/trial_tower.h"
#include "data/handbook/bonds.h"
#include "data/heroes/heroes.h"
#include "data/offers/purchases.h"
#include "data/tasks/tasks.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "inventory.pb.h"
#include "localserver/tasks.h"
#include "tables/hero_tables.h"
#include "tables/shop_tables.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "util/contains.h"

namespace {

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
  for (const auto& [action, hero] : {std::pair(ROLE_BATTLE, kOther), {ROLE_BATTLE_DOWN, kFirst}}) {
    ReqRoleAction request;
    request.set_action(action);
    request.set_role_id(std::to_string(hero));
    ASSERT_TRUE(Await(Global<Heroes>().RpcGetRoleInfo(request)));
  }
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

}  // namespace
