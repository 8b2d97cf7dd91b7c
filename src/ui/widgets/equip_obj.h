#pragma once
// One equipment slot: the piece's icon, frame and class, a hint when it can be levelled up, and a light that
// sweeps over special pieces. A tap opens the piece's details. It also shows plain items and gems.
#include "data/equipment/piece_models.h"
#include "engine/render/animated.h"
#include "engine/ui/graphic.h"
#include "framework/action.h"
#include "framework/objects/component_base.h"
#include "ui/screens/equipment/gem_icon.h"

struct DRItem;

struct EquipSlotOptions {
  int32_t index = 0;
  Action<> Wear;          // the piece has been put on or taken off
  bool IsExpand = false;  // a larger frame
  bool IsUnLv = false;    // the frame of its quality, whatever its step
  bool isAni = false;     // shows the level-up hint when that can be paid
};

class EquipObj : public GameComponent {
 public:
  void SetData(EquipPtr model, EquipSlotOptions options = {});
  void SetData(const DREquipment& row, int32_t count);  // a piece that the player does not own
  void SetItemData(const DRItem& row, int32_t count);
  void SetCallback(Action<> callback) { callback_ = std::move(callback); }

  void OnClickEquip();
  void OnClickWear() { options_.Wear(); }
  Task<> OnClickUnload();
  Task<> OnClickDisboard();  // flies to DisboardRoot and hides
  void OnUIClick() { callback_(); }

  EquipPtr CurModel;
  Action<EquipPtr> OnOpened;  // its details open: the equipment page notes the piece
  int32_t Index() const { return options_.index; }

  Ref<Object> face;  // everything but the gem icon
  Ref<engine::Image> Icon, Quality;
  Ref<engine::Label> Level, ItemsNum;  // the parent of Level is its badge
  Ref<engine::Label> step;             // of its quality: "+2"
  Ref<Object> SpecialImg, ani, DisboardRoot;
  Ref<engine::Animated> sweeplight;
  Ref<GemIcon> gemIcon;
  std::vector<engine::Sprite> IconList;  // frames of pieces with a quality step, by quality level - 1
  float inter = 3;                       // seconds between two sweeps
  DESCRIBE(face, Icon, Quality, Level, ItemsNum, step, SpecialImg, ani, DisboardRoot, sweeplight, gemIcon,
           IconList, inter)
  ACTIONS(OnClickEquip, OnClickWear, OnClickUnload, OnUIClick)

 private:
  void Update() override;
  void ShowFace(int32_t id, int32_t count, bool large);

  EquipSlotOptions options_;
  Action<> callback_;
  float curtime = 0;
};
