#pragma once
// The screen that rewards the player for training the hero whom a draw activity features.
#include "framework/action.h"
#include "util/table.h"

struct DRActivityList;

namespace Utils::UIParameter {

struct UIGachaCultivate {
  Row<DRActivityList> table{};  // the cultivation activity
  Action<> UpdatePage{};        // after each claim
};

}  // namespace Utils::UIParameter
