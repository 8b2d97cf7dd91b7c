// The dictionaries: every language says the same things and leaves the same places for numbers.
#include <gtest/gtest.h>
#include <iconv.h>

#include <array>
#include <cmath>
#include <filesystem>
#include <map>
#include <regex>
#include <set>

#include "app/interface_language.h"
#include "consts.pb.h"
#include "data/guild/guild_raid.h"
#include "data/shop/draw_pools.h"
#include "engine/core/content.h"
#include "engine/core/text.h"
#include "errors.pb.h"
#include "framework/constants.h"
#include "framework/enumerations/functions.h"
#include "framework/enumerations/items.h"
#include "framework/enumerations/levels.h"
#include "framework/enumerations/shop.h"
#include "protocol/process_err_code.h"
#include "tables/accessory_tables.h"
#include "tables/activity_tables.h"
#include "tables/constant_tables.h"
#include "tables/enemy_tables.h"
#include "tables/equipment_tables.h"
#include "tables/function_unlock_tables.h"
#include "tables/gift_pack_tables.h"
#include "tables/guild_banner_tables.h"
#include "tables/guild_tables.h"
#include "tables/hero_tables.h"
#include "tables/idle_reward_tables.h"
#include "tables/item_tables.h"
#include "tables/level_tables.h"
#include "tables/load.h"
#include "tables/pet_tables.h"
#include "tables/seven_day_tables.h"
#include "tables/shop_tables.h"
#include "tables/skill_tables.h"
#include "tables/task_tables.h"
#include "tables/tower_tables.h"
#include "tables/weapon_tables.h"
#include "util/contains.h"
#include "util/table.h"

using namespace engine;

