#include "ui/screens/walls/wall_lord_item.h"

#include "data/heroes/skill_texts.h"
#include "data/player/wallet.h"
#include "data/walls/wall_lords.h"
#include "inventory.pb.h"
#include "tables/accessory_tables.h"
#include "ui/framework/item_info.h"
#include "ui/widgets/item_look.h"
#include "util/short_text.h"
#include "util/text.h"

REGISTER(WallLordItem);
REGISTER(LordCostItem);

void WallLordItem::InitData(Row<DRCityLord> lord, bool IsBattle, Action<WallLordItem*> callback) {
  auto& lords = Global<WallLords>();
  lordTable = lord;
  on_click_ = std::move(callback);
  const auto owned = lords.GetTargetWallLord(lord->Id);
  SetObjActive(newFlag, lords.FirstLook(lord->Id) && !owned);
  SetPicture(*Icon, *lord, "Icon");
  ActiveNode->SetActive(IsBattle);
  SelectNode->SetActive(IsBattle);
  LockNode->SetActive(!IsBattle && !(owned && owned->isactive()));
  ShowDot();
  if (IsBattle) OnClickItem();
}

// Without an action the card leads to nothing.
void WallLordItem::ShowDot() { RedNode->SetActive(on_click_ && Global<WallLords>().CanRaise(*lordTable)); }

void WallLordItem::OnClickItem() {
  SetObjActive(newFlag, false);
  on_click_(this);
}

void LordCostItem::SetData(int32_t CostItemID, int32_t CostNeedNum) {
  constexpr engine::Color kShort{255, 0, 0}, kEnough{0, 255, 0};
  const int64_t held = Global<Wallet>().GetItemCount(CostItemID);
  item_ = CostItemID;
  SetItemIcon(ItemIcon, CostItemID);
  SetTextEx(ItemCost_text, Utils::String::Fraction(held, CostNeedNum));
  ItemCost_text->color = held < CostNeedNum ? kShort : kEnough;
}

void LordCostItem::OnClickIcon() { Utils::UI::OpenItemInfo(item_, ItemIcon->object()); }

std::string LordClassText(const DRCityLord& lord, int32_t classLevel) {
  std::string text;
  if (const auto step = Utils::Table::Load<DRCityLordLv>(lord.CityLordSkill.Get(classLevel)))
    for (int32_t skill : step->CityLordSkill)
      Utils::Text::AddToList(text, Utils::Game::GetSkillValueDescString(skill));
  return text;
}
