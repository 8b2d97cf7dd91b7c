// The session with the game server: how it is opened, lost and found again.
#include "data/core/ask.h"
#include "engine/host/device.h"
#include "engine/services/events.h"
#include "engine/services/settings.h"
#include "platform/channel_player.h"
#include "player_helpers.h"
#include "protocol/process_err_code.h"
#include "user.pb.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A refusal in the server's own JSON form, for tests that need some failure and do not care which.
const gameserver::Reply kRefused{gameserver::Reply::Refused, R"({"code":3,"message":"no"})"};

// The tries begin one second after the loss and follow each other every ten seconds. The question
// comes only when the fifth has had its time too, between 50 and 52 seconds.
TEST(Session, ADeadLineIsTriedFiveTimesThenThePlayerIsAsked) {
  PlayerRun run;
  run.Login();
  ASSERT_EQ(run.entered, 1);
  run.link->dead = true;
  run.link->sent.clear();
  // This call waits through the whole outage. It shows that a waiting press keeps the overlay up
  // during the tries, but not over the question.
  auto pressed = AskText({"rpc_up_evolve", "", true});
  run.link->CloseLines();
  const double lost = Now().real;
  std::vector<int> tries;
  // Notes the rounded second of each try, counted from the given time. The list of sent calls is
  // emptied before each step, so the count speaks of that step alone. Requests within five seconds
  // of the last noted one belong to the same try: after one at 1, another at 3 is not noted, but
  // one at 11 is.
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
  EXPECT_FALSE(run.Asked());
  run.Play(2);
  EXPECT_TRUE(run.Asked());
  EXPECT_EQ(run.session->NetState(), DisconnectState::Disconnect);
  EXPECT_FALSE(run.Covered());
  EXPECT_THAT(run.Texts("UITips"), IsEmpty());
  run.Play(35);
  EXPECT_FALSE(run.Covered() || pressed.Done()) << "what still waits does not cover the question";

  engine::Press("OnClickOk");
  // The answer to the question starts a new series with its own zero, so the tries come again at 1
  // and 11 seconds.
  Watch(Now().real, 12);
  EXPECT_THAT(tries, ElementsAre(1, 11));
}

TEST(Session, IsFoundAgainByRefreshOrByANewLogin) {
  for (bool by_refresh : {true, false}) {
    PlayerRun run;
    run.Login();
    const auto first = run.session->connection();
    int recovered = 0;
    Global<ServerConnection>().Recovered.Add(Owner(run.ears), [&] { ++recovered; });
    run.link->dead = true;
    run.link->CloseLines();
    // The first try, after about one second, meets the dead link. The line is mended at 5, and the
    // ten seconds played below reach the second try at about 11.
    run.Play(5);
    EXPECT_EQ(run.session->NetState(), DisconnectState::Reconnect);

    run.link->dead = false;
    // A refused refresh token leaves only a new login. That opens a session with another socket,
    // while a refresh keeps the old one. In both cases the player must not enter the main scene a
    // second time.
    if (!by_refresh)
      run.link->refuse["session/refresh"] = {gameserver::Reply::Refused, "Refresh token invalid or expired"};
    run.link->sent.clear();
    run.Play(10);
    EXPECT_EQ(run.session->NetState(), DisconnectState::Normal) << by_refresh;
    EXPECT_EQ(run.link->Count("session/open"), by_refresh ? 0 : 1);
    EXPECT_EQ(run.session->connection().Socket == first.Socket, by_refresh);
    EXPECT_EQ(recovered, 1);
    EXPECT_EQ(run.entered, 1);
    EXPECT_FALSE(run.Covered());
    // What the server said meanwhile was not heard, so it is read again.
    EXPECT_EQ(run.link->Count("storage/list"), 3);

    // The newest socket is heard, once.
    int heard = 0;
    run.session->Received.Add(Owner(run.ears), [&](auto&) { ++heard; });
    run.link->Say(6, "{}");
    run.Play(0.2);
    EXPECT_EQ(heard, 1);
  }
}

