/*
 * Turns one Offer into the look of the button and into what a tap does. Set stores the offer and
 * picks the caption; a tap runs OnClickBuy, which lets Obtain pay, play the video or claim, and
 * calls `done` only on success.
 */
#include "ui/widgets/buy_button.h"

#include "data/offers/purchases.h"
#include "data/player/analytics_events.h"
#include "framework/tips.h"
#include "platform/channel_logic.h"
#include "tables/gift_pack_tables.h"
#include "tables/shop_tables.h"
#include "ui/framework/text_extend.h"
#include "util/busy_scope.h"
#include "util/scene_objects.h"

REGISTER(BuyButton);

using TextExtend::SetText;

void BuyButton::Set(Offer offer) {
  offer_ = std::move(offer);
  button->SetButtonState(!SoldOut());
  Utils::SetObjActive(videoIcon, !offer_.video.empty() && !SoldOut());
  Utils::SetObjActive(left, offer_.left && !SoldOut());
  if (offer_.left) SetText(left, "Common_Left", *offer_.left);

  // The order decides: sold out hides any price, a shop row wins over a card, and an offer with a
  // video also reads as free.
  if (SoldOut())
    SetText(caption, offer_.soldOutKey);
  else if (offer_.shop)
    ShowPrice(ChannelLogic::ProductOf(*offer_.shop), Utils::Game::GetGoodsPrice(*offer_.shop));
  else if (offer_.card)
    ShowPrice(ChannelLogic::ProductOf(*offer_.card), Utils::Game::GetGoodsPrice(*offer_.card));
  else
    SetText(caption, "Common_Free");
}

void BuyButton::ShowPrice(const StoreProduct& product, const std::string& price) {
  SetText(caption, "MonthCard_price", price);
  // exchange stores the new id and returns the old one, so redrawing the same product reports
  // nothing. Showing A, A, B, A reports A, B, A.
  if (std::exchange(reported_, product.GoogleID) != product.GoogleID) MDEvent_PurchasesShow(product);
}

Task<> BuyButton::OnClickBuy() {
  if (SoldOut()) co_return Utils::UI::OpenUITips(offer_.soldOutKey, true);
  // The flag stays set across the waits below, so a second tap cannot start a second purchase.
  if (busy_) co_return;
  const BusyScope busy(busy_);
  const Offer offer = offer_;  // a list may give this cell another offer meanwhile
  offer.clicked();
  const bool obtained = co_await Obtain(offer);
  if (obtained) offer.done();
}

Task<bool> BuyButton::Obtain(Offer offer) {
  if (offer.shop) co_return co_await Global<Purchases>().Buy(*offer.shop);
  if (offer.card) co_return co_await Global<Purchases>().Buy(*offer.card);
  if (!offer.video.empty()) {
    const bool watched = co_await ChannelLogic::PlayVedio(offer.video);
    // A video that was not watched ends here, before anything is claimed.
    if (!watched) co_return false;
  }
  // An offer without shop and card needs `claim`: calling an empty std::function throws.
  co_return co_await offer.claim();
}