namespace {

using Texts = std::map<std::string, std::string, std::less<>>;

// Gives the keys and texts of one dictionary. Faults in its form go into the caller's string, so a
// test that expects that string to be empty reports them, too. A file that cannot be read gives an
// empty map.
Texts ReadTexts(const std::string& language, std::string& faults) {
  Texts texts;
  const std::string file =
      ReadFile(ContentPath("Index/Localization/" + language + "/Dictionaries/Default.txt")).value_or("");
  int line = 0;
  for (auto row : Split(file, '\n')) {
    if (++line <= 4 || row.empty()) continue;
    auto cells = Split(row, '*');  // note, key, text
    // The emplace at the end does the storing, and only for a row with three columns and a key. Of
    // two rows with one key the first stays.
    if (cells.size() != 3 || cells[1].empty() || !texts.emplace(cells[1], cells[2]).second)
      faults += language + ":" + std::to_string(line) + ": three columns, each key once\n";
  }
  return texts;
}

// What the game reads in a text: places such as {0}, and tags.
std::multiset<std::string> Placeholders(std::string_view text) {
  // A multiset lets a translation put {1} before {0}, but not use {0} once where the English text
  // has it twice. A sign that is opened and not closed takes the rest of the text: npos + 1 is 0,
  // and 0 - i wraps to a length past the end.
  std::multiset<std::string> found;
  for (const auto& [open, close] : {std::pair{'{', '}'}, std::pair{'<', '>'}})
    for (size_t i = text.find(open); i != text.npos; i = text.find(open, i + 1))
      found.emplace(text.substr(i, text.find(close, i) + 1 - i));
  return found;
}

// Without them, and without line breaks.
std::u32string Letters(std::string text) {
  for (const std::string& placeholder : Placeholders(text)) text = Replace(text, placeholder, "");
  // A line break stands in the file as a backslash and an n. Left in, that n and a small letter
  // after it would look like an English word to Foreign.
  return Decode(Replace(text, "\\n", ""));
}

// How a language is written. The old character set of its country holds the characters that it uses, and
// lacks those that only its neighbours use.
struct Writing {
  Language language;
  const char* han;  // character set; null: none are used
  bool kana, hangul, wide_marks;
};
constexpr Writing kWritings[] = {{Language::ChineseSimplified, "EUC-CN", false, false, true},
                                 {Language::ChineseTraditional, "BIG5", false, false, true},
                                 {Language::English, nullptr, false, false, false},
                                 {Language::Japanese, "CP932", true, false, true},
                                 {Language::Korean, nullptr, false, true, false}};

bool IsWithin(char32_t c, const char* character_set) {
  struct Converter {
    explicit Converter(const std::string& character_set) : id(iconv_open(character_set.c_str(), "UTF-8")) {}
    ~Converter() { iconv_close(id); }
    iconv_t id;
  };
  // Each converter is opened once and stays for the whole run. try_emplace builds it in place; a
  // copy would share the handle and close it twice.
  static std::map<std::string, Converter> converters;
  const iconv_t converter = converters.try_emplace(character_set, character_set).first->second.id;
  // Eight bytes are plenty, as a character takes at most two in these sets. So a failure does not
  // come from a lack of room, but from a set that lacks the character.
  std::string from = Encode(c), to(8, 0);
  char *in = from.data(), *out = to.data();
  size_t in_left = from.size(), out_left = to.size();
  return iconv(converter, &in, &in_left, &out, &out_left) != size_t(-1);
}

// Tests blocks of characters in turn: ideographs, kana, Hangul, wide marks, then the narrow marks,
// which belong to the languages without wide ones. A full-width ! is foreign in English, a plain !
// in Japanese.
bool Uses(const Writing& writing, char32_t c) {
  if (c >= 0x4e00 && c <= 0x9fff) return writing.han && IsWithin(c, writing.han);
  if (c >= 0x3040 && c <= 0x30ff) return writing.kana;
  if (c >= 0xac00 && c <= 0xd7a3) return writing.hangul;
  if ((c >= 0x3000 && c <= 0x303f) || (c >= 0xff00 && c <= 0xffef)) return writing.wide_marks;
  if (std::u32string_view(U",;!?").find(c) != std::u32string::npos) return !writing.wide_marks;
  // Digits, Latin letters and the like pass in every language; English words among them are found
  // by Foreign.
  return true;
}

// The first part of `text` that belongs to another language; empty when there is none.
std::string Foreign(const Writing& writing, const std::u32string& text) {
  const auto small = [&](size_t i) { return i < text.size() && text[i] >= 'a' && text[i] <= 'z'; };
  for (size_t i = 0; i < text.size(); ++i) {
    // Two small letters in a row count as an English word. Capitals such as HP and a single x
    // pass. small checks the bound, so i + 1 may lie past the end.
    const bool english = writing.language != Language::English && small(i) && small(i + 1);
    if (english || !Uses(writing, text[i])) return Encode(text.substr(i, 8));
  }
  return "";
}

// The first noun in the plural that a number in this place would count: "bosses" of "Defeat {0} bosses".
std::string CountedPlural(std::string text, const std::string& place) {
  // Tags go but places stay: a closing tag between {0} and the noun would hide the space that the
  // search below asks for.
  for (const std::string& tag : Placeholders(text))
    if (tag.starts_with('<')) text = Replace(text, tag, "");
  const size_t number = text.find(place + " ");
  if (number == text.npos) return "";
  static const std::set<std::string_view> kOtherWords = {"has", "is", "its", "s", "this", "was"};
  const auto words = Split(std::string_view(text).substr(number + place.size() + 1), ' ');
  for (size_t i = 0; i < std::min<size_t>(words.size(), 2); ++i) {  // an adjective may come between
    // Cuts at a mark or at the backslash of a line break. With "{0} gold. Heroes" the first word
    // becomes gold, differs from its uncut form and ends the search, so Heroes is not counted. The
    // plural is tested before that, so "bosses." is still found.
    const std::string_view word = words[i].substr(0, words[i].find_first_of(".,:?\\"));
    if (word.ends_with('s') && !word.ends_with("ss") && !kOtherWords.contains(word)) return std::string(word);
    if (word != words[i]) break;
  }
  return "";
}

std::set<int64_t> WrittenNumbers(std::string text) {
  // Comes first, or the 0 of {0} would count as a written number.
  for (const std::string& placeholder : Placeholders(text)) text = Replace(text, placeholder, "");
  std::set<int64_t> numbers;
  // Each run of digits is one number: "10 of 300" gives 10 and 300, but 2.5 gives 2 and 5. When
  // digits end the text, the step yields npos and the next search ends the loop.
  for (size_t i = 0; (i = text.find_first_of("0123456789", i)) != text.npos;
       i = text.find_first_not_of("0123456789", i))
    numbers.insert(std::atoll(text.c_str() + i));
  return numbers;
}

// The numbers of a row that a text may name.
struct Numbers {
  std::vector<float> values;

