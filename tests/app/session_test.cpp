// The session with the game server: how it is opened, lost and found again.
#include "app/hub/ask.h"
#include "data/wallet.h"
#include "engine/services/settings.h"
#include "player_run.h"
#include "user.pb.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

const gameserver::Reply kRefused{gameserver::Reply::Refused, R"({"code":3,"message":"no"})"};

TEST(Session, ADeadLineIsTriedFiveTimesThenThePlayerIsAsked) {
  PlayerRun run;
  run.Login();
  ASSERT_EQ(run.entered, 1);
  run.link->dead = true;
  run.link->sent.clear();
  run.link->CloseLines();
  const double lost = Now().real;
  std::vector<int> tries;
  auto Watch = [&](double from, double seconds) {
    tries.clear();
    while (Now().real < from + seconds) {
      run.link->sent.clear();
      run.app.Step(0.1);
      if (run.link->Count("session/refresh") && (tries.empty() || Now().real - from > tries.back() + 5))
        tries.push_back(int(std::lround(Now().real - from)));
    }
  };
  Watch(lost, 50);
  EXPECT_THAT(tries, ElementsAre(1, 11, 21, 31, 41));
  EXPECT_TRUE(run.Covered());
  EXPECT_THAT(run.questions, IsEmpty());
  run.Play(2);
  ASSERT_EQ(run.questions.size(), 1u);
  EXPECT_EQ(run.questions[0].content, "Tips_NetFail");
  EXPECT_EQ(run.session->NetState(), InitController::Disconnect);
  EXPECT_FALSE(run.Covered());
  EXPECT_THAT(run.tips, IsEmpty());

  run.questions[0].OnOk();
  Watch(Now().real, 12);
  EXPECT_THAT(tries, ElementsAre(1, 11));
}

TEST(Session, IsFoundAgainByRefreshOrByANewLogin) {
  for (bool by_refresh : {true, false}) {
    PlayerRun run;
    run.Login();
    const auto first = run.session->connection();
    int recovered = 0;
    run.session->Recovered.Add(Owner(run.ears), [&] { ++recovered; });
    run.link->dead = true;
    run.link->CloseLines();
    run.Play(5);
    EXPECT_EQ(run.session->NetState(), InitController::Reconnect_);

    run.link->dead = false;
    if (!by_refresh)
      run.link->refuse["session/refresh"] = {gameserver::Reply::Refused, "Refresh token invalid or expired"};
    run.link->sent.clear();
    run.Play(10);
    EXPECT_EQ(run.session->NetState(), InitController::Normal) << by_refresh;
    EXPECT_EQ(run.link->Count("session/open"), by_refresh ? 0 : 1);
    EXPECT_EQ(run.session->connection().Socket == first.Socket, by_refresh);
    EXPECT_EQ(recovered, 1);
    EXPECT_EQ(run.entered, 1);
    EXPECT_FALSE(run.Covered());
    // What the server said meanwhile was not heard, so it is read again.
    EXPECT_EQ(run.link->Count("storage/list"), 2);

    // The newest socket is heard, once.
    int heard = 0;
    run.session->Received.Add(Owner(run.ears), [&](auto&) { ++heard; });
    run.link->Say(6, "{}");
    run.Play(0.2);
    EXPECT_EQ(heard, 1);
  }
}

TEST(Session, ALoginThatFailsEndsInAQuestionThatRunsItAgain) {
  for (std::string refused : {"session/open", "account", "rpc/rpc_server_info", "storage/list"}) {
    PlayerRun run;
    run.link->refuse[refused] = kRefused;
    run.Login();
    EXPECT_EQ(run.entered, 0) << refused;
    EXPECT_FALSE(run.Covered()) << refused;
    ASSERT_EQ(run.questions.size(), 1u) << refused;
    run.link->refuse.clear();
    run.questions[0].OnOk();
    run.Play(2);
    EXPECT_EQ(run.entered, 1) << refused;
    EXPECT_EQ(run.questions.size(), 1u) << refused;
  }
}

TEST(Session, ALineThatIsLostDuringTheLoginEndsInTheSameQuestion) {
  PlayerRun run;
  run.link->delay = 0.3;
  Utils::Game::VisitorLogin();
  run.Play(0.8);  // the session stands, the data are on their way
  EXPECT_TRUE(Global<LoginBatch>().Running());
  run.link->dead = true;
  run.link->CloseLines();
  for (int i = 0; i < 70 && run.questions.empty(); ++i) run.Play(1);
  EXPECT_FALSE(run.Covered());
  run.Play(70);
  ASSERT_EQ(run.questions.size(), 1u);
  EXPECT_EQ(run.entered, 0);
  run.link->dead = false;
  run.questions[0].OnOk();
  run.Play(5);
  EXPECT_EQ(run.entered, 1);
  EXPECT_EQ(run.session->NetState(), InitController::Normal);
  EXPECT_FALSE(run.Covered());
}

