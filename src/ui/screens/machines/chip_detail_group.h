#pragma once
// All about one machine chip: its skills, its set, its lock, and the buttons that apply to it.
#include "ui/framework/screen.h"

struct DRWarChip;

// One line of text, dimmed while it is not in force.
class ChipSkillItem : public Component {
 public:
  void UpdateData(bool isLocked, std::string desc);

  Ref<Object> lockedObj, unlockedObj;
  Ref<Label> skilldesc;
  DESCRIBE(lockedObj, unlockedObj, skilldesc)
};

std::string ChipSetCount(int32_t worn);  // "3/4"
void ShowSetEffects(ChipSkillItem& small, ChipSkillItem& large, const DRWarChip& set, int32_t worn);

class ChipDetailGroup : public ComponentBase {
 public:
  void UpdateData(int32_t group, const std::string& uid);  // as seen from that machine
  Task<> OnClickLockBtn() { return SetLock(false); }       // the closed lock, on a locked chip
  Task<> OnClickUnLockBtn() { return SetLock(true); }

  Ref<Label> chipname, quality, level, part, suitNum, baseSkillDesc;
  Ref<Image> icon, frame;
  Ref<Object> lockBtn, unlockBtn, upgradeBtn, maxLevelBtn, equipBtn, unequipBtn, skillgroup;
  Prefab skillItemPrefab;
  Ref<ChipSkillItem> suit2, suit4;
  DESCRIBE(chipname, quality, level, part, suitNum, baseSkillDesc, icon, frame, lockBtn, unlockBtn,
           upgradeBtn, maxLevelBtn, equipBtn, unequipBtn, skillgroup, skillItemPrefab, suit2, suit4)
  ACTIONS(OnClickLockBtn, OnClickUnLockBtn)

 private:
  Task<> SetLock(bool lock);
  std::string chip_uid;
};