  void Add(std::initializer_list<float> more) { values.insert(values.end(), more); }
  void AddBuffs(const IntList& ids) {
    for (const int32_t id : ids) {
      // A buff without a row is skipped, as BuffOf may give 0. AddSkills has no such check: there
      // a missing row throws.
      const auto buff = Utils::Table::Load<DRBuff>(id);
      if (!buff) continue;
      Add({buff->Time, buff->DamageRatio});
      // The value is what stands after the last underscore: 3_0.2 adds 0.2. Empty texts add
      // nothing.
      for (const std::string& change : {buff->PowerChange, buff->FixedPowerChange})  // attribute_value
        if (!change.empty()) Add({ParseOr0<float>(Split(change, '_').back())});
    }
  }
  void AddSkills(const IntList& ids) {
    for (const int32_t id : ids) Add({Utils::Table::Load<DRSkillValue>(id)->Param1});
  }
  void AddAttributes(const IntFloatMap& attributes) {
    for (const auto& [attribute, value] : attributes) Add({value});
  }
  // 0.3 and 130 are "30%", and what happens after more than 29 kills happens at every 30.
  bool Hold(float said) const {
    // One match with any value in any form is enough. The tolerance is needed since 0.3f * 100
    // comes out slightly above 30.
    return std::ranges::any_of(values, [said](float value) {
      return std::ranges::any_of(std::array{value, value * 100, value - 100, value + 1},
                                 [said](float form) { return std::abs(form - said) < 0.01f; });
    });
  }
};

// The buff that an effect of the tower gives stands in the template of its skill.
int32_t BuffOf(const DRChallengeMonsterEffect& effect) {
  const std::string& data = Utils::Table::Load<DRWeapon>(effect.TriggerSkill.front())->EnemyWeaponData;
  const std::string file = ReadFile(ContentPath("EnemyWeaponData/" + data + ".prefab")).value_or("");
  const size_t from = file.find("buffs=[");
  if (from == file.npos) return 0;
  // Quality counts from 1: with buffs=[11 12 13] a Quality of 2 gives 12 and one of 4 gives 0. The
  // 7 is the length of the mark searched for. The ids are views into file, which must outlive
  // them.
  const auto ids = Split(std::string_view(file).substr(from + 7, file.find(']', from) - from - 7), ' ');
  return size_t(effect.Quality) <= ids.size() ? ParseOr0(ids[size_t(effect.Quality) - 1]) : 0;
}

// `how` gets the name and the text of each file below the content's folder that ends so.
template <class F>
void EachFile(const char* folder, std::set<std::string> endings, F how) {
  // Goes down into subfolders. The callback gets the bare file name, without its folder, and an
  // empty text for a file that cannot be read.
  for (auto& file : std::filesystem::recursive_directory_iterator(ContentPath(folder)))
    if (endings.contains(file.path().extension().string()))
      how(file.path().filename().string(), ReadFile(file.path().string()).value_or(""));
}

}  // namespace

TEST(ContentTexts, LanguagesAgree) {
  std::string faults;
  const Texts english = ReadTexts("English", faults);
  // If no dictionary could be read, nothing would be compared and no fault found.
  ASSERT_FALSE(english.empty());
  // A language added to the game needs its line in kWritings, or it would go unchecked.
  ASSERT_EQ(std::size(kWritings), std::size(LanguageSupport::kAll));
  for (const Writing& writing : kWritings) {
    const std::string name = NameOf(writing.language);
    const Texts texts = ReadTexts(name, faults);
    for (auto& [key, text] : english)
      if (auto it = texts.find(key); it == texts.end())
        faults += key + ": missing in " + name + "\n";
      else if (Placeholders(it->second) != Placeholders(text))
        faults += key + ": other placeholders or tags in " + name + "\n";
    // The other way round: keys that English lacks, and letters that are foreign here. English
    // passes through the loop as well, so its own letters are checked, too.
    for (auto& [key, text] : texts) {
      if (!english.contains(key)) faults += key + ": missing in English\n";
      if (const std::string foreign = Foreign(writing, Letters(text)); !foreign.empty())
        faults += key + ": not " + name + ": " + foreign + "\n";
    }
  }
  EXPECT_EQ(faults, "");
}

