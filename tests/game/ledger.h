#pragma once
// What a player earns and spends of each currency and material, by day, and on which screens.
#include <map>
#include <string>

#include "framework/base.h"

class Ledger {
 public:
  // Notes what has changed since the last call, as done by `where`.
  void Look(int day, const std::string& where);
  int64_t Earned(int32_t item, int first_day, int last_day) const;
  void Print() const;

 private:
  struct Account {
    std::map<int, int64_t> earned, spent;             // by day
    std::map<std::string, int64_t> sources, purposes;  // by screen
    int64_t left = 0;
  };
  std::map<int32_t, Account> accounts_;  // by item
};
