#pragma once
// The one-time reward for following the game's community.

bool IsFollowRewardDue();
