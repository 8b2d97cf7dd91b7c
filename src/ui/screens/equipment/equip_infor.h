#pragma once
// The parameter of the two screens that show one piece of equipment: UIEquipInfor and UINewEquipTips.
#include "data/equipment/piece_models.h"
#include "framework/action.h"
#include "framework/enumerations/items.h"

namespace Utils::UIParameter {

struct UIEquipInfor {
  EquipPtr model;
  Action<> UnloadAndWear;  // the piece has been put on or taken off
  Const::TableDefine::EquipOnClickType Type = Const::TableDefine::EquipOnClickType::Wear;
  bool IsUnLevel = false;
  Action<> ShowBtnAction;
  std::vector<Row<DREquipment>> EquipList;
  int32_t Count = 0, currencyType = -1;
  bool isTipsUse = true;
};

}  // namespace Utils::UIParameter
