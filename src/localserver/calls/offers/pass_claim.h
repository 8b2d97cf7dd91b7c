#pragma once
// The "extra" of a request that claims steps of a pass: {"id": "3,4", "gear": "1"}, with "type" for some.
#include "data/offers/pass_rules.h"
#include "engine/core/text.h"
#include "localserver/checks.h"

namespace localserver {

struct PassClaim {
  IntList steps;
  int32_t gear = 0;

  explicit PassClaim(const TextMap& extra) : gear(ParseNumber(extra.Get("gear"))) {
    Require(gear >= 0 && gear < kPassGears);
    const std::string ids = extra.Get("id");
    for (const std::string_view id : engine::Split(ids, ',')) steps.push_back(ParseNumber(id));
    Require(!steps.empty());
  }
};

// Refuses a step whose reward is not due, with the reason.
inline void RequireClaimable(const proto::activity::PassUint& pass, int32_t step, int32_t gear,
                             bool reached) {
  Require(reached, errors::PreNotFinish);
  Require(OwnsGear(pass, gear), errors::Unpurchase);
  Require(!IsClaimed(pass, step, gear), errors::AlreadyRecieved);
}

}  // namespace localserver
