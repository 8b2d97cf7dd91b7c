#pragma once
// Guild rules that the screens, the battle and the server all apply.
#include <string>
#include <vector>

#include "util/table.h"

struct DRGuildBossData;
struct DRGuildLevelPoints;
struct DRRole;
struct DRTask;
namespace proto::guild {
class GuildBossAdditionData;
}

// Both return the text key of the first broken rule, or null for a valid text.
const char* GuildNameFault(const std::string& name);
const char* GuildNoticeFault(const std::string& notice);  // also for the declaration

// An emblem travels as one number that packs two rows of AssociationIcon.
struct GuildEmblem {
  int32_t banner = 0, icon = 0;
};
int32_t CaleGuildIcon(GuildEmblem emblem);
GuildEmblem GetGuildIconInfo(int32_t number);

int32_t MaxGuildMembers(int32_t guildLevel);  // 0 for an unknown level

// What one contribution costs and yields, from the table Const.
struct ContributionTerms {
  ContributionTerms();
  int32_t videosPerDay, timesPerDay;  // before privileges
  int32_t diamonds;
  int32_t coinItem, coins;
  int32_t reputationItem, reputation;  // goes to the guild; the item only lends its name and icon
};

const std::vector<const DRTask*>& GuildTaskRows();  // each is finished at its Target
inline constexpr int32_t kGuildTaskVideosPerDay = 1;

// Members trade the shards that unlock heroes, only within one rank.
inline constexpr size_t kMaxOfferedKinds = 4;
enum class ExchangeState { Posted = 1, Withdrawn = 2, Completed = 3 };
int32_t ShardOf(const DRRole& role);                    // 0 when the hero has none
int32_t GetRoleRankExchangeAmount(const DRRole& role);  // shards in one trade; 0: not traded
std::vector<const DRRole*> TradedHeroes();              // in table order

enum class BossRewardType { Self = 1, Guild = 2 };  // whose damage a row of GuildBossReward counts

// Whether a member who joined at `joinTime` may open this score box.
bool MemberLongEnough(const DRGuildLevelPoints& box, int64_t joinTime, int64_t now);

// The share that the members' boosts add to the damage: capped, and 0 once they have expired.
float GuildBossBonus(const DRGuildBossData& boss, const proto::guild::GuildBossAdditionData& boosts,
                     int64_t now);
