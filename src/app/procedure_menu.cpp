/*
 * Takes the player from the start of the login phase to a running login, or straight to a battle
 * in a standalone build. Run asks for the region, then for a server, then logs in, and each step
 * needs the one before it to have let the player pass. A forbidden region and an outdated build
 * end in a question that offers only the store or the exit. The login itself is handed to
 * Utils::Game, which goes on after this phase's own task has returned.
 */
#include "app/procedure_menu.h"

#include "app/hub/announcements.h"
#include "app/hub/login_batch.h"
#include "app/init_controller.h"
#include "app/loading_view.h"
#include "app/login_buttons.h"
#include "app/scene_procedures.h"
#include "app/standalone_game.h"
#include "data/core/overlay.h"
#include "data/player/game_session.h"
#include "engine/core/text.h"
#include "engine/net/http.h"
#include "framework/message_box.h"
#include "framework/open_ui.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "platform/channel_logic.h"
#include "platform/sdk_receive.h"
#include "tables/level_tables.h"
#include "util/in_time.h"
#include "util/setting.h"
#include "util/table.h"
#include "util/time_help.h"

using ChannelLogic::SendShuShuEvent;
using Const::LocalSettingKey;

namespace {

// If no try gets an answer, the question comes after about 11.5 seconds: five tries of 1, five
// pauses of 0.5 and a last try of 4.
constexpr int kTries = 6;  // to reach the address service before the player is asked
constexpr double kBetweenTries = 0.5;
constexpr double kAddressLimit = 1;  // real seconds until the next try; a later address counts, too
constexpr double kLastLimit = 4;     // of the last try, so that a slow line can tell of maintenance
constexpr double kRegionLimit = 5;   // real seconds

struct Region {
  std::string continent, countryCode;
  DESCRIBE(continent, countryCode)
};

const BuildSettings& Build() { return App::State<BuildSettings>(); }
// The minimum itself is still accepted: with minVersion 12, build 12 passes and 11 does not. A
// build without JsonHost is never too old.
bool TooOldFor(const ConvertHost& server) {
  return Build().JsonHost && Build().clientVersion < server.minVersion;
}

// True: the first button.
Task<bool> Ask(std::string text, std::string ok, std::string cancel) {
  // Shared, because the button handlers outlive this function and each must reach the same answer.
  // They belong to the run of the app, not to the phase.
  auto answer = std::make_shared<engine::TaskSource<bool>>();
  const Owner run = App::Current().Lifetime();
  Utils::UI::OpenMsgBox({.OnOkEvent = {run, [answer] { answer->Set(true); }},
                         .OnCancelEvent = {run, [answer] { answer->Set(false); }},
                         .content = std::move(text),
                         .okLabel = std::move(ok),
                         .cancelLabel = std::move(cancel),
                         .language = true,
                         .mustAnswer = true});
  return answer->Await();
}
// The player may leave or look at the store, as often as he likes.
Task<> OnlyTheStore(std::string text, std::string event) {
  // The question returns after every visit to the store; only the exit button ends the loop.
  for (bool store = true; store;) {
    store = co_await Ask(text, "", "Tips_Exit");
    if (!event.empty()) SendShuShuEvent(event, {{"reason", store ? "JumpStore" : "Cancel"}});
    if (store) ChannelLogic::JumpStore();
  }
  Utils::Game::QuitGame();
}

// The operator's announcement, each time or once a day. Goes on when the player has read it.
Task<> CheckPopNotice() {
  const auto& announcement = Global<Announcements>().CurAnnouncement;
  const int32_t type = announcement ? announcement->Type : 0;
  if (Build().platfrom == PlatformType::Webgl) co_return;
  if (type != Announcements::Day && type != Announcements::EveryTime) co_return;
  // A daily announcement is passed over once it has been shown today; one of type EveryTime skips
  // this test.
  if (type == Announcements::Day && Global<Announcements>().ShownToday()) co_return;
  co_await Utils::UI::OpenUI("UINotice", {}, "Top").Closed();
}

void ReportArrival() {
  ChannelLogic::GetGaid();
  // Not waited for, so the arrival events go out without the result.
  Spawn(ChannelLogic::GetVPNState());
  const TextMap start{{"firstload_time", engine::ToText(Now().real, 2)}, {"firsload_type", "true"}};
  SendShuShuEvent("first_gameloads", start);
  ChannelLogic::GoogleEvent("first_gameloads", start);
  ChannelLogic::SendShuShuPageEvent("0-1");
  SendShuShuEvent("loginPage_enter");
  ChannelLogic::GoogleEvent("loginPage_enter");
  ChannelLogic::SendAdjustEvent("loginPage_enter");
}

}  // namespace

void ProcedureMenu::OnEnter() {
  LogicProcedureBase::OnEnter();
  SendShuShuEvent("load_menu");
  ReportArrival();
  // Run waits many times over network and player, therefore OnEnter only starts it.
  Spawn(Run());
}

Task<> ProcedureMenu::Run() {
  if (Build().Standalone) {
    co_await EnterFight();
    co_return;
  }
  const bool allowed = co_await AskRegion();
  if (!allowed) {
    SendShuShuEvent("area_illegal");
    co_await OnlyTheStore("Tips_IPInfo", "");
    co_return;
  }
  const ConvertHost server = co_await FindServer();
  // FindServer also returns a server that this build is too old for, so the test is needed again
  // here.
  if (TooOldFor(server)) {
    SendShuShuEvent("Version_illegal", {{"version", std::to_string(Build().clientVersion)}});
    co_await OnlyTheStore("Tips_UpdateInfo", "Version_illegal_result");
    co_return;
  }
  ChannelLogic::SendAdChannel(server.adChannel.empty() ? "max" : server.adChannel);
  SendShuShuEvent("login_click_result", {{"result", "成功"}});
  co_await Login();
}

