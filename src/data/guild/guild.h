#pragma once
// The player's guild with its members, and the operations that find, found, join, run and leave one. A record
// without an id means no guild. Whenever the id changes, the records of GuildSquare, GuildTasks, GuildMarket
// and GuildRaid are dropped and loaded anew. Failures have been reported when an operation returns.
#include <optional>

#include "data/core/held.h"
#include "data/guild/guild_rules.h"
#include "framework/constants.h"

namespace proto::guild {
class AcceptGuildApplyRes;
class GuildApplyListRes;
class GuildInfo;
class GuildMemberDetailInfo;
class GuildMemberInfo;
class GuildSimpleInfo;
class SearchGuildRes;
}  // namespace proto::guild

struct GuildSettings {
  Const::GuildApplyType applyType = Const::GuildApplyType::Free;
  std::string desc, notice;
};

class Guild : public Feature {
 public:
  Held<proto::guild::GuildInfo> GuildInfo;
  Held<proto::guild::SearchGuildRes> AllGuilds;              // the last search
  Held<proto::guild::GuildApplyListRes> GuildApplyListData;  // loaded for the leader only
  Held<proto::guild::GuildSimpleInfo> CurGuildSimpleInfo;    // picked in the list of guilds
  // Main: a whole record has arrived. Base: name or settings. Request: the members are out of date.
  Event<Const::GuildUpdateType> OnGuildDataChangeEvent;

  bool InGuild() const;
  Shared<const proto::guild::GuildMemberInfo> GuildSelfMemberInfo() const;  // may be null
  bool IsGuildLeader() const;
  // The ways to contribute that have a red dot: the day's first video, and diamonds while he has enough.
  struct ContributionDots {
    bool video, diamonds;
  };
  ContributionDots DueContributions() const;

  Task<bool> RpcGuildInfo(bool overlay = true);
  Task<bool> RpcGuildSearch(std::string name, bool filterLevelRequire, bool overlay = true);
  Task<bool> RpcGuildCreate(std::string name, GuildEmblem emblem, GuildSettings settings);
  // After Joined the caller loads the guild, with FirstEnterGuildUI.
  Task<std::optional<Const::JoinGuildResult>> RpcGuildApplyJoin(std::string guildId);
  Task<bool> RpcGuildGuildLeave();
  Task<bool> RpcGuildModifySetting(GuildSettings settings);
  Task<bool> RpcGuildContribute(bool isAd);
  Task<Shared<const proto::guild::GuildMemberDetailInfo>> RpcGuildUserDetail(std::string userId);  // or null

  // These send nothing unless the player is the leader.
  Task<bool> RpcGuildApplyList(bool overlay = true);
  Task<Shared<const proto::guild::AcceptGuildApplyRes>> RpcGuildAcceptApply(StringList ids, bool accept);
  Task<bool> RpcGuildKickMember(std::string userId);
  Task<bool> RpcGuildRename(std::string name);
  Task<bool> RpcGuildChangeLeader(std::string userId);

  void TakeGuildInfo(const proto::guild::GuildInfo& info);
  void ReloadWhenStale();  // each frame: after midnight, and when the auction has ended
  void Start() override;

 private:
  void DropRecords();
  void SynGuildRpc();
  void ReloadAfterRefusal(int code);

  PerLogin<std::string> loaded_guild_;  // the id for which the other records were loaded
  PerLogin<int64_t> loaded_day_;        // its first second; 0: load them with the next guild record
  PerLogin<double> next_reload_;        // real time
};
