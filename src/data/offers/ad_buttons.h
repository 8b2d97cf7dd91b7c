#pragma once
// Whether a screen offers its rewarded-video button right now.
#include <cstdint>
#include <optional>

#include "framework/enumerations/shop.h"

// What the rules need to know of the running battle. Screens outside a battle leave it as it is.
struct AdSituation {
  // The card choice.
  int32_t ADRefreshWeaponCount = 0, ADGetAllWeaponCount = 0, ADGetAllWeaponDisableCount = 0;
  struct Weapons {
    int32_t active = 0, passive = 0;
  };
  std::optional<Weapons> afterTakingAll;  // held weapons plus the new ones on offer; none without an offer
  // The revive page.
  bool HasAdResurrection = false;
};

bool HasAdBtn(Const::TableDefine::MonthCardBannerType type, const AdSituation& situation = {});
