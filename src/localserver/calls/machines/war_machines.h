#pragma once
// What the handlers of the chips need of the war machines.
#include "localserver/call_context.h"

namespace proto::inventory {
class Mecha;
}

namespace localserver {

proto::inventory::Mecha& OwnedMachine(CallContext& call, int32_t group);  // refuses one that he lacks

}  // namespace localserver
