/*
 * Shows one reward box for a guild score and claims it on a click. UpdateBox comes first: it
 * stores the table row and, through ShowState, whether the box can be claimed.
 */
#include "ui/screens/guild/guild_score_box.h"

#include "data/guild/guild.h"
#include "data/guild/guild_raid.h"
#include "framework/tips.h"
#include "guild.pb.h"
#include "tables/guild_tables.h"
#include "ui/framework/item_info.h"
#include "util/time_help.h"

REGISTER(GuildScoreBox);

void GuildScoreBox::UpdateBox(int32_t score, bool rewarded, Row<DRGuildLevelPoints> row) {
  table = row;
  SetTextEx(scoreLabel, std::to_string(row->Criteria));
  ShowState(score >= row->Criteria, rewarded);
  if (row->Reward.empty()) return;
  // Just the last reward stands on the box; a click on the view shows them all.
  const auto& [item, count] = row->Reward.Last();
  ItemPrefab->RefreshData(item, count);
}

void GuildScoreBox::ShowState(bool reached, bool rewarded) {
  canReward = reached && !rewarded;
  canRewardObj->SetActive(canReward);
  RewardedObj->SetActive(rewarded);
}

void GuildScoreBox::OnClickBoxView() {
  if (table && !table->Reward.empty()) Utils::UI::ShowContents(table->Reward, object());
}

Task<> GuildScoreBox::OnClickBox() {
  const auto self = Global<Guild>().GuildSelfMemberInfo();
  // Asked before canReward, so a member who joined too recently gets the tip even when the score
  // is not reached.
  if (!self || !table || !MemberLongEnough(*table, self->join_time(), Utils::TimeHelp::CurTime()))
    co_return Utils::UI::OpenUITips("GuildLevel_20", true);
  if (!canReward) co_return;
  const bool paid = co_await Global<GuildRaid>().RpcGuildBossScoreReward(table->Id);
  // Marks the box as taken at once, which also stops a further claim.
  if (paid) ShowState(true, true);
}