// Both renew the session, and each renewal ends the other's token.
TEST(Session, APaymentOutlivesTheLoginThatFollowsAnOutage) {
  PlayerRun run;
  run.Login();
  run.link->delay = 0.1;
  // The first try comes about a second after the break and answers take 0.1 seconds here. Moving
  // the end of the outage by 0.04 seconds, which is two steps of the play below, lets the payment
  // meet the renewals at many different points.
  for (double outage = 1.2; outage < 1.6; outage += 0.04) {
    run.link->dead = true;
    run.link->CloseLines();
    auto pressed = AskText({"rpc_buy_energe", "ad", true});
    run.Play(outage, 0.02);
    run.link->dead = false;
    run.Play(25, 0.05);
    EXPECT_TRUE(pressed.Done() && pressed.Get()) << outage;
    // Each round starts with the same count of bought energy, so earlier rounds do not influence
    // whether the server accepts this one.
    run.Change(
        [](auto& call) { call.player.template Change<proto::user::UserEnergeInfo>().clear_times_ad(); });
  }
}

TEST(Session, IsRefreshedInTimeAndItsTokensAreKept) {
  PlayerRun run;
  run.Login();
  // Three hours in steps of five seconds. The session is renewed three times, about once an hour,
  // and never opened anew.
  run.Play(3 * 3600, 5);
  EXPECT_EQ(run.session->NetState(), DisconnectState::Normal);
  EXPECT_EQ(run.link->Count("session/open"), 1);
  EXPECT_EQ(run.link->Count("session/refresh"), 3);
  // The stored token must be the one of the last refresh, not the one that the login brought.
  EXPECT_EQ(App::State<engine::Secrets>().Get("0539", ""), run.session->connection().Session->AuthToken);
}

