#include "ui/screens/equipment/equip_texts.h"

#include "data/equipment/equipment_eff_types.h"
#include "data/equipment/piece_models.h"
#include "data/heroes/skill_texts.h"
#include "framework/loading/material_cache.h"
#include "framework/loading/table_pictures.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/item_tables.h"
#include "ui/widgets/item_look.h"
#include "util/quality.h"
#include "util/text.h"

using Utils::Text::GetLanguageText;

namespace {

constexpr const char* kPartNames[] = {"All", "Helmet", "Armor", "Glove", "Belt", "Pant", "Shoe"};

int32_t HighestInTable(int32_t DREquipment::* column) {
  int32_t highest = 0;
  for (const auto& row : Utils::Table::LoadAll<DREquipment>()) highest = std::max(highest, row.*column);
  return highest;
}
constexpr const char* kLockedColor = "#8792c4";

bool AnswersKills(int32_t effectId) {
  const auto effect = Utils::Table::Load<DREquipmentEff>(effectId);
  const auto condition = effect ? EquipmentEffCondition(effect->Condition) : EquipmentEffCondition::Always;
  return condition == EquipmentEffCondition::KillEnemy || condition == EquipmentEffCondition::KillEnemyCount;
}

}  // namespace

std::string PartNameKey(int32_t part) {
  return std::string("Equip_Name_") + kPartNames[part > 0 && part < std::ssize(kPartNames) ? part : 0];
}

std::string QualityLevelKey(int32_t qualityLevel) { return "Equip_Quality_" + std::to_string(qualityLevel); }

std::string AccessoryValueKey(const DRAccessory& row) { return row.Type < 1 ? "Ap:" : "MaxHp"; }

std::string GemEffectText(const DRItem& gem) { return Utils::Game::GetSkillValueDescString(gem.SkillId); }

std::string EffectText(int32_t effectId) {
  const std::string text = Utils::Game::GetDescString(effectId);
  const auto effect = Utils::Table::Load<DREquipmentEff>(effectId);
  return text.empty() && effect ? GetLanguageText(effect->Desc) : text;
}

std::string EffectLines(const PieceModel& piece) {
  std::string lines;
  for (const EquipEffState& effect : piece.allEquipEffs) {
    const std::string quality = GetLanguageText("Quality_" + std::to_string(int32_t(effect.quality)));
    const std::string line = GetLanguageText("Equip_EffectLine", quality, EffectText(effect.EquipEffID));
    if (!lines.empty()) lines += '\n';
    lines += effect.Vaild ? line : Utils::String::GetColorString(line, kLockedColor);
  }
  if (std::ranges::any_of(piece.allEquipEffs, AnswersKills, &EquipEffState::EquipEffID))
    lines += '\n' + GetLanguageText("Equip_KillsThatCount");
  return lines;
}

std::string ChangeText(const std::string& labelKey, float before, float after) {
  using Utils::Game::GetTargetParam;
  return GetLanguageText(labelKey) + "\n" + GetTargetParam("0", before) + " → " + GetTargetParam("0", after);
}

void SetCardQuality(const Ref<engine::Image>& title, int32_t quality) {
  const auto frames = int32_t(SharedPictures().ItemQualityFrameList.size());
  SetQualityFrame(title, std::min(quality, frames));
}

void SetPartIcon(const Ref<engine::Image>& icon, int32_t part) {
  SetPicture(*icon, SharedPictures().EquipPart, part - 1);
}

std::string NameWithStep(const DREquipment& row) {
  const std::string step = row.IntensifyLv > 0 ? " +" + std::to_string(row.IntensifyLv) : "";
  return Utils::GetQualityName(row.Quality, 0, Utils::kColoredText, GetLanguageText(row.Name) + step);
}

void FillQualityFilter(engine::Dropdown& filter, const std::string& keyPrefix) {
  StringList options;
  for (int i = 0; i < HighestInTable(&DREquipment::Quality); ++i)
    options.push_back(GetLanguageText(keyPrefix + std::to_string(i)));
  filter.SetOptions(options, true);
}

void FillClassFilter(engine::Dropdown& filter, const std::string& firstKey, const std::string& classKey,
                     int32_t lowestClass) {
  StringList options{GetLanguageText(firstKey)};
  for (int32_t tier = lowestClass; tier <= HighestInTable(&DREquipment::EquipLevel); ++tier)
    options.push_back(GetLanguageText(classKey, tier));
  filter.SetOptions(options, true);
}