TEST(Session, ABannedPlayerCanOnlyLeave) {
  PlayerRun run;
  run.link->refuse["session/open"] = {gameserver::Reply::Refused, "User account banned"};
  run.Login();
  ASSERT_EQ(run.questions.size(), 1u);
  EXPECT_EQ(run.questions[0].content, "Notification_Baned_Content");
  run.Play(60);
  EXPECT_EQ(run.questions.size(), 1u);
}

TEST(Session, AGuestKeepsHisProgressWhenHeSignsInWithThePlatform) {
  DataFolder folder;
  std::string guest;
  {
    PlayerRun run(folder.path);
    run.Login();
    guest = run.session->connection().Account.User.Id;
  }
  const auto AsGoogle = [](PlayerRun& run) {
    App::State<PlatformLogin>().SignIn = [](AccountType) -> Task<AccountInfo> {
      AccountInfo account;
      account.loginType = AccountType::Google;
      account.sucess = true;
      account.token = "test:anna";
      co_return account;
    };
    Utils::Game::GoogleLogin();
    run.Play(2);
    return run.session->connection().Account.User.Id;
  };
  {
    PlayerRun run(folder.path);
    EXPECT_EQ(AsGoogle(run), guest);
    EXPECT_EQ(InitController::GetLoginType(), LoginType::Google);
    EXPECT_EQ(run.link->Count("account/link"), 1);
  }
  PlayerRun run(folder.path);
  EXPECT_EQ(AsGoogle(run), guest);
  EXPECT_EQ(run.link->Count("account/link"), 0);
  run.session->LoginOut(false);
  EXPECT_FALSE(App::State<engine::Secrets>().Has("0540"));
}

TEST(Ask, ReportsFailuresByKind) {
  PlayerRun run;
  run.Login();
  struct Case {
    gameserver::Reply reply;
    std::string tip;
  };
  const Case cases[] = {
      {{gameserver::Reply::Refused, R"({"code":3,"message":"x"})"}, "Tips_GoldNotEnough"},
      {{gameserver::Reply::Refused, R"({"code":0,"message":"x"})"}, ""},
      {{gameserver::Reply::Refused, "ActivityNotOpen"}, "Tips_NotOpen"},
      {{gameserver::Reply::Refused, "SystemError"}, ""},
      {{gameserver::Reply::Lost, ""}, "Failed to receive data"},
      {{gameserver::Reply::Done, "no json"}, ""},
  };
  for (auto& c : cases) {
    run.tips.clear();
    run.link->refuse["rpc/rpc_x"] = c.reply;
    auto asking = Ask<proto::user::LevelInfo>({"rpc_x", "", true});
    EXPECT_TRUE(run.Covered());
    EXPECT_FALSE(Finish(std::move(asking)));
    EXPECT_EQ(run.tips, c.tip.empty() ? std::vector<std::string>{} : std::vector{c.tip}) << c.reply.Body;
    EXPECT_FALSE(run.Covered()) << c.reply.Body;
  }
}

TEST(Ask, TouchesOnlyItsOwnOverlayAndItsOwnLogin) {
  PlayerRun run;
  run.Login();
  run.link->delay = 1;
  auto slow = Ask<proto::user::LevelInfo>({"rpc_level_Info", "", true});
  run.Play(0.5);
  run.link->delay = 0;
  EXPECT_TRUE(Finish(Ask<proto::user::LevelInfo>({"rpc_level_Info"})));
  run.link->refuse["rpc/rpc_x"] = kRefused;
  EXPECT_FALSE(Finish(AskText({"rpc_x"})));
  EXPECT_TRUE(run.Covered());
  EXPECT_TRUE(Finish(std::move(slow)));
  EXPECT_FALSE(run.Covered());

  run.link->delay = 1;
  auto late = Ask<proto::user::LevelInfo>({"rpc_level_Info"});
  run.Play(0.5);
  run.link->delay = 0;
  Global<LoginBatch>().LoadData();
  EXPECT_FALSE(Finish(std::move(late)));
}

TEST(Ask, WithoutASessionNothingIsSentAndTheSessionIsLookedFor) {
  PlayerRun run;
  run.Login();
  run.session->LoginOut(false);
  run.Play(0.2);
  run.tips.clear();
  run.link->sent.clear();
  EXPECT_FALSE(Finish(AskText({"rpc_level_Info", "", true})));
  EXPECT_EQ(run.link->Count("rpc/rpc_level_Info"), 0);
  EXPECT_THAT(run.tips, IsEmpty());
  EXPECT_EQ(run.session->NetState(), InitController::Reconnect_);
}

}  // namespace
