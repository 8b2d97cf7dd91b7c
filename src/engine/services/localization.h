#pragma once
// Localised texts, looked up by key in the current language.
#include <array>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/describe.h"

namespace engine {

// The names are those of the dictionaries' folders and of the stored setting.
ENUM(Language, Unspecified, Arabic, ChineseSimplified, ChineseTraditional, Czech, Danish, Dutch, English,
     Finnish, French, German, Greek, Hebrew, Hungarian, Indonesian, Italian, Japanese, Korean, Norwegian,
     Polish, PortugueseBrazil, PortuguesePortugal, Romanian, Russian, Spanish, Swedish, Thai, Turkish,
     Ukrainian, Vietnamese);
Language LanguageOf(std::string_view code);  // "zh_TW.UTF-8", "pt-BR"; Unspecified when unknown

struct LanguageChanged {  // fired, see events.h
  Language to;
};

class Localization {
 public:
  Language Current() const { return current_; }
  void SetCurrent(Language language);
  // The languages in which a key is looked up, in this order. One may come twice.
  std::array<Language, 3> Fallbacks() const;
  Language system = Language::English;  // the device's own; the host sets it

  // Returns false for a duplicate key, which keeps its first text.
  bool Add(std::string key, std::string text) { return Add(current_, std::move(key), std::move(text)); }
  bool Add(Language language, std::string key, std::string text);
  void Clear(Language language) { texts_.erase(language); }

  // Keys that the current language lacks fall back to English; Traditional Chinese tries Simplified first.
  bool Has(const std::string& key) const { return Find(key); }
  std::string Raw(const std::string& key) const;  // unformatted; "<NoKey>" and the key when absent
  const std::set<std::string>& Missing() const { return missing_; }  // keys that were asked for in vain
  // The text with its placeholders {0}, {1:F1} … filled.
  template <class... A>
  std::string Get(const std::string& key, const A&... arguments) const {
    return Fill(key, {Text(arguments)...});
  }
  std::string Fill(const std::string& key, const std::vector<std::string>& arguments) const;

  template <class A>
  static std::string Text(const A& a) {  // formats one argument
    if constexpr (std::is_convertible_v<A, std::string>)
      return a;
    else
      return WriteText(TypeOf<A>(), &a);
  }

 private:
  const std::string* Find(const std::string& key) const;
  std::string Absent(const std::string& key) const;
  mutable std::set<std::string> missing_;
  std::map<Language, std::unordered_map<std::string, std::string>> texts_;
  Language current_ = Language::English;
};

}  // namespace engine
