/*
 * Leads from a login button, or a login without a tap, to a session and then to the player's data.
 * Visitor and Google logins wait for an account in EnterWith; Apple goes straight to
 * RequestEnterGame and needs curAccount set beforehand. They share the overlay in
 * InitController::entering, which each stage replaces.
 */
#include "app/login_buttons.h"

#include "app/hub/login_batch.h"
#include "app/init_controller.h"
#include "framework/open_ui.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "platform/channel_logic.h"
#include "util/in_time.h"

namespace {

constexpr float kSpinnerAfter = 0.35f;

void Click(const std::string& kind) {
  ClientEntry::initController()->LoginKind = kind;
  ClientEntry::initController()->entering.emplace(kSpinnerAfter, kStoreLoginSeconds);
  ChannelLogic::SendShuShuEvent("login_click", {{"login_type", kind}});
  ChannelLogic::GoogleEvent("login_click", {{"type", kind}});
  ChannelLogic::SendAdjustEvent("login_click");
  ChannelLogic::GoogleEvent("acc_gamePlay");
}

Task<> EnterWith(Task<AccountInfo> signing) {
  const AccountInfo account = co_await signing;
  auto session = ClientEntry::initController();
  session->curAccount = account;
  // A visitor goes on even without success, because OpenPlatformSession can log him in by the
  // device alone.
  if (account.sucess || account.loginType == AccountType::Visitor) {
    Spawn(Utils::Game::RequestEnterGame());
    co_return;
  }
  Utils::UI::OpenUITips("Tips_LoginFailed", true);
  // The failed account has already been put into curAccount, so the session is logged out before
  // the player is offered another way.
  session->LoginOut(false);
  if (Utils::UI::IsOpen("UIAccountLogin"))
    session->entering.reset();  // he can choose another login there
  else
    session->AskToReconnect();
}

}  // namespace

void Utils::Game::VisitorLogin() {
  Click("游客");
  Spawn(EnterWith(ChannelLogic::VisitorLogin()));
}
void Utils::Game::GoogleLogin() {
  Click("Google");
  Spawn(EnterWith(ChannelLogic::GoogleLogin()));
}
void Utils::Game::AppleLogin() {
  Click("Apple");
  Spawn(RequestEnterGame());
}
void Utils::Game::WechatLogin() {  // the host's answer enters by itself
  Click("wechat");
  ChannelLogic::Login();
}

Task<AccountInfo> Utils::Game::AnswerInTime(Task<AccountInfo> signing) {
  return InTime(std::move(signing), kStoreLoginSeconds);
}

Task<> Utils::Game::RequestEnterGame() {
  auto session = ClientEntry::initController();
  // Replaces the overlay of Click, which was given kStoreLoginSeconds, since the wait for the
  // store is over.
  session->entering.emplace(kSpinnerAfter);  // also when a mini-game's host has answered
  try {
    // Login has told the player why it failed before it throws, so the handler only offers to
    // reconnect. LoadData is reached only with a session.
    co_await session->Login(false);
  } catch (const std::exception&) {
    session->AskToReconnect();
    co_return;
  }
  Global<LoginBatch>().LoadData();
}