// Each stage of the login is refused in turn, in a fresh run. Wherever it stops, the overlay must
// go and the question must come. Pressing OK must then run the login to its end and enter exactly
// once.
TEST(Session, ALoginThatFailsEndsInAQuestionThatRunsItAgain) {
  for (std::string refused : {"session/open", "account", "rpc/rpc_server_info", "storage/list"}) {
    PlayerRun run;
    run.link->refuse[refused] = kRefused;
    run.Login();
    EXPECT_EQ(run.entered, 0) << refused;
    EXPECT_FALSE(run.Covered()) << refused;
    ASSERT_TRUE(run.Asked()) << refused;
    run.link->refuse.clear();
    engine::Press("OnClickOk");
    run.Play(2);
    EXPECT_EQ(run.entered, 1) << refused;
    EXPECT_FALSE(run.Asked()) << refused;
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
  // Waits at most 70 seconds, one at a time, and stops as soon as the question stands.
  for (int i = 0; i < 70 && !run.Asked(); ++i) run.Play(1);
  EXPECT_FALSE(run.Covered());
  // The question must still be there after another 70 seconds, without a player having entered
  // behind it.
  run.Play(70);
  ASSERT_TRUE(run.Asked());
  EXPECT_EQ(run.entered, 0);
  run.link->dead = false;
  engine::Press("OnClickOk");
  run.Play(5);
  EXPECT_FALSE(run.Asked());
  EXPECT_EQ(run.entered, 1);
  EXPECT_EQ(run.session->NetState(), DisconnectState::Normal);
  EXPECT_FALSE(run.Covered());
}

// A deaf link still answers calls, so the login succeeds and the player enters, but the line
// itself does not open. The second round reaches the same state by way of a failed login and its
// question.
TEST(Session, ALineThatNeverOpensEndsInTheSameQuestion) {
  for (bool login_failed : {false, true}) {
    PlayerRun run;
    run.link->deaf = true;
    run.link->dead = login_failed;
    run.Login();
    if (login_failed) {
      run.link->dead = false;
      engine::Press("OnClickOk");
    }
    // The tries are still going on after these 40 seconds. The question has to come within the 15
    // that follow.
    run.Play(40);
    EXPECT_EQ(run.entered, 1);
    EXPECT_FALSE(run.Asked());
    run.Play(15);
    ASSERT_TRUE(run.Asked());
    EXPECT_TRUE(Finish(AskText({"rpc_level_Info"})));  // what still goes on does not cover the question
    // A reconnect asked for while the question stands must not put the overlay over it.
    run.session->Reconnect("test");
    run.Play(2);
    EXPECT_FALSE(run.Covered());
    run.link->deaf = false;
    engine::Press("OnClickOk");
    run.Play(3);
    EXPECT_EQ(run.session->NetState(), DisconnectState::Normal);
    EXPECT_FALSE(run.Asked());
    EXPECT_FALSE(run.Covered());
  }
}

TEST(Session, ABannedPlayerCanOnlyLeave) {
  PlayerRun run;
  run.link->refuse["session/open"] = {gameserver::Reply::Refused, "User account banned"};
  run.Login();
  EXPECT_TRUE(run.Asked("Notification_Baned_Content"));
  // A ban is not tried again: after a minute the same message stands, and its button asks for a
  // restart instead of another login.
  run.Play(60);
  EXPECT_TRUE(run.Asked("Notification_Baned_Content"));
  engine::Press("OnClickOk");
  EXPECT_EQ(run.app.wish, App::Wish::Restart);
}

// A host on which the store's login answers this; empty: it failed.
void SignInAs(std::string answer) {
  // Replaces the device's native hook, so calling this again changes the answer for the next
  // login. The hook fires the answer from inside the call, before Login returns, and does nothing
  // for other methods. It holds a copy of the answer because it lives on after this function.
  App::State<BuildSettings>().platfrom = PlatformType::Google;
  App::State<engine::Device>().native = [answer](const engine::NativeCall& call) {
    if (call.method == "Login") engine::Fire(engine::NativeMessage{"SDKReceive", "ThirdLoginResult", answer});
  };
}

TEST(Session, AGuestKeepsHisProgressWhenHeSignsInWithThePlatform) {
  DataFolder folder;
  std::string guest;
  {
    PlayerRun run(folder.path);
    run.Login();
    guest = run.session->connection().Account.User.Id;
  }
  // The first sign-in ties the store account to the guest already on this device, with one link
  // request. At the second start the tie exists, so the same player is found without another
  // request.
  for (int links : {1, 0}) {
    PlayerRun run(folder.path);
    SignInAs("test:anna@7");
    Utils::Game::GoogleLogin();
    run.Play(6);
    EXPECT_EQ(run.entered, 1);
    EXPECT_EQ(run.session->connection().Account.User.Id, guest);
    EXPECT_EQ(InitController::GetLoginType(), LoginType::Google);
    EXPECT_EQ(run.link->Count("account/link"), links);
  }
  PlayerRun run(folder.path);  // another profile on the same device is another player
  SignInAs("test:berta@7");
  Utils::Game::GoogleLogin();
  run.Play(6);
  EXPECT_EQ(run.entered, 1);
  EXPECT_NE(run.session->connection().Account.User.Id, guest);
}

TEST(Session, GameCenterPlayersAreFoundWithoutItAndAreNotMixedUp) {
  DataFolder folder;
  // Each call is a new start of the game on the same folder and returns the player it ends with.
  // An empty profile takes the visitor login. Otherwise the profile stands in the proof's
  // signature, the only thing that differs between the two players here.
  const auto enter = [&](const std::string& profile) {
    PlayerRun run(folder.path);
    if (profile.empty()) {
      run.Login();
      return run.session->connection().Account.User.Id;
    }
    App::State<BuildSettings>().platfrom = PlatformType::IOS;
    run.session->curAccount = {.loginType = AccountType::IOS, .sucess = true};
    run.session->curAccount.gameCenterAccount =
        std::make_shared<gameserver::GameCenterProof>(gameserver::GameCenterProof{.Signature = profile});
    Utils::Game::AppleLogin();
    run.Play(6);
    return run.session->connection().Account.User.Id;
  };
  const std::string anna = enter("test:anna");
  // Must follow Anna's start directly, since the visitor login finds the player who was last on
  // this device.
  EXPECT_EQ(enter(""), anna) << "Game Center is out of reach";
  const std::string berta = enter("test:berta");
  EXPECT_NE(berta, anna);
  EXPECT_EQ(enter("test:anna"), anna);
  EXPECT_EQ(enter("test:berta"), berta);
}

// Later starts log in without asking its host.
TEST(Session, AMiniGamesPlayerIsFoundAgainAtTheNextStart) {
  DataFolder folder;
  std::string player;
  {
    PlayerRun run(folder.path);
    // The visitor's answers take three seconds and are still on their way when the channel's login
    // begins. That one is answered without delay and overtakes them, and the five seconds played
    // afterwards are enough for the late ones to arrive.
    run.link->delay = 3;
    Utils::Game::VisitorLogin();  // which starts by itself, and must not come after his
    run.Play(1);
    run.link->delay = 0;
    ChannelPlayer::Current().EnterGame(
        {.loginType = AccountType::Wechat, .sucess = true, .deviceID = "0000000anna"});
    run.Play(5);
    EXPECT_EQ(InitController::GetLoginType(), LoginType::Wechat);
    player = run.session->connection().Account.User.Id;
  }
  PlayerRun run(folder.path);
  run.Login();
  EXPECT_EQ(run.session->connection().Account.User.Id, player);
}

// During a reconnect the server may want a fresh proof of the store account.
TEST(Session, AStoreAccountIsAskedForAgainWhenItsProofIsUsedUp) {
  struct Case {
    const char* answer;  // null: none comes
    bool asked, restarts;
  };
  // A new proof of the same account continues quietly. A failed or missing answer ends in the
  // question. Another account's proof asks for a restart, because the records in memory belong to
  // the first player.
  for (const Case& c : {Case{"test:anna@8", false, false}, Case{"", true, false}, Case{nullptr, true, false},
                        Case{"test:berta@8", false, true}}) {
    SCOPED_TRACE(c.answer ? c.answer : "silent");
    PlayerRun run;
    SignInAs("test:anna@7");
    Utils::Game::GoogleLogin();
    run.Play(6);
    ASSERT_EQ(run.entered, 1);
    // Neither the refresh nor the old store proof is accepted, so the client has to ask the store
    // again.
    run.link->refuse["session/refresh"] = {gameserver::Reply::Refused, "Refresh token invalid or expired"};
    run.link->refuse["session/open"] = {gameserver::Reply::Refused, "Could not authenticate Google profile"};
    run.link->deaf = true;
    run.link->CloseLines();
    if (c.answer)
      SignInAs(c.answer);
    else
      App::State<engine::Device>().native = [](const engine::NativeCall&) {};
    // Long enough for the first try, about one second after the break, to meet the refusals before
    // the link is mended.
    run.Play(1.5);
    run.link->Mend();
    run.Play(40);
    EXPECT_EQ(run.Asked(), c.asked);
    EXPECT_FALSE(run.Covered() && !c.restarts);
    EXPECT_EQ(run.app.wish == App::Wish::Restart, c.restarts) << "another player's data are held";
  }
}

TEST(Session, APlatformLoginThatFailsIsMadeAgain) {
  // The store itself fails in the first round. In the second it answers, but with a proof that
  // does not lead to a login. Both end in a tip and then the question.
  for (std::string bad : {"", "expired@7"}) {
    PlayerRun run;
    SignInAs(bad);
    Utils::Game::GoogleLogin();
    run.Play(1);
    EXPECT_THAT(run.Texts("UITips"), ElementsAre(testing::HasSubstr("Tips_LoginFailed")));
    run.Play(1);
    ASSERT_TRUE(run.Asked()) << bad;
    // Nothing of the failed login may be remembered: neither its secret nor its type.
    EXPECT_FALSE(App::State<engine::Secrets>().Has("0540"));
    EXPECT_EQ(InitController::GetLoginType(), LoginType::Select);
    SignInAs("test:anna@7");
    engine::Press("OnClickOk");
    run.Play(6);
    EXPECT_EQ(run.entered, 1) << bad;
    EXPECT_EQ(InitController::GetLoginType(), LoginType::Google);
  }
}

// Here the login screen is already open and offers the other ways in. A failure therefore shows a
// tip without the question, and leaves the screen free for the next button.
TEST(Session, WhoChoosesHisLoginIsOnlyToldThatOneFailed) {
  PlayerRun run;
  SignInAs("");
  Utils::UI::OpenUI("UIAccountLogin");
  run.Play(1);
  engine::Press("OnClickGoogleLogin");
  run.Play(1);
  EXPECT_THAT(run.Texts("UITips"), ElementsAre(testing::HasSubstr("Tips_LoginFailed")));
  EXPECT_FALSE(run.Asked());
  EXPECT_FALSE(run.Covered());
  engine::Press("OnClickVisitorLogin");
  run.Play(6);
  EXPECT_EQ(run.entered, 1);
}

// The store's dialog may stay open for long, while the player has entered in another way.
TEST(Session, AStoreLoginThatAnswersTooLateChangesNothing) {
  for (std::string late : {"", "test:anna@7"}) {
    PlayerRun run;
    // Only the platform is set, not the hook of SignInAs, so the store stays silent until the test
    // fires its answer by hand after the visitor has entered.
    App::State<BuildSettings>().platfrom = PlatformType::Google;
    Utils::UI::OpenUI("UIAccountLogin");
    run.Play(1);
    engine::Press("OnClickGoogleLogin");
    run.Play(40);
    engine::Press("OnClickVisitorLogin");
    run.Play(6);
    ASSERT_EQ(run.entered, 1);
    const std::string guest = run.session->connection().Account.User.Id;
    // Neither a late failure nor a late success may bring a question, a second entry or another
    // account.
    engine::Fire(engine::NativeMessage{"SDKReceive", "ThirdLoginResult", late});
    run.Play(6);
    EXPECT_EQ(run.entered, 1) << late;
    EXPECT_FALSE(run.Asked()) << late;
    EXPECT_EQ(run.session->connection().Account.User.Id, guest) << late;
    EXPECT_EQ(InitController::GetLoginType(), LoginType::Visitor) << late;
  }
}

TEST(Ask, ReportsFailuresByKind) {
  PlayerRun run;
  // Without a dictionary a text shows its key, but some tips below are expected as whole
  // sentences.
  LoadContent();
  run.Login();
  struct Case {
    gameserver::Reply reply;
    std::string tip;
  };
  // A code in the reply chooses the tip: 0 says nothing, and one without a text of its own, such
  // as 99, gives a general sentence with the number. Replies without JSON are told apart by their
  // words. A reply that is done but unreadable still counts as a failure, though without a tip.
  const Case cases[] = {
      {{gameserver::Reply::Refused, R"({"code":3,"message":"x"})"}, "Tips_GoldNotEnough"},
      {{gameserver::Reply::Refused, R"({"code":0,"message":"x"})"}, ""},
      {{gameserver::Reply::Refused, R"({"code":99,"message":"x"})"}, "That didn't work. (Error 99)"},
      {{gameserver::Reply::Refused, "ActivityNotOpen"}, "Tips_NotOpen"},
      {{gameserver::Reply::Refused, "upstream timeout"}, "Tips_SystemError"},
      {{gameserver::Reply::Refused, "SystemError: BadInput"}, ""},
      {{gameserver::Reply::Lost, ""}, "Failed to receive data"},
      {{gameserver::Reply::Done, "no json"}, ""},
  };
  std::vector<std::string> tips;
  App::State<ServerErrors>().ErrorMessage.Add(Owner(run.ears),
                                              [&](const std::string& t) { tips.push_back(t); });
  for (auto& c : cases) {
    tips.clear();
    run.link->refuse["rpc/rpc_x"] = c.reply;
    auto asking = Ask<proto::user::LevelInfo>({"rpc_x", "", true, std::make_shared<RedeemErrCode>()});
    // The overlay must stand as soon as the call is made, before the app has made a step, and be
    // gone when the call has failed.
    EXPECT_TRUE(run.Covered());
    EXPECT_FALSE(Finish(std::move(asking)));
    EXPECT_EQ(tips, c.tip.empty() ? std::vector<std::string>{} : std::vector{c.tip}) << c.reply.Body;
    EXPECT_FALSE(run.Covered()) << c.reply.Body;
  }
}

// Who comes back after an hour presses before his phone has found the line again.
TEST(Ask, APressWaitsForTheLineAlsoWhenTheSessionEndsSoon) {
  // One session still has five minutes, the other ended five minutes ago. In both cases the press
  // has to outlast the dead link and be answered once it is back.
  for (int64_t left : {300, -300}) {
    PlayerRun run;
    run.Login();
    run.session->connection().Session->ExpireTime = Now().unix_ms / 1000 + left;
    run.link->dead = true;
    auto pressed = AskText({"rpc_level_Info", "", true});
    run.Play(5);
    EXPECT_FALSE(pressed.Done()) << left;
    run.link->dead = false;
    run.Play(5);
    EXPECT_TRUE(pressed.Done() && pressed.Get()) << left;
  }
}

TEST(Ask, TouchesOnlyItsOwnOverlayAndItsOwnLogin) {
  PlayerRun run;
  run.Login();
  // The slow call holds the overlay for a second. Two calls without one end meanwhile, one well
  // and one refused, and neither may lift it.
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
  // Loading the data anew begins another login. The answer still on its way was asked for under
  // the earlier one, so the call ends as failed although the server answers it.
  Global<LoginBatch>().LoadData();
  EXPECT_FALSE(Finish(std::move(late)));
}

TEST(Ask, WithoutASessionNothingIsSentAndTheSessionIsLookedFor) {
  PlayerRun run;
  run.Login();
  run.session->LoginOut(false);
  run.Play(0.2);
  // The calls of the logout itself are forgotten here, so the count below speaks only of the new
  // press.
  run.link->sent.clear();
  EXPECT_FALSE(Finish(AskText({"rpc_level_Info", "", true})));
  EXPECT_EQ(run.link->Count("rpc/rpc_level_Info"), 0);
  EXPECT_THAT(run.Texts("UITips"), IsEmpty());
  EXPECT_EQ(run.session->NetState(), DisconnectState::Reconnect);
}

}  // namespace
