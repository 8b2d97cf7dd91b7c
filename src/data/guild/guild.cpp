/*
 * Keeps the guild record current and carries out the guild operations. Records that come from
 * loading, founding or leaving pass through TakeGuildInfo, which compares the guild and the day
 * with the last ones seen and then drops or reloads the dependent records. Reloads start by
 * themselves after certain refusals and from ReloadWhenStale. Operations that change only a part
 * edit the record in place or raise an event that tells listeners what is out of date. The
 * leader's checks read the local record, so they are only as fresh as the last load.
 */
#include "data/guild/guild.h"

#include <span>

#include "data/core/server_connection.h"
#include "data/guild/guild_call.h"
#include "data/guild/guild_market.h"
#include "data/guild/guild_raid.h"
#include "data/guild/guild_square.h"
#include "data/guild/guild_tasks.h"
#include "data/player/analytics_events.h"
#include "data/player/player_account.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "errors.pb.h"
#include "framework/open_ui.h"
#include "guild.pb.h"
#include "platform/analytics.h"
#include "util/time_help.h"

namespace pb = proto::guild;
using Const::GuildUpdateType;

namespace {

constexpr double kReloadPause = 60;  // real seconds before a reload that brought nothing new is repeated

// Serves both founding and changing the settings; a request type fits if it has these three
// setters.
template <class Request>
Request RequestWith(const GuildSettings& settings) {
  Request request;
  request.set_apply_type(int32_t(settings.applyType));
  request.set_desc(settings.desc);
  request.set_notice(settings.notice);
  return request;
}

using Screens = std::span<const char* const>;
// For members, and for players without a guild.
constexpr const char* kMemberScreens[] = {"UIGuildHall",    "UIGuildManage", "UIGuildContribute",
                                          "UIGuildShop",    "UIGuildTask",   "UIGuildShopExchange",
                                          "UIGuildAuction", "UIGuildBoss",   "UIGuildBossReward"};
constexpr const char* kOutsiderScreens[] = {"UIGuildCreate", "UIGuildJoin", "UISearchGuild"};

// A loaded record is replaced by an empty message, so readers find no entries of the old guild.
// One that was never loaded is left alone.
template <class M>
void Drop(Held<M>& record) {
  if (record.Loaded()) record.Store(M());
}

}  // namespace

bool Guild::InGuild() const { return !GuildInfo->id().empty(); }

// Looks the player up by id among the members. The result is null if the list lacks him, as in the
// empty record after leaving.
Shared<const pb::GuildMemberInfo> Guild::GuildSelfMemberInfo() const {
  for (const auto& member : GuildInfo->members())
    if (member.id() == Global<PlayerAccount>().User->Id) return GuildInfo.Part(&member);
  return nullptr;
}

bool Guild::IsGuildLeader() const {
  const auto self = GuildSelfMemberInfo();
  // Without a member entry the answer is no, so callers need not check InGuild first.
  return self && self->job() == int32_t(Const::GuildJob::Leader);
}

Guild::ContributionDots Guild::DueContributions() const {
  const auto& today = GuildInfo->contributeinfo();
  // With no contributions left today, both dots stay off whatever the wallet holds.
  if (today.remain_cnt() < 1) return {};
  // A wallet that holds exactly the price is enough.
  return {.video = today.ad_cnt() < 1, .diamonds = Global<Wallet>()->gem >= ContributionTerms().diamonds};
}

// ---- Keeping the records current

// Bargaining and tasks change the red dot, and so do the pushes.
void Guild::Start() {
  const auto recheck = [](const auto&) { UpdateRedHot(RedDotType::Guild); };
  Global<GuildMarket>().GuildAuctionData.Changed.Add(Owner(*this), recheck);
  Global<GuildTasks>().GuildTaskHallData.Changed.Add(Owner(*this), recheck);
  Global<GuildRaid>().GuildBossData_New.Changed.Add(Owner(*this), recheck);
  App::State<ServerErrors>().Refused.Add(this, &Guild::ReloadAfterRefusal);
}

// Other members act without a push: the player may have been removed, or lead the guild no longer.
void Guild::ReloadAfterRefusal(int code) {
  const bool his = code == proto::errors::NoGuild || code == proto::errors::IsNotGuildMember ||
                   code == proto::errors::NotAllowed;
  // A player without a guild has nothing to reload. The request runs in the background without the
  // overlay, since the player did not ask for it.
  if (his && InGuild()) Spawn(RpcGuildInfo(false));
}

