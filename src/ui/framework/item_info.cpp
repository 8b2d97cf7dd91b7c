#include "ui/framework/item_info.h"

#include "data/heroes/hero_values.h"
#include "data/heroes/heroes.h"
#include "framework/open_ui.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "ui/screens/common/common_info.h"
#include "ui/screens/equipment/accessory_screens.h"
#include "ui/screens/equipment/equip_infor.h"
#include "ui/screens/equipment/gem_inlay.h"

using namespace Const::TableDefine;

namespace Utils::UI {
namespace {

struct OwnScreen {
  std::string_view name;  // empty: the goods have none
  std::any parameter;
};

OwnScreen ScreenOf(int32_t id) {
  if (const auto item = Table::Load<DRItem>(id); item && ItemType(item->Type) == ItemType::Gem)
    return {"UIGemInlay", UIParameter::UIGemInlay{.tid = id, .isTipsUI = true}};
  if (const auto piece = Table::Load<DREquipment>(id))
    return {"UINewEquipTips", UIParameter::UIEquipInfor{.model = std::make_shared<EquipModel>(*piece),
                                                        .Type = EquipOnClickType::None}};
  if (const auto relic = Table::Load<DRAccessory>(id))
    return {"UIAccessoryInfor",
            UIParameter::UIAccessoryInfor{std::make_shared<AccessoryModel>(*relic), /*OnlyShow=*/true}};
  if (const auto hero = Table::Load<DRRole>(id))
    return {"UICheckRole", UIParameter::UICheckRole{.roleTable = hero}};
  if (const auto skin = Table::Load<DRRoleSkin>(id))
    return {"UICheckRole", UIParameter::UICheckRole{.skintable = skin}};
  return {};
}

}  // namespace

void OpenItemInfo(int32_t id, Ref<Object> anchor) {
  if (const OwnScreen own = ScreenOf(id); !own.name.empty())
    OpenUI(own.name, own.parameter);
  else
    OpenUI("UICommonInfo", UIParameter::UICommonInfo{.item = std::move(anchor), .goods = id});
}

void ShowContents(const IntMap& goods, Ref<Object> anchor, bool received) {
  OpenUI("UICommonInfo", UIParameter::UICommonInfo{.item = std::move(anchor),
                                                   .type = InfoType::box,
                                                   .infolist = received ? goods : ArrivingGoods(goods)});
}

}  // namespace Utils::UI