TEST(ContentTexts, TemplatesNameTextsThatExist) {
  std::string faults;
  const Texts english = ReadTexts("English", faults);
  EachFile("", {".prefab"}, [&](const std::string& file, const std::string& text) {
    // The space before title= keeps out longer names that end in it; DescKey= has none and matches
    // those as well.
    for (const std::string_view field : {"LanguageKey=", " title=", "captionKey=", "DescKey="})
      for (size_t i = text.find(field); i != text.npos; i = text.find(field, i + 1)) {
        const size_t from = i + field.size();
        const std::string key = text.substr(from, text.find_first_of(" \n", from) - from);
        // A key that starts with @ is not looked up. An empty one is a fault, since ReadTexts
        // stores no empty key.
        if (!key.starts_with('@') && !english.contains(key)) faults += file + ": no text " + key + "\n";
      }
  });
  EXPECT_EQ(faults, "");
}

TEST(ContentTexts, CodeNamesTextsThatExist) {
  std::string faults;
  const Texts english = ReadTexts("English", faults);
  EachFile("../src", {".cpp"}, [&](const std::string& file, const std::string& text) {
    for (const std::string_view call : {"GetLanguageText(", "OpenUITips(", "SetText("})
      for (size_t i = text.find(call); i != text.npos; i = text.find(call, i + 1)) {
        const size_t from = text.find('"', i) + 1, to = text.find('"', from);
        // In SetText(name); Log("x") the quote comes after the bracket and belongs to another
        // call.
        if (from > text.find_first_of(");", i)) continue;  // no text of its own
        const std::string_view after = std::string_view(text).substr(to + 1);
        // In "Quality_" + n a plus follows the literal, which is then no full key and cannot be
        // looked up.
        const bool whole = after.starts_with(',') || after.starts_with(')');  // not the start of a key
        const std::string key = text.substr(from, to - from);
        if (whole && !key.empty() && !after.starts_with(", false") && !english.contains(key))
          faults += file + ": no text " + key + "\n";
      }
  });
  EXPECT_EQ(faults, "");
}

TEST(ContentTexts, EveryRefusalIsWorded) {
  std::string faults;
  const Texts english = ReadTexts("English", faults);
  const ProcessErrCode wording;
  // Goes by the descriptor of the enumeration, so a code added to it is checked with no change
  // here.
  const auto& codes = *proto::errors::err_descriptor();
  for (int i = 0; i < codes.value_count(); ++i)
    if (!english.contains(wording.GetErrString(codes.value(i)->number())))
      faults += codes.value(i)->name() + ": no text\n";
  EXPECT_EQ(faults, "");
}

TEST(ContentTexts, PercentagesHaveTheirSign) {
  App app;
  ASSERT_TRUE(LoadTable("SkillValue"));
  std::string faults;
  const Texts english = ReadTexts("English", faults);
  for (const DRSkillValue& row : Utils::Table::LoadAll<DRSkillValue>()) {
    // The parts before the key belong to places by their order, and a 1 marks a percentage: with
    // 0,1,Key the text needs {1}% while {0} is free. A place that the text does not use is no
    // fault.
    const auto formats = Split(row.Desc, ',');  // the last is the text
    const std::string& text = english.at(std::string(formats.back()));
    for (size_t i = 0; i + 1 < formats.size(); ++i) {
      const std::string place = "{" + std::to_string(i) + "}";
      if (formats[i] == "1" && text.find(place) != text.npos && text.find(place + "%") == text.npos)
        faults += std::string(formats.back()) + ": " + text + "\n";
    }
  }
  EXPECT_EQ(faults, "");
}

