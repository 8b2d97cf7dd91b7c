/*
 * Works out the cap, the pace of growth and the next purchase from table constants and the day's
 * counts.
 */
#include "data/player/energy_rules.h"

#include <algorithm>

#include "consts.pb.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "user.pb.h"

using Const::GetTableConst;
using Const::TableDefine::ConstType;
using namespace proto::consts;

EnergyOffer NextDiamondOffer(const proto::user::UserEnergeInfo& today) {
  const int32_t bought = today.times_gem();
  // The price rises with each purchase: starting at 50 and adding 20, the third one (bought is 2)
  // costs 90.
  return {.energy = GetTableConst(GemBuyEnergeNum),
          .diamonds = GetTableConst(GemBuyInitEnerge) + bought * GetTableConst(GemBuyAddEnerge),
          .left = GetTableConst(GemBuyEnergeLimit) - bought};
}

EnergyOffer NextVideoOffer(const proto::user::UserEnergeInfo& today) {
  return {.energy = GetTableConst(ADBuyEnergeNum),
          .left = GetTableConst(ADBuyEnergeLimit) - today.times_ad()};
}

int32_t EnergyCap(float privilege) { return GetTableConst(ConstType::MaxEnergy) + int32_t(privilege); }
// At least one second, even if the table says 0.
int32_t EnergyInterval() { return std::max(1, GetTableConst(ConstType::EnergeInterval)); }
