// The part of a team's damage that each hero deals in whole fights, with cards, on levels from easy to hard.
// Three others fight beside him, who change from fight to fight; each fight counts for all four. Damage over
// time counts, as in the ranking after a battle. An even share is 25 percent. Single fights differ by 12
// points and more, so the spread tells how far the result can be trusted.
#include <benchmark/benchmark.h>

#include <cmath>

#include "battle/choices/choose_skill_mgr.h"
#include "battle/scene/battle_cheats.h"
#include "battle/weapons/weapon_run.h"
#include "tables/hero_tables.h"
#include "tables/skill_tables.h"

namespace {

constexpr double kLeastPercent = 12, kMostPercent = 40;
constexpr double kLongestFight = 400;
constexpr size_t kTeam = 4;
constexpr size_t kFightsOfLevel = 4;

struct Fight {
  int32_t level, attack;
};
constexpr Fight kFights[] = {{5, 100}, {9, 250}, {13, 400}, {17, 550}, {21, 850}, {25, 1200}};

std::map<int32_t, double> PercentOfEach(const Fight& fight, const IntList& team) {
  BattleRun run;
  run.takes_cards = true;
  for (const DRSkill& card : Utils::Table::LoadAll<DRSkill>())
    if (IsHeroCard(card.Id)) run.Edit<DRSkill>(card.Id).active = 0;  // or a fifth would join
  run.Start({.level = fight.level, .heroes = team});
  InBattle<BattleCheats>().GM_God = true;
  for (const Ref<Hero>& hero : TheBattle().heroes) hero->_atk += fight.attack - hero->Atk();
  run.Until([] { return TheBattle().GameOver; }, kLongestFight);
  std::map<int32_t, double> percent;
  double all = 0;
  for (const Ref<Hero>& hero : TheBattle().heroes)
    all += percent[hero->roleTable->Id] = double(hero->FirstWeapon()->TotalDamage);
  for (auto& [role, damage] : percent) damage *= 100 / all;
  return percent;
}

void HeroDamage(benchmark::State& state) {
  static std::map<std::pair<int32_t, int32_t>, std::vector<double>> known;  // role, level → percentages
  const auto role = int32_t(state.range());
  const IntList roles = AllRoles();
  engine::Random dice{uint64_t(role)};
  for (auto _ : state)
    for (const Fight& fight : kFights)
      while (known[{role, fight.level}].size() < kFightsOfLevel) {
        IntList team{role};
        while (team.size() < kTeam) {
          const int32_t other = roles[size_t(dice.Below(int32_t(roles.size())))];
          if (!std::ranges::count(team, other)) team.push_back(other);
        }
        for (const auto& [hero, percent] : PercentOfEach(fight, team))
          known[{hero, fight.level}].push_back(percent);
      }
  double sum = 0, squares = 0, fights = 0;
  for (const Fight& fight : kFights)
    for (const double percent : known[{role, fight.level}]) {
      sum += percent;
      squares += percent * percent;
      ++fights;
    }
  const double percent = sum / fights;
  state.counters["percent"] = percent;
  state.counters["spread"] = std::sqrt((squares / fights - percent * percent) / (fights - 1));
  if (percent < kLeastPercent || percent > kMostPercent)
    state.SkipWithError(("too far from an even share: " + engine::ToText(percent, 0) + "%").c_str());
}
void EachRole(benchmark::internal::Benchmark* benchmark) {
  for (int32_t role : AllRoles()) benchmark->Arg(role);
}
BENCHMARK(HeroDamage)->Apply(EachRole)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
