#pragma once
// A machine chip's card, the six slots of a machine, and the filter above a grid of cards.
#include "data/machines/mecha_chips.h"
#include "engine/ui/dropdown.h"
#include "ui/framework/screen.h"

struct OSAPetChipModel {
  MechaChips::MechaChipPtr mechaChip;
  Action<std::string> onClick{};  // gets the uid; whoever shows the card decides what a tap does
  bool select = false;
};

class OSAPetChipItem : public OSAItem<OSAPetChipModel> {
 public:
  void UpdateViews() override;
  void OnClickItemBtn();

  Ref<Image> icon, Quality;
  Ref<Label> level;
  Ref<Object> locked, selectObj, isNewObj;
  DESCRIBE(icon, Quality, level, locked, selectObj, isNewObj)
  ACTIONS(OnClickItemBtn)
};

class ChipSlots : public Component {
 public:
  void Show(int32_t group, const Action<std::string>& onClick, const std::string& selectedUid = "");

  std::vector<Ref<OSAPetChipItem>> chipnodes;  // left, middle and right, two each
  DESCRIBE(chipnodes)
};

// Beside a drop-down list: all parts, or one.
class ChipPartFilter : public Component {
 public:
  std::vector<MechaChips::MechaChipPtr> SpareChips() const;  // of that part and not worn, in display order
  DESCRIBE()

 private:
  void OnCreate() override;
};

std::string ChipPartKey(int32_t part);  // the text key of its name