// "In 1 draws": there are no plurals, so a text must read right with a 1, or never get one.
TEST(ContentTexts, OneIsNotCountedInThePlural) {
  App app;
  ASSERT_TRUE(LoadTable("Task") && LoadTable("SevenDays") && LoadTable("SkillValue"));
  std::map<std::pair<std::string, size_t>, std::set<float>> numbers;  // that rows put into a place of a text
  for (const DRTask& row : Utils::Table::LoadAll<DRTask>()) numbers[{row.Desc, 0}].insert(float(row.Target));
  for (const DRSevenDays& row : Utils::Table::LoadAll<DRSevenDays>())
    numbers[{row.Desc, 0}].insert(float(row.Target));
  for (const DRSkillValue& row : Utils::Table::LoadAll<DRSkillValue>()) {
    const std::string text(Split(row.Desc, ',').back());
    for (size_t i = 0; const float number : {row.Param1, row.Param2, row.Param3})
      numbers[{text, i++}].insert(number);
  }
  // Matched as the start of a key, so one line covers all keys that begin with it. Each gives the
  // reason why its number is never 1 or no number at all.
  const std::pair<const char*, const char*> kNeverOne[] = {
      {"Battle_CoveringFireText", "always 3 cards"},
      {"Battle_SpeedByCard", "the name of a card"},
      {"CityLord_BattleSuccess", "the name of a lord"},
      {"MonthCard_NoAds", "days of a card: 3 and more"},
      {"Offer_VoidRate", "always 3 videos"},
      {"Ruins_Choice", "coins: 20 and more"},
      {"Social_InviteMail_Title", "the name of a player"},
      {"Tips_Ruins_YesNo", "a price"},
      {"TopUp_DiamondNeed", "a price"},
      {"UnlockRoom_Time", "always 30 days"},
      {"dailychallenge_buynotes", "a price"},
  };
  std::string faults;
  for (auto& [key, text] : ReadTexts("English", faults))
    for (size_t i = 0; i < 3; ++i) {
      const std::string plural = CountedPlural(text, "{" + std::to_string(i) + "}");
      if (plural.empty() ||
          std::ranges::any_of(kNeverOne, [&](auto& known) { return key.starts_with(known.first); }))
        continue;
      // A place that no row fills is a fault, too, for nothing shows that it never gets a 1.
      // Targets 5 and 10 let "{0} bosses" pass, 1 and 5 do not.
      const auto known = numbers.find({key, i});
      if (known == numbers.end() || known->second.contains(1))
        faults += key + ": 1 " + plural + "? " + text + "\n";
    }
  EXPECT_EQ(faults, "");
}

TEST(ContentTexts, ATaskSaysWhatItCounts) {
  App app;
  ASSERT_TRUE(LoadTable("Task") && LoadTable("SevenDays"));
  std::string faults;
  const Texts english = ReadTexts("English", faults);
  const auto check = [&](const auto& row, int32_t counted) {
    const std::string once = "TaskOnce_" + std::to_string(counted);
    const std::string goal = "TaskGoal_" + std::to_string(counted);
    // A target of 1 with kind 3 wants TaskOnce_3 if English has that text, otherwise TaskGoal_3; a
    // target of 5 wants TaskGoal_3 in either case.
    const std::string& text = row.Target == 1 && english.contains(once) ? once : goal;
    if (row.Desc != text) faults += std::to_string(row.Id) + ": " + row.Desc + " instead of " + text + "\n";
  };
  for (const DRTask& row : Utils::Table::LoadAll<DRTask>()) check(row, row.MainType);
  for (const DRSevenDays& row : Utils::Table::LoadAll<DRSevenDays>()) check(row, row.TaskType);
  EXPECT_EQ(faults, "");
}

