/*
 * Keeps the day's guild tasks and their chests in one record, GuildTaskHallData. The load and both
 * claims pass that record to the request helpers, while a push patches single tasks into it.
 * Chests combines the record with the reward table at each call, so its list is a snapshot and
 * must be fetched again after a change.
 */
#include "data/guild/guild_tasks.h"

#include "data/guild/guild_call.h"
#include "engine/core/text.h"
#include "guild.pb.h"
#include "protocol/flat_json.h"
#include "tables/guild_tables.h"
#include "util/contains.h"
#include "util/table.h"

namespace {

// The nodes of a push are plain JSON, whose member names may have any letter case.
proto::task::TaskNode ReadNode(const std::string& json) {
  proto::task::TaskNode node;
  // Members with other names are passed over, and a member that is absent leaves its field at the
  // default.
  for (const auto& [member, text] : ReadTexts(json)) {
    if (engine::EqualNoCase(member, "id")) node.set_id(text);
    if (engine::EqualNoCase(member, "value")) node.set_value(engine::ParseOr0<int64_t>(text));
    if (engine::EqualNoCase(member, "state")) node.set_state(engine::ParseOr0(text));
  }
  return node;
}

}  // namespace

std::vector<Milestone> GuildTasks::Chests() const {
  std::vector<Milestone> ladder;
  for (const auto& row : Utils::Table::LoadAll<DRGuildTaskReward>())
    ladder.push_back({.id = row.Id,
                      .target = float(row.FinishNum),
                      .progress = float(GuildTaskHallData->chest_integral()),
                      .claimed = Contains(GuildTaskHallData->chests(), row.Id),
                      .rewards = row.Award});
  return ladder;
}

Task<bool> GuildTasks::RpcGuildTaskHall(bool overlay) {
  return LoadInto(GuildCall("rpc_guild_task_hall", {}, overlay), GuildTaskHallData);
}

Task<bool> GuildTasks::RpcGuildTaskAllReceive(int32_t taskId) {
  // An id above 0 is sent along; kAllFinished, which is 0, becomes an empty payload.
  return AskInto(GuildCall("rpc_guild_task_all_receive", taskId > 0 ? Payload(taskId) : Payload()),
                 GuildTaskHallData);
}

Task<bool> GuildTasks::RpcGuildTaskHallChestAllReceive() {
  return AskInto(GuildCall("rpc_guild_chest_all_receive"), GuildTaskHallData);
}

void GuildTasks::UpdateGuildTaskData(const std::string& nodes) {
  // A push for an unloaded hall is dropped. The text "null" is JSON's way to send no list, so it
  // holds no nodes to read.
  if (!GuildTaskHallData.Loaded() || nodes == "null") return;
  GuildTaskHallData.Change([&](auto& hall) {
    for (const std::string& json : ReadList(nodes)) {
      // The node replaces the whole entry with its id or adds a new one; tasks that the push does
      // not name stay.
      const auto node = ReadNode(json);
      (*hall.mutable_tasks())[node.id()] = node;
    }
  });
}
