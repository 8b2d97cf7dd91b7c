// Dictionaries, numbers and names as players read them.
#include "util/text.h"

#include <gtest/gtest.h>

#include "engine/core/log_book.h"
#include "engine/core/text.h"
#include "framework/build_settings.h"
#include "framework/loading/dictionaries.h"
#include "tables/guild_banner_tables.h"
#include "util/bad_words.h"
#include "util/quality.h"
#include "util/scene_objects.h"
#include "util/table.h"

using namespace engine;

// Loads dictionary lines and tables from text and checks what players get to read: names, amounts,
// colours and the words they may type. Dictionaries go into the Localization state of the App,
// from which the text helpers look up their keys, so tests of translated names load them first.
// Most tests are tables of input and expected text, where the rows near a limit carry the rule.
TEST(Dictionaries, ALineIsNoteKeyText) {
  const struct {
    const char *line, *key, *text;
  } cases[] = {
      {"0*Hello*Hi", "Hello", "Hi"},     {"x*Key*Text*Note", "Key", "Text"}, {"x* a key *", " a key ", ""},
      {"x*Key*Text\r", "Key", "Text\r"}, {"x*Key", "Key", "<NoKey>Key"},     {"x**Text", "", "<NoKey>"},
  };
  for (auto& c : cases) {
    // A new App for each line, so that no text of an earlier row can answer for this one.
    App app;
    auto& texts = App::State<Localization>();
    // Four lines, the number that is skipped before the first entry. The key in it must not be
    // found afterwards.
    const std::string header = "Key*In*Header\n\n\n\n";
    EXPECT_EQ(CsvLocalizationHelper::ParseData(texts, Language::English, header + c.line), "");
    // A line without a text, or with an empty key, stores nothing, and the lookup then gives its
    // mark followed by the key. A carriage return at the end stays part of the text.
    EXPECT_EQ(texts.Raw(c.key), c.text) << c.line;
    EXPECT_FALSE(texts.Has("In"));
  }
  App app;
  auto& texts = App::State<Localization>();
  EXPECT_EQ(CsvLocalizationHelper::ParseData(texts, Language::English, "\n\n\n\n*A*1\n*A*2\n*B*3"),
            "line 6: a second text for A");
  EXPECT_EQ(texts.Raw("A"), "1");
  EXPECT_FALSE(texts.Has("B"));
}

TEST(Dictionaries, EnglishStandsInForWhatALanguageLacks) {
  App app;
  auto& texts = App::State<Localization>();
  texts.SetCurrent(Language::ChineseSimplified);
  ASSERT_TRUE(LoadDictionaries());
  // Within one file a second text for a key is an error, but loading everything again must replace
  // the texts and succeed.
  ASSERT_TRUE(LoadDictionaries());  // once more, as after an update
  // Kept before the language changes, to show that the texts were really Chinese and not English
  // from the start.
  const std::string chinese = Utils::GetMonth(1);
  texts.SetCurrent(Language::French);
  ASSERT_TRUE(LoadDictionaries());
  EXPECT_EQ(Utils::GetMonth(1), "January");
  EXPECT_NE(chinese, "January");
  EXPECT_EQ(Utils::GetMonth(13), "");
}

TEST(GameTexts, Numbers) {
  App app;
  ASSERT_TRUE(LoadDictionaries());
  // Numbers below 10000 are written in full. Digits are cut off, not rounded: 9999.96 becomes
  // 9999.9, and 999999 becomes 999.99K instead of 1000K. Zeros at the end are dropped, and M is
  // the largest unit, so 2.5e9 reads 2500M.
  const struct {
    double value;
    int place;
    const char* text;
  } cases[] = {{0, 1, "0"},          {9999, 1, "9999"},   {9999.5, 1, "9999.5"}, {9999.96, 1, "9999.9"},
               {12.5, 0, "12"},      {56789, 1, "56.7K"}, {56789, 0, "56K"},     {999999, 2, "999.99K"},
               {1500000, 2, "1.5M"}, {2.5e9, 1, "2500M"}, {-3, 1, "-3"},         {1e12, 1, "1000000M"}};
  for (auto& c : cases) EXPECT_EQ(Utils::String::GetNumberCarryValue(c.value, c.place), c.text) << c.value;
  // This form differs at two points: 10000 itself is still written out and 10001 is the first to
  // be shortened, and there is a B for thousands of millions.
  const std::pair<int64_t, const char*> short_forms[] = {{10000, "10000"},    {10001, "10K"},
                                                         {23456, "23.4K"},    {1000000, "1M"},
                                                         {100000000, "100M"}, {1500000000, "1.5B"}};
  for (auto& [value, text] : short_forms) EXPECT_EQ(Utils::Game::GetNumberK(value), text);
}

// Neither large nor small numbers may switch to an exponent, which standard formatting would use
// for 2e7.
TEST(GameTexts, RoundNumbersHaveAllTheirDigits) {
  EXPECT_EQ(engine::ToText(100000.0f) + " " + engine::ToText(2e7f) + " " + engine::ToText(-1.5e9) + " " +
                engine::ToText(0.1f) + " " + engine::ToText(0.00005),
            "100000 20000000 -1500000000 0.1 0.00005");
}

