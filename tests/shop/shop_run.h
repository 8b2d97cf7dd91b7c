#pragma once
// A logged-in player with what the tests of shops and draws ask again and again.
#include "../ui/player_screens.h"
#include "data/player/wallet.h"
#include "data/shop/shop.h"
#include "framework/constants.h"
#include "shop.pb.h"
#include "tables/shop_tables.h"
#include "user.pb.h"

struct ShopRun : PlayerScreens {
  static constexpr int32_t kSilverBox = 601, kGoldBox = 602, kRecruit = 1901;

  static Row<DRShop> ShopRow(int32_t id) { return Utils::Table::Load<DRShop>(id); }

  void SetOwned(int32_t item, int32_t amount) {
    run.Change([&](auto& call) {
      localserver::Spend(call, {{item, int32_t(localserver::Owned(call, item))}}, "Test");
      localserver::Grant(call, {{item, amount}}, "Test");
    });
  }
};
