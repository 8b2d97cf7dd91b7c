#pragma once
// Which functions of the game have opened for the player. Conditions that only the client can see, such as a
// wave reached in the running battle, count as met.
#include "framework/enumerations/functions.h"
#include "localserver/call_context.h"

struct DRFunctionCfg;

namespace localserver {

bool HasOpened(CallContext& call, const DRFunctionCfg& function);
bool HasOpened(CallContext& call, Const::TableDefine::Function function);  // false when it is switched off

// For offers: the function has opened, and its materials still raise something there. Most have no end.
bool TakesMaterials(CallContext& call, Const::TableDefine::Function function);

}  // namespace localserver