TEST(GameTexts, ColoursAreReadInEveryHtmlForm) {
  // The alpha in the text has no effect: the last form, with 80 at its end, gives the same colour
  // as the others.
  for (const char* text : {"red", "#f00", "#f00f", "#ff0000", "#FF000080"})
    EXPECT_EQ(Utils::EngineHelp::HtmlToEngineColor(text, 1), (engine::Color{255, 0, 0})) << text;
  App app;
  App::State<engine::LogBook>().quiet = true;
  // Whatever cannot be read gives black: a wrong number of digits, a missing hash, or a word that
  // merely starts with the name of a colour.
  for (const char* text : {"", "#", "#f", "#ff00000000", "f00", "reddish"})
    EXPECT_EQ(Utils::EngineHelp::HtmlToEngineColor(text, 1), (engine::Color{0, 0, 0})) << text;
}

TEST(GameTexts, QualitiesWearTheirColours) {
  App app;
  ASSERT_TRUE(LoadDictionaries());
  // The third argument chooses the form: 1 gives the name, 2 adds the step, and 4, which has no
  // form, gives an empty text. Quality 9 has no colour of its own and falls back to grey around
  // the given word.
  const std::pair<std::string, const char*> cases[] = {
      {Utils::GetQualityName(5, 0, 1), "<color=#fcd668>Golden</color>"},
      {Utils::GetQualityName(5, 10, 2), "<color=#fcd668>Golden+2</color>"},
      {Utils::GetQualityName(3, 7, 1), "<color=#85bef9>Blue</color>"},
      {Utils::GetQualityName(9, 0, 0, "Sword"), "<color=#dadada>Sword</color>"},
      {Utils::GetQualityName(5, 0, 4), ""},
      {Utils::GetQualityNameNoColor(6, 15, 1), "<color=#202D42>Red+2</color>"},
      {Utils::GetQualityNameNoColor(2, 0, 3), "<color=#80d47e>Green</color>"},
  };
  for (auto& [got, wanted] : cases) EXPECT_EQ(got, wanted);
  // The step counts from the level at which a quality begins: for quality 4, level 4 is step 0 and
  // level 7 is step 3. Levels 13 and 31, which do not belong to it, give 0 again.
  for (auto [quality, level, step] : {std::array{4, 4, 0}, {4, 13, 0}, {5, 30, 5}, {4, 7, 3}, {4, 31, 0}})
    EXPECT_EQ(Utils::Game::GetQualityLevel(quality, level), step) << level;
}

TEST(GameTexts, WithoutLocalizationTheyAreTheirKeys) {
  App app;
  App::State<Localization>().Add("Guild_Login02", "{0} hours");
  EXPECT_EQ(Utils::Text::GetLanguageText("Guild_Login02", 3), "3 hours");
  // Without replacement the key itself is taken as the text. Arguments are still filled in, as the
  // last line shows, but this key has no place for them.
  App::State<BuildSettings>().languageReplace = false;
  EXPECT_EQ(Utils::Text::GetLanguageText("Guild_Login02", 3), "Guild_Login02");
  EXPECT_EQ(Utils::Text::GetLanguageText("{0} of {1}", 3, "4"), "3 of 4");
}

TEST(GameTexts, WhatPlayersMayType) {
  App app;
  // Letters and digits of many scripts are allowed. Spaces, signs, emoji, broken UTF-8 and an
  // empty name are not.
  for (auto* good : {"Wall7", "城墙", "한글", "ひらがなー", "Ñandú", "Стена", "佐々木", "김철수"})
    EXPECT_TRUE(Utils::Text::IsAllowedCharacters(good)) << good;
  for (auto* bad : {"", "two words", "a_b", "<b>", "😀", "\xff"})
    EXPECT_FALSE(Utils::Text::IsAllowedCharacters(bad)) << bad;

  // Before the table is loaded there is no word to find. The second row of the table is empty and
  // must not match every text.
  EXPECT_FALSE(Utils::BadWordChecker::ContainBadWord("a troll"));
  ASSERT_EQ(App::State<TableOf<DRBannedList>>().Load("\t1\ttroll\n\t2\t\n\t3\tおに\n\t4\tshit\n\t5\tバカ\n"),
            "");
  // Case, full or half width, and the two kana scripts make no difference. A Latin word ends at a
  // digit, at a letter of another script or at a capital that starts a new word, so BigTrollKing
  // is caught.
  for (auto* bad :
       {"a troll", "TROLL", "ｔｒｏｌｌ", "troll7", "大troll", "BigTrollKing", "あのオニ", "ﾊﾞｶﾔﾛｳ"})
    EXPECT_TRUE(Utils::BadWordChecker::ContainBadWord(bad)) << bad;
  // Here the word is part of a longer one and stays allowed; an accented letter continues it as
  // well.
  for (auto* good : {"an elf", "Trollope", "trollé", "Yamashita", "Ishita"})
    EXPECT_FALSE(Utils::BadWordChecker::ContainBadWord(good)) << good;
  EXPECT_EQ(Utils::BadWordChecker::replaceBadWordToStar("a troll, Trollope"), "a *****, Trollope");
  // The half-width form has three characters, one of them just the voicing mark, but it becomes
  // two stars: they are counted after the text has been brought to its common form.
  EXPECT_EQ(Utils::BadWordChecker::replaceBadWordToStar("ﾊﾞｶ!"), "**!");
}
