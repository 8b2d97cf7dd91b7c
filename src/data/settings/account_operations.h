#pragma once
// What a player can do with the account itself: bind it to the store's sign-in, rename it, redeem gift codes,
// sign out and reset it. Failures have been shown to the player when an operation returns false.
#include "data/core/global.h"
#include "platform/account_info.h"

class AccountOperations : public Feature {
 public:
  static constexpr size_t kShortestName = 4, kLongestName = 20;  // in UTF-16 units
  // Returns the key of the text that says why a name is not allowed, or null. The server checks the same.
  static const char* NameFault(const std::string& name);

  bool CanBind() const;  // to a store account: this channel has them, and it is not bound yet
  // Signs in with the store, links that account and claims the one-time reward.
  Task<bool> BindAccount();
  Task<> RpcAccountBindingReward(int32_t optype);  // 1 claims; anything else only asks
  Task<> RpcGoogleEmail();                         // sends the store account's address, once

  Task<bool> RpcActiveRedeemCode(std::string code);
  Task<bool> ChangeUserName(std::string name);
  Task<> ClaimDueReward();          // for binding, here or by signing in; once
  Task<bool> RpcRecreateAccount();  // deletes all progress and signs out

  // The session listens to these.
  Event<AccountInfo> Linked;
  Event<bool> SignOutRequested;  // true: and restart

  // ---- Unused: nothing in the game calls this
  bool AccountBindReward() const { return bind_reward_claimed_->value_or(true); }  // true until it is known

 private:
  bool IsBound() const;
  Task<bool> Link();
  PerLogin<bool> linked_{false};
  PerLogin<std::optional<bool>> bind_reward_claimed_;
};