void Guild::TakeGuildInfo(const pb::GuildInfo& info) {
  const int64_t today = Utils::TimeHelp::GetBeforeDawnTime();
  // exchange stores the new id and returns the old one in one step. Both comparisons are made in
  // statements of their own, so that the guild and the day are each remembered whatever the other
  // yields.
  const bool otherGuild = std::exchange(*loaded_guild_, info.id()) != info.id();
  const bool otherDay = std::exchange(*loaded_day_, today) != today;
  // Must come before the steps below: InGuild and IsGuildLeader read the stored record, not the
  // argument.
  GuildInfo.Store(info);
  if (otherGuild) DropRecords();
  // Closes the screens that no longer fit: after joining those for outsiders, after leaving those
  // for members.
  if (otherGuild)
    for (const char* screen : InGuild() ? Screens(kOutsiderScreens) : Screens(kMemberScreens))
      Utils::UI::DeleteUI(screen);
  // Done for every record, so a leader who has been replaced loses the applications even though
  // the guild is the same.
  if (!IsGuildLeader()) Drop(GuildApplyListData);
  const bool kept = Global<Loads>().Has(GuildCall("rpc_guild_auction"));  // else the server has refused it
  // A second record for the same guild on the same day loads nothing more, as long as the auction
  // is still kept.
  if (InGuild() && (otherGuild || otherDay || !kept)) SynGuildRpc();
  UpdateRedHot(RedDotType::Guild);
  OnGuildDataChangeEvent.Raise(GuildUpdateType::Main);
}

// A record that belongs to the player's own guild has to be listed here, or the old guild's data
// would outlast a change. The last search and the picked guild are not tied to membership and
// stay.
void Guild::DropRecords() {
  Drop(GuildApplyListData);
  Drop(Global<GuildSquare>().GuildSquareData);
  Drop(Global<GuildTasks>().GuildTaskHallData);
  Drop(Global<GuildMarket>().GuildShopInfo_New);
  Drop(Global<GuildMarket>().GuildAuctionData);
  Drop(Global<GuildRaid>().GuildBossData_New);
  Drop(Global<GuildRaid>().GuildBossInfoData);
  Global<GuildRaid>().ClearGuildFightMember();
}

// The requests run side by side and none is waited for, so their answers may arrive in any order.
// The list of applications can be asked for without a check, because RpcGuildApplyList returns
// early unless the player is the leader.
void Guild::SynGuildRpc() {
  Spawn(Global<GuildMarket>().RpcGuildAuctionInfo(false));
  Spawn(Global<GuildTasks>().RpcGuildTaskHall(false));
  Spawn(Global<GuildMarket>().RpcGuildShop(false));
  Spawn(Global<GuildRaid>().RpcGuildBossInfo(false));
  Spawn(RpcGuildApplyList(false));
}

// A player without a guild asks too: an application is answered overnight.
void Guild::ReloadWhenStale() {
  const auto& connection = Global<ServerConnection>();
  // Nothing happens before the first record, while another request is under way, without a session
  // or during the pause.
  if (!GuildInfo.Loaded() || connection.inFight || !connection.current.Session || Now().real < *next_reload_)
    return;
  const int64_t auctionEnd = Global<GuildMarket>().GuildAuctionData->end_time();
  // An end time of 0 means that no auction is known, and so does not count as over.
  const bool auctionOver = auctionEnd > 0 && auctionEnd <= Utils::TimeHelp::CurTime();
  // Setting the day to 0 matters when the auction ends within the same day: TakeGuildInfo then
  // sees another day and loads the auction again. The pause is set before the request goes out, so
  // the next frames do not send it again.
  if (!auctionOver && !Utils::TimeHelp::AnotherDay(*loaded_day_)) return;
  *loaded_day_ = 0;
  *next_reload_ = Now().real + kReloadPause;
  Spawn(RpcGuildInfo(false));
}

Task<bool> Guild::RpcGuildInfo(bool overlay) {
  // The answer goes through TakeGuildInfo instead of straight into GuildInfo, so that a change of
  // guild or day is noticed.
  return Load(GuildCall("rpc_guild_info", {}, overlay),
              [this](const std::string& json) { TakeGuildInfo(FromJson<pb::GuildInfo>(json)); });
}

// ---- Joining and leaving

Task<bool> Guild::RpcGuildSearch(std::string name, bool filterLevelRequire, bool overlay) {
  pb::SearchGuildReq request;
  request.set_name(name);
  request.set_filter_level_require(filterLevelRequire);
  return AskInto(GuildCall("rpc_guild_search", request, overlay), AllGuilds);
}

Task<bool> Guild::RpcGuildCreate(std::string name, GuildEmblem emblem, GuildSettings settings) {
  auto request = RequestWith<pb::CreateGuildReq>(settings);
  request.set_guild_name(name);
  request.set_icon(CaleGuildIcon(emblem));
  Global<Wallet>().ReceiveInfo->Immediately = true;
  const auto answer = co_await Ask<pb::GuildInfo>(GuildCall("rpc_guild_create", request));
  if (!answer) co_return false;
  // Taken before the id is checked, so an answer without an id is stored as well and then reported
  // as a failure. The analytics event follows only for a real guild.
  TakeGuildInfo(*answer);
  if (answer->id().empty()) co_return false;
  MDEvent_Guild();
  co_return true;
}

