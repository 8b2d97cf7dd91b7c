// The dictionaries: every language says the same things, and every text that a table names is there.
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "engine/core/content.h"
#include "engine/core/text.h"
#include "engine/services/data_table.h"
#include "tables/load.h"

using namespace engine;

namespace {

using Texts = std::map<std::string, std::string, std::less<>>;

Texts ReadTexts(const std::string& language, std::string& faults) {
  Texts texts;
  const std::string file =
      ReadFile(ContentPath("Index/Localization/" + language + "/Dictionaries/Default.txt")).value_or("");
  int line = 0;
  for (auto row : Split(file, '\n')) {
    if (++line <= 4 || row.empty()) continue;
    auto cells = Split(row, '*');  // note, key, text
    if (cells.size() != 3 || cells[1].empty() || !texts.emplace(cells[1], cells[2]).second)
      faults += language + ":" + std::to_string(line) + ": three columns, each key once\n";
  }
  return texts;
}

std::set<std::string> Places(std::string_view text) {  // {0}, {1} and so on
  std::set<std::string> places;
  for (size_t i = text.find('{'); i != text.npos; i = text.find('{', i + 1))
    places.emplace(text.substr(i, 3));
  return places;
}

// Columns whose texts are keys of the dictionary.
const char* const kKeys[] = {
    "ActivityList.Name",
    "AdResource.Desc",
    "AssociationLv.ShowPrivilege",
    "Attribute.Desc",
    "Attribute.Name",
    "BoxPrivilege.Desc",
    "ChallengeMonsterEffect.Desc",
    "ChallengeMonsterEffect.Name",
    "CityLord.Line",
    "CityLord.Name",
    "CityLord.Story",
    "CityLordLv.Desc",
    "Energy.Name",
    "Enemy.name",
    "EquipQualitySets.Name",
    "Equipment.Desc",
    "Equipment.Name",
    "EquipmentEff.Desc",
    "EquipmentEff.Name",
    "FunctionCfg.Language",
    "FunctionCfg.Name",
    "GetWayConfig.Name",
    "GuideList.Desc",
    "GuideList.EffectDesc",
    "IdlePlacement.Name",
    "Item.Desc",
    "Item.Name",
    "KeyEvolved.Desc",
    "KeyEvolved.Name",
    "LeveBuff.Desc",
    "LeveBuff.Name",
    "Level.Desc",
    "Level.Name",
    "LevelEffect.Desc",
    "LevelSpecialTime.DifficultyDesc",
    "LoadingUI.Desc",
    "Month.Desc",
    "PlazaExpression.Language",
    "RecruitSys.Desc",
    "Role.Desc",
    "Role.GetWay",
    "Role.Name",
    "Role.StudyIdDesc",
    "RoleSkin.Name",
    "SevenDays.Desc",
    "Shop.Desc",
    "Shop.GaranteeDesc",
    "Shop.Name",
    "Skill.Desc",
    "Skill.Name",
    "SkillValue.Name",
    "Task.Desc",
    "Task.GroupName",
    "Wall.Name",
    "WarChip.Name",
    "WarMachine.Name",
    "Weapon.Desc",
    "Weapon.Name",
    "Weapon.WeaponDesc",
};

}  // namespace

TEST(ContentTexts, LanguagesAgreeAndTablesNameTextsThatExist) {
  App app;
  std::string faults;
  Texts english = ReadTexts("English", faults);
  ASSERT_FALSE(english.empty());
  Texts chinese = ReadTexts("ChineseSimplified", faults);
  for (auto& [key, text] : english)
    if (auto it = chinese.find(key); it == chinese.end() || Places(it->second) != Places(text))
      faults += key + ": missing in ChineseSimplified, or with other places for numbers\n";
  for (auto& [key, text] : chinese)
    if (!english.contains(key)) faults += key + ": missing in English\n";

  ASSERT_TRUE(LoadAllTables());
  std::set<std::string_view> wanted(std::begin(kKeys), std::end(kKeys)), seen;
  for (auto& table : GameTables()) {
    for (auto& field : table.rows().row_class().columns()) {
      auto name = wanted.find(table.name + "." + std::string(field.name));
      if (name == wanted.end()) continue;
      seen.insert(*name);
      for (size_t i = 0; i < table.rows().size(); ++i) {
        auto* value = const_cast<void*>(field.In(table.rows().At(i)));
        const Type& type = field.type();
        size_t count = type.kind == Type::kText ? 1 : type.count(value);
        for (size_t k = 0; k < count; ++k) {
          auto& key = *static_cast<std::string*>(type.kind == Type::kText ? value : type.at(value, k));
          if (!key.empty() && !english.contains(key))
            faults += table.name + ".txt:" + std::to_string(table.rows().LineOf(i)) + ": " +
                      std::string(field.name) + " '" + key + "' has no text\n";
        }
      }
    }
  }
  EXPECT_EQ(seen.size(), wanted.size()) << "a column of the list is gone";
  EXPECT_EQ(faults, "");
}
