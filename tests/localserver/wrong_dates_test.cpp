// A player whose device shows wrong dates, beside a twin who does the same under the right ones.
#include "localserver/wrong_dates.h"

#include <gtest/gtest.h>

#include "activity.pb.h"
#include "guild.pb.h"
#include "localserver/accounts.h"
#include "localserver/server.h"
#include "localserver/store.h"
#include "protocol/messages.h"
#include "tables/gift_pack_tables.h"
#include "tables/load.h"
#include "tables/shop_tables.h"
#include "user.pb.h"
#include "util/table.h"

namespace {

using namespace localserver;

// kNoon lies 20,543 whole days and 43,200 seconds after the Unix epoch, so adding whole days lands
// on noon UTC, and half a day more on midnight.
constexpr int64_t kDay = 86'400,
                  kNoon = 1'774'958'400;  // of the day on which he buys a card and a season pass
constexpr int32_t kCard = 1, kSeasonPass = 93550, kAllOpen = 27;

// Days on which he plays, counted from that one, and by how many the device's date is ahead then.
struct Days {
  // Both ends are played: {5, 31, 0, 5} means days 5, 10, 15, 20, 25 and 30.
  int first, last;
  // In days, negative for a date that is behind. A fraction moves the hour: 0.6 turns noon into
  // 02:24 of the next day.
  double ahead = 0;
  int step = 1;
};

// One player on a server of his own, who plays a whole story in the constructor and keeps count of
// what he was given. Requests carry the token of the last Visit, so Visit has to come before User,
// Buy and HasPass.
struct Life {
  Server server{""};
  std::string token;
  int64_t requests = 0;
  int card_rewards = 0, videos = 0, gifts = 0;
  std::string passes;  // whether he has the season pass, on days with a right date

