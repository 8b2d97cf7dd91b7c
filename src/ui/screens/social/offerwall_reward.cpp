// Tells the player how much the offerwall has granted.
#include "data/offers/offerwall.h"
#include "framework/constants.h"
#include "platform/analytics.h"
#include "ui/framework/screen.h"

struct DataUITapjoyReward : Utils::UIParameter::UITapjoyReward {};
using ControllerUITapjoyReward = CopyController<DataUITapjoyReward, Utils::UIParameter::UITapjoyReward>;

class UITapjoyReward : public UIDisplay<DataUITapjoyReward> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Label> numberLabel;
  DESCRIBE(numberLabel)
};
SCREEN(UITapjoyReward, [] { return Utils::UIParameter::UITapjoyReward{{{Const::DiamondID, 120}}}; });

void UITapjoyReward::OnRefreshView(const std::any&) {
  ChannelLogic::SendShuShuPageEvent("7-5");
  if (!DisplayData->reward.empty())
    SetTextEx(numberLabel, std::to_string(DisplayData->reward.begin()->second));
}
