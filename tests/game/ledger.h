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
  int64_t Spent(int32_t item, int first_day, int last_day) const;
  void Print() const;

 private:
  using ByDay = std::map<int, int64_t>;
  struct Account {
    ByDay earned, spent;
    std::map<std::string, int64_t> sources, purposes;  // by what he pressed
    int64_t left = 0;
  };
  int64_t Sum(int32_t item, ByDay Account::* days, int first_day, int last_day) const;

  std::map<int32_t, Account> accounts_;  // by item
};
