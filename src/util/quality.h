#pragma once
// Names of qualities, 1 to 8, in their colours. From 4 on a quality has steps: "Purple+2".
#include <cstdint>
#include <string>

#include "engine/core/math.h"

namespace Utils {

constexpr int32_t kFirstSteppedQuality = 4;

namespace Game {

// The step of a quality whose things stand at this level of all qualities and steps, 1 to 30; 0 for none.
int32_t GetQualityLevel(int32_t quality, int32_t qualityLevel);

}  // namespace Game

constexpr int32_t kColoredText = 0, kQualityName = 3;  // values of Type
// Type 0 puts `dec` into the quality's colour; 1 to 3 its name, with the step when there is a level.
std::string GetQualityName(int32_t Quality, int32_t QualityLevel, int32_t Type, const std::string& dec = "");
// The same in dark, for light ground.
std::string GetQualityNameNoColor(int32_t Quality, int32_t QualityLevel, int32_t Type,
                                  const std::string& dec = "");
engine::Color QualityTint(int32_t quality);  // the colour of that name

// ---- Unused: nothing in the game calls these
namespace Game {

// Colours of the qualities 1 to 5 for <color=…>; any other quality has that of 1.
std::string_view GetQualityHexColor(int32_t quality);
std::string_view GetRoleColor(int32_t quality);      // of heroes' names
std::string_view GetItmesColor(int32_t quality);     // of items' names
std::string_view GetItmesOutColor(int32_t quality);  // of their outline
engine::Color GetQualityColor(int32_t quality);

}  // namespace Game
}  // namespace Utils
