#pragma once
// What the handlers of the ruins share: the player's record, brought up to the present season.
#include "localserver/limits.h"

struct DRExploreGoods;
namespace proto::user {
class RuinsInfo;
}  // namespace proto::user

namespace localserver {

proto::user::RuinsInfo& OpenRuins(CallContext& call);  // refuses with NotOpen between two seasons
proto::user::RuinsInfo ShownRuins(CallContext& call);  // as the client gets it
std::string AnswerRuins(CallContext& call);

void StepOntoRuinsCell(CallContext& call, int32_t grid);
Counter RuinsExchangeCounter(const DRExploreGoods& goods);

}  // namespace localserver