  // The twin makes the same visits in the same order, but each under its right date.
  explicit Life(const std::vector<Days>& story, bool is_twin) {
    for (const Days& days : story)
      for (int day = days.first; day <= days.last; day += days.step) {
        Visit(day + (is_twin ? 0 : days.ahead));
        // passes stays empty until the first visit with a right date. A story therefore has to
        // begin with such a visit, or he would buy again on each visit before it.
        if (passes.empty()) Buy();
        // Each award that is granted adds 1. The videos after it are asked for until one is
        // refused, so their number is the day's limit.
        card_rewards += !Ask("rpc/rpc_month_card_award", std::to_string(kCard)).empty();
        while (!Ask("rpc/rpc_buy_energe", "ad").empty()) ++videos;
        Ask("rpc/rpc_get_mail_info", R"({"lang":"1"})");
        // This looks at the story and not at is_twin, so the twin skips the same visits and both
        // lives stay comparable.
        if (days.ahead != 0) continue;
        // One character for each visit that gets here, so comparing two strings compares the pass
        // visit by visit and not just in total.
        passes += HasPass() ? '+' : '-';
        if (day > 0) gifts += !Ask("rpc/rpc_get_mail_award", R"({"id":"1","lang":"1"})").empty();
      }
  }
  // The date is in days from kNoon. PassBy gets the difference from the present clock in seconds,
  // which may be negative: from day 0 to day -20 it is -1,728,000. So a twin can start at day 0
  // after the first life has ended on day 31.
  void Visit(double date) {
    auto& app = engine::App::Current();
    app.PassBy(double(kNoon) + date * double(kDay) - double(engine::Now().unix_ms) / 1000);
    app.Step(0.001);
    // The same device opens a new session on each visit, which leads back to the same player with
    // a fresh token.
    gameserver::Tokens session;
    engine::ReadRecord(Ask("session/open", R"({"Kind":"device","Id":"a","Create":true})"), session);
    token = session.Auth;
  }
  std::string Ask(const std::string& name, const std::string& body = "") {  // "" when it is refused
    std::string answer;
    // The reply is written to a local variable that is returned right after Send, so the server
    // has to answer within Send. A request that is done but has an empty body counts as refused
    // too.
    server.Send({name, token, body, ++requests}, [&](const gameserver::Reply& reply) {
      if (reply.Result == gameserver::Reply::Done) answer = reply.Body;
    });
    return answer;
  }
  gameserver::User User() {
    gameserver::Account account;
    engine::ReadRecord(Ask("account"), account);
    return account.User;
  }
  // Changes the stored player directly instead of sending requests. The level comes first, then
  // the card and the pass are sold within the same change.
  void Buy() {
    server.Change(User().Id, [](CallContext& call) {
      call.player.Change<proto::user::LevelInfo>().set_level_now(kAllOpen);
      SellMonthCard(call, *Utils::Table::Load<DRMonth>(kCard));
      for (auto* group : Groups())
        if (group->sell) group->sell(call, *Utils::Table::Load<DRShop>(kSeasonPass));
    });
  }
  // He counts as having the pass when the answer lists any gear.
  bool HasPass() {
    const std::string season = Ask("rpc/rpc_season_pass", R"({"action":"GET"})");
    return !FromJson<proto::activity::RspSeasonPass>(season).list().list().gear().empty();
  }
};

TEST(WrongDates, CostNothingThatIsPaidForStopNoDayAndRenewNothing) {
  constexpr double kNoDate = -20'543;  // 1970
  const struct {
    const char* what;
    std::vector<Days> days;
    int lost = 0;  // a day that begins under an earlier date brings nothing new
  } stories[] = {
      {"right", {{0, 31}}},
      {"ahead once", {{0, 0}, {0, 0, 400}, {1, 9}, {28, 31}}},
      {"ahead for a day", {{0, 0}, {1, 1, 20}, {2, 9}, {28, 31}}},
      {"ahead twice", {{0, 0}, {0, 0, 30}, {1, 1}, {1, 1, 19}, {2, 9}, {28, 31}}},
      {"ahead twice by the same date", {{0, 0}, {0, 0, 400}, {1, 5}, {5, 5, 395}, {6, 9}, {28, 31}}},
      {"ahead twice in a row", {{0, 0}, {1, 1, 10}, {2, 2, 20}, {3, 9}, {28, 31}}},
      {"ahead for several days", {{0, 0}, {1, 5, 20}, {6, 9}, {28, 31}}},
      {"ahead for more than a week", {{0, 0}, {1, 8, 20}, {9, 31}}},
      {"a little ahead for several days", {{0, 0}, {1, 5, 3}, {6, 9}, {28, 31}}},
      {"ahead once, and plays every fifth day", {{0, 0}, {0, 0, 400}, {5, 31, 0, 5}}},
      {"to the end of the calendar", {{0, 0}, {0, 0, 2'912'353}, {1, 9}, {28, 31}}},
      {"back once", {{0, 0}, {0, 0, -20}, {1, 9}, {28, 31}}},
      {"back for a day", {{0, 0}, {1, 1, -20}, {2, 9}, {28, 31}}, 1},
      {"back for weeks", {{0, 0}, {1, 21, -80}, {22, 31}}, 1},
      {"back and forth", {{0, 0}, {0, 0, -20}, {0, 0}, {0, 0, 7}, {0, 0, -9}, {0, 0, 7}, {1, 9}, {28, 31}}},
      {"flat battery", {{0, 0}, {1, 9, kNoDate}, {10, 12}, {28, 31}}, 1},
      {"long absence", {{0, 0}, {28, 31}}},
      {"absence, then a flat battery", {{0, 0}, {20, 20}, {21, 23, kNoDate}, {24, 31}}, 1},
      {"absence, then back to its beginning", {{0, 0}, {20, 20}, {20, 20, -19}, {21, 31}}},
      {"over midnight and back", {{0, 0}, {0, 0, 0.6}, {0, 0}, {0, 0, 0.6}, {1, 9}, {28, 31}}},
      {"always in another time zone", {{0, 0}, {1, 31, 0.6}}},
  };
  engine::App app{{.unix_ms = kNoon * 1000}};
  LoadAllTables();
  for (const auto& [what, days, lost] : stories) {
    SCOPED_TRACE(what);
    // Both lives run one after the other on the same app clock, each with its own server.
    const Life life(days, false), twin(days, true);
    // A lost day costs one card reward and this many videos. Passes and gifts get no such
    // allowance, as they are counted under right dates.
    const int each_day = 3;
    EXPECT_EQ(life.card_rewards, twin.card_rewards - lost);
    EXPECT_EQ(life.videos, twin.videos - lost * each_day);
    EXPECT_EQ(life.passes, twin.passes);
    EXPECT_EQ(life.gifts, twin.gifts);
  }
}

TEST(WrongDates, ASeasonPassBoughtUnderOneCountsForTheRealSeason) {
  engine::App app{{.unix_ms = kNoon * 1000}};
  LoadAllTables();
  // An empty story makes no visits and buys nothing, so the test sets each date itself.
  Life life({}, false);
  life.Visit(7);
  life.Visit(69);
  life.Buy();
  // The purchase was made on day 69. These earlier days are the real ones, and the pass has to
  // show on each of them.
  for (const double date : {9, 10, 20}) {
    life.Visit(date);
    EXPECT_TRUE(life.HasPass()) << "on day " << date;
  }
}

TEST(WrongDates, ChangeNoNumberThatAPlayerHasTyped) {
  engine::App app{{.unix_ms = kNoon * 1000}};
  LoadAllTables();
  // The digits read like a Unix time 300 days on, between day 0 and the jump to day 400. Whatever
  // shifts stored times after a wrong date must leave such text alone.
  const std::string number = std::to_string(kNoon + 300 * kDay);
  Life life({}, false);
  life.Visit(0);
  life.server.Change(life.User().Id, [&](CallContext& call) {
    call.player.Change<ChosenName>().name = number;
    call.player.Change<proto::guild::GuildInfo>().set_notice(number);
  });
  for (const double date : {400, 1, 2}) {
    life.Visit(date);
    EXPECT_EQ(life.User().UserName, number) << "on day " << date;
  }
  life.server.Change(life.User().Id, [&](CallContext& call) {
    EXPECT_EQ(call.player.Get<proto::guild::GuildInfo>().notice(), number);
  });
}

// For a week of play each date begins at most one more day.
TEST(WrongDates, ThatComeAgainAndAgainBeginFewDays) {
  constexpr double kMidnight = 0.5, kSeconds = 1 / 86'400.0;
  const struct {
    std::vector<double> before, round;
    // Days expected to begin, counted by card rewards. In the first case 18 visits show only dates
    // 0, 2 and 3, hence 3. In the fourth, 25 visits show three dates but begin 5 days: a date may
    // count again, though not on each round. The third case steps over one midnight, nine seconds
    // to either side.
    int days;
  } cases[] = {
      {{0, 2}, {3, 2}, 3},
      {{0, 1, 2}, {3, 2}, 4},
      {{0, 2}, {2 + kMidnight + 9 * kSeconds, 2 + kMidnight - 9 * kSeconds}, 3},
      {{0}, {2, 4, 0}, 5},
      {{0}, {20, 0}, 2},
      {{0, 20}, {10, 15, 20}, 4},
  };
  engine::App app{{.unix_ms = kNoon * 1000}};
  LoadAllTables();
  for (const auto& [before, round, days] : cases) {
    std::vector<Days> story;
    // Each date becomes a visit on day 0 with the device that far ahead. Each case starts with
    // date 0, a right one, so he buys once, on the first visit.
    for (const double date : before) story.push_back({0, 0, date});
    for (int i = 0; i < 8; ++i)
      for (const double date : round) story.push_back({0, 0, date});
    EXPECT_EQ(Life(story, false).card_rewards, days) << testing::PrintToString(round);
  }
}

}  // namespace
