#pragma once
// The button of an offer. It shows the store's price, "Free" or "Sold out" and how many are left, and sees to
// the purchase or the video and to the store's analytics events:
//
//   buy->Set({.shop = Load<DRShop>(pack.Price), .left = pack.Num - bought, .done = {this, &UIBag::Refresh}});
//   buy->Set({.video = "AdType_DayGift", .claim = [id] { return Global<GiftPacks>().PrcBuyGiftBag(id); }});
#include <optional>

#include "framework/action.h"
#include "framework/objects/component_base.h"
#include "ui/framework/ui_logic_button.h"
#include "util/table.h"

struct DRMonth;
struct DRShop;
struct StoreProduct;

struct Offer {
  // For money: one of these two.
  Row<DRShop> shop{};
  Row<DRMonth> card{};
  // Otherwise it is free: the feature's operation, after a video when a placement is named.
  std::string video;
  std::function<Task<bool>()> claim;

  std::optional<int32_t> left;  // none: no limit
  std::string soldOutKey = "Common_SoldOut";
  Action<> clicked;  // for analytics events of its own
  Action<> done;     // it worked
};

class BuyButton : public ComponentBase {
 public:
  void Set(Offer offer);
  Task<> OnClickBuy();

  Ref<UILogicButton> button;
  Ref<engine::Label> caption, left;
  Ref<Object> videoIcon;
  DESCRIBE(button, caption, left, videoIcon)
  ACTIONS(OnClickBuy)

 private:
  bool SoldOut() const { return offer_.left && *offer_.left < 1; }
  void ShowPrice(const StoreProduct& product, const std::string& price);
  Task<bool> Obtain(Offer offer);

  Offer offer_;
  std::string reported_;  // the product that analytics has heard of
  bool busy_ = false;
};
