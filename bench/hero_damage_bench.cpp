// The part of a team's damage that each hero deals in whole fights, with cards, on levels from easy to hard.
// Three others fight beside him, who change from fight to fight. Damage over time counts, as in the
// ranking after a battle. An even share is 25 percent; the limits leave room for the luck of six fights.
#include <benchmark/benchmark.h>

#include "battle/choices/choose_skill_mgr.h"
#include "battle/scene/battle_cheats.h"
#include "battle/weapons/weapon_run.h"
#include "tables/hero_tables.h"
#include "tables/skill_tables.h"

namespace {

constexpr double kLeastPercent = 10, kMostPercent = 45;
constexpr double kLongestFight = 400;
constexpr size_t kTeam = 4;

struct Fight {
  int32_t level, attack;
};
constexpr Fight kFights[] = {{5, 100}, {9, 250}, {13, 400}, {17, 550}, {21, 850}, {25, 1200}};

double PercentOf(int32_t role, const Fight& fight, const IntList& team) {
  BattleRun run;
  run.takes_cards = true;
  for (const DRSkill& card : Utils::Table::LoadAll<DRSkill>())
    if (IsHeroCard(card.Id)) run.Edit<DRSkill>(card.Id).active = 0;  // or a fifth would join
  run.Start({.level = fight.level, .heroes = team});
  InBattle<BattleCheats>().GM_God = true;
  for (const Ref<Hero>& hero : TheBattle().heroes) hero->_atk += fight.attack - hero->Atk();
  run.Until([] { return TheBattle().GameOver; }, kLongestFight);
  double own = 0, all = 0;
  for (const Ref<Hero>& hero : TheBattle().heroes) {
    const auto damage = double(hero->FirstWeapon()->TotalDamage);
    all += damage;
    if (hero->roleTable->Id == role) own = damage;
  }
  return 100 * own / all;
}

void HeroDamage(benchmark::State& state) {
  const auto role = int32_t(state.range());
  const IntList roles = AllRoles();
  engine::Random dice{uint64_t(role)};
  double sum = 0;
  for (auto _ : state)
    for (const Fight& fight : kFights) {
      IntList team{role};
      while (team.size() < kTeam) {
        const int32_t other = roles[size_t(dice.Below(int32_t(roles.size())))];
        if (!std::ranges::count(team, other)) team.push_back(other);
      }
      sum += PercentOf(role, fight, team);
    }
  const double percent = sum / std::size(kFights);
  state.counters["percent"] = percent;
  if (percent < kLeastPercent || percent > kMostPercent)
    state.SkipWithError(("too far from an even share: " + engine::ToText(percent, 0) + "%").c_str());
}
void EachRole(benchmark::internal::Benchmark* benchmark) {
  for (int32_t role : AllRoles()) benchmark->Arg(role);
}
BENCHMARK(HeroDamage)->Apply(EachRole)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
