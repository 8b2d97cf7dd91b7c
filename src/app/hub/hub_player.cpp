#include "app/hub/hub_player.h"

#include "app/game_constants.h"
#include "app/init_controller.h"
#include "app/login_buttons.h"
#include "data/player/server_storage.h"

namespace {
Ref<InitController> Session() { return ClientEntry::initController(); }
}  // namespace

bool HubPlayer::Connected() { return Session()->NetState() == DisconnectState::Normal; }
std::string HubPlayer::DeviceId() { return Session()->GetDeviceId(); }
std::string HubPlayer::GameServer() {
  const auto& at = App::State<GameConstants>();
  return at.ServerHost + ":" + std::to_string(at.ServerPort);
}
void HubPlayer::EnterGame(const AccountInfo& account) {
  InitController::SetLoginType(LoginType::Wechat);
  Session()->curAccount = account;
  Spawn(Utils::Game::RequestEnterGame());
}

bool HubPlayer::TestAccount() { return Global<ServerStorage>().StorageData->TestAccount; }
bool HubPlayer::HasPaid() { return Global<ServerStorage>().MaiDianStorageData->hasPay; }
void HubPlayer::Paid() {
  auto& milestones = Global<ServerStorage>().MaiDianStorageData;
  milestones->hasPay = true;
  milestones.Save();
}
int32_t HubPlayer::TodayADCount() { return Global<ServerStorage>().StorageData->TodayADCount; }
