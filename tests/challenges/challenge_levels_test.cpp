// A level of each mode is fought to its end, waves and all, by the bare team of a main level. LEVELS=all
// fights many more and prints how it went and what was met; STRENGTH=1 does so without the test's safety
// margin.
#include "battle/bare_team.h"
#include "battle/battle_run.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/modes/guild_fight.h"
#include "battle/modes/tower_run.h"
#include "battle/scene/kills.h"
#include "data/challenges/ruins.h"
#include "data/guild/guild_raid.h"
#include "data/player/game_session.h"
#include "game/fight_record.h"
#include "tables/guild_tables.h"
#include "tables/ruins_mode_tables.h"
#include "tables/trial_level_tables.h"

namespace {

constexpr int32_t kOdo = 501004;

struct Fight {
  int32_t level;
  int32_t team;     // main level whose players fight here
  int32_t row = 0;  // stage of the trial, cell of the ruins, boss of the guild
};

void TakeTurns() {
  for (int32_t i = 0; i < 2 * TheBattle().SelectSkillTimes; ++i) {
    ChooseSkillMgr& cards = ChooseSkillMgr::Instance();
    if (const int32_t card = cards.RandomSkills(1, false).front(); card != kNoCard) cards.ChooseSkill(card);
  }
}

struct ChallengeLevel : testing::TestWithParam<Fight> {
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
  BattleData& data = *Global<GameSession>().battleData;
  const auto& offers = Utils::Table::Group(&DRLevelSpecialTime::LevelID, fight.level);
  const DRLevelSpecialTime* offer = offers.empty() ? nullptr : offers.front();
  data.SetGoldModeSpecialTable(Row<DRLevelSpecialTime>(offer));
  *Global<Ruins>().CurRuinsTable = Load<DRExploreLevel>(fight.row);
  *Global<GuildRaid>().CurEnterGuildLevel_new = Load<DRGuildBossData>(fight.row);
  const auto stage = Load<DRTrialLevel>(fight.row);
  const bool trial = Load<DRLevel>(fight.level)->Type == int32_t(Battle::LevelType::Trial);
  run.StartUnasked(fight.level, {.heroes = trial ? IntList{kFireBird}
                                                 : IntList{kFireBird, kIceDragon, kThunderStrike, kOdo},
                                 .terms = offer ? offer->Term : IntList{}});
  if (trial) data.TrialTable = stage;
  Battle& battle = TheBattle();
  MakeBareTeam(*Load<DRLevel>(fight.team));
  run.takes_cards = !battle.IsFourToTwoSkillMode();
  TakeTurns();
  battle.OnNextFloor.Add(run.ears, TakeTurns);

  const bool to_the_top = std::getenv("LEVELS");
  constexpr int32_t kEnoughFloors = 3;
  const int32_t& floor = InBattle<TowerRun>().TowerFloorCount;
  FightWatch watch(records[fight.level]);
  const auto over = [&] {
    watch.Look();
    return battle.GameOver || battle.wall->IsDead || (!to_the_top && floor >= kEnoughFloors);
  };
  for (const char* moment : {"_early", "_middle", "_boss"}) {
    run.Until(over, 52);
    run.Picture("level" + std::to_string(fight.level) + moment);
  }
  run.Until(over, 2000);
  const Kills& kills = InBattle<Kills>();
  EXPECT_TRUE(battle.IsVictory || floor >= kEnoughFloors);
  if (battle.IsGoldMode())
    EXPECT_EQ(kills.KillAmount + kills.EscapeEnemyAmout, offer->EnemyNum[0] + offer->EnemyNum[1]);
  if (to_the_top)
    std::printf("level %d: %d s, wall %.0f%%, floor %d, escaped %d, hero level %d, guild damage %lld\n",
                fight.level, battle.FightTime(), 100 * battle.wall->WallHpRate(), floor,
                kills.EscapeEnemyAmout, battle.controlHero->Level,
                (long long)InBattle<GuildFight>().TotalGuildBossDmg);
}

std::vector<Fight> Fights() {
  if (!std::getenv("LEVELS")) return {{2101, 5}, {2401, 5}, {2501, 5}, {2601, 5}, {3001, 6}};
  std::vector<Fight> fights{{3001, 6},       {3001, 30},     {7001, 6, 1},   {7002, 7, 2},   {7003, 13, 8},
                            {7004, 20, 14},  {7005, 30, 20}, {10001, 10, 1}, {10002, 20, 2}, {8001, 4},
                            {8002, 11},      {8003, 21},     {6311, 6, 101}, {6314, 6, 110}, {6324, 10, 210},
                            {6334, 15, 310}, {6344, 25, 410}};
  constexpr int32_t kTeams[] = {4, 8, 13, 19, 28};  // by strength
  for (int32_t strength = 0; strength < 5; ++strength) {
    for (int32_t theme = 1; theme <= 7; ++theme)
      fights.push_back({2000 + 10 * strength + theme, kTeams[strength]});
    for (const int32_t type : {3, 4, 5, 6})
      fights.push_back({2001 + 100 * type + strength, kTeams[strength]});
  }
  for (const int32_t difficulty : {1, 2, 3, 4, 5, 6})
    fights.push_back({2100 + difficulty, std::min(5 * difficulty, 21)});
  return fights;
}
INSTANTIATE_TEST_SUITE_P(Levels, ChallengeLevel, testing::ValuesIn(Fights()), [](const auto& info) {
  return std::to_string(info.param.level) + "_" + std::to_string(info.param.team);
});

}  // namespace
