#pragma once
// One floor of the ruins on the server: how it is drawn from the tables, and where the player may step.
#include "localserver/call_context.h"

namespace proto::user {
class FloorMapData;
class RuinsBag;
}  // namespace proto::user

namespace localserver {

proto::user::FloorMapData BuildRuinsFloor(CallContext& call, int32_t storey,
                                          const proto::user::RuinsBag& bag);
// Draws rows of the player's floor anew: those in which an update has removed a level or an event, and, until
// he sets out, those with fights for players who have not come as far as he has by now.
void RenewRuinsRows(CallContext& call);
IntList DrawRuinsShop(CallContext& call, const proto::user::RuinsBag& bag);  // the capsules of one offer
IntList NextRuinsCells(const proto::user::FloorMapData& floor);              // those that can be entered now

}  // namespace localserver
