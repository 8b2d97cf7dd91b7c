#pragma once
// The guild boss: the damage that the player and the guild have dealt to it, the rewards for that damage, the
// members' boosts, and the start of a fight. The fight itself is battle/modes/guild_fight.h.
#include <optional>

#include "data/core/held.h"
#include "data/guild/guild_rules.h"

namespace proto::guild {
class GuildBossDetailInfo;
class GuildBossInfoRes;
class GuildBossInviteInfo;
class GuildBossInviteListRes;
}  // namespace proto::guild

class GuildRaid : public Feature {
 public:
  using Invitee = Shared<const proto::guild::GuildBossInviteInfo>;
  static constexpr size_t MaxGuildFightMemberCount = 5;

  Held<proto::guild::GuildBossDetailInfo> GuildBossData_New;
  Held<proto::guild::GuildBossInfoRes> GuildBossInfoData;  // the score boxes that were claimed
  PerLogin<Row<DRGuildBossData>> CurEnterGuildLevel_new;   // the boss being fought

  Row<DRGuildBossData> Boss() const;  // null without a record
  int32_t FightsLeft() const;
  bool HasUnusedRun() const;  // a fight has been used up, but the answer to its start was lost
  bool HasEnded() const;
  bool HasClaimableReward(std::optional<BossRewardType> type = {}) const;

  Task<bool> RpcGuildBossInfo(bool overlay = true);
  Task<std::optional<int32_t>> RpcGuildBossStart();  // returns the id of the boss's row
  Task<bool> RpcGuildBossSweep();
  Task<bool> RpcGuildBossAddition();
  Task<bool> RpcGuildBossDamageReward(int32_t id);
  Task<bool> RpcGuildBossScoreReward(int32_t id);
  void UpdateGuildBossData(const proto::guild::GuildBossDetailInfo& pushed);

  // The members chosen to fight beside the player, in the order chosen.
  PerLogin<std::vector<Invitee>> GuildFightMembers;
  bool InFightGroup(const proto::guild::GuildBossInviteInfo& member) const;
  bool SelectGuildFightData(Invitee member);  // adds or removes him; returns false when the group is full
  void ClearGuildFightMember() { GuildFightMembers->clear(); }
  Task<Shared<const proto::guild::GuildBossInviteListRes>> RpcGuildBossInviteList();

  // The attack and hit points that other members see. A failed send is silent and can be repeated.
  void UpdateAttriToSer(int32_t atk, int32_t hp);
  Task<> RpcUpdateBattleAttr();

 private:
  PerLogin<int32_t> updateAtk, updateHp;
};
