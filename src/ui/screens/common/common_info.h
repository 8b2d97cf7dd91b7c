#pragma once
// The small tip that explains the thing under the player's finger, or lists what a chest holds. For goods
// call OpenItemInfo or ShowContents (ui/framework/item_info.h); for anything else name its row:
//
//   OpenUI("UICommonInfo", Utils::UIParameter::UICommonInfo{.item = object(), .enemy = row});
#include "framework/base.h"
#include "framework/enumerations/items.h"
#include "util/table.h"

struct DRChip;
struct DREnemy;
struct DRGuildBossEffect;
struct DRItem;
struct DRLeveBuff;
struct DRPetEffect;
struct DRWeapon;

namespace Utils::UIParameter {

struct UICommonInfo {
  Ref<Object> item;  // the tip points at it; without one it stands in the middle
  // The first of these that is set is explained.
  Row<DRItem> itemtable{};
  Row<DRLeveBuff> bufftable{};
  Row<DRWeapon> weapontable{};
  Row<DRPetEffect> petefftable{};
  Row<DRChip> chiptable{};
  Row<DREnemy> enemy{};
  Row<DRGuildBossEffect> bossEffect_table{};
  int32_t goods = 0;  // any id that can be owned

  Const::TableDefine::InfoType type = Const::TableDefine::InfoType::item;
  IntMap infolist;  // the contents, for InfoType::box
};

}  // namespace Utils::UIParameter
