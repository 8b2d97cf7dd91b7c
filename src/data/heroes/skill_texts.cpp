/*
 * Turns skill, equipment, pet and talent rows into localized text. Most of it rests on recipes:
 * comma-separated cells with format codes first and a text key last. FillRecipe formats each
 * number by the code in its position and hands the results to the text as arguments. Where a row
 * or recipe needed for the text is missing, the functions return an empty string, so callers can
 * append the result without a check.
 */
#include "data/heroes/skill_texts.h"

#include "data/machines/machine_rules.h"
#include "engine/core/text.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/function_unlock_tables.h"
#include "tables/item_tables.h"
#include "tables/skill_tables.h"
#include "tables/war_machine_tables.h"
#include "tables/weapon_tables.h"
#include "util/table.h"
#include "util/text.h"

using Utils::Table::Load;

namespace Utils::Game {
namespace {

FloatList ParamsOf(const DRSkillValue& value) {
  return {value.Param1, value.Param2, value.Param3, value.Param4};
}

// A number without a format code leaves its placeholder empty.
std::string FillRecipe(std::string_view recipe, const FloatList& numbers) {
  const auto tokens = engine::Split(recipe, ',');
  StringList arguments(numbers.size());
  // The bound i + 1 keeps the last token, the text key, from being taken for a format code. For
  // "1,2,Key" the first number uses code 1, the second code 2, and later ones stay empty.
  for (size_t i = 0; i < numbers.size() && i + 1 < tokens.size(); ++i)
    arguments[i] = GetTargetParam(tokens[i], numbers[i]);
  return Text::Localized(std::string(tokens.back()), arguments);
}

}  // namespace

std::string GetTargetParam(std::string_view type, float value) {
  // Code 1 shows a share as a percentage: 0.25 becomes 25. Other codes print the number as it is.
  if (type == "1") return engine::ToText(value * 100, 1);
  char text[32];  // seven digits hide the rounding errors of summed floats
  // The sum of 0.1 and 0.2 thus prints as 0.3. Trailing zeros are dropped, and values from ten
  // million up switch to exponent form.
  return {text, std::to_chars(text, std::end(text), value, std::chars_format::general, 7).ptr};
}

std::string GetFormatDescString(const std::string& desc, float p1, float p2, float p3) {
  return FillRecipe(desc, {p1, p2, p3});
}

// The row's own recipe wins over `desc`. The fallback has another layout: format code, which
// parameter to show, text key. "1,2,Key" puts Param2 times 100 into Key, and fewer than three
// tokens give an empty text.
std::string GetSkillValueDescString(int32_t skillValueId, const std::string& desc) {
  const auto value = Load<DRSkillValue>(skillValueId);
  if (!value) return "";
  if (!value->Desc.empty()) return FillRecipe(value->Desc, ParamsOf(*value));
  const auto tokens = engine::Split(desc, ',');
  if (tokens.size() < 3) return "";
  const float number = tokens[1] == "1" ? value->Param1 : value->Param2;
  return Text::GetLanguageText(std::string(tokens[2]), GetTargetParam(tokens[0], number));
}

// The same id serves as the key of the effect row and of the skill value row.
std::string GetDescString(int32_t EquipEffID) {
  const auto effect = Load<DREquipmentEff>(EquipEffID);
  return effect ? GetSkillValueDescString(EquipEffID, effect->NewDesc) : "";
}

std::string GetBaseSkillValueDescString(int32_t skill_id, int32_t level) {
  const auto value = Load<DRSkillValue>(skill_id);
  if (!value) return "";
  const auto tokens = engine::Split(value->Desc, ',');
  // The number comes from the chip's value at this level, not from the row's parameters. Only the
  // first and last tokens of the recipe are used.
  return Text::GetLanguageText(std::string(tokens.back()),
                               GetTargetParam(tokens.front(), GetPetChipBaseSkillValue(skill_id, level)));
}

std::string GetPetSkillDesc(int32_t skill_group, int32_t level) {
  const IntList ids = GetPetSkillValueIds(skill_group, level);
  const auto first = ids.empty() ? Row<DRSkillValue>() : Load<DRSkillValue>(ids.front());
  if (!first) return "";
  // Starts at zero because the loop below includes the first id again. Rows are added parameter by
  // parameter and shown through the first row's recipe, so all rows of a group should share its
  // layout: 0.1 and 0.2 in Param1 appear as one 0.3.
  FloatList sums(ParamsOf(*first).size());
  for (int32_t id : ids)
    if (const auto value = Load<DRSkillValue>(id))
      std::ranges::transform(sums, ParamsOf(*value), sums.begin(), std::plus());
  return FillRecipe(first->Desc, sums);
}

std::string GetTalentDesc(const DREvolved& table, bool IsSpecialTalent) {
  const auto gains = ReadParts<TalentGain>(table, &DREvolved::Strength);
  if (!IsSpecialTalent && gains.empty()) return "";
  // A special talent is named by KeyEVO. An ordinary one is described by its first gain alone, so
  // further gains do not appear in the text.
  const auto talent = Load<DRKeyEvolved>(IsSpecialTalent ? table.KeyEVO : gains.front().Id);
  if (!talent) return "";
  std::string text;
  for (int32_t id : talent->SkillValue) text += GetSkillValueDescString(id);
  return text;
}

std::string WeaponDescKey(const DRWeapon& weapon) { return weapon.Desc.empty() ? "" : weapon.Desc.front(); }

// Ids are separated by underscores: "3_7" gives 3 and 7. A part that is not a number becomes 0 and
// keeps its place.
IntList ProcessGuideListExEffData(const std::string& effects) {
  IntList ids;
  for (std::string_view id : engine::Split(effects, '_')) ids.push_back(engine::ParseOr0(id));
  return ids;
}

std::string GetGuideListExEffDesc(const std::string& effects) {
  const IntList ids = ProcessGuideListExEffData(effects);
  std::string text;
  for (size_t i = 0; i < ids.size(); ++i)
    if (const auto effect = Load<DRGuideListEff>(ids[i]))
      text += Text::GetLanguageText(effect->Effect) + (i + 1 < ids.size() ? "  " : "");
  return text;
}

}  // namespace Utils::Game
