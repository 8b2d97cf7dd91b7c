#include "ui/screens/offers/limited_gift_face.h"

#include <cmath>

#include "data/heroes/hero_actions.h"
#include "data/offers/limited_gifts.h"
#include "data/player/analytics_events.h"
#include "platform/store_products.h"
#include "tables/gift_pack_tables.h"
#include "tables/hero_tables.h"
#include "tables/shop_tables.h"
#include "tables/weapon_tables.h"
#include "ui/screens/heroes/role_skill_tips.h"

REGISTER(LimitedGiftFace);

using Utils::Table::Load;

void ReportGiftShown(const DRLimitGift& gift) {
  if (gift.ShopID > 0) MDEvent_PurchasesShow(ChannelLogic::ProductOf(gift));
}

void LimitedGiftFace::Show(Row<DRLimitGift> gift, int64_t endTime, Action<> ended) {
  if (banner) SetPicture(*banner, *gift, "Banner_Pic");
  SetText(title, gift->Name);
  SetText(desc, gift->Desc);
  rewards->Show(ContentOf(*gift));
  ShowPrices(*gift);
  hero_ = Load<DRRole>(gift->ShowSkill);
  ShowSkill();

  if (!countdown) return;
  countdown->Stop();
  if (endTime > 0) countdown->SetCountDown(endTime, std::move(ended));
  SetObjActive(countdown, endTime > 0);
}

void LimitedGiftFace::ShowPrices(const DRLimitGift& gift) {
  const auto product = Load<DRShop>(gift.ShopID);
  const std::string now = product ? Utils::Game::GetGoodsPrice(*product) : "";
  if (product)
    SetText(price, "MonthCard_price", now);
  else
    SetText(price, "LimitGift_FreeGift_Desc");
  SetObjActive(discountObj, gift.Discounts > 0);
  SetTextEx(Discount, std::to_string(std::lround(gift.Discounts * 100)) + "%");
  SetObjActive(OriPrice, product && gift.Discounts > 0);
  SetText(OriPrice, "Offer_UsualPrice", Utils::Game::TimesPrice(now, 1 / (1 - gift.Discounts)));
}

void LimitedGiftFace::ShowSkill() {
  SetObjActive(skillObj, bool(hero_));
  if (!hero_ || !skillObj) return;
  if (const auto weapon = Load<DRWeapon>(MainWeaponOf(*hero_))) {
    if (skillIcon) SetPicture(*skillIcon, *weapon, "Icon");
    SetText(skillName, namesHero ? hero_->Name : weapon->Name);
  }
  if (rarityInfo) rarityInfo->SetData(hero_->Rank, hero_->IsSpecial);
}

void LimitedGiftFace::OnCheckSkill() {
  if (hero_) Utils::UI::OpenUI("UIRoleSkillTips", Utils::UIParameter::UIRoleSkillTips{.role = hero_});
}
