#pragma once
// What the buttons of the login screens do: an account of the platform, then a session, then the player's
// data. The overlay stays up until the game is entered.
#include "framework/base.h"
#include "platform/account_info.h"

namespace Utils::Game {

void VisitorLogin();
void GoogleLogin();
void AppleLogin();  // with the account that the login screen has asked for
void WechatLogin();
Task<> RequestEnterGame();                                  // with InitController::curAccount
Task<AccountInfo> AnswerInTime(Task<AccountInfo> signing);  // no success when the device does not answer

}  // namespace Utils::Game
