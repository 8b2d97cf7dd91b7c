// A level of each mode is fought to its end, waves and all, by the bare team of a main level. LEVELS=all
// fights them all, with players who have just got there and with those who are about to leave, and prints how
// it went and what was met. STRENGTH=1 does so without the test's safety margin, SEED=2 with other luck.
#include "battle/bare_team.h"
#include "battle/battle_run.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/enemies/enemy.h"
#include "battle/modes/enemy_effects.h"
#include "battle/modes/guild_fight.h"
#include "battle/modes/tower_run.h"
#include "battle/scene/kills.h"
#include "data/challenges/ruins.h"
#include "data/guild/guild_raid.h"
#include "data/levels/level_rules.h"
#include "data/player/game_session.h"
#include "framework/enumerations/levels.h"
#include "game/fight_record.h"
#include "tables/enemy_tables.h"
#include "tables/guild_tables.h"
#include "tables/ruins_mode_tables.h"
#include "tables/tower_tables.h"
#include "tables/trial_level_tables.h"
#include "tables/wave_tables.h"

namespace {

constexpr int32_t kOdo = 501004;

struct Fight {
  int32_t level;
  int32_t team;     // main level for which its players would set out
  int32_t row = 0;  // stage of the trial, cell of the ruins, boss of the guild
};

// Stands in for the choices a player would have made: twice SelectSkillTimes draws of one card
// each. A draw that finds no card is passed over.
void TakeTurns() {
  for (int32_t i = 0; i < 2 * TheBattle().SelectSkillTimes; ++i) {
    ChooseSkillMgr& cards = ChooseSkillMgr::Instance();
    if (const int32_t card = cards.RandomSkills(1, false).front(); card != kNoCard) cards.ChooseSkill(card);
  }
}

struct ChallengeLevel : testing::TestWithParam<Fight> {
  // Static, because googletest makes a new fixture object for each fight, while the records have
  // to last until all of them can be printed together. Fights of the same level share one record.
  static inline std::map<int32_t, FightRecord> records;
  static void TearDownTestSuite() {
    if (!std::getenv("LEVELS")) return;
    const BattleRun names;
    PrintMet(records);
  }
};

TEST_P(ChallengeLevel, IsClearedByAStrongTeam) {
  using Utils::Table::Load;
  const Fight fight = GetParam();
  BattleRun run;
  // Has to come before the battle starts, so that its first draws already follow the seed.
  if (const char* seed = std::getenv("SEED")) run.app.fight = engine::Random{std::stoul(seed)};
  BattleData& data = *Global<GameSession>().battleData;
  const auto offer = Utils::Game::VariantOf(*Load<DRLevel>(fight.level));
  *Global<Ruins>().CurRuinsTable = Load<DRExploreLevel>(fight.row);
  *Global<GuildRaid>().CurEnterGuildLevel_new = Load<DRGuildBossData>(fight.row);
  // The row number is looked up in the tables of the ruins, the guild and the trials alike; the
  // mode of the level decides which of them matters.
  const auto stage = Load<DRTrialLevel>(fight.row);
  const bool trial = Load<DRLevel>(fight.level)->Type == int32_t(Battle::LevelType::Trial);
  IntList heroes{kFireBird, kIceDragon, kThunderStrike, kOdo};
  // A trial is fought by one hero alone.
  if (trial) heroes = {kFireBird};
  run.StartUnasked(fight.level, {.heroes = heroes, .terms = offer ? offer->Term : IntList{}});
  if (trial) data.TrialTable = stage;
  Battle& battle = TheBattle();
  if (battle.IsGoldMode())
    EXPECT_EQ(InBattle<EnemyEffects>().RandomEnemyEffects.size(), offer->EnemyBuffs.size());
  MakeBareTeam(*Load<DRLevel>(fight.team));
  run.takes_cards = !battle.IsFourToTwoSkillMode();
  // Once for the first floor by hand, and then by the callback for each floor that follows.
  TakeTurns();
  battle.OnNextFloor.Add(run.ears, TakeTurns);

  const bool to_the_top = std::getenv("LEVELS");
  constexpr int32_t kEnoughFloors = 3;
  // A reference, so that the check below sees the count rise during the fight.
  const int32_t& floor = InBattle<TowerRun>().TowerFloorCount;
  FightWatch watch(records[fight.level]);
  // Also does the recording: Until asks it again and again, and each time the watch takes a look
  // at the field. Unless LEVELS is set, a tower counts as done at the third floor.
  const auto over = [&] {
    watch.Look();
    return battle.GameOver || battle.wall->IsDead || (!to_the_top && floor >= kEnoughFloors);
  };
  // Takes a picture after each stretch of at most 52 s. If the fight ends early, the remaining
  // stretches return at once and show its end.
  for (const char* moment : {"_early", "_middle", "_boss"}) {
    run.Until(over, 52);
    run.Picture("level" + std::to_string(fight.level) + moment);
  }
  run.Until(over, 2000);
  const Kills& kills = InBattle<Kills>();
  // A tower run that stops at the third floor has no victory yet, so the floors count in its
  // place.
  EXPECT_TRUE(battle.IsVictory || floor >= kEnoughFloors);
  // Each enemy that the offer announces must have been either killed or let through, with none
  // left out and none too many.
  if (battle.IsGoldMode())
    EXPECT_EQ(kills.KillAmount + kills.EscapeEnemyAmout, offer->EnemyNum[0] + offer->EnemyNum[1]);
  if (to_the_top)
    std::printf("level %d, player of level %d: %d s, wall %.0f%%, floor %d, escaped %d, guild damage %lld\n",
                fight.level, fight.team, battle.FightTime(), 100 * battle.wall->WallHpRate(), floor,
                kills.EscapeEnemyAmout, (long long)InBattle<GuildFight>().TotalGuildBossDmg);
}

// They come alone, and a team that holds them but hurts them little would fight for ever.
TEST(TowerBosses, DoNotHeal) {
  using Utils::Table::Load;
  constexpr int32_t kTrollBlood[] = {92141, 92142, 92143};  // buffs
  BattleRun run;
  run.Start({.waves = false});
  // A set, since the same boss can come in several levels of the tower.
  std::set<int32_t> bosses;
  for (const DRChallengeData& floor : Utils::Table::LoadAll<DRChallengeData>())
    for (const int32_t level : floor.LevelGroups)
      for (const int32_t wave : Load<DRLevel>(level)->EnemyWaves)
        for (const auto& entry : ReadParts<BossEntry>(*Load<DRWaves>(wave), &DRWaves::BOSSGroup)) {
          const auto boss = Load<DREnemy>(entry.Enemy);
          bosses.insert(boss->Id);
          if (boss->ChangingTime.size() > 1) bosses.insert(boss->ChangingTime[1]);  // his second form
        }
  // With no boss found, the loops below would check nothing and still pass.
  EXPECT_FALSE(bosses.empty());
  for (const int32_t id : bosses)
    for (const int32_t buff : kTrollBlood) EXPECT_FALSE(run.Spawn(id, {0, 9}).CheckBuffAdd(buff)) << id;
}

// The daily challenge's levels of the first strength; each next strength adds ten.
std::set<int32_t> Themes() {
  // Runs while the list of tests is being made, before any fight has set up an app. It therefore
  // brings its own and loads just the table it needs; only plain ids leave the function.
  App app;
  LoadTable("LevelSpecialTime");
  std::set<int32_t> levels;
  for (const DRLevelSpecialTime& day : Utils::Table::LoadAll<DRLevelSpecialTime>())
    if (day.Type == int32_t(Battle::LevelType::DailyChallenge) && day.Progress == 0)
      levels.insert(day.LevelID);
  return levels;
}

std::set<int32_t> RuinsFights() {
  App app;
  LoadTable("ExploreData");
  std::set<int32_t> levels;
  for (const DRExploreData& set_up : Utils::Table::LoadAll<DRExploreData>())
    if (set_up.LevelGroups.size() > 1) levels.insert(set_up.LevelGroups.begin(), set_up.LevelGroups.end());
  return levels;
}

std::vector<Fight> Fights() {
  if (!std::getenv("LEVELS"))
    return {{2102, 13}, {2401, 10}, {2501, 10}, {2601, 10}, {3001, 10}, {7001, 10, 1}};
  std::vector<Fight> fights{{3001, 10},     {3001, 20},     {3001, 30},      {7001, 10, 1},   {7002, 10, 2},
                            {7003, 10, 3},  {7004, 10, 4},  {7005, 10, 5},   {7002, 13, 7},   {7004, 13, 9},
                            {7002, 20, 12}, {7004, 20, 14}, {7005, 30, 15},  {7002, 30, 17},  {10001, 12, 1},
                            {10002, 20, 2}, {10003, 20, 3}, {10004, 30, 4},  {8002, 14},      {8002, 20},
                            {8003, 22},     {8003, 28},     {6314, 10, 110}, {6324, 10, 210}, {6334, 20, 310},
                            {6344, 28, 410}};
  const std::set<int32_t> themes = Themes();
  for (const int32_t fight : RuinsFights()) fights.push_back({fight, 10, 101});  // all alike, to compare them
  constexpr int32_t kArrivals[] = {10, 12, 14, 16, 18, 20, 22, 24, 27, 31};      // by strength
  // Each step of strength is paired with the player level at which it is reached. At strength 2
  // the team is that of level 14, a theme's id grows by 20, and type 3 gives 2001 + 300 + 2 =
  // 2303.
  for (int32_t strength = 0; const int32_t team : kArrivals) {
    for (const int32_t theme : themes) fights.push_back({theme + 10 * strength, team});
    for (const int32_t type : {3, 4, 5, 6}) fights.push_back({2001 + 100 * type + strength, team});
    ++strength;
  }
  constexpr int32_t kMiners[] = {10, 13, 18, 28, 30, 30};  // by difficulty
  // Gives 2101 to 2106; the third, 2103, is fought by the team of level 18.
  for (int32_t difficulty = 1; const int32_t team : kMiners) fights.push_back({2100 + difficulty++, team});
  return fights;
}
// Test names must be unique and made of letters, digits and underscores. The level alone would not
// do, as 7002 is fought several times: 7002_10_2, 7002_13_7 and so on.
INSTANTIATE_TEST_SUITE_P(Levels, ChallengeLevel, testing::ValuesIn(Fights()), [](const auto& info) {
  return std::to_string(info.param.level) + "_" + std::to_string(info.param.team) + "_" +
         std::to_string(info.param.row);
});

}  // namespace
