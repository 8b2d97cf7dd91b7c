#pragma once
// One-time rewards for what only the client can see, claimed by MonthCards::RpcClientReward.
#include <cstdint>

bool IsFollowRewardDue();  // for following the game's community

// For opening the game by a friend's link.
inline constexpr int32_t kFriendsGift = 1;  // row of ActivityReward
inline constexpr char kFriendsGiftReason[] = "FriendsLink";
bool IsFriendsGiftDue();
