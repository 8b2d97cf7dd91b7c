#include "data/guild/guild.h"

#include "data/core/ask.h"
#include "data/levels/levels.h"
#include "user.pb.h"

Task<std::optional<int32_t>> Guild::RpcGuildBossStart() {
  auto asking = Ask<proto::user::GuildBossStartRes>({"rpc_guild_boss_start", {}, true});
  const auto answer = co_await asking;
  if (!answer) co_return std::nullopt;
  Global<Levels>().LevelRevive.Store(*answer);
  co_return answer->boss_id();
}