// An empty optional means that the request failed; whatever the server decided comes back as the
// value. The guild record is not touched here.
Task<std::optional<Const::JoinGuildResult>> Guild::RpcGuildApplyJoin(std::string guildId) {
  const auto answer = co_await Ask<pb::JoinGuildRes>(GuildCall("rpc_guild_apply_join_guild", guildId));
  if (!answer) co_return std::nullopt;
  co_return Const::JoinGuildResult(answer->result());
}

Task<bool> Guild::RpcGuildGuildLeave() {
  const bool left = co_await AskDone(LeaveGuildCall());
  if (!left) co_return false;
  // Runs while the record still holds the guild being left. The empty record then has no id, which
  // makes TakeGuildInfo drop the other records and close the members' screens.
  MDEvent_GuildLeave();
  TakeGuildInfo({});
  co_return true;
}

// ---- Every member

Task<bool> Guild::RpcGuildContribute(bool isAd) {
  pb::RpcGuildContribute request;
  request.set_is_ad(isAd);
  const auto answer = co_await Ask<pb::GuildContributeInfo>(GuildCall("rpc_guild_contribute", request));
  // Replaces only the contribution part, from which DueContributions reads what is left today.
  if (answer) GuildInfo.Change([&](auto& info) { *info.mutable_contributeinfo() = *answer; });
  co_return answer.has_value();
}

Task<Shared<const pb::GuildMemberDetailInfo>> Guild::RpcGuildUserDetail(std::string userId) {
  return AskShared<pb::GuildMemberDetailInfo>(GuildCall("rpc_guild_user_detail", userId));
}

// ---- The leader

Task<bool> Guild::RpcGuildModifySetting(GuildSettings settings) {
  const auto request = RequestWith<pb::GuildSettingReq>(settings);
  // The answer is written straight into GuildInfo. The comparisons in TakeGuildInfo do not run,
  // since changing settings does not change the guild.
  const bool done = co_await AskInto(GuildCall("rpc_guild_modify_settings", request), GuildInfo);
  if (done) OnGuildDataChangeEvent.Raise(GuildUpdateType::Base);
  co_return done;
}

Task<bool> Guild::RpcGuildApplyList(bool overlay) {
  if (!IsGuildLeader()) co_return false;
  const bool done = co_await LoadInto(GuildCall("rpc_guild_apply_list", {}, overlay), GuildApplyListData);
  // Also done after a failed load.
  UpdateRedHot(RedDotType::Guild);
  co_return done;
}

Task<Shared<const pb::AcceptGuildApplyRes>> Guild::RpcGuildAcceptApply(StringList ids, bool accept) {
  // Null stands both for a player who is not the leader and for a failed request.
  if (!IsGuildLeader()) co_return nullptr;
  pb::AcceptGuildApplyReq request;
  request.mutable_user_ids()->Assign(ids.begin(), ids.end());
  request.set_accept(accept);
  const auto answer =
      co_await AskShared<pb::AcceptGuildApplyRes>(GuildCall("rpc_guild_accept_apply", request));
  if (answer) OnGuildDataChangeEvent.Raise(GuildUpdateType::Request);
  co_return answer;
}

Task<bool> Guild::RpcGuildKickMember(std::string userId) {
  if (!IsGuildLeader()) co_return false;
  const bool done = co_await AskDone(KickCall(userId));
  // The member stays in the local record until it is loaded again; the event tells listeners that
  // the list is out of date.
  if (done) OnGuildDataChangeEvent.Raise(GuildUpdateType::Request);
  co_return done;
}

Task<bool> Guild::RpcGuildRename(std::string name) {
  if (!IsGuildLeader()) co_return false;
  Global<Wallet>().ReceiveInfo->Immediately = true;
  const auto stored = co_await AskText(GuildCall("rpc_guild_rename", name));
  if (!stored) co_return false;
  GuildInfo.Change([&](auto& info) {
    // Uses the name the server sent back, not the one that was asked for.
    info.set_name(*stored);
    // Set from the current time here, because the answer carries only the name.
    info.set_last_rename_time(Utils::TimeHelp::CurTime());
  });
  OnGuildDataChangeEvent.Raise(GuildUpdateType::Base);
  co_return true;
}

Task<bool> Guild::RpcGuildChangeLeader(std::string userId) {
  if (!IsGuildLeader()) co_return false;
  const bool done = co_await AskDone(GuildCall("rpc_guild_change_leader", userId));
  if (!done) co_return false;
  // The record is not edited, so IsGuildLeader still answers yes for the old leader until a new
  // one arrives.
  OnGuildDataChangeEvent.Raise(GuildUpdateType::Request);
  ChannelLogic::SendShuShuEvent("Guild_Transfer", {{"Guild_id", GuildInfo->id()},
                                                   {"OldLeader_id", Global<PlayerAccount>().User->Id},
                                                   {"NewLeader_id", userId}});
  co_return true;
}
