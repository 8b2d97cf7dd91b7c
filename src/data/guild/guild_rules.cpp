/*
 * Turns table rows and constants into the guild's rules: valid texts, packed emblems, member
 * limits, contribution terms, shard trades and boss boosts. The functions keep no state of their
 * own; times and records come in as arguments and limits are read from the tables at each call.
 * Text checks answer with the text key of the fault, whereas a missing row or an unknown rank
 * yields 0, which callers can take as not available.
 */
#include "data/guild/guild_rules.h"

#include "consts.pb.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "framework/enumerations/activities.h"
#include "framework/enumerations/constants.h"
#include "guild.pb.h"
#include "tables/guild_banner_tables.h"
#include "tables/guild_tables.h"
#include "tables/hero_tables.h"
#include "tables/task_tables.h"
#include "util/bad_words.h"
#include "util/text.h"
#include "util/time_help.h"

using Const::GetTableConst;
using Const::TableDefine::ConstType;

namespace {

constexpr int32_t kIconFactor = 1000;  // banner ids stay below it
constexpr auto kCoinItemConst = ConstType(227), kReputationItemConst = ConstType(233);
// Indexed by rank minus one, so the order must follow the ranks from 1 to 4.
constexpr ConstType kAmountByRank[] = {ConstType::GuildRoleB_Amount, ConstType::GuildRoleA_Amount,
                                       ConstType::GuildRoleS_Amount, ConstType::GuildRoleSS_Amount};

const char* TextFault(const std::string& text, ConstType maxBytes, const char* empty, const char* tooLong) {
  // Trimming serves this test alone: a text of blanks counts as empty, but the checks below see
  // the text with its outer blanks.
  if (engine::Trim(text).empty()) return empty;
  // The size is in bytes, so a character outside ASCII counts more than once in UTF-8. The limit
  // itself is already too long: with a limit of 20, 19 bytes pass and 20 do not.
  if (std::ssize(text) >= GetTableConst(maxBytes)) return tooLong;
  return Utils::BadWordChecker::ContainBadWord(text) ? "ChangeName_Errorl" : nullptr;
}

}  // namespace

const char* GuildNameFault(const std::string& name) {
  if (auto* fault = TextFault(name, ConstType::GuildNameMaxlength, "Guild_NameErr03", "Guild_NameErr02"))
    return fault;
  // Names face this further check, which notices skip. It comes last, so an empty or overlong name
  // reports that fault first.
  return Utils::Text::IsAllowedCharacters(name) ? nullptr : "Guild_NameErr";
}

const char* GuildNoticeFault(const std::string& notice) {
  return TextFault(notice, ConstType::GuildNoticeMaxlength, "Guild_SloganErr03", "Guild_SloganErr02");
}

// Banner 12 with icon 3 becomes 12 + 3 * 1000 = 3012. GetGuildIconInfo reverses it: 3012 % 1000 =
// 12 and 3012 / 1000 = 3. A banner of 1000 or more would spill into the icon.
int32_t CaleGuildIcon(GuildEmblem emblem) { return emblem.banner + emblem.icon * kIconFactor; }
GuildEmblem GetGuildIconInfo(int32_t number) { return {number % kIconFactor, number / kIconFactor}; }

int32_t MaxGuildMembers(int32_t guildLevel) {
  const auto row = Utils::Table::Load<DRAssociationLv>(guildLevel);
  return row ? row->MaxMember : 0;
}

ContributionTerms::ContributionTerms()
    : videosPerDay(GetTableConst(proto::consts::GuildContributeAd)),
      timesPerDay(GetTableConst(proto::consts::GuildContributeMax)),
      diamonds(GetTableConst(proto::consts::GuildContributeCost)),
      coinItem(GetTableConst(kCoinItemConst)),
      coins(GetTableConst(proto::consts::GuildContributeMoneyNum)),
      reputationItem(GetTableConst(kReputationItemConst)),
      reputation(GetTableConst(proto::consts::GuildContributeNum)) {}

const std::vector<const DRTask*>& GuildTaskRows() {
  return Utils::Table::Group(&DRTask::Type, int32_t(Const::TableDefine::TaskType::GuildTask));
}

// The shard is the first key of UnlockItem; the map is tested first because an empty one has no
// first entry.
int32_t ShardOf(const DRRole& role) { return role.UnlockItem.empty() ? 0 : role.UnlockItem.begin()->first; }

int32_t GetRoleRankExchangeAmount(const DRRole& role) {
  // Keeps the index inside the table: rank 1 reads entry 0, rank 4 entry 3, and ranks 0 or 5 are
  // not traded.
  if (role.Rank < 1 || role.Rank > std::ssize(kAmountByRank)) return 0;
  return GetTableConst(kAmountByRank[role.Rank - 1]);
}

std::vector<const DRRole*> TradedHeroes() {
  return Utils::Table::FindItems<DRRole>(
      [](const DRRole& role) { return ShardOf(role) != 0 && GetRoleRankExchangeAmount(role) > 0; });
}

bool MemberLongEnough(const DRGuildLevelPoints& box, int64_t joinTime, int64_t now) {
  // The comparison is strict, so the box is still shut at the exact moment when the required hours
  // are over.
  return joinTime + box.TimeRequest * Utils::TimeHelp::hour < now;
}

float GuildBossBonus(const DRGuildBossData& boss, const proto::guild::GuildBossAdditionData& boosts,
                     int64_t now) {
  // The duration is compared with the current time, so it is a moment of expiry and not a length.
  if (boosts.duration() <= now) return 0;
  // With a bonus of 0.1 and at most 5 boosts, 3 boosts add 0.3, and 7 add 0.5.
  return boss.DamageBonus * float(std::min(boosts.cnt(), boss.MaxTimes));
}
