// What each channel asks its host, and what becomes of the answers.
#include "engine/net/http.h"
#include "gameserver/client.h"
#include "host.h"
#include "platform/channel_logic.h"
#include "platform/channel_settings.h"
#include "platform/mini_game.h"
#include "platform/sdk_receive.h"
#include "tables/constant_tables.h"
#include "util/table.h"

namespace {

using enum PlatformType;

// The signature is the word "secret", which lets the tests check that a sign-in proof stays out of
// the log. The timestamp "G:17" has to be read as 17.
const std::string kProof =
    R"({"app_bundle_id":"b","player_id":"p","public_key_url":"u","salt":"s","signature":"secret","timestamp":"G:17"})";

void Video(Channel& c) { c.Await(ChannelLogic::PlayVedio("AdType_Tower")); }
void GoogleLogin(Channel& c) { c.Await(ChannelLogic::GoogleLogin()); }
void AppleLogin(Channel& c) { c.Await(ChannelLogic::AppleLogin()); }
void Vpn(Channel& c) { c.Await(ChannelLogic::GetVPNState()); }
// The request is a template argument, so each instance is an ordinary function that fits the
// table's ask pointer. Nothing is awaited here, so heard stays empty for these rows.
template <auto request>
void Plain(Channel&) {
  request();
}
template <auto request>
void With(Channel&) {
  request("x");
}

}  // namespace

// Each row gets a new Channel. For a Google login answered with "secret@7@more", the text is cut
// at the @ signs: "secret" becomes the token, "7" the id and the rest is dropped, which Text()
// prints as "Google secret/7/device".
TEST(Channels, RequestsAndAnswers) {
  const struct {
    PlatformType channel;
    void (*ask)(Channel&);
    const char* calls;  // what the host is asked
    // Empty means that the host never answers. For an awaited request, an empty heard then shows
    // that it keeps waiting, as with Tap's video, and a filled one that the channel answers by
    // itself, as in the Editor.
    const char* message;
    // Some answers contain "secret", and the log must not, whether the request fails or succeeds.
    // A revenue that is empty or "inf" still earns the reward but is not added.
    std::string text;       // its answer
    const char* heard;      // by who asked
    const char* told = "";  // to the player's side
  } cases[] = {
      {Google, Video, "LoadRewardVideo(AdType_Tower)", "PlayVideoSuccess", "0.25", "yes",
       "revenue viewed reported "},
      {Google, Video, "LoadRewardVideo(AdType_Tower)", "PlayVideoSuccess", "", "yes", "viewed reported "},
      {Google, Video, "LoadRewardVideo(AdType_Tower)", "PlayVideoSuccess", "inf", "yes", "viewed reported "},
      {IOS, Video, "LoadRewardVideo(AdType_Tower)", "PlayVideoFail", "", "no", "Tips_AdNotReady "},
      {Tap, Video, "LoadRewardVideo(AdType_Tower)", "", "", ""},
      {Webgl, Video, "PlayWechatVideo(AdType_Tower)", "PlayVideoSuccess", "0.25", "yes",
       "revenue viewed reported "},
      {Editor, Video, "", "", "", "yes", "viewed some-revenue reported "},

      {Google, GoogleLogin, "Login(google)", "ThirdLoginResult", "secret@7@more", "Google secret/7/device"},
      {Google, GoogleLogin, "Login(google)", "ThirdLoginResult", "", "Google failed"},
      {Google, GoogleLogin, "Login(google)", "ThirdLoginResult", "secret", "Google failed"},
      {Google, GoogleLogin, "Login(google)", "", "", ""},
      {Editor, GoogleLogin, "", "", "", "Visitor //device"},
      {Tap, GoogleLogin, "", "", "", "Visitor //device"},
      {IOS, AppleLogin, "Login(IOS)", "OnIOSLoginSuc", kProof, "IOS //device"},
      {IOS, AppleLogin, "Login(IOS)", "OnIOSLoginSuc", R"({"player_id":"secret"})", "IOS failed"},
      {IOS, AppleLogin, "Login(IOS)", "OnIOSLoginSuc", "test", "IOS failed"},
      {IOS, AppleLogin, "Login(IOS)", "OnIOSLoginFail", "secret", "IOS failed"},
      {Google, AppleLogin, "", "", "", "IOS failed"},

      {Google, Vpn, "GetVPNState()", "VPNState", " TRUE", "yes"},
      {Google, Vpn, "GetVPNState()", "VPNState", "false", "no"},
      {Google, Vpn, "GetVPNState()", "VPNState", "perhaps", "yes"},
      {Google, Vpn, "GetVPNState()", "", "", ""},
      {Editor, Vpn, "", "", "", "no"},

      {Google, Plain<ChannelLogic::JumpStore>, "JumpGooglePlay(game.client)", "", "", ""},
      {Editor, Plain<ChannelLogic::JumpStore>, "OpenUrl(https://wall.example)", "", "", ""},
      {IOS, Plain<ChannelLogic::RequestReview>, "RequestReview()", "", "", ""},
      {Tap, Plain<ChannelLogic::RequestReview>, "", "", "", ""},
      {Tap, With<ChannelLogic::BeginAntiAddiction>, "InitTAPFCMSDK(x)", "", "", ""},
      {Google, With<ChannelLogic::BeginAntiAddiction>, "", "", "", ""},
      {Google, Plain<ChannelLogic::SignOut>, "SignOut()", "", "", ""},
      {Editor, Plain<ChannelLogic::SignOut>, "", "", "", ""},
      {Google, With<ChannelLogic::SetUserid>, "SetUserid(x)", "", "", ""},
      {Google, With<ChannelLogic::SendAdChannel>, "SetAdChannel(x)", "", "", ""},
      {Google, Plain<ChannelLogic::ShowTapjoy>, "ShowTapjoy()", "", "", ""},
      {Google, Plain<ChannelLogic::CloseMaidian>, "CloseMaidian()", "", "", ""},
      {Google, Plain<ChannelLogic::AskNotificationPermission>, "AskNotificationPermission()", "", "", ""},
      {Google, [](Channel&) { ChannelLogic::SetTapjoyUserid("1"), ChannelLogic::SetTapjoyUserid("2"); },
       "SetTapjoyUserid(1)", "", "", ""},
      {Webgl, Plain<ChannelLogic::Login>, "Login(Wechat)", "OnLoginFailed", "no", "", "Tips_LoginFailed "},
      {Google, Plain<ChannelLogic::Login>, "", "", "", ""},
      {Webgl, [](Channel&) { ChannelLogic::ShareToFriend("t", "7"); }, "ShareTo(t,7)", "", "", ""},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(std::to_string(&c - cases) + " " + c.calls + " " + c.message + " " + c.text);
    Channel channel(c.channel);
    c.ask(channel);
    // Checked before the answer is delivered, so this sees only what the request itself asked.
    EXPECT_EQ(channel.Calls(), c.calls);
    if (*c.message) channel.Say(c.message, c.text);
    channel.Play(0.3);
    EXPECT_EQ(channel.heard, c.heard);
    EXPECT_EQ(channel.Told(), c.told);
    EXPECT_FALSE(channel.log.Find("secret"));
  }
}

