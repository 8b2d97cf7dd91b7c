#pragma once
// A bond in the handbook: a panel with the things to collect, the button that claims its reward, and a
// folding list of what each step of its chain gives.
#include "ui/framework/screen.h"
#include "util/table.h"

class ItemCommonPrefab;
struct DRGuideListEx;

// One thing to collect. For a skin, which is a bond by itself, it also has the reward's box.
class HandBookItemExPrefab : public ComponentBase {
 public:
  void SetData(Row<DRGuideListEx> bond, int32_t index);  // into its UITarget
  void OnClickReward();

  Ref<ItemCommonPrefab> ItemPrefab;
  Ref<Label> HerolLv;
  Ref<Object> lock, boxObj;
  DESCRIBE(ItemPrefab, HerolLv, lock, boxObj)
  ACTIONS(OnClickReward)

 private:
  void CpnAwake() override;
  void ShowBox();

  Row<DRGuideListEx> tableData;
};

// One step of a chain: its condition, the progress and the bonus.
class ExHandbookAttInfo : public ComponentBase {
 public:
  void SetData(const DRGuideListEx& bond);

  Ref<Label> condition, process, effLabel;
  Ref<Object> LockTag, UnLockTag;
  DESCRIBE(condition, process, effLabel, LockTag, UnLockTag)
};

class HandBookBondPrefab : public ComponentBase {
 public:
  void SetData(Row<DRGuideListEx> bond);
  void OnClickShowEff();
  void OnClickReward();
  void HideEffect() { Unfold(false); }

  Action<HandBookBondPrefab*> OnExpand;

  Ref<Label> titleLabel;
  Ref<Object> unLockLabel;  // while no step of the chain is complete
  Ref<Object> ReceiveBtn, ItemRoot, contentEffRoot, AttriRoot;
  Prefab itemExPrefab, attriPrefab;
  float animTime = 0.2f;
  DESCRIBE(titleLabel, unLockLabel, ReceiveBtn, ItemRoot, contentEffRoot, AttriRoot, itemExPrefab,
           attriPrefab, animTime)
  ACTIONS(OnClickShowEff, OnClickReward)

 private:
  void CpnAwake() override;
  void UpdateTargetData(Row<DRGuideListEx> bond);
  void ShowNext();  // the bond of its chain that is open now
  void Unfold(bool open);

  Row<DRGuideListEx> tableData;
  bool show = false;
};
