#pragma once
// Target tasks are claimed by the same remote call as the tasks of common groups.
#include "localserver/call_context.h"

struct DRTask;

namespace localserver {

bool IsTargetTask(const DRTask& task);
std::string ClaimTargetTask(CallContext& call, const DRTask& task);

}  // namespace localserver
