#pragma once
// Offers the reward of an achievement level, plain or doubled for a video. The opener does the claiming.
#include "framework/action.h"
#include "util/table.h"

struct DRActivity;

namespace Utils::UIParameter {

struct UIDoubleAward {
  Row<DRActivity> table{};
  Action<> OkAction{};      // doubled
  Action<> CancelAction{};  // plain
};

}  // namespace Utils::UIParameter

// "×50", followed by the player's video bonus in green when he has one.
std::string AchievementAmountText(int32_t count);
