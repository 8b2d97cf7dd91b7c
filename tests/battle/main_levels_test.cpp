// The main levels as a whole: whom they bring in, and that they can be won without a dull moment. LEVELS=all
// fights every one of them and prints how it went; STRENGTH=1 does so with the team that the levels are
// balanced for, and SEED=2 with other luck.
#include <set>

#include "battle/bare_team.h"
#include "battle/battle_run.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/scene/kills.h"
#include "battle/waves/enemies_spawn.h"
#include "battle/weapons/base_weapon.h"
#include "tables/enemy_tables.h"
#include "tables/level_tables.h"
#include "tables/wave_tables.h"

namespace {

constexpr int32_t kLastLevel = 31;
constexpr int32_t kOdo = 501004;
constexpr double kLongestLull = 8;  // seconds

IntList EnemiesOf(const DRWaves& wave) {
  IntList ids;
  for (const auto& entry : ReadParts<SpawnEntry>(wave, &DRWaves::NormalEnemyGroup))
    ids.push_back(entry.Enemy);
  for (const auto& entry : ReadParts<EliteEntry>(wave, &DRWaves::EliteEnemyGroup)) ids.push_back(entry.Enemy);
  for (auto column : {&DRWaves::BOSSGroup, &DRWaves::BOSSGroup2})
    for (const auto& entry : ReadParts<BossEntry>(wave, column)) ids.push_back(entry.Enemy);
  return ids;
}

TEST(MainLevels, BringEveryEnemyInAFewAtATime) {
  constexpr int32_t kRuinsGnawer = 1000;
  const BattleRun run;
  std::set<int32_t> met;
  for (int32_t level = 1; level <= kLastLevel; ++level) {
    int newcomers = 0;
    for (int32_t wave : Utils::Table::Load<DRLevel>(level)->EnemyWaves)
      for (int32_t id : EnemiesOf(*Utils::Table::Load<DRWaves>(wave)))
        newcomers += met.insert(id).second && !Utils::Table::Load<DREnemy>(id)->BigBoss;
    EXPECT_LE(newcomers, 2) << "level " << level;
  }
  for (const DREnemy& enemy : Utils::Table::LoadAll<DREnemy>())
    if (enemy.Id > kRuinsGnawer && enemy.Id <= 2099) EXPECT_TRUE(met.contains(enemy.Id)) << enemy.Id;
}

// The longest time in which the heroes hit nobody and nobody falls, from the first card on.
class Lulls {
 public:
  void Look() {
    double damage = InBattle<Kills>().KillAmount;  // a bomb is no hit by a hero
    for (const Ref<Hero>& hero : TheBattle().heroes)
      if (const BaseWeapon* weapon = hero->FirstWeapon()) damage += double(weapon->TotalDamage);
    const bool begun = !ChooseSkillMgr::Instance().picked_skill_id_list.empty();
    if (!begun || std::exchange(damage_, damage) != damage) last_hit_ = Now().game;
    if (Now().game - last_hit_ > longest) longest = Now().game - last_hit_, at = TheBattle().FightTime();
  }
  double longest = 0;
  int32_t at = 0;  // second of the fight

 private:
  double damage_ = 0, last_hit_ = 0;
};

struct MainLevel : testing::TestWithParam<int32_t> {};

TEST_P(MainLevel, IsClearedByAStrongTeam) {
  BattleRun run;
  run.takes_cards = true;
  run.Start({.level = GetParam(), .heroes = {kFireBird, kIceDragon, kThunderStrike, kOdo}});
  if (const char* seed = std::getenv("SEED")) run.app.fight = engine::Random{std::stoul(seed)};
  Battle& battle = TheBattle();
  MakeBareTeam(*battle.Level);
  Lulls lulls;
  const auto over = [&] {
    lulls.Look();
    return battle.GameOver || battle.wall->IsDead;
  };
  run.Until(over, 135);
  run.Picture("level" + std::to_string(GetParam()));
  run.Until(over, 400);
  EXPECT_TRUE(battle.IsVictory);
  EXPECT_LE(lulls.longest, kLongestLull) << "at second " << lulls.at;
  if (std::getenv("LEVELS"))
    std::printf("level %d: %d s, wall %.0f%%, longest lull %.1f s at %d\n", GetParam(),
                int(battle.FightTime()), 100 * battle.wall->WallHpRate(), lulls.longest, lulls.at);
}

// How a fight stands after a while when some enemies reach the wall.
std::vector<int64_t> AfterAWhile(int32_t level, const IntList& rules, float speed = 1) {
  constexpr double kSeconds = 65;
  constexpr float kAttackPerHp = 9;
  constexpr int32_t kEndless = 1'000'000'000;
  BattleRun run;
  run.Edit<DRLevel>(level).Term = rules;
  run.Start({.level = level, .heroes = {kFireBird, kIceDragon}});
  Hero& first = *TheBattle().controlHero;
  Wall& wall = *TheBattle().wall;
  first.Hp = first._maxHp = wall.Hp = wall._maxHp = kEndless;
  for (const Ref<Hero>& hero : TheBattle().heroes) hero->_atk = int32_t(kAttackPerHp * TheBattle().Level->Hp);
  TheBattle().ChangeFightTimeSpeed(speed);
  run.Play(kSeconds / speed);
  return {wall.Hp, first.Hp, InBattle<Kills>().KillAmount, TheBattle().enemiesSpawn->EnemyCount};
}

TEST(MainLevels, GoTheSameWayAtDoubleSpeed) { EXPECT_EQ(AfterAWhile(12, {}, 2), AfterAWhile(12, {})); }

TEST(MainLevels, NameNoRuleThatChangesNothing) {
  constexpr int32_t kMoonlessNight = 114;  // only hides the enemies
  std::map<int32_t, int32_t> first;        // rule → the first level that names it
  {
    const BattleRun run;
    for (int32_t level = 1; level <= kLastLevel; ++level)
      for (const int32_t rule : Utils::Table::Load<DRLevel>(level)->Term) first.emplace(rule, level);
  }
  first.erase(kMoonlessNight);
  for (const auto& [rule, level] : first)
    EXPECT_NE(AfterAWhile(level, {rule}), AfterAWhile(level, {})) << "rule " << rule << " in level " << level;
}

IntList LevelsToFight() {
  if (!std::getenv("LEVELS")) return {15};
  IntList all;
  for (int32_t level = 1; level <= kLastLevel; ++level) all.push_back(level);
  return all;
}
INSTANTIATE_TEST_SUITE_P(Levels, MainLevel, testing::ValuesIn(LevelsToFight()),
                         testing::PrintToStringParamName());

}  // namespace
