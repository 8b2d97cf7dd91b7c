// The recruit tab of the main screen: the pool of heroes and the pool of their keepsakes, with a tab for
// each.
#include "data/player/functions.h"
#include "data/shop/draw_pools.h"
#include "framework/enumerations/items.h"
#include "platform/analytics.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "tables/shop_tables.h"
#include "ui/screens/main/base_main_page.h"
#include "ui/screens/shop/box_level.h"
#include "ui/screens/shop/draw_pool.h"
#include "ui/screens/shop/recruit_privilege.h"
#include "ui/widgets/item_look.h"
#include "ui/widgets/model_holder.h"
#include "ui/widgets/tabs.h"

using namespace Const::TableDefine;
using Utils::Table::Load;

// The row is chosen once, in CpnStart. Later changes of the shop record redraw the panel through
// InitInfo, which leaves the portraits as they are.
class ShopTalentMarket : public DrawPool {
 public:
  void OpenRecruit();

  Ref<ShopBoxInfo> specialInfo;
  std::vector<Ref<ModelHolder>> heroes;  // the pool's rarest
  DESCRIBE_MORE(DrawPool, specialInfo, heroes)
  ACTIONS_MORE(DrawPool, OpenRecruit)

 private:
  void CpnStart() override;
};
REGISTER(ShopTalentMarket);

class ShopSpecialRecruit : public DrawPool {
 public:
  std::vector<Ref<Image>> chipImg;  // keepsakes of the pool's S-rank heroes
  DESCRIBE_MORE(DrawPool, chipImg)

 private:
  void CpnStart() override;
};
REGISTER(ShopSpecialRecruit);

// Both panels belong to the page, and ShowPool decides which is active. The store type is the
// common key: SetTabs gives it to the tabs as their id, Goto selects by it, and ShowPool receives
// it.
class RecruitPage : public BaseMainPage {
 public:
  void ShowPage() override;
  void Goto(int32_t part, bool) override { tabs->Select(part); }

  Ref<Tabs> tabs;  // their ids are the pools' store types
  Ref<ShopTalentMarket> talentMarket;
  Ref<ShopSpecialRecruit> specialRecruit;
  DESCRIBE(tabs, talentMarket, specialRecruit)

 private:
  void ShowPool(int32_t type);
};
REGISTER(RecruitPage);

namespace {

// The first table row of the type stands for the whole pool. Bind and GoodsInPool both accept a
// null row.
Row<DRShop> FirstRow(StoreType type) { return Utils::Table::First(&DRShop::Type, int32_t(type)); }

// In the order of the odds page, which begins with the rarest.
IntList GoodsInPool(Row<DRShop> row) {
  IntList ids;
  if (!row) return ids;
  // The tiers are flattened one after another. Callers that show only the first few goods rely on
  // this order to get the rarest.
  for (const DrawTier& tier : TiersOf(row->Content))
    for (auto& line : tier.lines) ids.push_back(line.item);
  return ids;
}

// Goes from the item to its hero and asks for his rank. An id without an item row is looked up as
// hero 0, and a hero that is not found gives false.
bool IsKeepsakeOfRankS(int32_t id) {
  const auto item = Load<DRItem>(id);
  const auto hero = Load<DRRole>(item ? item->RoleId : 0);
  return hero && RoleRank(hero->Rank) == RoleRank::S;
}

}  // namespace

void ShopTalentMarket::CpnStart() {
  // Bind has to come first, since GoodsInPool below reads the curTable that it sets.
  Bind(FirstRow(StoreType::RoleRecruit));
  specialInfo->InitInfo(int32_t(PoolGroup::Role));
  const IntList goods = GoodsInPool(curTable);
  // The shorter list sets the limit: three holders and eight goods load the first three, and
  // holders beyond the goods are left untouched.
  for (size_t i = 0; i < std::min(heroes.size(), goods.size()); ++i)
    Spawn(heroes[i]->LoadRolePortraitASync(Load<DRRole>(goods[i])));
}

void ShopTalentMarket::OpenRecruit() {
  Utils::UI::OpenUI("UIRecruitPrivilege", Utils::UIParameter::UIRecruitPrivilege{MonthCardType::Role});
}

void ShopSpecialRecruit::CpnStart() {
  Bind(FirstRow(StoreType::SpecialRecruit));
  IntList keepsakes = GoodsInPool(curTable);
  // Filtering comes before the icons are dealt, so the images fill without gaps. The order of the
  // odds page is kept among those that stay.
  std::erase_if(keepsakes, std::not_fn(IsKeepsakeOfRankS));
  for (size_t i = 0; i < chipImg.size(); ++i) {
    // Images left over are hidden: with four images and three keepsakes, the fourth goes.
    SetObjActive(chipImg[i], i < keepsakes.size());
    if (i < keepsakes.size()) SetItemIcon(chipImg[i], keepsakes[i]);
  }
}

void RecruitPage::ShowPage() {
  BaseMainPage::ShowPage();
  // The tabs are set anew at each showing, with ShowPool as their callback. The keepsake tab alone
  // is tied to a function, RoleFragment.
  tabs->SetTabs({{int32_t(StoreType::RoleRecruit),
                  "Shop_TabHeroes",
                  {RedDotType::RoleRecruit, RedDotType::RecruitPrivilege}},
                 {int32_t(StoreType::SpecialRecruit),
                  "Shop_TabKeepsakes",
                  {RedDotType::ChipRecruit},
                  Function::RoleFragment}},
                {this, &RecruitPage::ShowPool});
}

void RecruitPage::ShowPool(int32_t type) {
  // Every type other than RoleRecruit shows the keepsake pool, so exactly one panel is switched
  // on.
  const bool heroes = StoreType(type) == StoreType::RoleRecruit;
  // Sent at each call, even if the pool shown stays the same.
  ChannelLogic::SendShuShuPageEvent(heroes ? "8-7" : "8-8");
  SetObjActive(talentMarket, heroes);
  SetObjActive(specialRecruit, !heroes);
}
