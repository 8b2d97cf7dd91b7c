#pragma once
// What the level pages and result screens tell about a level, from its table rows: wave times, goal texts,
// its enemies, and estimates of its rewards.
#include <string>
#include <vector>

#include "framework/enumerations/battle.h"
#include "framework/enumerations/levels.h"
#include "util/random.h"
#include "util/table.h"

struct DREnemy;
struct DRLeveBuff;
struct DRLevel;

namespace Utils::Game {

// The position of a wave in the level, counted from 1; 0 when the level does not have it.
int32_t WaveNumber(const DRLevel& level, int32_t waveID);
int32_t GetLevelTimebyWaveID(const DRLevel& level, int32_t waveID);  // the second at which the wave starts
std::string GetLevelShowTimebyWaveID(const DRLevel& level, int32_t waveID);
int32_t LastWaveTimes(Row<DRLevel> level);

// Localized texts. `condition` is a wave id, kills, bosses or seconds, depending on the level's pass type.
std::string GetLevelBoxConditionShow(const DRLevel& level, int32_t condition);          // what opens a chest
std::string GetLevelConditionShow(const DRLevel& level, int32_t condition);             // the player's record
std::string GetLevelPassType(Const::TableDefine::Level::PassType type, int32_t param);  // the battle's goal
std::string LevelRuleText(const DRLeveBuff& rule);  // what one of a level's special rules does
// Some fights are open to everybody, but meant for later. Says so to players who have not got that far.
std::string MeantForText(Const::TableDefine::Level::LevelType type, int32_t difficulty);

std::vector<const DREnemy*> GetLevelPreviewEnemys(const DRLevel& level);  // each once, highest id first
Row<DREnemy> GetEnemyData(const std::string& waveEntry);                  // "(1001,500,2)" names enemy 1001
bool IsNormalEnemy(Const::TableDefine::ActorType type);

IntMap ChestReward(const DRLevel& level, int32_t chest);  // of its three chests, from 0; else empty

// One weighted draw from a drop row: at most one item with its count.
IntMap GetDropReward(int32_t dropID, engine::Random& from = engine::App::Current().show);
// What a gold level pays for these kills. Without a level: the one being played, with a festival's double.
IntMap GetGoldLevelRewardData(const DRLevel& level, int32_t normalEnemies, int32_t bosses,
                              engine::Random& from = engine::App::Current().show);
IntMap GetGoldLevelRewardData(int32_t normalEnemies, int32_t bosses);
// What a tower climb pays that ends on this floor, counted from 1.
IntMap GetTowerRewardData(int32_t floor);

}  // namespace Utils::Game
