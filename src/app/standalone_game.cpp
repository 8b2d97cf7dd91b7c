/*
 * Chooses the game server, answers the back key and keeps a few facts for the whole run. Init sets
 * up the server constants and then asks the address service without waiting; later callers of
 * GetServerAddress get the kept answer or cause a new request. An accepted answer also sets the
 * server, the least client version and the version under store review. Back presses that nothing
 * else answers reach BackKey, which acts on the topmost screen.
 */
#include "app/standalone_game.h"

#include <algorithm>

#include "app/hub/announcements.h"
#include "engine/core/text.h"
#include "engine/net/http.h"
#include "engine/ui/button.h"
#include "framework/objects/scheduler.h"
#include "framework/tips.h"
#include "platform/channel_logic.h"
#include "tables/saturate.h"
#include "ui/framework/logic_ui.h"

namespace {

constexpr std::string_view kHighValueCountries[] = {"US", "JP", "KR", "TW", "HK", "MO", "GB"};
constexpr float kMemoryEvery = 300;  // seconds until the next question how much memory is used
constexpr double kTwice = 1.5;       // seconds between two presses that leave the game

// What the back key does on a screen: the handler that is called. Others close.
struct BackRule {
  std::string_view screen, handler;
};
// A screen listed here is not closed by the key. BackKey looks for the handler among the screen's
// actions, and if none has that name the press has no effect.
constexpr BackRule kBackRules[] = {{"UIBattle", "OnClickPausePage"},
                                   {"UIGuildScene", "OnClickQuitGuildScene"},
                                   {"UIMessageBox", "OnClickBackGround"},
                                   {"UIGuide", ""},
                                   {"UIAccountLogin", ""},
                                   {"UINewFuncUnlock", ""},
                                   {"UIMarquee", ""},
                                   {"UIIntensifierDraw", ""},
                                   {"UIBuffInfo", "OnClickBackGround"},
                                   {"UILevelFail", ""},
                                   {"UILevelVictory", ""},
                                   {"UIShowRecruit", ""},
                                   {"UIAwardAnimation", ""}};

// The body of the request to the address service; the described fields are what WriteRecord
// writes.
struct AddressQuestion {
  int32_t version, platform;
  DESCRIBE(version, platform)
};

}  // namespace

void StandaloneGame::Start() {
  auto& keys = App::State<engine::BackKeys>();
  keys.on = App::State<BuildSettings>().platfrom != PlatformType::IOS;
  keys.Unanswered.Add(this, &StandaloneGame::BackKey);
}
void StandaloneGame::Init() {
  const auto& build = App::State<BuildSettings>();
  // Comes before the request below, which takes its address from the same GameConstants.
  App::State<GameConstants>().InitServerInfo(build.platfrom, build.server, true);
  if (!build.JsonHost)
    ClientEntry::Scheduler()->SchedulerTrigger(kMemoryEvery, *this, [](float) { ChannelLogic::GetMemory(); });
  BeginAntiAddiction();
  // Not awaited, so the launch goes on while the service is asked.
  Spawn(GetServerAddress());
}

bool StandaloneGame::highValueCountry() const {
  // A country that is not yet known matches no entry and so does not count as one of high value.
  return std::count(std::begin(kHighValueCountries), std::end(kHighValueCountries), countryCode);
}

void StandaloneGame::BeginAntiAddiction() {
  if (!OnChannel(PlatformType::Tap)) return;
  ChannelLogic::BeginAntiAddiction(App::State<engine::Device>().ReportId());
  anti_addiction_begun_ = true;
}

Task<> StandaloneGame::GetNoticeData() {
  const auto answer =
      co_await App::State<engine::Http>().Get(*this, App::State<GameConstants>().announcementUrl);
  if (answer.Ok()) Global<Announcements>().GetAnnouncementJsonData(answer.body);
}

