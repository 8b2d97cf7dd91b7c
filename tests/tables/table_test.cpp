// How tables are read, looked up, loaded anew and cached.
#include "util/table.h"

#include <gtest/gtest.h>

#include <map>

#include "engine/core/log_book.h"
#include "tables/any_row.h"
#include "tables/enemy_tables.h"
#include "tables/level_tables.h"
#include "tables/load.h"
#include "tables/parts.h"
#include "tables/pass_tables.h"
#include "tables/player_tables.h"
#include "tables/unloaded_tables.h"
#include "tables/wave_tables.h"

using namespace engine;

namespace {

// DESCRIBE sets the order of the columns after the note and the id: two cells and these five make
// the seven that the test of bad rows needs.
struct Sample : GameDataRowBase {
  IntList list;
  int32_t number = 0;
  bool flag = false;
  IntMap map;
  IntStringMap texts;
  DESCRIBE(list, number, flag, map, texts)
};

// A row of any class: the cells given, the others empty.
template <class T>
std::string Line(int32_t id, const std::map<std::string, std::string>& cells) {
  std::string line = "\t" + std::to_string(id);
  // Cells follow the order of the described fields, so a test names columns and counts no tabs. A
  // name that is no field of T is silently passed over.
  for (auto& field : FieldsOf<T>()) {
    auto cell = cells.find(std::string(field.name));
    line += "\t" + (cell == cells.end() ? "" : cell->second);
  }
  return line + "\n";
}

// What a cell gives; a '!' marks cells that do not read well.
template <class T>
std::string Read(const char* cell) {
  T value{};
  bool clean = ReadCell(TypeOf<T>(), &value, cell);
  return WriteText(TypeOf<T>(), &value) + (clean ? "" : " !");
}

}  // namespace

TEST(Tables, CellsReadInTheirForms) {
  // A list keeps the place of a bad element as 0, while a map drops a pair that is not two
  // readable halves: of 1,2;3;x,4;5,6,7;8,9 the first and last stay. Maps keep the order of the
  // text. A number past 2147483647 gives 0 in an int32_t instead of wrapping.
  const std::pair<std::string, const char*> cases[] = {
      {Read<IntList>(""), ""},
      {Read<IntList>("5;a;;7"), "5;0;0;7 !"},
      {Read<IntList>("1;2;"), "1;2;0 !"},
      {Read<IntMap>("1,2;3;x,4;5,6,7;8,9"), "1,2;8,9 !"},
      {Read<IntMap>("9,1;3,2"), "9,1;3,2"},
      {Read<IntMap>(" "), " !"},
      {Read<IntStringMap>("1,a b;2,c"), "1,a b;2,c"},
      {Read<StringIntMap>("a,5;b;c,x"), "a,5 !"},
      {Read<int32_t>(" +12 "), "12"},
      {Read<int32_t>("2.5"), "0 !"},
      {Read<int32_t>("3000000000"), "0 !"},
      {Read<int64_t>("3000000000"), "3000000000"},
      {Read<float>("-1.5e2"), "-150"},
      {Read<float>("inf"), "0 !"},
      {Read<bool>(" TRUE"), "true"},
      {Read<bool>("-0.5"), "true"},
      {Read<bool>("0.0000001"), "false"},
      {Read<bool>("yes"), "false !"},
  };
  for (auto& [read, expected] : cases) EXPECT_EQ(read, expected);
}

TEST(Tables, ABadRowEndsTheTableButNeverOneThatMustBeWhole) {
  App app;
  TableOf<Sample> table;
  // Holds what a reader must put up with: a byte order mark, a comment line, both kinds of line
  // ends, empty lines, an eighth cell and no line break at the end. In the first row the fourth
  // cell is number, hence 3.
  const std::string good = "\uFEFF#\tId\n\r\n1\t1001\t\t3\t\t\t\textra\r\n\n1\t1002\t\t\t\t\t";
  EXPECT_EQ(table.Load(good), "");
  ASSERT_EQ(table.size(), 2u);
  EXPECT_EQ(static_cast<const Sample*>(table.Find(1001))->number, 3);

  const std::pair<const char*, const char*> cases[] = {
      {" ", "line 2 has 1 cells and needs 7"},
      {"\t7\t\t\t\t1,2;1,3\t", "line 2 map: the key 1 is there twice"},
      {"\t5\t\t\t\t\t", "line 2 has the id 5 of a row above"},
      {"\tx7\t\t\t\t\t", "line 2 'x7' is no id"},
  };
  for (auto [bad, why] : cases) {
    const std::string text = std::string("\t5\t\t\t\t\t\n") + bad + "\n\t6\t\t\t\t\t\n";
    // LoadWhole refuses the whole text and leaves the two rows of good in place. Load, with the
    // same complaint, keeps what stood above the bad line: row 5, but not row 6 below it.
    EXPECT_EQ(table.LoadWhole(text), why);
    EXPECT_EQ(table.size(), 2u);
    EXPECT_EQ(table.Load(text), why);
    EXPECT_TRUE(table.size() == 1 && table.Find(5));
    // The next case expects these two rows after its LoadWhole.
    table.Load(good);
  }
}

