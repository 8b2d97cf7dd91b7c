#include "data/guild/guild_call.h"

#include "errors.pb.h"

namespace {

using namespace proto::errors;
using Wording = BaseProcessErrCode::Wording;

constexpr Wording kGuildErrors[] = {
    {AlreadyHasGuild, "Guild_ErrHasGuild"}, {NoGuild, "Guild_ErrNoGuild"},
    {GuildFull, "Guild_ErrFull"},           {IsNotGuildMember, "Guild_ErrNoMember"},
    {AlreadyApplied, "Guild_ErrApplied"},   {GuildNotExist, "Guild_NoGuild"},
    {DuplicateName, "Guild_ErrNameTaken"},  {InvalidName, "Guild_SloganErr"},
    {IsCoolingDown, "Guild_CDTips"},        {OutDate, "Guild_GoodsTips"},
};
constexpr Wording kLeaveErrors[] = {{NotAllowed, "Guild_ErrHandOverFirst"}, {NoGuild, "Guild_ErrNoGuild"}};

struct GuildErrCode : BaseProcessErrCode {
  explicit GuildErrCode(std::span<const Wording> own) : BaseProcessErrCode(own) {}
};

}  // namespace

Call GuildCall(std::string id, Payload payload) {
  return {std::move(id), std::move(payload), true, std::make_shared<GuildErrCode>(kGuildErrors)};
}

Call LeaveGuildCall() { return {"rpc_guild_leave", {}, true, std::make_shared<GuildErrCode>(kLeaveErrors)}; }
