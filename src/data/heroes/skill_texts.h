#pragma once
// The localized descriptions of skill values, equipment effects, talents, machine skills and bonds.
//
// Tables give a description as a recipe: one format code per number, then the text key, separated by commas.
// "1,0,WallSkill_Moat_Desc" shows the first number as a percentage and the second as it is.
#include <string>
#include <string_view>

#include "engine/core/ordered_map.h"

struct DREvolved;
struct DRWeapon;

namespace Utils::Game {

std::string GetTargetParam(std::string_view type, float value);  // code "1": 0.25 becomes "25.0"
std::string GetFormatDescString(const std::string& desc, float p1, float p2, float p3 = 0);

// All of these return "" when the row is missing.
// `desc` ("code,1 or 2 for the parameter,key") is used only when the row has no recipe of its own.
std::string GetSkillValueDescString(int32_t skillValueId, const std::string& desc = "");
std::string GetDescString(int32_t EquipEffID);
std::string GetBaseSkillValueDescString(int32_t skill_id, int32_t level);  // a machine chip's first skill
std::string GetPetSkillDesc(int32_t skill_group, int32_t level);           // a machine skill, levels summed
std::string GetTalentDesc(const DREvolved& table, bool IsSpecialTalent);
std::string WeaponDescKey(const DRWeapon& weapon);  // of its first level; "" when it has no text

// `effects` is an entry of DRGuideListEx::EffList: DRGuideListEff ids joined by '_'.
IntList ProcessGuideListExEffData(const std::string& effects);
std::string GetGuideListExEffDesc(const std::string& effects);

}  // namespace Utils::Game
