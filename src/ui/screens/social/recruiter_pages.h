#pragma once
// The four pages of the recruiter screen. Each fills itself in ShowPage.
#include "engine/ui/input_field.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/widgets/task_list.h"

// The players who have entered his code.
class RecruitMemberPage : public ComponentBase {
 public:
  void ShowPage();

  Ref<OSAGridAdapter> itemlist;
  Ref<engine::Label> curRecruitCount, showCount;
  Ref<Object> noMemberTips;
  DESCRIBE(itemlist, curRecruitCount, showCount, noMemberTips)
};

// Rewards for what they achieve.
class RecruitTaskPage : public ComponentBase {
 public:
  void ShowPage();

  Ref<TaskList> itemlist;
  DESCRIBE(itemlist)
};

// His own code.
class RecruitSharePage : public ComponentBase {
 public:
  void ShowPage();
  void UpdatePage();
  Task<> OnClickReceiveReward();
  Task<> OnClickShareBtn();
  Task<> OnCopeID();
  void OpenWindomTips();

  Ref<engine::Label> codeTxt;
  Ref<ItemCommonPrefab> rewardItem;
  Ref<Object> rewardRow;  // the cell with its text and button
  Ref<Object> windomTip;
  DESCRIBE(codeTxt, rewardItem, rewardRow, windomTip)
  ACTIONS(OnClickReceiveReward, OnClickShareBtn, OnCopeID, OpenWindomTips)

 private:
  Task<bool> HasCode();
};

// The field for somebody else's code, and afterwards the growth tasks.
class RecruitGrowTask : public ComponentBase {
 public:
  void ShowPage();
  Task<> OnClickBlindBtn();
  Task<> OnClickReceiveReward();

  Ref<OSAGridAdapter> itemlist;  // the reward for binding
  Ref<TaskList> growList;
  Ref<ItemCommonPrefab> rewardItem;
  Ref<Object> rewardRow;  // the cell with its text and button
  Ref<engine::InputField> inputLabel;
  Ref<Object> blindCodeObj;
  DESCRIBE(itemlist, growList, rewardItem, rewardRow, inputLabel, blindCodeObj)
  ACTIONS(OnClickBlindBtn, OnClickReceiveReward)
};
