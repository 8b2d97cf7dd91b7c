#pragma once
// What analytics hears when the player's belongings change.
#include "data/player/wallet.h"

// `changes` are the differences, if the server told them; `first`: he has just logged in.
void ReportWallet(const Wallet::Amounts& now, const Wallet::Amounts& changes, const std::string& reason,
                  const UserWallet& before, bool first);
