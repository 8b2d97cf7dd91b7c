/*
 * Answers the channel's questions about the player and passes its news on. Session state comes
 * from InitController, records and limits from the features, which are looked up anew on each
 * call. Nothing is kept here, so the answers follow a change of account or server by themselves.
 */
#include "app/hub/hub_player.h"

#include "app/game_constants.h"
#include "app/hub/login_batch.h"
#include "app/init_controller.h"
#include "app/login_buttons.h"
#include "app/standalone_game.h"
#include "battle/scene/battle_popup.h"
#include "data/core/overlay.h"
#include "data/core/server_connection.h"
#include "data/offers/ad_totals.h"
#include "data/offers/month_cards.h"
#include "data/offers/privileges.h"
#include "data/offers/purchases.h"
#include "data/player/ad_limits.h"
#include "data/player/analytics_milestones.h"
#include "data/player/server_storage.h"

namespace {
Ref<InitController> Session() { return ClientEntry::initController(); }
}  // namespace

bool HubPlayer::Connected() { return Session()->NetState() == DisconnectState::Normal; }
std::string HubPlayer::DeviceId() { return Session()->GetDeviceId(); }
// With the internal defaults this reads "internal.example:7350". An address set later by SetServer
// shows at once.
std::string HubPlayer::GameServer() {
  const auto& at = App::State<GameConstants>();
  return at.ServerHost + ":" + std::to_string(at.ServerPort);
}
void HubPlayer::EnterGame(const AccountInfo& account) {
  InitController::SetLoginType(LoginType::Wechat);
  // The account has to be in place before the request to enter starts.
  Session()->curAccount = account;
  Spawn(Utils::Game::RequestEnterGame());
}

// News that comes before the login is complete does nothing here, for LoginBatch checks LoggedIn.
// The end of the login makes the same calls again, so either order works.
void HubPlayer::PushTokenArrived() { Global<LoginBatch>().RegisterForPushes(); }
void HubPlayer::Invited() { Global<LoginBatch>().FollowInvitation(); }
void HubPlayer::StoreAnswered() { Global<Purchases>().DeliverUnfinished(); }

bool HubPlayer::TestAccount() { return Global<ServerStorage>().StorageData->TestAccount; }
bool HubPlayer::HasPaid() { return Global<ServerStorage>().MaiDianStorageData->hasPay; }
void HubPlayer::Paid() {
  // A reference to the stored record itself, not a copy: the change must reach the record that
  // Save then writes.
  auto& milestones = Global<ServerStorage>().MaiDianStorageData;
  milestones->hasPay = true;
  milestones.Save();
}

bool HubPlayer::NoAD() { return Global<Privileges>().NoAD(); }
bool HubPlayer::IsFirstWatchAds(std::function<void(bool)> answer) {
  return Global<MonthCards>().IsFirstWatchAds(std::move(answer));
}
bool HubPlayer::CheckADUserValue() {
  return Global<AdLimits>().CheckADUserValue(StandaloneGame::Instance().highValueCountry());
}
// Input stays blocked for as long as the caller holds the result. During a fight with no popup
// open it gets null and nothing is blocked, so that the battle can still be played.
std::shared_ptr<const void> HubPlayer::BlockInput() {
  constexpr float kSpinnerAfter = 1;
  constexpr double kLongest = 30;  // the device may never answer
  const bool fighting = Global<ServerConnection>().inFight && !BattlePopup::AnyOpen();
  return fighting ? nullptr : std::make_shared<Overlay>(kSpinnerAfter, kLongest);
}
bool HubPlayer::CanWatchAD() { return Global<AdLimits>().CanWatchAD(); }
void HubPlayer::AddViewADCount() { Global<AdLimits>().AddViewADCount(); }
void HubPlayer::AddAdRevenue(double dollars) { AFMD_AccAdRevenue(dollars); }
// Returns without waiting for the report to be sent.
void HubPlayer::ReportAdTotal() { Spawn(Global<AdTotals>().ReportAdTotal()); }
int32_t HubPlayer::TodayADCount() { return Global<ServerStorage>().StorageData->TodayADCount; }
