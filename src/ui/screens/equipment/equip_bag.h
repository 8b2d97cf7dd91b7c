#pragma once
// The bag on the Gear tab: one grid that lists spare equipment, gems or items, with the filters and the sort
// button of each view.
#include "engine/ui/dropdown.h"
#include "ui/framework/osa_list_adapter.h"
#include "util/just_now.h"

struct EquipPrefabModel;

// The views of the Gear tab. The lords are not in the bag.
ENUM(GearView, Equip = 1, Lord, Gem, Item);

class EquipBag : public ComponentBase {
 public:
  void Reset();  // the tab was entered: sorts by quality again
  void SetView(GearView view);
  GearView View() const { return view_; }
  void UpdateBagEquip();
  void SelectGem(int32_t id);  // marks its cell; 0: none
  int32_t curSelGemId() const { return selected_gem_; }
  JustNow wearChanged;  // the card whose button was pressed has gone, and a cell lies under the finger

  void OnFilterChanged();
  void SortEquip();
  void OnClickGemSet(int32_t orderSet0_2);

  Ref<OSAGridAdapter> List;
  Ref<engine::Dropdown> FilterEquipQuailty, FilterEquipStage, FilterItemQuailty, gemFilter;
  Ref<engine::Label> SortText, emptyText;
  Ref<Object> equipTools, GemNode, itemTools;  // what stands above the grid in each view
  Ref<Object> gemToggleGroup;                  // its children are the toggles of the gem sets
  DESCRIBE(List, FilterEquipQuailty, FilterEquipStage, FilterItemQuailty, gemFilter, SortText, emptyText,
           equipTools, GemNode, itemTools, gemToggleGroup)
  ACTIONS(OnFilterChanged, SortEquip, OnClickGemSet)

 private:
  std::vector<EquipPrefabModel> SparePieces() const;
  std::vector<EquipPrefabModel> SpareGems() const;
  std::vector<EquipPrefabModel> Items() const;

  GearView view_ = GearView::Gem;
  bool by_level_ = false;
  int32_t selected_gem_ = 0;
};
