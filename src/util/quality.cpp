/*
 * Turns quality numbers into coloured names and plain colours by way of two tables. GetQualityName
 * and GetQualityNameNoColor take a row from Of, let GetQualityLevel find the step, and leave the
 * wording to Label. The colour getters in Game read the other table through ColorsOf.
 */
#include "util/quality.h"

#include "framework/constants.h"
#include "util/text.h"

namespace Utils {
namespace {

struct Quality {
  const char *name, *color, *dark_name;  // the names are keys
  bool steps;
};
constexpr Quality kQualities[] = {
    {"Quality_1", "#dadada", "Equip_Quality_1", false},
    {"Quality_2", "#80d47e", "Equip_Quality_2", false},
    {"Quality_3", "#85bef9", "Equip_Quality_3", false},
    {"Quality_4", "#e285f9", "Equip_Quality_4", true},
    {"Quality_5", "#fcd668", "Equip_Quality_8", true},
    {"Quality_6", "#e85f60", "Equip_Quality_13", true},
    {"Equip_Quality_19", "#f59faa", "Equip_Quality_19", true},
    {"Equip_Quality_25", "#e2a5d8", "Equip_Quality_25", true},
};
const Quality& Of(int32_t quality) {
  // Row 0 belongs to quality 1, hence the - 1; numbers such as 0 or 9 fall back to that row.
  return kQualities[quality < 1 || quality > std::ssize(kQualities) ? 0 : quality - 1];
}

using namespace Const::Common;
struct Colors {
  std::string_view hex, role, item, outline;
  engine::Color color;
};
constexpr Colors kColors[] = {
    {QualityColor_N, RoleColor_B, Color_B, OutColor_B, QualityColor_White},
    {QualityColor_R, RoleColor_A, Color_A, OutColor_A, QualityColor_Green},
    {QualityColor_SR, RoleColor_S, Color_S, OutColor_S, QualityColor_Blue},
    {QualityColor_SSR, RoleColor_SS, Color_SS, OutColor_SS, QualityColor_Purple},
    {QualityColor_UR, RoleColor_SSS, Color_SSS, OutColor_SSS, QualityColor_Orange},
};
// This table ends at quality 5, so 6 to 8 get the first row here, although Of has rows for them.
const Colors& ColorsOf(int32_t quality) {
  return kColors[quality < 1 || quality > std::ssize(kColors) ? 0 : quality - 1];
}

struct Steps {
  int32_t first, last;  // levels
};
// One entry for each of the qualities 4 to 8. The levels left out between them, 8, 13, 19 and 25,
// are where qualities 5 to 8 begin without a step.
constexpr Steps kSteps[] = {{5, 7}, {9, 12}, {14, 18}, {20, 24}, {26, 30}};

// An unknown type gives an empty string. `dec` matters only for type 0, and a step of 0 adds no
// suffix.
std::string Label(const char* name, const char* color, bool steps, int32_t step, int32_t type,
                  const std::string& dec) {
  if (type < 0 || type > 3) return "";
  if (type == 0) return String::GetColorString(dec, color);
  const std::string suffix = steps && step > 0 ? "+" + std::to_string(step) : "";
  return String::GetColorString(Text::GetLanguageText(name) + suffix, color);
}

}  // namespace

int32_t Game::GetQualityLevel(int32_t quality, int32_t qualityLevel) {
  if (qualityLevel <= quality) return 0;
  // The level alone picks the range: 10 lies in 9 to 12 and gives 10 - 9 + 1 = 2.
  for (auto& steps : kSteps)
    if (steps.first <= qualityLevel && qualityLevel <= steps.last) return qualityLevel - steps.first + 1;
  return 0;
}

std::string_view Game::GetQualityHexColor(int32_t quality) { return ColorsOf(quality).hex; }
std::string_view Game::GetRoleColor(int32_t quality) { return ColorsOf(quality).role; }
std::string_view Game::GetItmesColor(int32_t quality) { return ColorsOf(quality).item; }
std::string_view Game::GetItmesOutColor(int32_t quality) { return ColorsOf(quality).outline; }
engine::Color Game::GetQualityColor(int32_t quality) { return ColorsOf(quality).color; }

std::string GetQualityName(int32_t Quality, int32_t QualityLevel, int32_t Type, const std::string& dec) {
  const auto& q = Of(Quality);
  return Label(q.name, q.color, q.steps, Game::GetQualityLevel(Quality, QualityLevel), Type, dec);
}

std::string GetQualityNameNoColor(int32_t Quality, int32_t QualityLevel, int32_t Type,
                                  const std::string& dec) {
  const auto& q = Of(Quality);
  // Only quality 2 keeps its own colour, and only for type 3; otherwise even the `dec` text of
  // type 0 turns dark.
  return Label(q.dark_name, Quality == 2 && Type == kQualityName ? q.color : "#202D42", q.steps,
               Game::GetQualityLevel(Quality, QualityLevel), Type, dec);
}

engine::Color QualityTint(int32_t quality) {
  engine::Color tint;
  tint.FromText(Of(quality).color);
  return tint;
}

}  // namespace Utils
