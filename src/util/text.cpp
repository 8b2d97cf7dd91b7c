#include "util/text.h"

#include <wctype.h>

#include <algorithm>

#include "engine/core/app.h"
#include "engine/core/text.h"
#include "framework/build_settings.h"
#include "tables/guild_banner_tables.h"
#include "util/table.h"

namespace Utils {
namespace {

double Rounded(double value, int place) { return engine::ParseOr0<double>(engine::ToText(value, place)); }

bool IsLetterOrDigit(char32_t c) {
  // The C library knows all scripts, whatever language the machine is set to.
  static const locale_t scripts = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  if (!scripts) throw engine::Missing("locale C.UTF-8");
  const bool kana_or_bopomofo = c >= 0x3040 && c < 0x3130;  // with their marks
  return kana_or_bopomofo || iswalnum_l(wint_t(c), scripts);
}

}  // namespace

std::string Text::Localized(const std::string& key, const std::vector<std::string>& arguments) {
  if (!engine::App::State<BuildSettings>().languageReplace) return engine::Format(key, arguments);
  return engine::App::State<engine::Localization>().Fill(key, arguments);
}

bool Text::IsAllowedCharacters(std::string_view text) {
  const std::u32string characters = engine::Decode(text);
  return !characters.empty() && std::all_of(characters.begin(), characters.end(), IsLetterOrDigit);
}

std::string String::GetNumberCarryValue(double value, int place) {
  value = Rounded(value, 1);
  if (value < 10000) return engine::ToText(Rounded(value, place));
  const bool thousands = value <= 999999;
  return Text::GetLanguageText(thousands ? "UINumberK" : "UINumberM",
                               Rounded(value / (thousands ? 1e3 : 1e6), place));
}

std::string Game::GetNumberK(int64_t value) {
  if (value <= 10000) return std::to_string(value);
  const auto [unit, letter] = value > 999'999'999 ? std::pair(1e9, "B")
                              : value > 999'999   ? std::pair(1e6, "M")
                                                  : std::pair(1e3, "K");
  return engine::ToText(Rounded(double(value) / unit, 1)) + letter;
}

std::string String::GetColorString(std::string_view content, std::string_view color) {
  return "<color=" + std::string(color) + ">" + std::string(content) + "</color>";
}

std::string GetMonth(int32_t month) {
  return month < 1 || month > 12 ? "" : Text::GetLanguageText("Common_Month" + std::to_string(month));
}

bool BadWordChecker::ContainBadWord(std::string_view text) {
  for (const DRBannedList& row : Table::LoadAll<DRBannedList>())
    if (!row.BadWords.empty() && text.find(row.BadWords) != text.npos) return true;
  return false;
}

}  // namespace Utils
