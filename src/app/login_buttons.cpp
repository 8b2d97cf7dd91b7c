#include "app/login_buttons.h"

#include "app/hub/login_batch.h"
#include "app/hub/overlay.h"
#include "app/player_notes.h"

namespace {

Task<> SignIn(AccountType kind) {
  Overlay::Lock(0.35f);
  auto session = ClientEntry::initController();
  AccountInfo account;  // of a guest
  account.sucess = true;
  account.deviceID = session->GetDeviceId();
  if (auto& platform = App::State<PlatformLogin>(); kind != AccountType::Visitor && platform.SignIn) {
    auto signing = platform.SignIn(kind);
    account = co_await signing;
  }
  session->curAccount = account;
  if (account.sucess) {
    Spawn(Utils::Game::RequestEnterGame());
    co_return;
  }
  App::State<PlayerNotes>().Tip.Raise("Tips_LoginFailed", true);
  session->LoginOut(false);
  Overlay::Release();
}

}  // namespace

void Utils::Game::VisitorLogin() { Spawn(SignIn(AccountType::Visitor)); }
void Utils::Game::GoogleLogin() { Spawn(SignIn(AccountType::Google)); }
void Utils::Game::WechatLogin() { Spawn(SignIn(AccountType::Wechat)); }
void Utils::Game::AppleLogin() {
  Overlay::Lock(0.35f);
  Spawn(RequestEnterGame());
}

Task<> Utils::Game::RequestEnterGame() {
  auto session = ClientEntry::initController();
  session->entering = true;
  try {
    auto login = session->Login(false);
    co_await login;
  } catch (const std::exception&) {
    session->AskToReconnect();
    co_return;
  }
  Global<LoginBatch>().LoadData();
}
