// The damage a second that each hero deals with an attack of 100 to a dozen enemies who keep coming: `plain`
// without cards, `cards` with each of his cards and gems once. HeroDamageSpread compares the heroes that have
// run before it, and fails when one deals more than twice the damage of another.
#include <benchmark/benchmark.h>

#include "battle/weapons/weapon_run.h"

namespace {

constexpr double kSeconds = 60;
constexpr size_t kEnemies = 12;
constexpr int64_t kPlainHp = 500, kCardsHp = 3000;  // a few hits each
constexpr double kWidestSpread = 2;

std::map<std::string, std::vector<double>> measured;  // by counter

double DamagePerSecond(int32_t role, bool cards) {
  WeaponRun run(role);
  if (cards) run.TakeAllCards();
  run.Fight(kSeconds, kEnemies, cards ? kCardsHp : kPlainHp);
  return double(run.weapon().TotalDamage) / kSeconds;
}

void HeroDamage(benchmark::State& state) {
  for (auto _ : state) {
    state.counters["plain"] = DamagePerSecond(int32_t(state.range()), false);
    state.counters["cards"] = DamagePerSecond(int32_t(state.range()), true);
  }
  for (const auto& [name, counter] : state.counters) measured[name].push_back(counter);
}
void EachRole(benchmark::internal::Benchmark* benchmark) {
  for (int32_t role : AllRoles()) benchmark->Arg(role);
}
BENCHMARK(HeroDamage)->Apply(EachRole)->Iterations(1)->Unit(benchmark::kMillisecond);

void HeroDamageSpread(benchmark::State& state) {
  for (auto _ : state) {
    for (const auto& [name, values] : measured)
      state.counters[name] = std::ranges::max(values) / std::ranges::min(values);
  }
  for (const auto& [name, spread] : state.counters)
    if (spread > kWidestSpread) return state.SkipWithError(("too wide a spread: " + name).c_str());
}
BENCHMARK(HeroDamageSpread)->Iterations(1);

}  // namespace
