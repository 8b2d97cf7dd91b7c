/*
 * Turns JSON texts into messages and hands each to the feature that owns the data; no state is
 * kept here.
 */
#include "data/guild/readers.h"

#include "data/guild/guild.h"
#include "data/guild/guild_market.h"
#include "data/guild/guild_raid.h"
#include "data/guild/guild_tasks.h"
#include "guild.pb.h"

namespace pb = proto::guild;

void Readers::GuildInfo(const std::string& json) {
  Global<Guild>().TakeGuildInfo(FromJson<pb::GuildInfo>(json));
}

// The text goes on unparsed, because GuildTasks reads the nodes itself with member names in any
// letter case.
void Readers::GuildTaskUpdate(const std::string& json) { Global<GuildTasks>().UpdateGuildTaskData(json); }

void Readers::GuildExchange(const std::string& json) {
  Global<GuildMarket>().UodateGuildShopExchangeData(FromJson<pb::ExchangeSingleInfo>(json));
}

void Readers::GuildBoss(const std::string& json) {
  Global<GuildRaid>().UpdateGuildBossData(FromJson<pb::GuildBossDetailInfo>(json));
}

void Readers::GuildAuction(const std::string& json) {
  Global<GuildMarket>().UpdateAuctionData(FromJson<pb::GuildAuctionInfo>(json));
}
