#pragma once
// The pictures of things in a merge: AccessoryObj for accessories and hero chips, and SynthesisObj, which
// shows whatever can stand in a merge slot.
#include "data/equipment/synthesis.h"
#include "engine/ui/graphic.h"
#include "framework/action.h"
#include "framework/objects/component_base.h"

class AccessoryObj : public ComponentBase {
 public:
  void SetAccessoryData(const AccessoryPtr& model);
  void SetRow(const DRAccessory& row);
  void SetRow(const DRChip& row);

  Ref<engine::Image> icon, WeaponIcon, TypeIcon, TypeBg, QualityIcon, QualitySubIcon;
  Ref<engine::Label> LevLabel;
  DESCRIBE(icon, WeaponIcon, TypeIcon, TypeBg, QualityIcon, QualitySubIcon, LevLabel)
};

class SynthesisObj : public ComponentBase {
 public:
  // A piece, a material item or an accessory. A shaded one stands for a material that is still missing.
  void SetSynStuffData(const SynModel& entry, bool shaded = false);
  // What merging them gives.
  void SetSynResultData(const MergeSlots& slots, bool isFast = false);
  void SetChipData(const DRChip& row);

  void OnClickEquip() { CloseObj_action(); }
  Action<> CloseObj_action;

  Ref<Object> equipFace;
  Ref<engine::Image> Icon, Quality, Part, PartBg;
  Ref<engine::Image> QualityLevelObj;  // the badge of a quality's step
  Ref<engine::Label> Level, QualityLevelText;
  Ref<Object> SpecialImg, IsEquip, shader;
  Ref<AccessoryObj> accessoryFace;
  DESCRIBE(equipFace, Icon, Quality, Part, PartBg, QualityLevelObj, Level, QualityLevelText, SpecialImg,
           IsEquip, shader, accessoryFace)
  ACTIONS(OnClickEquip)

 private:
  void UseFace(bool accessory);
  void ShowPiece(const EquipModel& model);
  void ShowItem(const DRItem& item);
};

// Shows the "+N" badge of a quality's step, or hides it for a quality without one.
void SetStepBadge(const Ref<engine::Image>& badge, const Ref<engine::Label>& number, int32_t quality,
                  int32_t qualityLevel);
