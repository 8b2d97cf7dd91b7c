#pragma once
// The details of one challenge level: its special rules, and the button that starts it.
#include "util/table.h"

struct DRLevel;

namespace Utils::UIParameter {

struct UIChallengeInfor {
  Row<DRLevel> CurTable{};
};

}  // namespace Utils::UIParameter
