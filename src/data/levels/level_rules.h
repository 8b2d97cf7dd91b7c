#pragma once
// Rules that depend on the type of a level: which levels it has, which variant is played today, attempts,
// energy, and the limits and prices of revives. They read tables; the embedded server uses them too.
#include <vector>

#include "framework/enumerations/levels.h"
#include "util/table.h"

struct DRLevel;
struct DRLevelSpecialTime;
struct DRLevelType;
namespace proto::user {
class LevelInfo;
}

using Const::TableDefine::Level::LevelType;

// The chests of a normal level. Each one that was reached has a byte in BloodBox.state.
inline constexpr int32_t kLevelChests = 3;
inline constexpr char kUnclaimedChest = 0, kClaimedChest = 1;
inline constexpr int32_t kAllLevels = -1;       // in place of a level: claims the chests of all
inline constexpr int32_t kTowerTryByVideo = 1;  // RpcBuyTowerChallenges.PaymentType

namespace Utils::Game {

LevelType TypeOf(const DRLevel& level);
bool IsFightGoldLevel(Row<DRLevel> level);
const std::vector<const DRLevel*>& GetLevelTables(LevelType type);  // in table order; may be empty
int32_t GetLevelCostEnergy(int32_t levelId);                        // 0 for an unknown level
// A fight costs neither energy nor an attempt. So a defeat pays nothing, not even what was picked up: it
// could be repeated for ever.
bool IsFree(LevelType type);
int32_t GetTowerMaxCount();  // floors of the tower climb
int32_t NormalLevelCount();  // a player may have passed more, which an update has removed

// The variant that the player gets today: the last row that is unlocked and not dated for another day.
Row<DRLevelSpecialTime> GetLevelSpecialTime(LevelType type);
// The same for a player whose last open main level is `progress`, on a day of the month.
Row<DRLevelSpecialTime> OfferedVariant(LevelType type, int32_t progress, int32_t day);
Row<DRLevelSpecialTime> GetLevelSpecialTime(LevelType type, int32_t difficulty);
Row<DRLevelSpecialTime> VariantOf(const DRLevel& level);  // the one that plays it; null when there is none

// Sweeps of main levels are limited a day, unless the player has the privilege SweetNoLimit.
bool HasSweepsLeft(const proto::user::LevelInfo& today, float privilege);

Row<DRLevelType> GetLevelTypeTable(LevelType type);
int32_t GetLevelCountPrice(LevelType type);      // of one more attempt
int32_t GetLevelChallengeTimes(LevelType type);  // free attempts per day

// Revives allowed per run. The next one costs InitCount + Step * revives so far.
int32_t GetLevelRebornLimit(LevelType type);
int32_t GetLevelCoinRebornInitCount(LevelType type);
int32_t GetLevelCoinRebornStep(LevelType type);
int32_t GetLevelDiamondRebornInitCount(LevelType type);
int32_t GetLevelDiamondRebornStep(LevelType type);
int32_t GetRevivePrice(LevelType type, bool coin, int32_t revivesSoFar);

}  // namespace Utils::Game