// Hints belong to no row of their own, but name numbers, too.
TEST(ContentTexts, NumbersInHintsAreThoseOfTheRows) {
  using Const::TableDefine::Function, Const::TableDefine::ItemType;
  using Utils::Table::Load, Utils::Table::LoadAll, Utils::Table::Group;
  App app;
  for (const char* table : {"ActivitySignIn", "Enemy", "Energy", "FunctionCfg", "Item", "Level",
                            "LevelSpecialTime", "LevelType", "Month", "Patrol", "Role"})
    ASSERT_TRUE(LoadTable(table));
  constexpr int32_t kShellback = 1004, kContract = 3501, kHoursADay = 24;
  constexpr auto kGate = int32_t(Const::TableDefine::Level::LevelType::Christmas);
  constexpr ItemType kOfOneLevel[] = {ItemType::Wall, ItemType::PetFragment};  // their chest holds the first
  const auto opens = [](Function function) {
    return Load<DRFunctionCfg>(int32_t(function))->ConditionsValue;
  };
  // Pairs of a key and a number that its text must name in every language. Offer_CanteenHint
  // divides the day by the count of Energy rows: three rows would ask for 8.
  std::vector<std::pair<std::string, int64_t>> numbers = {
      {"Function_Locked_Equip", opens(Function::Equip)},
      {"Function_Locked_Shop", opens(Function::Shop)},
      {"Function_Locked_Patrol", opens(Function::Patrol)},
      {"Function_Locked_Wall_1", opens(Function::Wall)},
      {"LoadingTip_2", Load<DREnemy>(kShellback)->Shield},
      {"Offer_CanteenHint", kHoursADay / LoadAll<DREnergy>().size()},
      {"Offer_ContractHint", Group(&DRActivitySignIn::Group, kContract).size()},
      {"Guild_InviteHelp", GuildRaid::MaxGuildFightMemberCount},
      {"Activity_DungeonRules", Load<DRLevelType>(kGate)->ChallengeTimes},
  };
  // Each patrol row adds its own quotient to the same key, so the one text has to name them all;
  // equal quotients ask for one number.
  for (const DRPatrol& row : LoadAll<DRPatrol>())
    numbers.emplace_back("Idle_QuickText", row.QuickOfflineReward.Get(Const::GoldID) / row.Display1);
  for (const DRMonth& card : LoadAll<DRMonth>())
    if (card.Desc.size() > 2) numbers.emplace_back(card.Desc[2], card.Duration);
  for (const DRRole& hero : LoadAll<DRRole>())
    for (const auto& [keepsake, count] : hero.UnlockItem)
      numbers.emplace_back(Load<DRItem>(keepsake)->Desc, count);
  for (const DRLevel& level : LoadAll<DRLevel>())
    for (const auto& [id, count] : level.ChallengeRewardBox3) {
      // A reward id is looked up among heroes and among items. A hero's text must name the level,
      // an item's the level and, above 1, the count.
      if (Load<DRRole>(id)) numbers.emplace_back("GetWay_Role_" + std::to_string(id), level.Id);
      const auto item = Load<DRItem>(id);
      if (!item || !Contains(kOfOneLevel, ItemType(item->Type))) continue;
      numbers.emplace_back(item->Desc, level.Id);
      if (count > 1) numbers.emplace_back(item->Desc, count);
    }

  std::string faults;
  for (const Writing& writing : kWritings) {
    const Texts texts = ReadTexts(NameOf(writing.language), faults);
    // Whole numbers are compared, so a 30 in the text does not stand for a 3. A language that
    // lacks the key makes at throw.
    for (const auto& [key, number] : numbers)
      if (!WrittenNumbers(texts.at(key)).contains(number))
        faults += key + ": " + std::to_string(number) + "? " + texts.at(key) + "\n";
  }
  EXPECT_EQ(faults, "");
}

// Each colour that a box names does come out of it, and nothing better. The very first box has its own drop.
TEST(ContentTexts, ASupplyBoxNamesItsColours) {
  using Const::TableDefine::StoreType, Utils::Table::Load, Utils::Table::LoadAll;
  App app;
  for (const char* table : {"Const", "Drop", "Equipment", "Shop"}) ASSERT_TRUE(LoadTable(table));
  constexpr StoreType kBoxes[] = {StoreType::TimelessSupplyBox, StoreType::NormalSupplyBox};
  std::string faults;
  for (const Writing& writing : kWritings) {
    const Texts texts = ReadTexts(NameOf(writing.language), faults);
    for (const DRShop& box : LoadAll<DRShop>()) {
      if (!Contains(kBoxes, StoreType(box.Type))) continue;
      std::vector<int32_t> drops{box.Content};
      if (box.Id == Const::GetTableConst(proto::consts::FirstOpenBoxShopId))
        drops.push_back(Const::GetTableConst(proto::consts::FirstOpenBoxDropId));
      // held gathers the qualities that can come out of the drops, named those whose colour the
      // text mentions. Each item drawn must have an Equipment row.
      std::set<int32_t> held, named;
      for (const int32_t drop : drops)
        for (const DrawTier& tier : TiersOf(drop))
          for (const auto& line : tier.lines) held.insert(Load<DREquipment>(line.item)->Quality);
      const std::string& text = texts.at(box.Desc);
      for (int32_t quality = 1; quality <= 5; ++quality) {
        const std::string& colour = texts.at("Quality_" + std::to_string(quality));
        if (text.find(colour.substr(1)) != text.npos) named.insert(quality);  // its first letter may be small
      }
      // Emptiness is tested first, as rbegin of an empty set must not be read. With 2, 3 and 4
      // held, naming 3 and 4 passes, 2 and 3 leaves out the best, and 1 and 4 promises a 1 that
      // never comes. includes relies on both sets being sorted.
      if (named.empty() || *named.rbegin() != *held.rbegin() || !std::ranges::includes(held, named))
        faults += box.Desc + ": " + text + "\n";
    }
  }
  EXPECT_EQ(faults, "");
}