TEST(Channels, WhatTheHostTells) {
  Channel channel;
  auto& told = App::State<SDKConst>();
  channel.Say("GetGaidResultSuc", "gaid");
  channel.Say("SetFirebaseFCMToken", "push");
  channel.Say("UseMemory", "512");
  channel.Say("FirebaseDynamicLinksGet");
  channel.Say("SetNotificationPermission", "true");
  channel.Say("SetNotificationPermission", "False");  // no word that it knows
  EXPECT_EQ(told.gaid + told.FireBaseFCMToken + told.UseMemory, "gaidpush512");
  EXPECT_TRUE(told.recommendReward && told.SystemNotification);
  // A failure clears the id received before, so no stale one is kept.
  channel.Say("GetGaidResultFail", "why");
  EXPECT_EQ(told.gaid, "");
  channel.Say("VPNState", "true");
  // A text that is neither true nor false must not switch the state off; the table above likewise
  // expects "yes" for it.
  channel.Say("VPNState", "perhaps");
  EXPECT_TRUE(told.vpnState);
  // The player is a test account by default, and the video rows above show no analytics calls for
  // one. Here a user property is expected, so he must not be one.
  channel.player.test = false;
  channel.Say("SetUserEmail", "a@b.example");
  EXPECT_EQ(told.GoogleEmail, "a@b.example");
  // This is the first look at the calls, so it also proves that none of the messages before asked
  // the host for anything.
  EXPECT_EQ(channel.Calls(), R"(SetEMUserProperties(user_set,{"Email":"a@b.example"}))");
  channel.Say("Gibberish");
  EXPECT_TRUE(channel.log.Find("Gibberish"));
}

// Hear() appends to heard, so two answered requests would give two entries. The single entry shows
// that "a@1" completed one of them and that "b@2" completed none.
TEST(Channels, ANewerRequestTakesThePlaceOfTheOlder) {
  Channel channel;
  GoogleLogin(channel);
  GoogleLogin(channel);
  channel.Say("ThirdLoginResult", "a@1");
  channel.Say("ThirdLoginResult", "b@2");  // nobody waits any more
  EXPECT_EQ(channel.heard, "Google a/1/device");
}

