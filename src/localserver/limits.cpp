/*
 * Keeps counts of uses in one record of the player, each with the time of its last use. Nothing
 * clears them when a period turns: reading compares that time with the start of the current period
 * and takes an older count as 0, and the next use writes over it. ClaimOnce and CountUse both
 * store through UseLimit.
 */
#include "localserver/limits.h"

#include "localserver/checks.h"
#include "util/time_help.h"

namespace localserver {
namespace {

struct CounterState {
  int32_t times = 0;
  int64_t last = 0;
  DESCRIBE(times, last)
};
struct LimitCounters {
  engine::OrderedMap<std::string, CounterState> all;  // by "name/id"
  DESCRIBE(all)
};

// The period is not part of the key: the same name and id share one count, whichever period is
// asked for.
std::string KeyOf(Counter counter) { return std::string(counter.name) + "/" + std::to_string(counter.id); }

CounterState StateOf(CallContext& call, Counter counter) {
  return call.player.Get<LimitCounters>().all.Get(KeyOf(counter));
}

}  // namespace

bool InThisPeriod(const CallContext& call, Period period, int64_t stamp) {
  if (period == Period::None) return true;
  // A time in a later period counts too: setting the clock back must not bring a limit back.
  return stamp >= Utils::TimeHelp::PeriodStart(period, call.now);
}

int32_t TimesUsed(CallContext& call, Counter counter) {
  const CounterState state = StateOf(call, counter);
  return InThisPeriod(call, counter.period, state.last) ? state.times : 0;
}

int64_t LastUsed(CallContext& call, Counter counter) { return StateOf(call, counter).last; }

void UseLimit(CallContext& call, Counter counter, int32_t most, int32_t times) {
  Require(times > 0);
  const int32_t used = TimesUsed(call, counter);
  // Added in 64 bits, since CountUse passes INT32_MAX as the limit and a 32-bit sum could overflow
  // before the comparison.
  Require(int64_t(used) + times <= most, errors::TimesMaxLimit);
  call.player.Change<LimitCounters>().all.Set(KeyOf(counter), {used + times, call.now});
}

void CountUse(CallContext& call, Counter counter, int32_t times) {
  UseLimit(call, counter, INT32_MAX, times);
}

void ClaimOnce(CallContext& call, Counter counter) {
  Require(TimesUsed(call, counter) == 0, errors::AlreadyRecieved);
  CountUse(call, counter);
}

void ResetCounters(CallContext& call, std::string_view name) {
  auto& counters = call.player.Change<LimitCounters>().all;
  // With the slash, a reset of "Guild" leaves "GuildShop/3" alone.
  const std::string prefix = std::string(name) + "/";
  for (auto& [key, state] : std::exchange(counters, {}))
    if (!key.starts_with(prefix)) counters.Append() = {key, state};
}

}  // namespace localserver
