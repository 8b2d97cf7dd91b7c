/*
 * Passes the game's requests to the native host by method name and builds the addresses of the
 * gateway. Most requests expect nothing back and are a single CallHost. Logins and the VPN state
 * do have an answer: a task is taken from NativeAnswers before the host is called, and the caller
 * awaits it. Requests of mini-games pass through CallMiniGame, which does nothing on other
 * channels.
 */
#include "platform/channel_logic.h"

#include "platform/account_info.h"
#include "platform/channel_settings.h"
#include "platform/native_bridge.h"
#include "platform/sdk_receive.h"

namespace {

struct Offerwall {
  bool known = false;  // who the player is
};

// Of logins that need no host.
Task<AccountInfo> Answer(AccountInfo account) { co_return account; }

Task<AccountInfo> AskHost(const std::string& login) {
  // The wait has to begin before the call, so that a host that answers at once finds someone
  // waiting.
  auto answer = App::State<NativeAnswers>().login.Wait();
  CallHost("Login", {login});
  return answer;
}

void CallMiniGame(std::string method, StringList arguments = {}) {
  if (OnChannel(PlatformType::Webgl)) CallHost(std::move(method), std::move(arguments));
}

std::string Gateway(int release_port, int test_port, const char* path) {
  const auto& settings = App::State<ChannelSettings>();
  // Every kind of server but Release uses the test gateway and its port: with 1002 and 9004, a
  // release build gets 1002. The path is appended as it is, so it must begin with a slash.
  const bool release = App::State<BuildSettings>().server == ServerKind::Release;
  return "https://" + (release ? settings.ReleaseGateway : settings.TestGateway) + ":" +
         std::to_string(release ? release_port : test_port) + path;
}

}  // namespace

namespace ChannelLogic {

Task<AccountInfo> VisitorLogin() {
  App::State<NativeAnswers>().login = {};  // a store login that has not been answered yet is given up
  return Answer(ReadAccount(AccountType::Visitor, ""));
}
Task<AccountInfo> GoogleLogin() {
  // Off Google this is a full visitor login, which also gives up a login still waiting.
  return OnChannel(PlatformType::Google) ? AskHost("google") : VisitorLogin();
}
Task<AccountInfo> AppleLogin() {
  // Off iOS there is no change to a visitor: an empty answer is read as an iOS one, and a login
  // still waiting is left alone.
  return OnChannel(PlatformType::IOS) ? AskHost("IOS") : Answer(ReadAccount(AccountType::IOS, ""));
}
void Login() { CallMiniGame("Login", {"Wechat"}); }
void SignOut() { CallHost("SignOut"); }

void JumpStore() {
  auto& device = App::State<engine::Device>();
  // The editor opens the page itself; the host call after it is made on every channel.
  if (OnChannel(PlatformType::Editor)) device.OpenUrl(App::State<ChannelSettings>().StorePage);
  CallHost("JumpGooglePlay", {device.app_package});
}
void RequestReview() {
  if (OnChannel(PlatformType::Google) || OnChannel(PlatformType::IOS)) CallHost("RequestReview");
}
void GetNotificationPermission() { CallHost("GetNotificationPermission"); }
void GetFirebaseFCMToken() { CallHost("GetFirebaseFCMToken"); }
void FirebaseDynamicLinksSet(const std::string& userId) { CallHost("FirebaseDynamicLinksSet", {userId}); }
void AskNotificationPermission() { CallHost("AskNotificationPermission"); }
void BeginAntiAddiction(const std::string& userIdentifier) {
  if (!OnChannel(PlatformType::Google)) CallHost("InitTAPFCMSDK", {userIdentifier});
}

void GetMemory() { CallHost("GetUseMemory"); }
void GetGaid() { CallHost("GetGaid"); }
Task<bool> GetVPNState() {
  auto& waiting = App::State<NativeAnswers>().vpn;
  auto answer = waiting.Wait();
  CallHost("GetVPNState");
  // In the editor the wait is ended here with false. This must come after Wait(), so that the task
  // handed back is the one answered.
  if (OnChannel(PlatformType::Editor)) waiting.Answer(false);
  return answer;
}

void SetUserid(const std::string& userID) { CallHost("SetUserid", {userID}); }
void SendAdChannel(const std::string& channel) { CallHost("SetAdChannel", {channel}); }
void CloseMaidian() { CallHost("CloseMaidian"); }
void EMUserEmail(const std::string& email) { CallHost("EMUserEmail", {email}); }
void SetTapjoyUserid(const std::string& id) {
  // exchange sets the flag and returns its old value, so the first id is sent and later calls do
  // nothing, even with another id.
  if (!std::exchange(App::State<Offerwall>().known, true)) CallHost("SetTapjoyUserid", {id});
}
void ShowTapjoy() { CallHost("ShowTapjoy"); }

void Authorize() { CallMiniGame("Authorize"); }
void ChcekInviteStateWhenEnter() { CallMiniGame("ChcekInviteStateWhenEnter"); }
void ShareToFriend(const std::string& token, const std::string& userID) {
  CallMiniGame("ShareTo", {token, userID});
}
void FriendCouldStorage() { CallMiniGame("FriendCouldStorage"); }

// The first port is for release, the second for test. The server list and the GM page below have
// pairs of their own.
std::string GetVerifyOpenIdUrl() { return Gateway(1002, 9004, "/wx/verify/user"); }
std::string GetInviteUrl() { return Gateway(1002, 9004, "/tessle/share/invite"); }
std::string GetBeinviteUrl() { return Gateway(1002, 9004, "/tessle/share/beinvite"); }
std::string GetCheckRewardsUrl() { return Gateway(1002, 9004, "/tessle/sensitive/words/check"); }
std::string GetServerAddressUrl() { return Gateway(1001, 9003, "/server/address"); }
std::string GetGameCenterUrl() { return Gateway(1002, 9004, "/tessle/circle/club"); }
std::string GetGMUrl() { return Gateway(1003, 2443, "/c/"); }

}  // namespace ChannelLogic