TEST(Channels, GameCenterAnswersAreJsonOrAListing) {
  Channel channel(IOS);
  // This form mixes quoted and bare keys and values and breaks the salt over two lines. The reader
  // has to drop the break and the space, which leaves "c2E==", and to keep the @ within "p@q".
  const std::string listing =
      "{\n \"app_bundle_id\" = b;\n player_id = \"p@q\"; public_key_url = u; salt = \"c2\n E==\";\n "
      "signature = "
      "s; "
      "timestamp = \"G:17\";\n}";
  // The answer "test" stands for this stored proof, so the third pair expects the same fields as
  // the first. The table above does not set it, and there "test" fails.
  App::State<ChannelSettings>().GameCenterTest = kProof;
  for (auto& [answer, wanted] : {std::pair(kProof, "b p u s secret 17"),
                                 {listing, "b p@q u c2E== s 17"},
                                 {"test", "b p u s secret 17"}}) {
    const AccountInfo account = ReadAccount(AccountType::IOS, answer);
    // ASSERT ends the test here on failure, because gameCenterAccount is dereferenced next.
    ASSERT_TRUE(account.sucess) << answer;
    auto& p = *account.gameCenterAccount;
    EXPECT_EQ(p.BundleId + " " + p.PlayerId + " " + p.PublicKeyUrl + " " + p.Salt + " " + p.Signature + " " +
                  p.Timestamp,
              wanted);
  }
}

TEST(RewardedVideo, WhoMaySeeOne) {
  const struct {
    const char* why;
    void (*given)(TestPlayer&);
    const char *calls, *heard, *told;
  } cases[] = {
      {"no connection", [](TestPlayer& p) { p.connected = false; }, "", "no", "Tips_NetFail "},
      {"has bought it", [](TestPlayer& p) { p.no_ads = true; }, "", "yes", "reported "},
      {"an offer first", [](TestPlayer& p) { p.offered = true; }, "", "", ""},
      {"the last of the day", [](TestPlayer& p) { p.watched = 3; }, "LoadRewardVideo(Ad)", "", ""},
      {"one more", [](TestPlayer& p) { p.watched = 4; }, "", "no", "Ad_prompts2 "},
      {"too soon", [](TestPlayer& p) { p.can_watch = false; }, "", "no", "Ad_prompts1 "},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.why);
    Channel channel;
    // The daily limit comes from this row. With 3, a count of 3 still gets its video and a count
    // of 4 is refused with Ad_prompts2.
    LoadRow<DRConst>(215, {{"Data", "3"}});
    c.given(channel.player);
    channel.Await(ChannelLogic::PlayVedio("Ad"));
    EXPECT_EQ(channel.Calls(), c.calls);
    // The host has not answered yet, so heard is filled only where the channel decides by itself:
    // "no" for a refusal, "yes" for the player without ads.
    channel.Play(0.2);
    EXPECT_EQ(channel.heard, c.heard);
    EXPECT_EQ(channel.Told(), c.told);
    // The offer holds the request back: there is no call and no answer yet, only the callback that
    // IsFirstWatchAds stored in play. Running it takes the request up again, and since Calls() was
    // emptied above, the one call seen next comes from there.
    if (std::string_view(c.why) != "an offer first") continue;
    channel.player.play(true);  // he declines it
    EXPECT_EQ(channel.Calls(), "LoadRewardVideo(Ad)");
    channel.Say("PlayVideoSuccess");
    EXPECT_EQ(channel.heard, "yes");
  }
}

// The second request follows the first after Play(1) and does not reach the host. After another
// 0.6 one "no" has been heard and a new request gets through. Calls() empties the list each time,
// so the last check sees only that new call.
TEST(RewardedVideo, ADoubleClickPlaysOne) {
  Channel channel;
  channel.Play(1);
  Video(channel);
  channel.Play(1);
  Video(channel);
  EXPECT_EQ(channel.Calls(), "LoadRewardVideo(AdType_Tower)");
  channel.Play(0.6);
  EXPECT_EQ(channel.heard, "no");
  Video(channel);
  EXPECT_EQ(channel.Calls(), "LoadRewardVideo(AdType_Tower)");
}

