// A call that the server never answers costs patience, never more: whoever has pressed nothing can press
// everything, his fight goes on, and his game does not ask more and more.
#include "battle/battle_run.h"
#include "data/guild/guild.h"
#include "ui/player_screens.h"

namespace {

// What the game has sent by itself since the login.
std::set<std::string> Kinds(const TestLink& link) {
  // The set keeps each name once. Calls of the session are left out, so that the tests do not take
  // away the login itself.
  std::set<std::string> names;
  for (const auto& request : link.sent)
    if (!request.Name.starts_with("session/")) names.insert(request.Name);
  return names;
}

const gameserver::Reply kLost{gameserver::Reply::Lost, ""};

TEST_F(PlayerScreens, ACallWithoutAnAnswerIsNoBurden) {
  constexpr int kMinutes = 5, kMostEachMinute = 20;
  OpenAllFunctions(run);
  // Joining comes before the login, so that the calls of a guild's member are among the names
  // collected below.
  Await(Global<Guild>().RpcGuildApplyJoin("100101"));
  Utils::UI::OpenUI("UIMain");
  run.Login();
  run.Play(5);
  // The names are gathered once, before the loop, so clearing the sent requests inside it does no
  // harm.
  for (const std::string& name : Kinds(*run.link)) {
    // The assignment replaces the refusal before it, so exactly one call is lost at a time.
    run.link->refuse = {{name, kLost}};
    run.link->CloseLines();  // so that everything is read again
    int covered = 0;
    // The ten seconds before zero let the first rereading pass. The requests are then counted over
    // five minutes, at most 5 * 20 = 100. A cover over the screen counts from the start.
    for (int second = -10; second < kMinutes * 60; ++second) {
      if (second == 0) run.link->sent.clear();
      run.Play(1, 0.5);
      covered += run.Covered();
    }
    EXPECT_EQ(covered, 0) << name;
    EXPECT_LE(run.link->sent.size(), kMinutes * kMostEachMinute) << name;
  }
}

// After each loss all records are read again.
TEST_F(PlayerScreens, ALineThatKeepsBreakingIsNoBurden) {
  constexpr int kMinutes = 9, kMostEachMinute = 20;
  OpenAllFunctions(run);
  Utils::UI::OpenUI("UIMain");
  // In the first pass the line breaks every 3 s. In the second it breaks once, but one of the
  // calls is then always answered as unauthorized.
  for (const char* refused : {"", "rpc/rpc_all_wall"}) {
    run.Login();
    run.link->refuse = {{refused, {gameserver::Reply::Unauthorized, "whatever the session"}}};
    run.link->sent.clear();
    int covered = 0;
    // 9 * 20 = 180 turns of 3 s make nine minutes. The limit is also 180 requests, one for each
    // loss, so reading all records every time would exceed it.
    for (int loss = 0; loss < kMinutes * 20; ++loss) {
      if (loss == 0 || !*refused) run.link->CloseLines();
      run.Play(3);
      covered += run.Covered();
      if (loss == 0) EXPECT_EQ(run.link->Count("account"), 1) << "the first one is made good at once";
    }
    EXPECT_EQ(covered, 0) << refused;
    EXPECT_LE(run.link->sent.size(), kMinutes * kMostEachMinute) << refused;
  }
  run.link->sent.clear();
  // A purchase by the player ends the growing delay, so the next loss is made good at once again.
  Await(AskText({"rpc_buy_energe", "ad", true}));
  run.link->CloseLines();
  run.Play(3);
  EXPECT_EQ(run.link->Count("account"), 1) << "who plays has what he has bought";
}

TEST_F(PlayerScreens, ReadingsThatNobodyPressedForKeepABoundedDistance) {
  auto& server = Global<ServerConnection>();
  // Every rereading asks for the account once, so its count is the number of readings.
  const auto readings = [&](double seconds) {
    run.link->sent.clear();
    run.Play(seconds, 1);
    return run.link->Count("account");
  };
  // Each renewal reports another unanswered call, which keeps the readings going for as long as
  // this listener lives.
  const int again = server.Renewed.Add(Owner(run.ears), [&] { server.Unanswered.Raise(false); });
  server.Unanswered.Raise(false);
  // The delays add up to readings at minutes 1, 3, 7, 15, 25, 35, 45 and 55. The second hour has
  // those from 65 to 115.
  EXPECT_EQ(readings(3600), 8) << "after 1, 2, 4, 8 minutes, then every ten";
  EXPECT_EQ(readings(3600), 6);
  server.Renewed.Remove(again);
  // The reading that was already due still comes. Nothing reports trouble after it, so no other
  // follows.
  EXPECT_EQ(readings(3600), 1);
  server.Unanswered.Raise(false);
  // The distance has fallen back to one minute, so 70 s are enough for one reading.
  EXPECT_EQ(readings(70), 1) << "it was quiet";
}

// Screens listen to Renewed. What was not answered the first time must reach them, too, and at once.
TEST_F(PlayerScreens, ScreensAreToldOfReadsThatAreAnsweredLate) {
  // A server that reports an error of its own must be treated like one that is silent.
  const gameserver::Reply full{gameserver::Reply::Refused, R"({"code":0,"message":"SystemError"})"};
  for (const gameserver::Reply& trouble : {kLost, full}) {
    int told = 0;
    // The listener belongs to ears and so ends with this pass. It would otherwise count into a
    // variable that is gone.
    Living ears;
    Global<ServerConnection>().Renewed.Add(Owner(ears), [&] { ++told; });
    run.link->refuse = {{"rpc/rpc_all_wall", trouble}, {"rpc/rpc_all_wall_lord", trouble}};
    run.link->CloseLines();
    run.Play(10);
    EXPECT_EQ(told, 1) << "all others";
    run.link->refuse.clear();
    // The missed reads are repeated after a minute, so 65 s cover one repetition.
    run.Play(65);
    EXPECT_EQ(told, 2) << trouble.Body;

    run.link->refuse = {{"rpc/rpc_all_wall", trouble}};
    run.Login();
    run.Play(20);
    run.link->refuse.clear();
    run.Play(65);
    EXPECT_EQ(told, 3) << "a login reads them, too";
  }
}

TEST(Battle, IsNeverCoveredByACallThatWasNotPressedThere) {
  BattleRun run;
  run.errors_expected = true;
  // The names are taken before the battle begins and so are those of the login.
  const auto kinds = Kinds(*run.link);
  // Without waves no enemy can end the battle or open anything that would count as a cover.
  run.Start({.waves = false});
  for (const std::string& name : kinds) {
    run.link->refuse = {{name, kLost}};
    run.link->CloseLines();
    for (int i = 0; i < 4; ++i) {
      run.Play(0.5);
      EXPECT_FALSE(run.Covered()) << name;
    }
  }
}

}  // namespace
