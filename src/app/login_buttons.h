#pragma once
// What the buttons of the login screens do: an account of the platform, then a session, then the player's
// data. The overlay stays up until the game is entered.
#include <functional>

#include "app/init_controller.h"

// The platforms' own logins. Where nobody has set one, everybody is a guest.
struct PlatformLogin {
  std::function<Task<AccountInfo>(AccountType)> SignIn;
  std::function<void()> SignOut;
};

namespace Utils::Game {

void VisitorLogin();
void GoogleLogin();
void AppleLogin();  // with the account that the login screen has asked for
void WechatLogin();
Task<> RequestEnterGame();  // with InitController::curAccount

}  // namespace Utils::Game