TEST(RewardedVideo, AnalyticsHearOfClicksAndRefusals) {
  Channel channel;
  // Without the test account the click goes to three analytics calls and is counted before the
  // video is loaded; the compared string fixes this order.
  channel.player.test = false;
  Video(channel);
  EXPECT_EQ(channel.Calls(), R"(HaiwaiMaidian(adReward_click,{"ad_name":"AdType_Tower"}) )"
                             R"(FirebaseMaidian(adReward_click,{"ad_name":"AdType_Tower"}) )"
                             R"(SendEMEvent(adReward_click,{"ad_name":"AdType_Tower"}) )"
                             "SetEMUserAdd(total_ad_num,1) LoadRewardVideo(AdType_Tower)");
  channel.player.can_watch = false;
  Video(channel);
  // Only the end is compared, so whatever the refused request reports earlier is left open. No
  // video call may follow the refusal.
  EXPECT_THAT(channel.Calls(),
              testing::EndsWith(R"(SendEMEvent(Ad_cd,{"user_type":"False","reason":"InCD"}))"));
}

// The text of OnLoginSuccess is a token and an id with ## between them. The id is filled up with
// zeros to twelve characters, so "short" gets seven in front, while the longer one is kept whole.
// The game is entered only if both the HTTP status and the code in the JSON are 200.
TEST(MiniGames, ALoginIsVerifiedBeforeTheGameIsEntered) {
  const struct {
    const char* login;
    int status;
    const char *verdict, *told;
  } cases[] = {
      {"secret##short", 200, R"({"code":200,"msg":"ok","data":"secret"})", "enter:0000000short "},
      {"secret##longer-than-twelve", 200, R"({"code":200})", "enter:longer-than-twelve "},
      {"secret##short", 200, R"({"code":500,"data":"secret"})", "Tips_LoginFailed "},
      {"secret##short", 502, "secret gateway", "Tips_LoginFailed "},
      {"secret##short", 0, "", "Tips_LoginFailed "},
      {"secret", 200, R"({"code":200})", "Tips_LoginFailed "},
      {"secret##", 200, R"({"code":200})", "Tips_LoginFailed "},  // all of these would share one account
  };
  for (auto& c : cases) {
    SCOPED_TRACE(std::string(c.login) + " " + c.verdict);
    Channel channel(Webgl);
    std::string asked;
    // The route has to stand before the login is delivered, because that message sets off the
    // request.
    App::State<engine::Http>().Route(
        channel.app.Lifetime(), "https://test-gateway.example:9004/wx/verify/user",
        [&](const engine::HttpRequest& r) {
          asked = r.body;
          return engine::HttpAnswer{.reached = c.status > 0, .status = c.status, .body = c.verdict};
        });
    channel.Say("OnLoginSuccess", c.login);
    EXPECT_EQ(channel.Told(), c.told);
    EXPECT_FALSE(channel.log.Find("secret"));
    // The expected body names this id, so other logins are left out. Address and port are the two
    // halves of GameServer(), "game.example:57350".
    if (std::string_view(c.login) == "secret##short") {
      EXPECT_EQ(asked, R"({"gid":100007,"pid":2,"openid":"short","access_token":"secret",)"
                       R"("address":"game.example","port":57350})");
      // The reply is kept word for word even when the login is refused, as with status 502.
      EXPECT_EQ(App::State<MiniGame>().verifyLogin, c.verdict);
    }
  }
}

TEST(MiniGames, InvitationsAndFriends) {
  Channel channel(Webgl);
  auto& game = App::State<MiniGame>();
  channel.Say("OnInitResult", "");
  EXPECT_EQ(channel.Calls(), "");
  channel.Say("OnInitResult", "id");
  EXPECT_EQ(channel.Calls(), "InitSdk(id)");
  // param is JSON inside a JSON string, so it has to be parsed a second time. The two messages
  // that follow, one with code 0 and one that is no JSON, must leave the sharer as it was.
  channel.Say("OnSharersReult", R"({"code":1,"param":"{\"sharers\":\"Ann\",\"token\":\"t\"}"})");
  channel.Say("OnSharersReult", R"({"code":0,"param":""})");
  channel.Say("OnSharersReult", "no answer");
  EXPECT_EQ(game.sharer.sharers + game.sharer.token, "Annt");
  channel.Say("OnFriendCouldStorage",
              R"({"code":1,"param":"[{\"nickname\":\"Bo\"},{\"nickname\":\"Cy\"}]"})");
  ASSERT_EQ(game.friends.size(), 2u);
  EXPECT_EQ(game.friends[1].nickname, "Cy");
  // Unlike the sharer, the friends are emptied by an answer with code 0.
  channel.Say("OnFriendCouldStorage", R"({"code":0,"param":""})");
  EXPECT_TRUE(game.friends.empty());
}