TEST(Tables, LookUpsFindRowsAndMissingOnesSaySo) {
  App app;
  EXPECT_TRUE(Utils::Table::LoadAll<DRPlayerLevel>().empty());
  // The ids stand as 3, 1, 2, so that the checks can tell the order of the text from that of the
  // ids: FindItem gives 3, and the group of Exp 30 is 3, then 2.
  App::State<TableOf<DRPlayerLevel>>().Load(Line<DRPlayerLevel>(3, {{"Exp", "30"}}) +
                                            Line<DRPlayerLevel>(1, {{"Exp", "10"}}) +
                                            Line<DRPlayerLevel>(2, {{"Exp", "30"}}));
  EXPECT_EQ(Utils::Table::Load<DRPlayerLevel>(1)->Exp, 10);
  // A missing id gives a false Row; the exception comes when it is dereferenced.
  Row<DRPlayerLevel> none = Utils::Table::Load<DRPlayerLevel>(9);
  EXPECT_FALSE(none);
  try {
    (void)none->Exp;
    FAIL();
  } catch (const Missing& e) {
    EXPECT_STREQ(e.what(), "missing: DRPlayerLevel 9");
  }
  auto costly = [](auto& level) { return level.Exp > 20; };
  EXPECT_EQ(Utils::Table::FindItem<DRPlayerLevel>(costly)->Id, 3);
  EXPECT_EQ(Utils::Table::FindItems<DRPlayerLevel>(costly).size(), 2u);
  auto& group = Utils::Table::Group(&DRPlayerLevel::Exp, 30);
  EXPECT_TRUE(group.size() == 2 && group[0]->Id == 3 && group[1]->Id == 2);
  EXPECT_TRUE(Utils::Table::Group(&DRPlayerLevel::Exp, 31).empty());
}

TEST(Tables, AwardsFollowThePlayersGroupAtEveryCall) {
  App app;
  App::State<TableOf<DRAward>>().Load(Line<DRAward>(1, {{"Desc", "a"}}) + Line<DRAward>(2, {{"Desc", "a"}}));
  App::State<TableOf<DRAwardBB>>().Load(Line<DRAwardBB>(1, {{"Desc", "b"}}));
  int32_t group = 0;
  // Captures the local by reference, so each assignment in the loop changes the group with no
  // table loaded anew. Group 1 reads the BB rows, 0 and 2 the plain ones.
  App::State<AbTest>().group = [&] { return group; };
  for (auto [of, desc, rows] : {std::tuple(0, "a", 2u), {1, "b", 1u}, {2, "a", 2u}}) {
    group = of;
    EXPECT_EQ(Utils::Table::Load<DRAward>(1)->Desc, desc);
    EXPECT_EQ(Utils::Table::LoadAll<DRAward>().size(), rows);
    EXPECT_EQ(Utils::Table::Group(&DRAward::Desc, desc).size(), rows);
  }
  group = 1;
  AnyRow award = *Utils::Table::Load<DRAward>(1);
  EXPECT_EQ(award.Class(), "DRAward");  // whichever version it comes from
  EXPECT_EQ(award.Text("Desc"), "b");
  EXPECT_FALSE(award.Text("Icon"));
}

