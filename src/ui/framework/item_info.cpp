#include "ui/framework/item_info.h"

#include "framework/table_enumerations.h"
#include "tables/item_tables.h"
#include "ui/framework/visit.h"
#include "util/item_kind.h"
#include "util/table.h"

using Const::TableDefine::ItemType;
using Const::TableDefine::TableType;

namespace {

constexpr struct {
  TableType kind;
  const char* screen;
} kScreens[] = {
    {TableType::Item, "UICommonInfo"},
    {TableType::Equip, "UINewEquipTips"},
    {TableType::Accessory, "UIAccessoryInfor"},
    {TableType::Role, "UICheckRole"},
    {TableType::Skin, "UICheckRole"},
    {TableType::Pet, "UIShowPet"},
    {TableType::Chip, "UIChipInfo"},
};

bool IsGem(int32_t id) {
  const auto item = Utils::Table::Load<DRItem>(id);
  return item && item->Type == int32_t(ItemType::Gem);
}

}  // namespace

void Utils::UI::OpenItemInfo(int32_t id, Ref<Object> item) {
  const TableType kind = Game::GetItemType(id);
  for (auto& row : kScreens)
    if (row.kind == kind)
      return Visit(IsGem(id) ? "UIGemInlay" : row.screen, UIParameter::ItemInfo{id, std::move(item)});
}
