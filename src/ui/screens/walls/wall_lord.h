#pragma once
// The Lords view of the Gear tab: a row of cards, and for the selected lord his class, what he gives, and the
// buttons that activate, field and raise him.
#include "ui/screens/walls/wall_lord_item.h"
#include "util/just_now.h"

class WallLord : public GameComponent {
 public:
  void InitData();  // rebuilds the row and selects the lord in battle
  // The sums of all classes up to `Level`, one text for each kind of effect.
  static std::string GetLordCurClassLevelDesc(const DRCityLord& table, int32_t Level);

  Task<> OnClickActive();
  Task<> OnClickBattle();
  void OnClickUpClass();
  void OnClickLordSkillList();

  Action<Row<DRCityLord>> OnShowLord;  // the page shows his figure

  Prefab LordTemp;
  Ref<Object> LordTempParent;
  Ref<Label> LordName, OrderText, LordClassDesc, LordSkillDesc;
  Ref<Object> ActiveButton, BattleButton, UpClassButton, ActiveRed, UpClassRed;
  Ref<LordCostItem> cost;  // of the activation
  DESCRIBE(LordTemp, LordTempParent, LordName, OrderText, LordClassDesc, LordSkillDesc, ActiveButton,
           BattleButton, UpClassButton, ActiveRed, UpClassRed, cost)
  ACTIONS(OnClickActive, OnClickBattle, OnClickUpClass, OnClickLordSkillList)

 private:
  void CpnAwake() override;
  void ClickLord(WallLordItem* item);
  void UpdateSelectItem(const DRCityLord& lord);
  void Rebuild(int32_t selected);
  void RefreshLordData();
  void FollowBag();

  Ref<WallLordItem> LastLord;
  bool busy_ = false;
  JustNow activated_;  // other buttons have taken the place of "Activate"
};
