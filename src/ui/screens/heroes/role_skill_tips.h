#pragma once
// The parameter of the tip that names and describes a skill.
#include "util/table.h"

struct DRSkillValue;

namespace Utils::UIParameter {

struct UIRoleSkillTips {
  Row<DRSkillValue> skill{};
};

}  // namespace Utils::UIParameter
