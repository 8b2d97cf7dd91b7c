#pragma once
// The small tip that names and describes a skill.
#include "util/table.h"

struct DRRole;
struct DRSkillValue;

namespace Utils::UIParameter {

struct UIRoleSkillTips {  // the first that is set counts
  Row<DRSkillValue> skill{};
  Row<DRRole> role{};          // his weapon
  std::string name{}, desc{};  // a text key, and a finished text
};

}  // namespace Utils::UIParameter
