/*
 * Fills two kinds of shop cells. The first shows an offer with its price and remaining count, and
 * passes a press on to the CostEvent of its model. The second shows a pack as a hero, a pet or a
 * plain picture. Its drawing and its check button both go through Contents, so they see the same
 * ids in the same order.
 */
#include "ui/widgets/shop_cells.h"

#include "engine/core/text.h"
#include "framework/enumerations/items.h"
#include "shop.pb.h"
#include "tables/gift_pack_tables.h"
#include "tables/hero_tables.h"
#include "tables/pet_tables.h"
#include "tables/weapon_tables.h"
#include "ui/framework/item_info.h"
#include "ui/framework/screen.h"
#include "ui/framework/visit.h"
#include "ui/screens/heroes/weapon_info.h"
#include "ui/widgets/item_look.h"
#include "ui/widgets/void_shop_cost.h"
#include "util/item_kind.h"

CELL(HeroTowerShopModel, HeroTowerShopPrefab);
CELL(OptionalPacksPrafabModel, OptionalPacksPrafab);

using Utils::Table::Load;

void HeroTowerShopPrefab::UpdateViews() {
  const QuantityOffer offer = OfferOf(*data->goods);
  const ItemLook look = LookOf(offer.goods);
  item->RefreshData(offer.goods, offer.amount);
  SetText(itemName, look.name);
  // Qualities start at 1 and sprites at 0: quality 4 takes sprite 3, and 0 shares the first sprite
  // with 1.
  if (bgImg) SetPicture(*bgImg, bgSprite, std::max(look.quality, 1) - 1);
  SetTextEx(price, std::to_string(offer.price));
  SetTextEx(remainTimes, RemainingText(offer.left, offer.limit));
  SetItemIcon(icon, offer.currency);
  buy->SetButtonState(offer.left > 0);
}

void HeroTowerShopPrefab::OnCostBtn() { data->CostEvent(*data->goods); }

// Takes the number before the first comma of each entry, so "1203,5" gives 1203. Text that is no
// number gives 0, and a cell without a gift gives an empty list.
IntList OptionalPacksPrafab::Contents() const {
  IntList ids;
  if (data->gift)
    for (const std::string& entry : data->gift->Content)
      ids.push_back(engine::ParseOr0(engine::Split(entry, ',')[0]));
  return ids;
}

void OptionalPacksPrafab::UpdateViews() {
  // Cells are refilled, so without this a pack that has no figure would keep the one shown before.
  root->Clear();
  bool figure = bool(data->role);
  if (data->role) {
    SetText(giftname, data->role->Name);
    Spawn(root->Show(data->role->Model));
  }
  // Each id overwrites the name, so the last one names the pack, even after a hero's name was set.
  for (int32_t id : Contents()) {
    SetText(giftname, LookOf(id).name);
    if (!Load<DRPet>(id)) continue;
    figure = true;
    Spawn(root->CreatePet(id));
  }
  SetObjActive(icon, !figure);
  if (!figure && data->gift) SetPicture(*icon, *data->gift, data->gift->Icon.empty() ? "Banner_Pic" : "Icon");
}

void OptionalPacksPrafab::UpdateHighlight(bool lit) { SetObjActive(highlight, lit); }

void OptionalPacksPrafab::OnCheckBtn() {
  // An equipment id opens its info and ends the search. A pet opens a window with its weapons and
  // the loop goes on; other ids are passed over.
  for (int32_t id : Contents()) {
    if (Utils::Game::GetItemType(id) == Const::TableDefine::TableType::Equip)
      return Utils::UI::OpenItemInfo(id, object());
    const auto pet = Load<DRPet>(id);
    if (!pet) continue;
    Utils::UIParameter::UICheckWeaponInfo weapons;
    for (int32_t weapon : pet->WeaponID) weapons.weaponlist.push_back(Load<DRWeapon>(weapon));
    Utils::UI::Visit("UICheckWeaponInfo", weapons);
  }
}
