#pragma once
// Parts of the month-card offers that several screens show.
#include "data/offers/ad_buttons.h"
#include "framework/enumerations/shop.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/widgets/buy_button.h"

// One line of a card's privileges.
struct MonthBuffModel {
  int32_t type = 0, value = 0;  // PrivilegeType and its amount
};
class MonthBuffPrefab : public OSAItem<MonthBuffModel> {
 public:
  void UpdateData(int32_t type, int32_t value) { SetModel({type, value}); }
  void UpdateViews() override;

  Ref<engine::Label> buff;
  DESCRIBE(buff)
};

// The panel of a card that skips all videos: its reward, whether it is active, and the button that buys it.
class MonthCardNoAds : public GameComponent {
 public:
  // Hides itself without a row. `CallAction` runs after a purchase.
  void SetData(Row<DRMonth> table, bool iscardTips, Action<> CallAction);
  void UpdatePaga();
  void ReceiveAward();  // shows the card's reward

  Ref<engine::Label> title, EffectTxt;
  Ref<ItemCommonPrefab> rewardItem;
  Ref<BuyButton> costBtn;
  DESCRIBE(title, EffectTxt, rewardItem, costBtn)
  ACTIONS(ReceiveAward)

 private:
  void Bought();
  void AfterAward();

  Row<DRMonth> curTable;
  bool iscardTips = false;
  Action<> CallAction;
};

// A banner beside a video button that recommends the card. It shows itself only while that button is offered
// and the player has no such card. Until InitInfo has named the button, it counts as offered.
class MonthCardTips : public ComponentBase {
 public:
  void InitInfo(Const::TableDefine::MonthCardBannerType type, const AdSituation& situation = {});
  void OnClickMonthCardBtn();

  Ref<Object> monthcard;  // what shows
  DESCRIBE(monthcard)
  ACTIONS(OnClickMonthCardBtn)

 private:
  void CpnEnable() override { Refresh(); }
  void Refresh();
  Const::TableDefine::MonthCardBannerType curtype = Const::TableDefine::MonthCardBannerType::None;
  AdSituation situation_;
};

// The analytics events of any month card.
void ReportCardClicked(const DRMonth& row);
void ReportCardBought(const DRMonth& row);
void ReportCardUsed(const DRMonth& row);  // a daily claim