TEST(Tables, WhatWasWorkedOutGoesWithTheRows) {
  // Cached builds this with its constructor, which adds up the rows of that moment. Loading the
  // table again must drop the old sum, or the second check would still see 10.
  struct Sum {
    int32_t exp = 0;
    Sum() {
      for (auto& level : Utils::Table::LoadAll<DRPlayerLevel>()) exp += level.Exp;
    }
  };
  App app;
  auto& table = App::State<TableOf<DRPlayerLevel>>();
  table.Load(Line<DRPlayerLevel>(1, {{"Exp", "10"}}));
  Row<DRPlayerLevel> held = Utils::Table::Load<DRPlayerLevel>(1);
  EXPECT_EQ(Utils::Table::Cached<Sum>().exp, 10);
  table.Load(Line<DRPlayerLevel>(1, {{"Exp", "20"}}));
  EXPECT_EQ(Utils::Table::Cached<Sum>().exp, 20);
  EXPECT_EQ(held->Exp, 10);  // an old row, but no freed memory
}

TEST(Tables, ABrokenTextOfTheContentServerIsDropped) {
  App app;
  EXPECT_TRUE(LoadTable("PlayerLevel", Line<DRPlayerLevel>(77, {})));
  EXPECT_TRUE(Utils::Table::Load<DRPlayerLevel>(77));
  // The second line has two cells, so the text is refused as a whole: row 78 is not there, though
  // its own line reads well.
  LoadTable("PlayerLevel", Line<DRPlayerLevel>(78, {}) + "\t79\n");
  EXPECT_TRUE(App::State<LogBook>().Find("line 2 has 2 cells"));
  EXPECT_FALSE(Utils::Table::Load<DRPlayerLevel>(78));
  // A heading without rows is not taken for Level, whose row 1 can still be loaded, but it is for
  // PlayerLevel, which is then empty.
  EXPECT_TRUE(LoadTable("Level", "#\tId\tName\n"));
  EXPECT_TRUE(App::State<LogBook>().Find("Level: has no row"));
  EXPECT_TRUE(Utils::Table::Load<DRLevel>(1));
  EXPECT_TRUE(LoadTable("PlayerLevel", "#\tId\tExp\n"));
  EXPECT_FALSE(Utils::Table::Load<DRPlayerLevel>(1)) << "all rows are withdrawn";
  EXPECT_FALSE(LoadTable("Award_BB"));
}

TEST(Tables, TextsWithPartsReadIntoRecords) {
  App app;
  DRWaves wave;
  wave.Id = 12;
  wave.NormalEnemyGroup = {"(1001,500,3,0,1,2)", "(1001,500,3,0,1,2,3,4)", "(1001,500,3,0,1,2,3,4,5)",
                           "(1001,x,3)"};
  // Reads the same row twice: the bad entry is left out both times, yet the error count below
  // stays at 1.
  for (int i = 0; i < 2; ++i) {
    auto entries = ReadParts<SpawnEntry>(wave, &DRWaves::NormalEnemyGroup);
    ASSERT_EQ(entries.size(), 3u);
    EXPECT_EQ(entries[0].Enemy, 1001);
    EXPECT_EQ(entries[1].Formation, 0);
    EXPECT_EQ(entries[2].Param2, 5);
  }
  EXPECT_TRUE(
      App::State<LogBook>().Find("table Waves, row 12, NormalEnemyGroup: '(1001,x,3)' does not read"));
  EXPECT_EQ(App::State<LogBook>().errors, 1);

  DREnemy enemy;
  // Unlike in the waves, a bad entry is kept here, and its 2 is still read. Dropping x:2 would
  // move 6:2 to the second place and so to the wrong skill.
  enemy.TriggerSkillValue = "1;x:2;6:2";
  auto triggers = ReadParts<TriggerCondition>(enemy, &DREnemy::TriggerSkillValue);
  ASSERT_EQ(triggers.size(), 3u);  // each belongs to the skill at its place
  EXPECT_TRUE(triggers[0].Type == 1 && triggers[1].Value == 2 && triggers[2].Type == 6);
}

template <class T>
void ExpectRead(const char* column) {
  TableOf<T> table;
  // Writes one row with id 7, then reads the column back by its name.
  EXPECT_EQ(table.Load(Line<T>(7, {{column, "30"}})), "");
  ASSERT_TRUE(table.Find(7));
  EXPECT_EQ(AnyRow(*static_cast<const T*>(table.Find(7))).Text(column), "30");
}

TEST(Tables, UnloadedRowClassesReadLikeAnyOther) {
  App app;
  ExpectRead<DREnemyBB>("Hp");
  ExpectRead<DRLevelBB>("CostEnergy");
  ExpectRead<DRSkillValueBB>("Param1");
  ExpectRead<DRWavesBB>("EnemyMax");
}