// ---- where the player is

Task<bool> ProcedureMenu::AskRegion() {
  Region region;
  auto& game = StandaloneGame::Instance();
  // These two platforms ask no service and take a fixed country code.
  if (Build().platfrom == PlatformType::Editor || Build().platfrom == PlatformType::Webgl) {
    game.countryCode = "CN";
    co_return true;
  }
  const std::string url = App::State<GameConstants>().regionUrl;
  const engine::HttpAnswer answer = co_await App::State<engine::Http>().Get(LifeOf(*this), url, kRegionLimit);
  // A failed or late answer does not keep the player out; countryCode then stays as it was.
  if (!answer.Ok()) co_return true;
  Guard("region", [&] { engine::ReadRecord(answer.body, region); });
  game.countryCode = region.countryCode;
  // Refused only when everything applies at once: country CN, a Google build, no GM and the
  // release server. The same player on another server kind is let in.
  co_return region.countryCode != "CN" || Build().platfrom != PlatformType::Google || Build().GM ||
      Build().server != ServerKind::Release;
}

// ---- which server takes him

Task<ConvertHost> ProcedureMenu::FindServer() {
  // Kept outside the loop, so that the announcement appears once however many tries follow.
  bool announced = false;
  for (int tries = 1;; ++tries) {
    auto overlay = std::make_optional<Overlay>();
    SendShuShuEvent("load_request_ServerConst", {{"result", "成功"}});
    SendShuShuEvent("load_request_url", {{"result", App::State<GameConstants>().PlatformUrl}});
    const std::optional<ConvertHost> server = co_await Utils::InTime(
        StandaloneGame::Instance().GetServerAddress(), tries < kTries ? kAddressLimit : kLastLimit);
    // Taken away before the announcement or a question opens, as the player has to press something
    // there.
    overlay.reset();
    if (!announced && Global<Announcements>().CurAnnouncement) {
      announced = true;
      co_await CheckPopNotice();
    }
    if (server && TooOldFor(*server)) co_return *server;  // he can do more about that than about maintenance
    const bool maintained = server && server->Maintained();
    SendShuShuEvent("load_request_url_result", {{"result", !server      ? "网关失败"
                                                           : maintained ? "网关维护"
                                                                        : "网关成功"}});
    // From here there are two cases. An unreachable server is tried again after a pause until the
    // tries are used up; one under maintenance leads to the question at once, since quick repeats
    // would not help.
    if (server && !maintained) co_return *server;
    if (!maintained) Utils::UI::OpenUITips("ServerAddressFailure", true);
    if (!maintained && tries < kTries) {
      co_await Delay(kBetweenTries);
      continue;
    }
    const bool again = co_await Ask(maintained ? "Tips_SeverMantenance" : "Tips_NetServerAddressFailure",
                                    "Tips_Reconnect", "Tips_Exit");
    if (!again) Utils::Game::QuitGame();
    // The loop's increment makes this 1, so the player's wish to reconnect buys six new tries.
    tries = 0;
  }
}

// ---- login

Task<> ProcedureMenu::Login() {
  if (Build().platfrom == PlatformType::IOS) {
    const AccountInfo account = co_await Utils::Game::AnswerInTime(ChannelLogic::AppleLogin());
    if (!account.sucess) co_return Utils::Game::VisitorLogin();
    // Must come before AppleLogin, which logs in with whatever curAccount holds.
    ClientEntry::initController()->curAccount = account;
    co_return Utils::Game::AppleLogin();
  }
  switch (InitController::GetLoginType()) {
    case LoginType::Google:
      Utils::Game::GoogleLogin();
      co_await RealDelay(kStoreLoginSeconds);
      // Two signs that the store has answered: the overlay is gone, or no login is pending any
      // more. Only if neither holds does the login screen open.
      if (!ClientEntry::initController()->entering || !App::State<NativeAnswers>().login.Pending()) co_return;
      // The store does not answer. Whoever waits behind the loading view could press nothing.
      [[fallthrough]];
    case LoginType::Select: {  // he has signed out, and chooses how to come back
      const bool chooses = co_await Utils::UI::OpenUI("UIAccountLogin").Opened();
      // The login screen lies behind the loading view, so its buttons can be reached only after
      // this.
      if (chooses) co_return ProcedureLoadingView::Instance()->HideLoadingUI();
      break;
    }
    default:
      break;
  }
  // Reached with a stored kind that has no case above, such as None or Email, and when the login
  // screen did not open. The player then enters as a visitor instead of being stuck.
  Utils::Game::VisitorLogin();
}

Task<> ProcedureMenu::EnterFight() {
  // No session is opened on this way. GoToBattle then leaves the phase by way of
  // ProcedureLoadScene.
  co_await Utils::TimeHelp::GetWebTime(LifeOf(*this));
  Global<LoginBatch>().LoadData();
  const auto level = Utils::Table::Load<DRLevel>(Build().StandaloneLevelID);
  GoToBattle(Global<GameSession>().battleData->SetLevelTable(level, -1, {}));
}
