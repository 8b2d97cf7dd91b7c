/*
 * Checks how many items a drop row yields under its rule, through nested drops and in a circle,
 * against a small table written here.
 */
#include "data/player/drop_tables.h"

#include <gmock/gmock.h>

#include "engine/core/log_book.h"
#include "tables/load.h"

namespace {

// Id, rule, rolls, further drops, items.
std::string Drop(int id, int type, int count, const std::string& drops, const std::string& items) {
  return "\t" + std::to_string(id) + "\t" + std::to_string(type) + "\t" + std::to_string(count) + "\t" +
         drops + "\t\t" + items + "\t\t\t\t\t\t\t\t\n";
}

TEST(Drops, FollowTheRuleOfTheirRow) {
  engine::App app;
  auto& log = engine::App::State<engine::LogBook>();
  log.quiet = true;
  ASSERT_TRUE(LoadTable("Drop", Drop(1, 1, 3, "", "(7,2,0);(0,5,0);(0,0,9)") +
                                    Drop(2, 2, 1, "", "(1,1,0);(2,1,0)") +
                                    Drop(3, 3, 1, "", "(1,1,100);(2,1,0);(0,1,100)") +
                                    Drop(4, 1, 2, "(1,1);(99,0)", "(5,5,5)") + Drop(5, 1, 1, "(5,1)", "") +
                                    Drop(6, 4, 1, "", "(1,1,1)") + Drop(7, 2, 1000, "", "(1,1,30);(2,1,70)") +
                                    Drop(8, 1, 1, "(9,1)", "") + Drop(9, 1, 1, "", "(7,2,0)")));
  // Drop 1 gives 3 rolls of 2 pieces of item 7, so 6; its two entries with item 0 add nothing.
  // Drop 4 runs drop 1 twice, so 12. Drop 5 leads back to itself and ends with nothing.
  struct {
    int32_t drop;
    size_t items;
  } const cases[] = {{1, 6}, {2, 0}, {3, 1}, {4, 12}, {5, 0}, {6, 0}, {99, 0}};
  for (auto& c : cases) EXPECT_EQ(ProcessDropData(c.drop).size(), c.items) << c.drop;
  EXPECT_TRUE(log.Find("掉落表循环嵌套次数过多")) << "a circle ends";
  EXPECT_EQ(ProcessDropList({1, 3}).size(), 7u);
  EXPECT_EQ(AnalysisGuarantee(8), 7);
  EXPECT_EQ(AnalysisGuarantee(99), 0);

  int first = 0;
  for (auto& item : ProcessDropData(7)) first += item.Item == 1;
  // Weight 30 of 100 over 1000 rolls gives about 300; 60 is some four standard deviations, so
  // chance will hardly ever break this.
  EXPECT_NEAR(first, 300, 60);
}

}  // namespace
