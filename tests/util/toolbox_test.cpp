// Geometry, curves, word matching, conversions, keyed containers and folder storage.
#include "app/data_folder.h"
#include "engine/services/events.h"
#include "framework/start_scene.h"
#include "framework/storage/folder_storage.h"
#include "framework/storage/keyed_containers.h"
#include "tables/cell_values.h"
#include "tables/item_tables.h"
#include "tables/load.h"
#include "util/bad_words.h"
#include "util/bezier.h"
#include "util/delta_timer.h"
#include "util/geometry.h"
#include "util/text.h"
#include "util/word_trie.h"

using Toolbox = Framework;

TEST_F(Toolbox, Geometry) {
  using namespace Utils::Math;
  // Directions snap to steps of 45 degrees: the exact angles here are about 185.7, 348.7 and 315,
  // and the second has to wrap round to 0 instead of giving 360.
  for (auto [to, direction] : {std::pair<Vec2, float>{{-1, -0.1f}, 180}, {{1, -0.2f}, 0}, {{1, -1}, 315}})
    EXPECT_EQ(GetEngineDirection({}, to), direction);
  // The notch reaches down to (2, 1), so (2, 2) lies within the bounding box but outside the
  // shape.
  const Vec2 arrowhead[] = {{0, 0}, {4, 0}, {4, 4}, {2, 1}, {0, 4}};
  EXPECT_TRUE(IsPointInPolygon({2, 0.5f}, arrowhead));
  EXPECT_FALSE(IsPointInPolygon({2, 2}, arrowhead));
  // The arguments are a point and a direction for each line. Lines have no ends: (4, 4) is twice
  // the first direction away. Parallel ones give no result.
  EXPECT_EQ(LineLineIntersection({}, {2, 2}, {4, 0}, {0, 1}), (Vec2{4, 4}));
  EXPECT_FALSE(LineLineIntersection({}, {1, 1}, {4, 0}, {2, 2}));
  EXPECT_EQ(LinePlaneIntersection({1, 0}, {0, 2}, {0, -1}, {9, 3}), (Vec2{1, 3}));
  EXPECT_EQ(Utils::Bezier::BezierCurve({}, {1, 2}, {2, 2}, {3, 0}, 0.5f), (Vec2{1.5f, 1.5f}));
  // A parameter beyond 1 is held at the curve's end.
  EXPECT_EQ(Utils::Bezier::BezierCurve({}, {1, 2}, {2, 2}, {3, 0}, 1.5f), (Vec2{3, 0}));
  // The first tick fires at once. The third fires because 1.2 seconds have passed in all, although
  // it is just 0.8 after the first.
  Utils::DeltaTimer timer(1);
  for (bool fires : {true, false, true}) EXPECT_EQ(timer.Tick(0.4f), fires);
}

TEST_F(Toolbox, WordsAreFoundWhereverTheyStand) {
  HashTrie trie;
  // The list holds an empty word and a duplicate on purpose; neither may upset the search, and
  // both keep their place in the numbering.
  trie.Build({"x", "bad", "", "aab", "坏蛋", "x"});
  // In "aaab" the match from the first letter fails at the third, so the search must start again
  // one letter on. Masks count characters, not bytes, and case matters.
  for (auto [text, masked] :
       {std::pair{"so bad", "so ***"}, {"BAD", "BAD"}, {"aaab", "a***"}, {"大坏蛋", "大**"}, {"", ""}})
    EXPECT_EQ(trie.Replace(text, '*'), masked);
  // The word stands at characters 1 to 2, both included, and is number 4 in the list, counted from
  // 0. For the doubled "x" the later number, 5, wins.
  EXPECT_EQ(trie.FindFirst("大坏蛋x"), (WordsSearchResult{"坏蛋", 1, 2, 4}));
  EXPECT_EQ(trie.FindFirst("x")->Index, 5);
  EXPECT_THROW(trie.Build({"a"}, {}), std::invalid_argument);
  // Each of these characters takes three bytes in UTF-8, so a limit of 7 keeps two whole ones
  // instead of splitting the third.
  EXPECT_EQ(Utils::BadWordChecker::CheckWordLenth("大坏蛋", 7), "大坏");
}

