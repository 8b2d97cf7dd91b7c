// Offers the card that skips all videos: before the first video of a day, or from a MonthCardTips banner.
#include "data/offers/month_cards.h"
#include "platform/analytics.h"
#include "ui/framework/screen.h"
#include "ui/widgets/month_card_widgets.h"

using Parameter = Utils::UIParameter::UIMonthCardTips;

struct DataUIMonthCardTips : Parameter {};
using ControllerUIMonthCardTips = CopyController<DataUIMonthCardTips, Parameter>;

class UIMonthCardTips : public UIDisplay<DataUIMonthCardTips> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickContinueBtn();

  Ref<MonthCardNoAds> info;
  Ref<Object> continueBtn;
  float buttonOffset = 150;  // of the buy button from the middle, beside the continue button
  DESCRIBE(info, continueBtn, buttonOffset)
  ACTIONS(OnClickContinueBtn)
};
SCREEN(UIMonthCardTips);

void UIMonthCardTips::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("1-26");
  const bool from_banner = DisplayData->IsMonthCard;
  info->SetData(MonthCards::NoAdsCard(), from_banner, {this, &UIMonthCardTips::OnClickContinueBtn});
  SetObjActive(continueBtn, !from_banner);
  Object& buy = info->costBtn->object();
  buy.SetLocalPosition({from_banner ? 0 : buttonOffset, buy.LocalPosition().y});
}

void UIMonthCardTips::OnClickContinueBtn() {
  DisplayData->callBack();
  CloseSelf();
}
