#pragma once
// What other areas' handlers need to know about the player's heroes and wall lord.
#include "localserver/call_context.h"

namespace proto::inventory {
class Role;
}

namespace localserver {

const proto::inventory::Role* FindHero(CallContext& call, int32_t id);   // null unless it is unlocked
const proto::inventory::Role& OwnedHero(CallContext& call, int32_t id);  // refuses with BadInput instead
const proto::inventory::Role& LeadingHero(CallContext& call);            // who stands for him in rankings
// The proficiency that a victory gives to those who fought: one hero alone, or with 0 the lineup.
void TrainForVictory(CallContext& call, int32_t alone);
void AddProficiency(CallContext& call, int32_t id, int32_t points);  // and pushes the roster

IntFloatMap WallLordSkillValues(CallContext& call);  // of the fielded lord, by skill type

}  // namespace localserver
