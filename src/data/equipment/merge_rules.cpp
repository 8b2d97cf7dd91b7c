/*
 * Turns the composite tables into one MergeRule and tests pieces against it. A MergeRuleOf
 * overload looks up the row by the main piece's quality level, and MergeRule::From reads its
 * lists. The IsMergeMaterial overloads share Fits and add what makes two pieces of their kind
 * related. A missing row or lists that are too short give a count of 0, and then no piece fits.
 */
#include "data/equipment/merge_rules.h"

#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/pet_tables.h"
#include "util/table.h"

using Utils::Table::Load;

namespace {

template <class R>
bool Fits(const R& main, const R& other, int32_t otherLevel, bool related) {
  const MergeRule rule = MergeRuleOf(main);
  if (rule.count == 0) return false;
  // Copies are matched by row id alone; `related` and the quality level matter only for the other
  // kind of rule.
  return rule.same ? other.Id == main.Id : related && otherLevel == rule.qualityLevel;
}

}  // namespace

// A list counts as filled from two entries on, and the second is the number of materials. In
// anyList the first is the quality level: {3, 2} asks for two related pieces of quality level 3.
MergeRule MergeRule::From(const IntList& sameList, const IntList& anyList) {
  if (sameList.size() >= 2) return {.count = sameList[1], .same = true};
  if (anyList.size() >= 2) return {.count = anyList[1], .qualityLevel = anyList[0]};
  return {};
}

MergeRule MergeRuleOf(const DREquipment& main) {
  const auto row = Load<DREquipComposite>(main.QualityLevel);
  if (!row) return {};
  MergeRule rule = MergeRule::From(row->SameEquip, row->AnyEquip);
  rule.item = rule.same ? row->SameEquip[0] : row->CompositeMaterial.Get(main.Part);
  return rule;
}

MergeRule MergeRuleOf(const DRAccessory& main) {
  const auto row = Load<DRAccessoryComposite>(main.QualityLevel);
  return row ? MergeRule::From(row->SameAccessory, row->AnyAccessory) : MergeRule();
}

MergeRule MergeRuleOf(const DRChip& main) {
  const auto row = Load<DRChipComposite>(main.QualityLv);
  return row ? MergeRule::From(row->SameChip) : MergeRule();
}

MergeRule MergeRuleOf(const DRPet& main) {
  const auto row = Load<DRPetComposite>(main.QualityLv);
  if (!row) return {};
  MergeRule rule = MergeRule::From(row->SamePet, row->AnyPet);
  if (!rule.same) rule.item = row->CompositeMaterial.Get(main.Type);
  return rule;
}

bool IsMergeMaterial(const DREquipment& main, const DREquipment& other) {
  return Fits(main, other, other.QualityLevel, other.Part == main.Part);
}
bool IsMergeMaterial(const DRAccessory& main, const DRAccessory& other) {
  return Fits(main, other, other.QualityLevel, other.Group == main.Group);
}
bool IsMergeMaterial(const DRChip& main, const DRChip& other) {
  // Chips have no second list, so a chip rule is either for copies or empty, and `related` can be
  // false.
  return Fits(main, other, other.QualityLv, false);
}
bool IsMergeMaterial(const DRPet& main, const DRPet& other) {
  return Fits(main, other, other.QualityLv, other.Type == main.Type);
}

// Relies on consecutive ids along the quality levels. A main piece with id 1004 at level 4 and a
// result at level 6 give the rows 1004 and 1005; the result's own row is not a step. One missing
// row empties the whole list, because a shorter one would ask for too few materials.
std::vector<const DREquipment*> FastMergeSteps(const DREquipment& main) {
  const auto result = Load<DREquipment>(main.FastMergeResults);
  if (!result) return {};
  std::vector<const DREquipment*> steps;
  for (int32_t climbed = 0; climbed < result->QualityLevel - main.QualityLevel; ++climbed) {
    const auto step = Load<DREquipment>(main.Id + climbed);
    if (!step) return {};
    steps.push_back(step.Get());
  }
  return steps;
}

int32_t EquipCopiesNeeded(int32_t quality) {
  const auto row = Load<DREquipComposite>(quality);
  const MergeRule rule = row ? MergeRule::From(row->SameEquip, row->AnyEquip) : MergeRule();
  return rule.count > 0 ? rule.count : INT32_MAX;
}
