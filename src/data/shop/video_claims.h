#pragma once
// The waits between two video claims of the shop's free goods. Cells and the red dot share them.
#include <optional>

#include "data/player/ad_chances.h"
#include "data/shop/daily_goods.h"

std::optional<AdChances::Resource> VideoWaitOf(const DRDailyShop& slot);  // none: the slot has no wait

// A plain claim is left, or a video claim whose wait is over. The no-ads cards skip the wait.
bool CanClaimNow(Claims claims, std::optional<AdChances::Resource> wait);
