// The guild's red dots. A widget's argument picks one check; without one, any of them counts.
#include "data/guild/guild.h"
#include "data/guild/guild_market.h"
#include "data/guild/guild_raid.h"
#include "data/guild/guild_tasks.h"
#include "data/player/red_dots.h"
#include "guild.pb.h"

namespace {

bool GuildHallRed() { return Global<Guild>().GuildApplyListData->list_size() > 0; }

// A finished task is enough; the chests are asked only when no task is in that state.
bool GuildTaskRed() {
  const auto& tasks = Global<GuildTasks>();
  for (const auto& [id, node] : tasks.GuildTaskHallData->tasks())
    if (node.state() == proto::task::TaskFinished) return true;
  return AnyClaimable(tasks.Chests());
}

bool GuildContributeRed() {
  const auto due = Global<Guild>().DueContributions();
  return due.video || due.diamonds;
}

bool GuildAuctionRed() {
  const auto& market = Global<GuildMarket>();
  // The first cut turns the dot off, even while the auction is still open.
  return market.AuctionIsOpen() && market.GuildAuctionData->cut_cnt() < 1;
}

bool GuildBossRed() {
  const auto& raid = Global<GuildRaid>();
  // Without a boss or outside the auction's opening, not even a claimable reward lights the dot.
  if (!raid.Boss() || !Global<GuildMarket>().AuctionIsOpen()) return false;
  // While is_add is unset the dot shows regardless of rewards; afterwards only a claimable reward
  // keeps it.
  return !raid.GuildBossData_New->add_data().is_add() || raid.HasClaimableReward();
}

struct GuildCheck {
  int32_t argument;
  bool (*holds)();
};
// 3 is the shop, which never shows a dot.
constexpr GuildCheck kChecks[] = {
    {1, GuildHallRed}, {2, GuildTaskRed}, {4, GuildContributeRed}, {5, GuildAuctionRed}, {6, GuildBossRed}};

bool GuildRedCheck(int32_t type) {
  // Membership comes first, so no check reads guild data for a player without a guild. An argument
  // of 4 asks GuildContributeRed alone and -1 asks all; 0 matches no entry and gives false.
  return Global<Guild>().InGuild() && std::ranges::any_of(kChecks, [type](const GuildCheck& check) {
           return (type < 0 || type == check.argument) && check.holds();
         });
}

}  // namespace

RED_DOT_RULES({RedDotType::Guild, GuildRedCheck});
