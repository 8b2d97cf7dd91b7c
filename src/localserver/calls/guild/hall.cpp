// A member's daily round: contributions, and the flowers and chests of the guild hall. The counters belong to
// the player, so changing guilds does not reset them.
#include "consts.pb.h"
#include "data/guild/guild_rules.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "framework/enumerations/shop.h"
#include "localserver/calls/guild/guild_state.h"
#include "localserver/limits.h"
#include "localserver/store.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/guild_banner_tables.h"
#include "util/collections.h"

namespace localserver {
namespace {

using namespace proto::guild;
using Const::GetTableConst;
using Const::TableDefine::ConstType;
namespace consts = proto::consts;

// Each contribution counts in kContributions, and one made by watching a video counts in
// kVideoContributions as well, so the videos are a part of the total.
constexpr Counter kContributions{"GuildContribution", 0, Period::day};
constexpr Counter kVideoContributions{"GuildVideoContribution", 0, Period::day};
constexpr Counter kChests{"GuildChest", 0, Period::day};
constexpr Counter kFlowers{"GuildFlowers", 0, Period::day};
constexpr size_t kMostInHall = 9;  // with the player

// One counter for each neighbour. SendFlower allows it one use a day, and ReadSquare reads it back
// to show who has had a flower today.
Counter FlowersFor(const DRNeighbour& member) { return {"GuildFlowerTo", member.Id, Period::day}; }

int32_t ContributionsPerDay(CallContext& call) {
  return ContributionTerms().timesPerDay +
         int32_t(Privilege(call, Const::TableDefine::PrivilegeType::GuildContribute));
}

GuildContributeInfo Contributions(CallContext& call) {
  GuildContributeInfo today;
  today.set_ad_cnt(TimesUsed(call, kVideoContributions));
  today.set_total_cnt(TimesUsed(call, kContributions));
  // The allowance can be smaller than the number already made, if the privilege's share shrinks
  // during the day: 4 made with 3 allowed leaves 0, not -1.
  today.set_remain_cnt(std::max(0, ContributionsPerDay(call) - today.total_cnt()));
  return today;
}

std::string Contribute(CallContext& call) {
  // Called for its refusal alone, before anything is counted or paid.
  OwnGuild(call);
  const ContributionTerms terms;
  // A video uses up both limits. Without one, the contribution costs diamonds; the coins and the
  // reputation are the same either way.
  UseLimit(call, kContributions, ContributionsPerDay(call));
  if (call.Read<RpcGuildContribute>().is_ad())
    UseLimit(call, kVideoContributions, terms.videosPerDay);
  else
    Spend(call, {{Const::DiamondID, terms.diamonds}}, "GuildContribute");
  GrantAward(call, {{terms.coinItem, terms.coins}}, "GuildContribute");
  AddReputation(call, call.user, terms.reputation);
  CountTasks(call, proto::task::GuildContributeCnt, 1);
  return ToJson(Contributions(call));
}

// One that was taken at a later hour, before the clock was set back, makes nobody wait.
int64_t LastChestTime(CallContext& call) {
  const int64_t last = LastUsed(call, kChests);
  return last <= call.now ? last : 0;
}

bool ChestIsThere(CallContext& call) {
  const DRAssociationLv& level = GuildLevelRow(call);
  // Both the day's number and the wait must allow it. With a last chest at 1000 and a RefreshTime
  // of 600, the next is there from 1600 on, that moment included.
  return TimesUsed(call, kChests) < level.Times && LastChestTime(call) + level.RefreshTime <= call.now;
}

std::string TakeChest(CallContext& call) {
  // This covers the limit too, which is why the next line counts the use without a limit of its
  // own.
  Require(ChestIsThere(call), errors::NoRewardFind);
  CountUse(call, kChests);
  GrantAward(call, RollDrop(call, GuildLevelRow(call).DropId), "GuildChest");
  return "{}";
}

// The members who were online last are present.
std::string ReadSquare(CallContext& call) {
  const GuildInfo& guild = OwnGuild(call);
  std::vector<GuildMemberInfo> members(guild.members().begin(), guild.members().end());
  // The sort is ascending: the smallest possible key puts the player first, and the negated login
  // time puts the latest login next. Equal times keep the guild's order.
  Utils::Collections::StableSort(members, [&](const GuildMemberInfo& member) {
    return member.id() == call.user ? INT64_MIN : -member.last_login_time();
  });
  GuildSquareRes square;
  for (const auto& member : members) {
    if (size_t(square.list_size()) < kMostInHall)
      SetMemberHero(*square.add_list(), MemberDetail(call, member));
  }
  // This goes through the whole table and not just the guild, so a flower sent today still shows
  // after its receiver was removed or the player changed guilds.
  for (const auto& neighbour : Utils::Table::LoadAll<DRNeighbour>())
    if (const int32_t sent = TimesUsed(call, FlowersFor(neighbour)); sent > 0)
      (*square.mutable_send_flowers_info())[UserIdOf(neighbour)] = sent;
  // Here the number says whether a chest can be taken now, 1 or 0. In AddHallCounters the field of
  // the same name holds the chests taken today.
  square.set_chest_num(ChestIsThere(call) ? 1 : 0);
  square.set_guild_level(guild.level());
  return ToJson(square);
}

std::string RankByFlowers(CallContext& call) {
  GuildFlowerRankingsRes ranking;
  // The entries come in the guild's member order and are not sorted by flowers here.
  for (const auto& member : OwnGuild(call).members()) {
    if (member.recv_flower_num() == 0) continue;
    GuildFlowerRankingInfo& entry = *ranking.add_list();
    SetMemberHero(entry, MemberDetail(call, member));
    entry.set_recv_flower_num(member.recv_flower_num());
  }
  return ToJson(ranking);
}

std::string SendFlower(CallContext& call) {
  GuildMemberInfo& member = MemberOfGuild(call, call.payload);
  // The player is a member too, but no neighbour, so the row is null for his own id and he cannot
  // send himself a flower.
  const auto receiver = FindNeighbour(member.id());
  Require(bool(receiver));
  UseLimit(call, FlowersFor(*receiver), 1);
  UseLimit(call, kFlowers, GetTableConst(ConstType::GuildFlowerCount));
  member.set_recv_flower_num(member.recv_flower_num() + 1);
  GrantAward(
      call,
      {{GetTableConst(consts::GuildFlowerRewardItemId), GetTableConst(consts::GuildFlowerRewardItemNum)}},
      "GuildFlower");
  return "{}";
}

constexpr CallRow kCalls[] = {
    {"rpc_guild_contribute", Contribute},         {"rpc_guild_square", ReadSquare},
    {"rpc_guild_flower_rankings", RankByFlowers}, {"rpc_guild_send_flower", SendFlower},
    {"rpc_guild_recv_chest", TakeChest},
};

}  // namespace

SERVER_GROUP(.calls = kCalls);

void AddHallCounters(CallContext& call, GuildInfo& to) {
  *to.mutable_contributeinfo() = Contributions(call);
  // The chests already taken today, not those that are left.
  to.set_chest_num(TimesUsed(call, kChests));
  to.set_last_chest_time(LastChestTime(call));
}

}  // namespace localserver