TEST_F(Toolbox, Conversions) {
  // A backslash separates folders just when the path has no forward slash.
  EXPECT_EQ(Utils::String::GetFilePathLast("a/b\\c"), "b\\c");
  EXPECT_EQ(Utils::String::GetFilePathLast("b\\c"), "c");
  EXPECT_TRUE(Utils::String::IsInt("-") && !Utils::String::IsInt("1.5"));
  EXPECT_EQ(Utils::ConvertInt("") + Utils::ConvertInt("7") + Utils::ConvertInt("x"), 7);
  EXPECT_EQ(log.errors, 1);
}

TEST_F(Toolbox, CellValues) {
  // Values are stored in ten-thousandths and cut off, not rounded: 0.57 has no exact binary form
  // and lands just below 5700. Numbers too large stop at the maximum.
  const std::pair<const char*, int64_t> fixed[] = {{"1.5", 15000}, {"0.57", 5699}, {"0.00015", 1},
                                                   {"", 0},        {"x", 0},       {"1e300", INT64_MAX}};
  for (const auto& [cell, value] : fixed) EXPECT_EQ(engine::FromText<bint>(cell).value, value) << cell;
  EXPECT_EQ(engine::FromText<CellVector>("1,x,3").ToText(), "1,0,3,0");
  // The last two numbers are a size, so the far corner is (1 + 4, 2 + 6).
  EXPECT_EQ(DataTableExtension::ParseRect("1,2,4,6").Max(), (Vec2{5, 8}));
  for (const char* cell : {"1,2,3", "1,2,3,x", "1,2,3,256"})
    EXPECT_THROW(DataTableExtension::ParseColor32(cell), std::invalid_argument) << cell;
}

TEST_F(Toolbox, ContainersRecordTheirChanges) {
  struct Stack {
    int32_t id;
    int32_t static_id() const { return id; }
  };
  LoadTable("Item");
  std::vector<std::any> changes;
  engine::EventOf<GlobalDataUpdatedEventArgs>().Add(
      app.Lifetime(), [&](auto& e) { changes.insert(changes.end(), e.Data.begin(), e.Data.end()); });
  DataBindingContainer<Stack, DRItem> bound;
  bound.UpdateData(7, {204001});
  bound.UpdateData(8, {1});  // no such row
  bound.DeleteData(8);
  EXPECT_EQ(std::pair(bound.GetIdByStaticId(204001), bound.GetIdByStaticId(1)), std::pair(7L, -1L));
  StringKeyValueContainer<Stack> keyed;
  keyed.UpdateData("a", std::make_shared<Stack>(3));
  keyed.RemoveData("b");
  EXPECT_EQ(keyed.FindData([](auto& stack) { return stack.id == 3; }).size(), 1u);
  // Posting again must not repeat changes already posted: five calls still yield three in all.
  for (int i = 0; i < 5; ++i) DataContainerUpdateEventManager::PostAllEvent();
  Play(0.2);
  // Stops the test on a mismatch, because back() on an empty vector is undefined.
  ASSERT_EQ(changes.size(), 3u);
  using Left = std::map<std::string, std::shared_ptr<Stack>>;
  EXPECT_TRUE(std::any_cast<Left>(changes.back()).contains("a"));
}

TEST_F(Toolbox, FolderStorage) {
  DataFolder folder;
  const FolderStorage storage("Da/ta", folder.path);
  // The slash is dropped from the storage's name, backslashes become slashes, and the flag creates
  // the folders that the next check relies on.
  EXPECT_EQ(storage.GetUsablePathFor("a\\b/", true), folder.path + "/Data/a/b");
  EXPECT_TRUE(storage.ExistsDirectory("a") && !storage.Exists("a"));
  EXPECT_EQ(storage.GetUsablePathFor("a/../../../x"), folder.path + "/Data/x");  // nothing leaves the folder
  storage.Delete("missing");
  // The folder still holds "b", so deletion has to take its contents too.
  storage.DeleteDirectory("a");
  EXPECT_THAT(storage.GetDirectories(""), testing::IsEmpty());
}
