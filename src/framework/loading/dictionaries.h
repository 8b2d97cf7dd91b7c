#pragma once
// Reads the texts of the game. Each language has a dictionary below Index/Localization/.
#include <string>
#include <string_view>

#include "engine/services/localization.h"

// The texts of the current language, and the English ones for all that it lacks; a language without a
// dictionary speaks English. False: one cannot be read to its end, which is logged with file and line.
bool LoadDictionaries();
// The texts of one language alone, apart from the game's own; empty for a language without a dictionary.
engine::Localization ReadDictionary(engine::Language language);

namespace CsvLocalizationHelper {

// Four lines of header, then a text a line: note*key*text. Ends at the second text of a key and says so; the
// texts before it stay. Otherwise the answer is empty.
std::string ParseData(engine::Localization& to, engine::Language language, std::string_view text);

}  // namespace CsvLocalizationHelper
