#pragma once
// Keeps the entries of offers up to date: they vanish when their offer has ended, and two of them count down.
#include "framework/objects/component_base.h"
#include "ui/framework/countdown_common.h"

class OfferEntries : public ComponentBase {
 public:
  void Refresh();  // runs by itself once a second and when the gifts change

  Ref<Object> firstChargeBtn;
  Ref<CountdownCommon> giftTime;   // until the first limited gift ends
  Ref<CountdownCommon> giftTime2;  // until the running recharge event ends
  DESCRIBE(firstChargeBtn, giftTime, giftTime2)

 private:
  void CpnStart() override;
  bool IsEnableUpdate1S() override { return true; }
  void OnUpdate1S(float) override { Refresh(); }
};
