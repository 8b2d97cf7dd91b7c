/*
 * Answers from the tables and the arguments alone and keeps no state. Wall levels are found by
 * comparing rows with the level, lord classes through the lord's own map from class to step id.
 */
#include "data/walls/wall_rules.h"

#include "data/heroes/hero_values.h"
#include "framework/constants.h"
#include "tables/accessory_tables.h"
#include "tables/wall_tables.h"

using Utils::Table::FindItem;
using Utils::Table::Load;

// The last match in table order wins, so the rows must ascend. With rows 1 to 3, level 7 gives row
// 3 and level 0 gives null.
Row<DRWallLevel> WallLevelRow(int32_t level) {
  Row<DRWallLevel> reached;
  for (const auto& row : Utils::Table::LoadAll<DRWallLevel>())
    if (row.WallLevel <= level) reached = &row;
  return reached;
}

// If rows 2 and 5 name the same skill, level 6 counts it twice.
IntMap WallSkillsAt(int32_t level) {
  IntMap skills;
  for (const auto& row : Utils::Table::LoadAll<DRWallLevel>())
    if (row.WallLevel <= level && row.WallSkill > 0) skills.Add(row.WallSkill, 1);
  return skills;
}

std::optional<IntMap> WallLevelUpPrice(int32_t level) {
  const auto row = WallLevelRow(level), next = WallLevelRow(level + 1);
  // `next` exists whenever `row` does. At a top level of 50, asking for 51 finds row 50 again,
  // which means there is no price.
  if (!row || next->WallLevel <= level) return std::nullopt;
  IntMap price;
  for (size_t i = 0; i < row->Costs.size(); ++i) price.Add(row->Costs[i], row->CostsNum.at(i));
  return price;
}

// Costs are keyed by the level to be reached: a skill at level 3 pays the entry for 4.
std::optional<IntMap> WallSkillUpPrice(const DRWallSkill& skill, int32_t level) {
  if (level >= Const::MaxWallSkillLevel || !skill.UpgradeCost.Has(level + 1)) return std::nullopt;
  return IntMap{{skill.UpgradeItem, skill.UpgradeCost.Get(level + 1)}};
}

Row<DRCityLord> DefaultWallLord() {
  return FindItem<DRCityLord>([](const DRCityLord& lord) { return lord.IsDefault; });
}

std::optional<IntMap> LordClassPrice(const DRCityLord& lord, int32_t classLevel) {
  const auto step = Load<DRCityLordLv>(lord.CityLordSkill.Get(classLevel));
  return step ? std::optional(step->CostItem) : std::nullopt;
}

IntList LordSkills(const DRCityLord& lord, int32_t classLevel) {
  IntList skills;
  for (int32_t id : UnlockedAt(lord.CityLordSkill, classLevel))
    if (const auto step = Load<DRCityLordLv>(id))
      skills.insert(skills.end(), step->CityLordSkill.begin(), step->CityLordSkill.end());
  return skills;
}