Task<std::optional<std::string>> StandaloneGame::Get_serverConstUrl() {
  if (server_constants_) co_return server_constants_;
  const auto answer =
      co_await App::State<engine::Http>().Get(*this, App::State<GameConstants>().serverConstUrl);
  if (answer.Ok()) server_constants_ = answer.body;
  co_return server_constants_;
}

// ---- the address service

Task<std::optional<ConvertHost>> StandaloneGame::GetServerAddress() {
  if (address_) co_return address_;
  auto& servers = App::State<GameConstants>();
  const AddressQuestion question{App::State<BuildSettings>().clientVersion,
                                 App::State<BuildSettings>().platfrom == PlatformType::IOS ? 2 : 1};
  LogInfo("网络中介开始获取服务器信息 " + servers.PlatformUrl);
  const char* json = "application/json;charset=UTF-8";
  const engine::HttpAnswer answer = co_await App::State<engine::Http>().Post(
      *this, servers.PlatformUrl, engine::WriteRecord(question), {{"Content-Type", json}, {"Accept", json}});
  // Two calls may wait at the same time. The later answer must not set the server again under a
  // login that already uses the first.
  if (address_) co_return address_;  // another request was quicker
  if (!answer.Ok()) {
    LogWarning("address service: " + (answer.reached ? std::to_string(answer.status) : answer.error));
    co_return {};
  }
  // The end of maintenance is converted below from the service's clock to the device's. If it is
  // 1000 when the service says 700 and the device says 650, it becomes 950, so 300 seconds remain
  // on either clock.
  ConvertHost address;
  address.code = -1;  // unless it says better
  try {
    engine::ReadRecord(answer.body, address);
  } catch (const std::exception& e) {
    LogError(std::string("address service: ") + e.what());
    co_return {};
  }
  // The service's clock counts where it tells the time: on a device that is late the maintenance would go on.
  if (const int64_t date = answer.Date(); date > 0 && address.maintainEndTime > 0)
    address.maintainEndTime = Saturate(address.maintainEndTime - date + Now().unix_ms / 1000);
  // Taken before the answer is judged, so the announcement arrives even with a refusal.
  Global<Announcements>().CurAnnouncement = address.announcement;
  // A missing address is a refusal unless there is maintenance, when the caller needs the answer
  // to learn of it.
  if (address.code != 0 || (address.ip.empty() && !address.Maintained())) {
    LogWarning("address service: code " + std::to_string(address.code) + " and no address");
    co_return {};
  }
  App::State<StoreReview>().ConvertServer = address.arraign_ios;
  servers.SetServer(address.ip, address.port);
  // Until this line has run, serverVersion is the largest int32_t, a minimum that no ordinary
  // client version reaches.
  serverVersion = address.minVersion;
  // An answer that tells of maintenance is not kept, so the next call asks again and can find the
  // server open.
  if (!address.Maintained()) address_ = address;
  co_return address;
}

// ---- the back key

void StandaloneGame::BackKey() {
  auto screens = ClientEntry::LogicUI();
  LogicUIBase* top = screens ? screens->GetTopActiveUI() : nullptr;
  if (!top) return;
  const std::string name = top->GetName();
  if (name == "UIMain") {
    // With the tip shown at 20.0, a press at 21.4 quits and one at 21.6 shows the tip again.
    // left_tip_ starts at -10 so that a press right at the start is not taken for the second.
    if (Now().game <= left_tip_ + kTwice) return Utils::Game::QuitGame();
    left_tip_ = Now().game;
    return Utils::UI::OpenUITips("AndroidBackClickTips", true);
  }
  const auto* rule =
      std::find_if(std::begin(kBackRules), std::end(kBackRules), [&](auto& r) { return r.screen == name; });
  // A screen without a rule is closed by the key.
  if (rule == std::end(kBackRules)) return top->CloseSelf();
  for (auto& action : top->Class().actions())
    if (action.name == rule->handler) return action.call(*top, "", top->object());
}
