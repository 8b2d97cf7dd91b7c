#pragma once
// The handbook learns from battles: whoever settles one reports its weapons and kills here.
#include "localserver/call_context.h"

namespace proto::user {
class BattleDetail;
}

namespace localserver {

// A monster's entry gains its kills, a weapon's entry one use. Unknown ids are ignored.
void RecordHandbook(CallContext& call, const proto::user::BattleDetail& battle);

}  // namespace localserver
