#pragma once
// The three chests of the daily challenge, counted from 0. The panel and the embedded server share the rule.
#include "framework/base.h"

struct DRLevel;
namespace proto::user {
class ChallengeProgress;
}  // namespace proto::user

inline constexpr int32_t kChallengeChests = 3;

enum class ChestState { Lock, Normal, Reward };  // Normal: can be claimed; Reward: has been

int32_t ChestThreshold(const DRLevel& level, int32_t index);  // out of reach for a chest that the level lacks
ChestState StateOfChest(const DRLevel& level, int32_t index, const proto::user::ChallengeProgress& progress);
