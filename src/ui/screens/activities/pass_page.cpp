/*
 * Runs the battle pass page of an activity: a list of pass rewards and a button that sells the
 * paid tier. InitPage finds the shop row and subscribes to the pass record, while each Show works
 * out the day and redraws. Purchases go through a separate panel handed in by the host; the page
 * itself changes only when the record does.
 */
#include "ui/screens/activities/pass_page.h"

#include "activity.pb.h"
#include "data/offers/pass_rules.h"
#include "data/offers/passes.h"
#include "data/offers/purchases.h"
#include "framework/tips.h"
#include "platform/store_products.h"
#include "tables/activity_tables.h"
#include "tables/pass_tables.h"
#include "tables/shop_tables.h"
#include "ui/screens/offers/battle_pass_item.h"
#include "ui/screens/offers/purchase_battlepass.h"
#include "util/event_days.h"

REGISTER(NewActivityBattlePass);

namespace {

constexpr int32_t kPaidTier = proto::activity::T1;

}  // namespace

void NewActivityBattlePass::SetPurchaseBattlepass(Ref<PurchaseBattlepass> panel) {
  purchaseBattlePass = panel;
}

// Listening to the record also covers a purchase that is delivered late.
void NewActivityBattlePass::InitPage() {
  if (!activityTable) return;
  // Kept for the button's price and the purchase. While it is null, the button is not updated and
  // a tap on it does nothing.
  gears1ShopTable = Utils::Table::Load<DRShop>(PassShopId(activityTable->RelatId, kPaidTier));
  // The subscription is bound to this page as its owner, since the callback uses `this`.
  Global<Passes>().BattlePassInfo.Changed.Add(Owner(this), [this](auto&) { OnPassChanged(); });
}

void NewActivityBattlePass::Show() {
  // Read before the base's Show so that it holds the state from before this call. Only a page that
  // was closed scrolls to the first claimable row.
  const bool open = object().Active();  // all has been read again: he stays where he is
  FestivalActivityBase::Show();
  if (!activityTable) return;
  // The day is counted from the activity's begin; 0 stands for an activity that is not listed.
  // UpdateItemlist uses it, so it must be set first.
  day = Window().id != 0 ? Utils::TimeHelp::DayNumber(Window().begin) : 0;
  UpdateBuyButton();
  UpdateItemlist();
  if (!open) itemlist->ScrollToFirst(CanClaim);
}

bool NewActivityBattlePass::IsBought() const {
  // Reads activityTable unchecked: callers must have made sure that it is set.
  return OwnsGear(Global<Passes>().PassOf(activityTable->RelatId), kPaidTier);
}

void NewActivityBattlePass::UpdateBuyButton() {
  if (!gears1ShopTable) return;
  SetObjActive(btnObj, !IsBought());
  SetObjActive(lockObj, !IsBought());
  SetText(Gear1BtnTxt, "MonthCard_price", Utils::Game::GetGoodsPrice(*gears1ShopTable));
}

void NewActivityBattlePass::UpdateItemlist() {
  // Each row gets OnClickPurchaseBtn as its OpenGear action, so the list and the buy button lead
  // to the same purchase.
  itemlist->SetItems(PassModels(Utils::Table::Group(&DRBattlePass::Type, activityTable->RelatId),
                                {.OpenGear = {this, &NewActivityBattlePass::OnClickPurchaseBtn},
                                 .actType = activityTable->ActivityType,
                                 .days = day}));
}

void NewActivityBattlePass::OnPassChanged() {
  UpdateBuyButton();
  UpdateItemlist();
  UpdateActivityRedDot(activityTable->ActivityType);
}

void NewActivityBattlePass::OnClickPurchaseBtn(int32_t gear) {
  // The page sells only the paid tier; requests for another gear are ignored.
  if (gear != kPaidTier || !gears1ShopTable) return;
  if (IsBought()) return Utils::UI::OpenUITips("Tips_DailyStoreBought", true);
  if (!purchaseBattlePass) return;
  // The lambda holds its own copy of the shop row, so the later purchase does not read the member
  // again.
  const auto buy = [pack = gears1ShopTable] { Spawn(Global<Purchases>().Buy(*pack)); };
  purchaseBattlePass->SetData(activityTable->RelatId, gear, {this, buy},
                              Utils::Game::GetGoodsPrice(*gears1ShopTable), false);
}