TEST(ContentTexts, EachGuildLevelSaysWhatItBrings) {
  App app;
  ASSERT_TRUE(LoadTable("AssociationLv") && LoadTable("GuildShop"));
  const DRAssociationLv* before = nullptr;
  for (const DRAssociationLv& level : Utils::Table::LoadAll<DRAssociationLv>()) {
    // exchange hands back the level before and stores this one. The first has none before it and
    // is passed over; the comparison relies on rows that stand in the order of levels.
    if (const auto* last = std::exchange(before, &level)) {
      std::vector<std::string> news;
      if (!Utils::Table::Group(&DRGuildShop::UnlockLevel, level.Id).empty()) news.push_back("Guild_PerkShop");
      if (level.Times > last->Times) news.push_back("Guild_PerkChest");
      if (level.AuctionPool != last->AuctionPool) news.push_back("Guild_PerkAuction");
      if (news.empty()) news.push_back("GuildLevel_Members");
      // A level shows one privilege, so one that brings two of these at once fails, and the
      // members are named when nothing else is new.
      EXPECT_EQ(news, std::vector{level.ShowPrivilege}) << "level " << level.Id;
    }
  }
}

// Texts without places for numbers name those of their row themselves.
TEST(ContentTexts, NumbersInATextAreThoseOfItsRow) {
  using Utils::Table::LoadAll;
  App app;
  for (const char* table : {"KeyEvolved", "GuideListEff", "CityLordLv", "PetEffect", "EquipmentEff",
                            "ChallengeMonsterEffect", "SkillValue", "Buff", "Weapon"})
    ASSERT_TRUE(LoadTable(table));
  const std::set<std::string> kFromElsewhere = {"EquipmentEff_7524", "Hero_SkinEffect", "TowerEffect_5_Desc1",
                                                "TowerEffect_5_Desc2", "TowerEffect_5_Desc3"};
  std::string faults;
  const Texts english = ReadTexts("English", faults);
  const auto check = [&](const std::string& key, const Numbers& numbers) {
    if (key.empty() || kFromElsewhere.contains(key)) return;
    // Takes 0.5 as one number, unlike WrittenNumbers. Places are not removed, so a {0} would be
    // checked as the number 0.
    const std::regex number(R"(\d+(\.\d+)?)");
    const std::string& text = english.at(key);
    for (std::sregex_iterator it(text.begin(), text.end(), number), end; it != end; ++it)
      if (!numbers.Hold(std::stof(it->str()))) faults += key + ": " + it->str() + "? " + text + "\n";
  };
  for (const DRKeyEvolved& row : LoadAll<DRKeyEvolved>()) {
    Numbers numbers;
    numbers.AddSkills(row.SkillValue);
    numbers.AddAttributes(row.Attribute);
    check(row.Desc, numbers);
  }
  for (const DRGuideListEff& row : LoadAll<DRGuideListEff>()) {
    Numbers numbers;
    numbers.AddAttributes(row.Attribute);
    check(row.Effect, numbers);
  }
  for (const DRCityLordLv& row : LoadAll<DRCityLordLv>()) {
    Numbers numbers;
    numbers.AddSkills(row.CityLordSkill);
    check(row.Desc, numbers);
  }
  for (const DRPetEffect& row : LoadAll<DRPetEffect>()) check(row.Desc, {{row.Param2}});
  for (const DREquipmentEff& row : LoadAll<DREquipmentEff>()) {
    // Max also goes in as whole percent, rounded down: 0.255 gives 25.
    Numbers numbers{{row.Param1, row.Param2, row.Param3, std::floor(row.Max * 100)}};
    numbers.AddBuffs(row.BuffList);
    check(row.Desc, numbers);
  }
  for (const DRChallengeMonsterEffect& row : LoadAll<DRChallengeMonsterEffect>()) {
    constexpr float kMinute = 60;
    const auto condition = Split(row.TriggerSkillValue, ':');  // kind:value
    // param1 also counts times sixty, so 0.25 lets the text say 15. Of a condition such as 6:30
    // the 30 after the colon counts.
    Numbers numbers{
        {row.param1, row.param2, std::round(row.param1 * kMinute), ParseOr0<float>(condition.back())}};
    numbers.AddBuffs({BuffOf(row)});
    check(row.Desc, numbers);
  }
  EXPECT_EQ(faults, "");
}
