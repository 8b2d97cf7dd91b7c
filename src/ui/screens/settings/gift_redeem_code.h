#pragma once
// The settings screen's panel for typing a gift code. The reward opens the award pop-up by itself.
#include "engine/ui/input_field.h"
#include "framework/objects/component_base.h"

class GiftRedeemCode : public GameComponent {
 public:
  void Show() override;
  Task<> OnClickRedeem();
  void OnCancelBtn() { Hide(); }

  Ref<engine::InputField> input;
  DESCRIBE(input)
  ACTIONS(OnClickRedeem, OnCancelBtn)
};
