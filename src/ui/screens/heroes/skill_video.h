#pragma once
// The screen that presents what a hero's weapon does: its texts, and a still picture of the hero with his
// weapon or with its super card.
#include "util/table.h"

struct DRRole;
struct DRRoleSkin;
struct DRWeapon;

namespace Utils::UIParameter {

struct UICheckSkillVideo {  // the first that is set counts
  Row<DRRole> table{};
  Row<DRWeapon> weapontable{};
  Row<DRRoleSkin> skintable{};
};

}  // namespace Utils::UIParameter

void OpenSkillVideo(Row<DRRole> role, Row<DRRoleSkin> skin = {});  // in the skin, when there is one
