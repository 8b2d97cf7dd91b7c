/*
 * Serves the guild hall from two records: its own GuildSquareData for presence and flowers, and
 * the GuildInfo of Guild for the chest. Loading the hall, sending a flower and taking a chest run
 * through Announced, which lets the red dot and the guild's change event follow a success. Sending
 * a flower does not touch the held count; SendFlowerToUser adds it as a separate step.
 */
#include "data/guild/guild_square.h"

#include "data/guild/guild.h"
#include "data/guild/guild_call.h"
#include "data/player/red_dots.h"
#include "guild.pb.h"
#include "tables/guild_banner_tables.h"

namespace {

// Awaits the given call and passes its result on. After a failure neither the red dot nor the
// event fires, so listeners are not woken for unchanged data.
Task<bool> Announced(Task<bool> call) {
  const bool done = co_await call;
  if (!done) co_return false;
  UpdateRedHot(RedDotType::Guild);
  Global<Guild>().OnGuildDataChangeEvent.Raise(Const::GuildUpdateType::Request);
  co_return true;
}

}  // namespace

std::optional<int64_t> GuildSquare::NextChestAt() const {
  const auto& guild = *Global<Guild>().GuildInfo;
  const auto level = Utils::Table::Load<DRAssociationLv>(guild.level());
  // An unknown guild level is treated like a day whose chests are all taken, because it offers no
  // limit and no interval.
  if (!level || guild.chest_num() >= level->Times) return std::nullopt;
  // Counts from the last chest taken: a time of 1000 and a refresh of 600 give 1600.
  return guild.last_chest_time() + level->RefreshTime;
}

int32_t GuildSquare::GetFlowerNum(const std::string& userId) const {
  const int32_t* count = Find(GuildSquareData->send_flowers_info(), userId);
  return count ? *count : 0;
}

int32_t GuildSquare::TotalFlowerNum() const {
  int32_t total = 0;
  // A negative count is taken as 0, so it cannot lower the sum of the others.
  for (const auto& [member, count] : GuildSquareData->send_flowers_info()) total += std::max(count, 0);
  return total;
}

int32_t GuildSquare::SendFlowerToUser(const std::string& userId) {
  // Before the hall is loaded there is no record to count in, so the flower is left out.
  if (GuildSquareData.Loaded())
    GuildSquareData.Change([&](auto& square) { AddTo(*square.mutable_send_flowers_info(), userId, 1); });
  return GetFlowerNum(userId);
}

Task<bool> GuildSquare::RpcGuildSquare(bool overlay) {
  return Announced(LoadInto(GuildCall("rpc_guild_square", {}, overlay), GuildSquareData));
}

Task<Shared<const proto::guild::GuildFlowerRankingsRes>> GuildSquare::RpcGuildFlowerRanking() {
  using proto::guild::GuildFlowerRankingsRes;
  auto answer = co_await Ask<GuildFlowerRankingsRes>(GuildCall("rpc_guild_flower_rankings", {}, false));
  if (!answer) co_return nullptr;
  // Sorted before it is shared, since the callers receive a const list.
  std::ranges::sort(*answer->mutable_list(), std::greater(),
                    &proto::guild::GuildFlowerRankingInfo::recv_flower_num);
  co_return std::make_shared<GuildFlowerRankingsRes>(std::move(*answer));
}

Task<bool> GuildSquare::RpcGuildSendFlower(std::string userId) {
  return Announced(AskDone(GuildCall("rpc_guild_send_flower", userId)));
}

Task<bool> GuildSquare::RpcGuildRecvChest() {
  const bool taken = co_await Announced(AskDone(GuildCall("rpc_guild_recv_chest")));
  if (!taken) co_return false;
  // Started without waiting, so the caller gets its result at once. NextChestAt reads the chest
  // fields of GuildInfo, which stay old until this reload is done.
  Spawn(Global<Guild>().RpcGuildInfo(false));  // counts the day's chests
  co_return true;
}
