#pragma once
// The parameters of the screens that merge equipment and accessories, and of those that show the result.
#include "data/equipment/synthesis.h"
#include "framework/action.h"
#include "framework/enumerations/items.h"

struct DRPet;

// One slot of a pet merge: a pet or a material item.
struct PetSynData {
  Row<DRPet> pet{};
  int32_t level = 1;
  Row<DRItem> item{};
};

namespace Utils::UIParameter {

struct UISynthesis {
  Action<> Refresh;  // the screen has closed
};

struct UIEquipFastSyn {
  SynModel synModel;    // the main piece
  Action<> UpdatePage;  // the result of a merge has been dismissed
};

// Equipment and accessories are read from the merge slots. Equipment has been merged by then; accessories
// are merged by this screen.
struct UISynthesisInfor {
  Const::TableDefine::SynthesisType Type = Const::TableDefine::SynthesisType::None;
  Action<> RefreshData;                // the screen closes
  std::vector<PetSynData> petSynList;  // both with the main one first
  std::vector<ChipPtr> chipSynList;
};

struct UIFastSynInfo {
  Const::TableDefine::SynthesisType Type = Const::TableDefine::SynthesisType::None;
  Action<> RefreshData;  // the screen closes
  IntMap retruebData;    // listed before it closes: the result and what came back
  std::vector<PetSynData> petSynList;
  MergeSlots equipSynList;
};

// The table ids of an automatic merge's results. One of the lists is filled.
struct UIAutoSyn {
  IntList EquipList, AccessorieList, petlist, chiplist;
};

}  // namespace Utils::UIParameter
