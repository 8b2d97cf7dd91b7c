/*
 * Checks the rules around levels in two ways: some tests call a rule with fixed numbers, others
 * walk through whole tables and fail when a row breaks a promise made to the player. AttackersOf
 * adds up whom the waves of a level send and with how much health. Sends builds on it, and the
 * tests of level ends, guild bosses and recommended heroes judge the tables by these sums. No
 * battle is fought for them: the numbers are worked out from the timing of the waves.
 */
#include "data/levels/level_rules.h"

#include "battle/buffs/buff_data.h"
#include "battle/level_kinds.h"
#include "battle/result/battle_estimates.h"
#include "data/heroes/hero_actions.h"
#include "data/heroes/heroes.h"
#include "data/levels/battle_allowances.h"
#include "data/levels/level_preview.h"
#include "data/player/game_session.h"
#include "tables/constant_tables.h"
#include "tables/enemy_tables.h"
#include "tables/function_unlock_tables.h"
#include "tables/guild_tables.h"
#include "tables/hero_tables.h"
#include "tables/level_tables.h"
#include "tables/parts.h"
#include "tables/trial_level_tables.h"
#include "tables/wave_tables.h"
#include "tables/weapon_tables.h"
#include "ui/player_screens.h"
#include "util/contains.h"

namespace {

using namespace Utils::Game;
using LevelRules = PlayerScreens;
using Utils::Table::Load;

TEST_F(LevelRules, ADatedChallengeReplacesTheUsualOneOnItsDay) {
  EXPECT_EQ(GetLevelSpecialTime(LevelType::DailyChallenge)->Id, 20001);  // the first of the month
  run.app.Step(86'400);
  EXPECT_EQ(GetLevelSpecialTime(LevelType::DailyChallenge)->Id, 20002);
  EXPECT_EQ(GetLevelSpecialTime(LevelType::Gold, 2)->LevelID, 2102);
}

TEST_F(LevelRules, PreviewsTellWavesAndEnemies) {
  DRLevel level = *Load<DRLevel>(3);
  // Waves begin at 5, 28 and 65 seconds. The first, 301, counts as 0 and not as 5; 306 lies beyond
  // the list and gets the last time, 65; 999 is no wave of this level and gives 0.
  level.WavesTime = {5, 28, 65};
  for (const auto& [wave, second] : IntMap{{301, 0}, {302, 28}, {306, 65}, {999, 0}})
    EXPECT_EQ(GetLevelTimebyWaveID(level, wave), second) << wave;
  EXPECT_EQ(GetLevelBoxConditionShow(level, 303), "Survive until 01:05");
  EXPECT_EQ(GetLevelConditionShow(level, 0), "Reached wave 0") << "not fought yet";
  EXPECT_EQ(GetLevelPassType(Const::TableDefine::Level::PassType::KillAmount, 30), "Defeat ×30");

  level.Atk = 1.25f;
  // 1.25 is shown as its surplus of 25 percent. 0.9 would be -10, but a weaker enemy is shown as
  // 0.
  level.Hp = 0.9f;
  EXPECT_EQ(GetLevelEnemyDescData(level), (StringIntMap{{"EnemyAtkUp", 25}, {"EnemyHpUp", 0}}));

  const auto enemies = GetLevelPreviewEnemys(level);
  // Looks for neighbours whose first Id is smaller or equal and must find none, so the list falls
  // strictly and names no enemy twice.
  EXPECT_TRUE(std::ranges::adjacent_find(enemies, [](auto* a, auto* b) { return a->Id <= b->Id; }) ==
              enemies.end());
  level.Type = int32_t(LevelType::Tower);  // lists no bosses
  EXPECT_LT(GetLevelPreviewEnemys(level).size(), enemies.size());
  level.Type = int32_t(LevelType::Trial);  // as strong as its stage
  // Hp is still 0.9, which gave 0 above, so a value over 0 can only come from stage 20.
  Global<GameSession>().battleData->SetTrialTable(Load<DRTrialLevel>(20), 0);
  EXPECT_GT(GetLevelEnemyDescData(level).Get("EnemyHpUp"), 0);
}

TEST_F(LevelRules, APreviewPromisesWhatAVictoryPays) {
  for (const DRLevel& level : Utils::Table::LoadAll<DRLevel>()) {
    if (LevelType(level.Type) != LevelType::Normal) continue;
    IntMap paid = level.JoinReward;
    for (const auto& [item, count] : level.VictoryReward) paid.Add(item, count);
    for (const auto& [wave, id] : level.RoundReward)
      if (const auto drop = Load<DRDrop>(id); drop->DropWeight1.size() == 1)  // the others are a surprise
        paid.Add(drop->DropWeight1[0], drop->DropWeight2[0]);
    // Checked in one direction: what the preview names must be paid in that amount, while a reward
    // that the preview leaves out is no failure.
    for (const auto& [item, count] : level.RewardReview)
      EXPECT_EQ(paid.Get(item), count) << "level " << level.Id << ", item " << item;
  }
}

struct Attackers {
  double count = 0, health = 0;
};

// Whom a level sends against the wall.
std::map<const DREnemy*, Attackers> AttackersOf(const DRLevel& level) {
  constexpr int32_t kLastWave = 15;  // seconds
  std::map<const DREnemy*, Attackers> all;
  for (size_t i = 0; i < level.EnemyWaves.size(); ++i) {
    const DRWaves& wave = *Load<DRWaves>(level.EnemyWaves[i]);
    const auto add = [&](int32_t id, double count) {
      const DREnemy& enemy = *Load<DREnemy>(id);
      all[&enemy].count += count;
      all[&enemy].health += count * enemy.Hp * wave.HpGrow;
    };
    // A wave lasts until the next begins: with starts at 5, 28 and 65 the waves last 23, 37 and,
    // for want of a next one, 15 seconds.
    const int32_t seconds =
        i + 1 < level.WavesTime.size() ? level.WavesTime[i + 1] - level.WavesTime[i] : kLastWave;
    // Groups with a number of batches end by themselves; the others come until the wave is over.
    // Two enemies every 500 ms over 23 seconds are 2 * 23 * 1000.0 / 500 = 92. The count may be a
    // fraction, and an interval of 0 would make it infinite.
    for (const SpawnEntry& group : ReadParts<SpawnEntry>(wave, &DRWaves::NormalEnemyGroup))
      add(group.Enemy,
          group.Amount * (group.Batches > 0 ? group.Batches : seconds * 1000.0 / group.Interval));
    for (const EliteEntry& elite : ReadParts<EliteEntry>(wave, &DRWaves::EliteEnemyGroup))
      add(elite.Enemy, elite.Amount);
    for (const auto column : {&DRWaves::BOSSGroup, &DRWaves::BOSSGroup2})
      for (const BossEntry& boss : ReadParts<BossEntry>(wave, column)) add(boss.Enemy, 1);
  }
  return all;
}

// Also in the form that one of them takes when he falls.
bool Sends(const DRLevel& level, int32_t enemy) {
  return std::ranges::any_of(AttackersOf(level), [&](const auto& sent) {
    return sent.first->Id == enemy || Contains(sent.first->ChangingTime, enemy);
  });
}

TEST_F(LevelRules, WhatALevelsEndWaitsForComesInIt) {
  using Const::TableDefine::Level::PassType;
  for (const DRLevel& level : Utils::Table::LoadAll<DRLevel>()) {
    // AttackersOf reads both lists with the same index, so a missing time would quietly give a
    // wave the wrong length.
    EXPECT_EQ(level.WavesTime.size(), level.EnemyWaves.size()) << "level " << level.Id;
    double count = 0;
    for (const auto& [enemy, sent] : AttackersOf(level)) count += sent.count;
    // PassTypeParam changes its meaning with the type: a number of kills here, the Id of an enemy
    // for KillBoss.
    if (PassType(level.PassType) == PassType::KillAmount)
      EXPECT_GE(count, level.PassTypeParam) << "level " << level.Id;
    if (PassType(level.PassType) == PassType::KillBoss)
      EXPECT_TRUE(Sends(level, level.PassTypeParam)) << "level " << level.Id;
  }
}

// Their hit points have no end, so a share of them would be more than all heroes deal.
TEST_F(LevelRules, GuildBossesComeAndLoseNoShareOfTheirHealth) {
  for (const DRGuildBossData& guest : Utils::Table::LoadAll<DRGuildBossData>()) {
    EXPECT_TRUE(Sends(*Load<DRLevel>(guest.LevelID), guest.BossID)) << guest.Id;
    // A new harmful buff of this kind fails here until each guild boss is immune to it.
    for (const DRBuff& buff : Utils::Table::LoadAll<DRBuff>())
      if (buff.Negative && BuffSourceAttr(buff.SourceAttr) == BuffSourceAttr::SelfMaxHp)
        EXPECT_TRUE(Contains(Load<DREnemy>(guest.BossID)->BuffImmune, buff.Id))
            << guest.Id << ", " << buff.Id;
  }
}

TEST_F(LevelRules, RecommendedHeroesCanBeHadByThenAndAreNotResisted) {
  const auto recruiting = Load<DRFunctionCfg>(int32_t(Const::TableDefine::Function::RoleRecruitment));
  IntMap found;  // in chests so far
  for (const DRLevel* level : GetLevelTables(LevelType::Normal)) {
    const auto attackers = AttackersOf(*level);
    for (const int32_t hero : level->RecommendHero) {
      EXPECT_TRUE(Global<Heroes>().GetRole(hero) || found.Has(hero) ||
                  level->Id > recruiting->ConditionsValue)
          << "level " << level->Id << ", hero " << hero;
      // Resistance is weighed by health: if enemies with 1,000 of 10,000 hit points resist a
      // tenth, 100 / 10,000 = 0.01 is lost, which passes. A boss may not resist at all, however
      // small his part of the health.
      double all = 0, resisted = 0;
      for (const auto& [enemy, sent] : attackers) {
        all += sent.health;
        const bool boss = enemy->EnemyCategory == int32_t(Const::TableDefine::ActorType::EnemyBoss);
        for (const int32_t type : Load<DRWeapon>(MainWeaponOf(*Load<DRRole>(hero)))->WeaponAttribute) {
          const float share = enemy->Resistance.Get(type);
          resisted += sent.health * share;
          EXPECT_FALSE(boss && share > 0) << "level " << level->Id << ", hero " << hero << ", " << enemy->Id;
        }
      }
      EXPECT_LT(resisted / all, 0.02) << "level " << level->Id << ", hero " << hero;
    }
    // Added after the check, so a hero from this level's own chests counts only for the levels
    // behind it.
    for (int32_t chest = 0; chest < kLevelChests; ++chest)
      for (const auto& [item, count] : ChestReward(*level, chest)) found.Set(item, count);
  }
}

TEST_F(LevelRules, EveryGroupOfAWaveComes) {
  for (const DRWaves& wave : Utils::Table::LoadAll<DRWaves>())
    for (const SpawnEntry& group : ReadParts<SpawnEntry>(wave, &DRWaves::NormalEnemyGroup))
      EXPECT_GT(group.Interval, 0) << "an interval of 0 means never, wave " << wave.Id;
}

TEST_F(LevelRules, RewardEstimates) {
  EXPECT_EQ(GetGoldLevelRewardData(*Load<DRLevel>(2101), 0, 5), (IntMap{{204001, 5 * 380}}));
  EXPECT_EQ(GetTowerRewardData(1), (IntMap{{204001, 55}}));
  EXPECT_EQ(GetTowerRewardData(2), (IntMap{{204001, 195 + 70}, {209001, 1}}));

  // 500 draws at 25 of 125 give 100 on average with a deviation of about 9. The margin of 35 is
  // nearly four deviations, so chance alone hardly fails the test.
  int rare = 0;  // weights 100 and 25
  for (int draw = 0; draw < 500; ++draw) rare += GetDropReward(1002).Has(205003);
  EXPECT_NEAR(rare, 100, 35);
}

TEST_F(LevelRules, TheSpeedSwitchIsKeptPerLevelType) {
  // Pet and Chip share one switch, so setting the one shows in the other. Gold keeps none, so
  // setting it has no effect.
  SetLevSpdUpClose(LevelType::Pet, true);
  SetLevSpdUpClose(LevelType::Normal, true);
  SetLevSpdUpClose(LevelType::Normal, false);
  SetLevSpdUpClose(LevelType::Gold, true);
  EXPECT_TRUE(GetLevSpdUpClose(LevelType::Chip));
  EXPECT_FALSE(GetLevSpdUpClose(LevelType::Gold)) << "where nothing is kept";
  EXPECT_FALSE(GetLevSpdUpClose(LevelType::Normal));
}

TEST_F(LevelRules, EveryLevelIsOfAKnownType) {
  for (const DRLevel& level : Utils::Table::LoadAll<DRLevel>())
    EXPECT_NO_THROW(KindOf(TypeOf(level))) << level.Id;
}

}  // namespace
