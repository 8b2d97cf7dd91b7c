#pragma once
// Texts and small looks that several equipment screens share.
#include "engine/ui/dropdown.h"
#include "framework/base.h"

struct DRAccessory;
struct DREquipment;
struct DRItem;
class EquipModel;
class PieceModel;

std::string PartNameKey(int32_t part);  // 0: all parts
std::string QualityLevelKey(int32_t qualityLevel);
std::string AccessoryValueKey(const DRAccessory& row);  // of the attribute that it adds to
std::string GemEffectText(const DRItem& gem);

// From the effect's SkillValue row when it has one, else its own description.
std::string EffectText(int32_t effectId);
// One line for each effect of a piece; those that its quality has not unlocked are dim and name the quality.
std::string EffectLines(const PieceModel& piece);

// The effect that the result of a merge gains with its new quality; 0 when there is none.
template <class R>
int32_t NewQualitySkill(const R& before, const R& after) {
  if (before.Quality >= after.Quality) return 0;
  const auto position =
      size_t(std::ranges::find(after.QualitySkill, after.Quality) - after.QualitySkill.begin());
  return position < after.EquipmentEff.size() ? after.EquipmentEff[position] : 0;
}

// The localized label, and below it "before->after".
std::string ChangeText(const std::string& labelKey, float before, float after);

// Colours the title band of a card; qualities beyond the last frame use that one.
void SetCardQuality(const Ref<engine::Image>& title, int32_t quality);
void SetPartIcon(const Ref<engine::Image>& icon, int32_t part);

std::string NameWithStep(const DREquipment& row);  // in the quality's colour: "Kettle Helmet +3"

// The options of a filter. The first one chooses nothing; the others are what the table of equipment has.
void FillQualityFilter(engine::Dropdown& filter, const std::string& keyPrefix);  // green, blue, …
void FillClassFilter(engine::Dropdown& filter, const std::string& firstKey, const std::string& classKey,
                     int32_t lowestClass);
