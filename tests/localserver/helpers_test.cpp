// The helpers that handlers share.
#include "../ui/player_screens.h"
#include "framework/constants.h"
#include "localserver/checks.h"
#include "localserver/limits.h"
#include "util/time_help.h"

using namespace localserver;

namespace {
struct Pocket {
  int32_t coins = 0;
  // The record is found in the file by this name and not by that of the type, so the type can be
  // renamed without losing saved data.
  static constexpr auto kStoredAs = "Purse";
  DESCRIBE(coins)
};
}  // namespace

TEST(ServerRecords, KeepTheirDataUnderANewName) {
  const App app;
  const DataFolder folder;
  const std::string file = folder.path + "/player.json";
  engine::WriteFile(file, R"({"Purse":{"coins":3}})");
  EXPECT_EQ(Player(file).Get<Pocket>().coins, 3);
}

TEST(ServerLimits, StartAgainWithTheirPeriod) {
  constexpr int64_t kDay = Utils::TimeHelp::day;  // kMidnight is Thursday, the first of a month
  // A week ends at Monday's midnight and not after seven days: from Thursday that is 4 days.
  // still_refused is the last second of the period.
  const struct {
    Period period;
    int64_t still_refused, allowed;
  } cases[] = {{Period::day, kDay - 1, kDay},
               {Period::week, 4 * kDay - 1, 4 * kDay},
               {Period::month, 31 * kDay - 1, 31 * kDay}};
  for (auto& c : cases) {
    Player player("");
    engine::Random random{1};
    const std::string none;
    auto use = [&](int64_t after, int32_t times, int32_t id = 1) {
      CallContext call{player, none, none, kMidnight + after, random};
      UseLimit(call, {"Shop", id, c.period}, 3, times);
    };
    use(0, 2);
    // Two of three are used, so 2 more are too many. INT32_MAX would overflow if it were simply
    // added to the count, and a negative number would give uses back.
    for (int32_t times : {2, 0, -1, INT32_MAX}) EXPECT_THROW(use(0, times), Refusal);
    use(0, 1);
    use(0, 3, 2);
    EXPECT_THROW(use(c.still_refused, 1), Refusal);
    use(c.allowed, 3);
    EXPECT_THROW(use(0, 1), Refusal) << "the clock was set back";
  }
}

TEST_F(PlayerScreens, GrantUnpacksWhatOnlyStandsForGoods) {
  constexpr int32_t kPatrolGold = 219001, kMysteryEquipment = 218001, kChoiceBox = 228001;
  run.Change([&](CallContext& call) {
    // One 219001 stands for 120 gold, so two bring 240; the choice box stays an item.
    EXPECT_EQ(Grant(call, {{kPatrolGold, 2}, {kChoiceBox, 1}}, "Test"),
              (IntMap{{Const::GoldID, 240}, {kChoiceBox, 1}}));
    const IntMap piece = Grant(call, {{kMysteryEquipment, 1}}, "Test");
    EXPECT_EQ(piece.First().first / 100'000, 3);
    // Five times INT32_MAX does not fit an int32_t, so it is refused and does not wrap around.
    EXPECT_THROW(Times({{Const::GoldID, 5}}, INT32_MAX), Refusal);
  });
}
