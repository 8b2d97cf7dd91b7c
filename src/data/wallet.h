#pragma once
// What the player owns in numbers: his level, currencies and items, as the server last said.
#include "app/global.h"

class Wallet : public Feature {
 public:
  int64_t Get(const std::string& key) const { return amounts_->Get(key); }  // "level", "204001"
  int64_t Level() const { return Get("level"); }
  int64_t GetItemCount(int32_t id) const { return Get(std::to_string(id)); }

  // From the account at login, later from pushes: new values, not differences.
  void updateWallet(const std::string& payload);
  Event<engine::OrderedMap<int32_t, int64_t>> ItemChangeUpdate;  // item id → new value

 private:
  PerLogin<engine::OrderedMap<std::string, int64_t>> amounts_;
};
