#pragma once
// The Gear tab of the main screen: the six worn pieces, the hero's attack and hit points, the ways to the
// other equipment screens, and below them the bag or the wall lords. It follows the player's data by itself.
#include "data/equipment/piece_models.h"
#include "engine/render/animated.h"
#include "engine/ui/toggle.h"
#include "ui/framework/ui_logic_button.h"
#include "ui/screens/equipment/equip_bag.h"
#include "ui/screens/main/base_main_page.h"

class EquipObj;
class EquipSlotItem;
class LevelPrice;
class UIShowRole;
class WallLord;

// The place of one body part.
class WornSlot : public ComponentBase {
 public:
  void Show(int32_t part);
  void OnClickAddBtn();  // leads to the shop

  Ref<EquipObj> cell;
  Ref<EquipSlotItem> gems;
  Ref<engine::Image> outline;  // of the part, while nothing is worn
  Ref<Object> attainEquip;     // shows while the player owns no piece of this part
  Ref<engine::Animated> wearEffect;
  DESCRIBE(cell, gems, outline, attainEquip, wearEffect)
  ACTIONS(OnClickAddBtn)
};

class EquipPage : public BaseMainPage {
 public:
  static Ref<EquipPage> Inst();  // null without a main screen

  void ShowPage() override;
  // Celebrates a change that the server has accepted. `removed` has left the slot; it may be null.
  void EquipChangle(int32_t part, int32_t attackChange, EquipPtr removed);

  void OnClickView(GearView view);
  Task<> OnClickOneKeyUp();
  void OnClickScreen(std::string screen);  // one without a parameter
  void OnClickEquipUpgrade();

  std::vector<Ref<WornSlot>> CurEquipRoot;  // by part - 1
  Ref<EquipBag> bag;
  Ref<UIShowRole> Role;
  Ref<engine::Label> Hp, Att, stageButtonText;
  Ref<engine::Label> attackShare;  // "+13%": what talents, lords and sets add to the attack in a fight
  Ref<UILogicButton> levelAll;     // grey while nothing can be levelled
  Ref<Object> onekeyButtonReddot, levelAllIcon;
  Ref<LevelPrice> levelAllPrice;  // in place of the icon
  Ref<WallLord> WallLordNode;
  Ref<engine::Toggle> firstTab;
  engine::Prefab Obj;  // the EquipObj that flies into the bag
  float AnimTime = 1;  // seconds in which the totals count to their new values
  DESCRIBE(CurEquipRoot, bag, Role, Hp, Att, stageButtonText, attackShare, levelAll, onekeyButtonReddot,
           levelAllIcon, levelAllPrice, WallLordNode, firstTab, Obj, AnimTime)
  ACTIONS(OnClickView, OnClickOneKeyUp, OnClickScreen, OnClickEquipUpgrade)

 private:
  void CpnAwake() override;
  void Update() override;
  void UpdateWear();
  void TextAnim();
  void CountTo(engine::Label& text, int32_t& shown, int32_t value);
  void FlyIntoBag(EquipPtr piece, Object& slot);

  bool stale_ = false;  // the data has changed since the last frame
  int32_t lastHP = 0, lastAtk = 0;
};
