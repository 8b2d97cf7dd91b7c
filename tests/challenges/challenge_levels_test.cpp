// A level of each mode is fought to its end, waves and all, by the team of a main level. LEVELS=all fights
// more of them and prints how it went; STRENGTH=1 does so without the test's safety margin.
#include "battle/battle_run.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/modes/tower_run.h"
#include "battle/scene/kills.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "data/player/game_session.h"
#include "tables/level_tables.h"

namespace {

struct Fight {
  int32_t level;
  int32_t attack = 156, wall = 1200;  // from the table "Balance" in content/README.md
};

void TakeTurns() {
  for (int32_t i = 0; i < 2 * TheBattle().SelectSkillTimes; ++i) {
    ChooseSkillMgr& cards = ChooseSkillMgr::Instance();
    if (const int32_t card = cards.RandomSkills(1, false).front(); card != kNoCard) cards.ChooseSkill(card);
  }
}

struct ChallengeLevel : testing::TestWithParam<Fight> {};

TEST_P(ChallengeLevel, IsClearedByAStrongTeam) {
  const float strength = std::getenv("STRENGTH") ? std::stof(std::getenv("STRENGTH")) : 2;
  const Fight fight = GetParam();
  BattleRun run;
  const auto mine = Utils::Table::Load<DRLevelSpecialTime>(fight.level);
  if (mine) Global<GameSession>().battleData->SetGoldModeSpecialTable(mine);
  run.StartUnasked(fight.level, {.heroes = {kFireBird, kIceDragon, kThunderStrike}});
  Battle& battle = TheBattle();
  Wall& wall = *battle.wall;
  wall.Hp = wall._maxHp = int64_t(strength * float(fight.wall));
  for (const Ref<Hero>& hero : battle.heroes) {
    hero->_atk += int32_t(strength * float(fight.attack)) - hero->Atk();
    hero->Hp = hero->_maxHp = wall.Hp / 4;
  }
  run.takes_cards = !battle.IsFourToTwoSkillMode();
  TakeTurns();
  battle.OnNextFloor.Add(run.ears, TakeTurns);

  const int32_t enough_floors = std::getenv("LEVELS") ? 99 : 3;
  const int32_t& floor = InBattle<TowerRun>().TowerFloorCount;
  const auto over = [&] { return battle.GameOver || wall.IsDead || floor >= enough_floors; };
  run.Until(over, 40);
  run.Picture("level" + std::to_string(fight.level));
  run.Until(over, 2000);
  const Kills& kills = InBattle<Kills>();
  EXPECT_TRUE(battle.IsVictory || floor >= 3);
  if (battle.IsGoldMode())
    EXPECT_EQ(kills.KillAmount + kills.EscapeEnemyAmout, mine->EnemyNum[0] + mine->EnemyNum[1]);
  if (std::getenv("LEVELS"))
    std::printf("level %d: %d s, wall %.0f%%, floor %d, escaped %d, hero level %d\n", fight.level,
                battle.FightTime(), 100 * wall.WallHpRate(), floor, kills.EscapeEnemyAmout,
                battle.controlHero->Level);
}

std::vector<Fight> Fights() {
  std::vector<Fight> fights{{2101}, {2401}, {2501}, {2601}, {3001, 262, 1600}};
  if (!std::getenv("LEVELS")) return fights;
  for (const int32_t level : {2001, 2002, 2003, 2004, 2005, 2006, 2007, 2301}) fights.push_back({level});
  for (const int32_t level : {2044, 2405}) fights.push_back({level, 5350, 9200});
  fights.push_back({2106, 7120, 10900});
  return fights;
}
INSTANTIATE_TEST_SUITE_P(Levels, ChallengeLevel, testing::ValuesIn(Fights()),
                         [](const auto& info) { return std::to_string(info.param.level); });

}  // namespace
