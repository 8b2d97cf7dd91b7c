#pragma once
// When activities run. Pools and shops that belong to an activity are open while it is.
#include <optional>

#include "framework/table_enumerations.h"
#include "localserver/call_context.h"

namespace localserver {

struct Window {
  int64_t begin = 0, end = 0;  // Unix seconds; the end is excluded
};

// The present run of the activity of this kind whose RelatId is `content`; nullopt when none runs.
std::optional<Window> ActivityWindow(CallContext& call, Const::TableDefine::FestivalActivityType kind,
                                     int32_t content);

}  // namespace localserver
