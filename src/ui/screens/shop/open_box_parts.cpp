/*
 * Fills the reward cells, plays the light behind rare rewards and sets up the buttons that draw
 * again. ShopBuyPrice settles in InitInfo how many draws it offers and keeps that number with the
 * callback for OnClickBuy, so InitInfo has to come before a click.
 */
#include "ui/screens/shop/open_box_parts.h"

#include "data/player/price.h"
#include "engine/core/text.h"
#include "shop.pb.h"
#include "ui/widgets/item_look.h"
#include "util/quality.h"
#include "util/text.h"

REGISTER(OpenBoxPrefab);
REGISTER(OpenBoxAnimation);
REGISTER(ShopBuyPrice);

namespace {

// A player who has any ticket is offered his tickets, not a larger number for diamonds.
int32_t AffordableDraws(Row<DRShop> row) {
  // The price of one draw fixes the currency, and larger counts priced otherwise are skipped. If
  // three draws cost tickets but four or more cost diamonds, the answer is 3, even for a player
  // whose diamonds would pay for ten.
  const bool tickets = CostOf({row, 1}).tickets;
  for (int32_t count = std::min(kTenDraw, DrawsLeft({row})); count > 0; --count) {
    const DrawCost cost = CostOf({row, count});
    if (cost.tickets == tickets && CanPay(cost.Price())) return count;
  }
  return 0;
}

}  // namespace

std::string QualityText(int32_t goods) {
  const ItemLook look = LookOf(goods);
  const std::string name = Utils::GetQualityName(look.quality, look.qualityLevel, Utils::kQualityName);
  return look.special ? Utils::Text::GetLanguageText("MainUI_Shop_Srank", name) : name;
}

void OpenBoxPrefab::InitInfo(const proto::shop::GachaResUnit& result, bool showTexts) {
  const int32_t id = engine::ParseOr0(result.id());
  item->RefreshData(id, result.num());
  SetText(Name, LookOf(id).name);
  SetTextEx(Quality, QualityText(id));
  SetObjActive(Name, showTexts);
  SetObjActive(Quality, showTexts);
  SetObjActive(privilege, result.tag() != 0);
  UpdateStatue(false);
}

void OpenBoxPrefab::UpdateStatue(bool faceDown) {
  SetObjActive(item, !faceDown);
  SetObjActive(img, faceDown);
}

void OpenBoxAnimation::NoAnimation() {
  SetObjActive(purple, false);
  SetObjActive(s_Bg, false);
}

void OpenBoxAnimation::PlayPurpleAnimation() {
  SetObjActive(purple, true);
  SetObjActive(s_Bg, false);
}

Task<> OpenBoxAnimation::PlaySAnimation(Ref<Object> card) {
  SetObjActive(s_Bg, true);
  s_Bg->SetLocalScale(0);
  engine::TweenScale(*s_Bg, {1, 1}, turnTime, {.ease = engine::Ease::InQuad, .key = "grow"});
  // At the default values the card turns 400 × 1.35 = 540 degrees, one and a half turns. That
  // leaves it half a turn off, hence the reset to 0 after the wait.
  const auto turn =
      engine::Tween(*card, 0, speed * turnTime, turnTime, [card](float degrees) { card->SetTurned(degrees); },
                    {.ease = engine::Ease::Linear});
  co_await turn.Wait();
  if (!card) co_return;  // the screen has moved on
  card->SetTurned(0);
  SetObjActive(purple, true);
}

void ShopBuyPrice::InitInfo(Row<DRShop> table, Action<int32_t> callBack) {
  buy_ = std::move(callBack);
  Maxtimes = IsManyBuy ? AffordableDraws(table) : 1;
  // The single button stays visible even if the player cannot pay; the other needs at least two
  // affordable draws.
  object().SetActive(!IsManyBuy || Maxtimes > 1);
  // Zero can only come from the "many" button, which has just been hidden, so there is no price to
  // show.
  if (Maxtimes == 0) return;
  object().Get<Image>().grey = DrawsLeft({table}) == 0;
  SetText(TimesDesc, "Shop_OpenBox", Maxtimes);
  price->Show(CostOf({table, Maxtimes}));
}
