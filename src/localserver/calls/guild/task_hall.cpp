// The day's guild tasks and their chests. Progress counts before the player joins, too; only members claim.
#include "consts.pb.h"
#include "data/guild/guild_rules.h"
#include "localserver/calls/guild/guild_state.h"
#include "localserver/mail.h"
#include "localserver/wallet.h"
#include "tables/task_tables.h"
#include "util/contains.h"

namespace localserver {
namespace {

using proto::guild::GuildTaskHallInfo;
using proto::task::TaskNode;
namespace task = proto::task;

TaskNode& NodeOf(CallContext& call, const DRTask& row) {
  TaskNode& node = (*call.player.Change<GuildTaskHallInfo>().mutable_tasks())[std::to_string(row.Id)];
  if (node.id().empty()) {
    node.set_id(std::to_string(row.Id));
    node.set_state(task::TaskProgress);
  }
  return node;
}

void Count(CallContext& call, TaskProgressStep step) {
  std::string changed;
  for (const DRTask* row : GuildTaskRows()) {
    if (row->MainType != step.what) continue;
    TaskNode& node = NodeOf(call, *row);
    if (node.state() != task::TaskProgress) continue;
    node.set_value(step.After(node.value()));
    if (node.value() >= row->Target) node.set_state(task::TaskFinished);
    changed += (changed.empty() ? "" : ",") + ToJson(node);
  }
  if (changed.empty() || !InGuild(call)) return;
  call.Push(proto::consts::GuildTaskUpdate, engine::WriteRecord(TextMap{{"content", "[" + changed + "]"}}));
}

std::string ReadHall(CallContext& call) {
  OwnGuild(call);
  return ToJson(call.player.Get<GuildTaskHallInfo>());
}

void FinishByVideo(CallContext& call, const DRTask& row) {
  TaskNode& node = NodeOf(call, row);
  if (node.state() != task::TaskProgress) return;
  auto& hall = call.player.Change<GuildTaskHallInfo>();
  Require(hall.ad_cnt() < kGuildTaskVideosPerDay, errors::TimesMaxLimit);
  hall.set_ad_cnt(hall.ad_cnt() + 1);
  node.set_value(row.Target);
  node.set_state(task::TaskFinished);
}

// Without a payload all finished tasks are claimed; with an id only that one, which a video may finish.
std::string ClaimTasks(CallContext& call) {
  OwnGuild(call);
  std::vector<const DRTask*> rows = GuildTaskRows();
  if (!call.payload.empty()) {
    std::erase_if(rows, [id = PayloadNumber(call)](const DRTask* row) { return row->Id != id; });
    Require(!rows.empty());
    FinishByVideo(call, *rows.front());
  }
  std::erase_if(rows, [&](const DRTask* row) { return NodeOf(call, *row).state() != task::TaskFinished; });
  Require(!rows.empty(), errors::NoRewardFind);
  auto& hall = call.player.Change<GuildTaskHallInfo>();
  IntMap reward;
  for (const DRTask* row : rows) {
    NodeOf(call, *row).set_state(task::TaskReceived);
    hall.set_chest_integral(hall.chest_integral() + row->Medals);
    AddReputation(call, call.user, row->GuildExp);
    AddGoods(reward, row->Award);
  }
  GrantAward(call, reward, "GuildTask");
  return ReadHall(call);
}

std::string OpenChests(CallContext& call) {
  OwnGuild(call);
  auto& hall = call.player.Change<GuildTaskHallInfo>();
  IntMap reward;
  for (const auto& chest : Utils::Table::LoadAll<DRGuildTaskReward>()) {
    if (hall.chest_integral() < chest.FinishNum || Contains(hall.chests(), chest.Id)) continue;
    hall.add_chests(chest.Id);
    AddGoods(reward, chest.Award);
  }
  Require(!reward.empty(), errors::NoRewardFind);
  GrantAward(call, reward, "GuildTaskChest");
  return ReadHall(call);
}

void Ends(CallContext& call) { MailInstead(call, call.last_day_end, {{ClaimTasks}, {OpenChests}}); }

void NewDay(CallContext& call) { call.player.Change<GuildTaskHallInfo>().Clear(); }

constexpr CallRow kCalls[] = {
    {"rpc_guild_task_hall", ReadHall},
    {"rpc_guild_task_all_receive", ClaimTasks},
    {"rpc_guild_chest_all_receive", OpenChests},
};

}  // namespace

// Early, because other groups count the day's login in their own new_day.
SERVER_GROUP(.calls = kCalls, .ends = Ends, .new_day = NewDay, .early = true, .count = Count);

}  // namespace localserver
