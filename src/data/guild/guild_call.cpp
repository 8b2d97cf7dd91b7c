/*
 * Gives each remote call an error handler that knows the wording of the failures special to it.
 */
#include "data/guild/guild_call.h"

#include "errors.pb.h"

namespace {

using namespace proto::errors;
using Wording = BaseProcessErrCode::Wording;

constexpr Wording kGuildErrors[] = {{InvalidName, "Guild_SloganErr"}, {OutDate, "Guild_GoodsTips"}};
constexpr Wording kLeaveErrors[] = {{NotAllowed, "Guild_ErrHandOverFirst"}};
constexpr Wording kKickErrors[] = {{TimesMaxLimit, "Guild_ErrFiveADay"}};

struct GuildErrCode : BaseProcessErrCode {
  // The handler takes a span over the constexpr tables above, which live as long as the program,
  // so a call can outlive the function that built it.
  explicit GuildErrCode(std::span<const Wording> own) : BaseProcessErrCode(own) {}
};

}  // namespace

Call GuildCall(std::string id, Payload payload, bool overlay) {
  return {std::move(id), std::move(payload), overlay, std::make_shared<GuildErrCode>(kGuildErrors)};
}

Call KickCall(std::string userId) {
  return {"rpc_guild_kick_member", userId, true, std::make_shared<GuildErrCode>(kKickErrors)};
}
Call LeaveGuildCall() { return {"rpc_guild_leave", {}, true, std::make_shared<GuildErrCode>(kLeaveErrors)}; }
