/*
 * Builds these short texts from the localization and number helpers of util/text.h, so the level
 * wording and the list separator follow the language.
 */
#include "util/short_text.h"

#include "util/text.h"

namespace Utils::Text {

std::string Times(const std::string& count) { return "×" + count; }
std::string Times(int64_t count) { return Times(std::to_string(count)); }
std::string LevelText(int32_t level) { return GetLanguageText("UIPetDetail_Text_14", level); }
std::string Amount(int64_t owned) { return String::GetNumberCarryValue(double(owned), 2); }

void AddToList(std::string& list, const std::string& entry) {
  // The first entry gets no separator.
  if (!list.empty()) list += GetLanguageText("Common_ListSeparator");
  list += entry;
}

}  // namespace Utils::Text
