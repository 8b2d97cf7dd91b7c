#pragma once
// Counters by name that start again each UTC day, week (Monday) or month, or never. They are stored with the
// player, so a handler needs no record and no reset of its own:
//
//   UseLimit(call, {"GuildShop", goods.Id, Period::day}, goods.DailyLimit, count);
//   ClaimOnce(call, {"FunctionReward", id});
//   answer.set_buy_times(TimesUsed(call, {"GuildShop", goods.Id, Period::day}));
#include "localserver/call_context.h"
#include "util/time_help.h"

namespace localserver {

using Period = Const::TableDefine::RefreshType;  // day, week, month, or None for "ever"

struct Counter {
  std::string_view name;  // stored: a renamed counter starts at 0
  int32_t id = 0;         // which row or slot
  Period period = Period::None;
};

int32_t TimesUsed(CallContext& call, Counter counter);  // in the current period
int64_t LastUsed(CallContext& call, Counter counter);   // Unix seconds; 0: never

// Counts `times` uses. Refuses with TimesMaxLimit beyond `most`, and with BadInput for less than one use.
void UseLimit(CallContext& call, Counter counter, int32_t most, int32_t times = 1);
void CountUse(CallContext& call, Counter counter, int32_t times = 1);  // without a limit
void ClaimOnce(CallContext& call, Counter counter);                    // once a period, else AlreadyRecieved
void ResetCounters(CallContext& call, std::string_view name);          // for all ids: a new round or season

// For records that keep a time of their own: whether it lies in the current period.
bool InThisPeriod(const CallContext& call, Period period, int64_t stamp);

}  // namespace localserver
