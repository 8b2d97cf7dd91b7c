#pragma once
// What the game asks of the platform that it is distributed on: logins, rewarded videos, the store, the
// device. On the channel Editor a guest logs in at once, videos are granted, and everything else ends here.
//
//   const bool earned = co_await ChannelLogic::PlayVedio("AdType_Energy");
//
// Analytics are in analytics.h, prices and products in store_products.h.
#include <string>

#include "framework/base.h"

struct AccountInfo;

namespace ChannelLogic {

// False: refused, which the player has been told, or no video came.
Task<bool> PlayVedio(std::string type);

// All answer an account, see account_info.h; whether it is of use says `sucess`.
Task<AccountInfo> VisitorLogin();
Task<AccountInfo> GoogleLogin();  // a guest where there is no such login
Task<AccountInfo> AppleLogin();   // on iOS only
void Login();                     // of a mini-game's host; goes on into the game by itself
void SignOut();

void JumpStore();
void RequestReview();
void GetFirebaseFCMToken();        // the answer: SDKConst::FireBaseFCMToken
void AskNotificationPermission();  // the answer: SDKConst::SystemNotification
void BeginAntiAddiction(const std::string& userIdentifier);

void GetMemory();          // the answer: SDKConst::UseMemory
void GetGaid();            // the answer: SDKConst::gaid
Task<bool> GetVPNState();  // true also when the answer cannot be read

void SetUserid(const std::string& userID);  // of the game server
void SendAdChannel(const std::string& channel);
void CloseMaidian();                          // the native side collects nothing more
void EMUserEmail(const std::string& email);   // to those who answer players
void SetTapjoyUserid(const std::string& id);  // only the first one counts
void ShowTapjoy();                            // the offerwall

// A mini-game's host only.
void ChcekInviteStateWhenEnter();
void ShareToFriend(const std::string& token, const std::string& userID);

// The service gateway.
std::string GetVerifyOpenIdUrl();
std::string GetInviteUrl();
std::string GetBeinviteUrl();
std::string GetCheckRewardsUrl();
std::string GetGMUrl();

// ---- Unused: nothing in the game calls these

void GetNotificationPermission();  // the answer: SDKConst::SystemNotification, without asking the player
void FirebaseDynamicLinksSet(const std::string& userId);
void Authorize();  // of a mini-game's host, like the next
void FriendCouldStorage();
std::string GetServerAddressUrl();
std::string GetGameCenterUrl();

}  // namespace ChannelLogic
