#pragma once
// The skills that wall levels unlock, as the wall screen shows them: a row for each, and the panel that
// raises one.
#include "engine/render/animated.h"
#include "ui/framework/screen.h"
#include "util/table.h"

class GrowthButton;
class RedDotItem;
struct DRWallLevel;
struct DRWallSkill;

struct WallSkillModel {
  Row<DRWallLevel> dRWallLevel;  // the level that unlocks the skill
  int32_t WallLevel = 0;         // the wall's present level
  Action<int32_t> CallBack;      // takes the skill
  bool IsPlayUnLockAni = false;
};

class WallSkillItem : public OSAItem<WallSkillModel> {
 public:
  void UpdateViews() override;
  void OnClickSkillLevelUp();

  Ref<Image> SkillIcon;
  Ref<Label> SkillName, SkillDesc, SkillUnLockLevel;
  Ref<Object> LevelUnLockNode, LockNode;  // the button; the veil
  Ref<RedDotItem> dot;                    // on the button
  Ref<engine::Animated> UnLockEffect;
  DESCRIBE(SkillIcon, SkillName, SkillDesc, SkillUnLockLevel, LevelUnLockNode, LockNode, dot, UnLockEffect)
  ACTIONS(OnClickSkillLevelUp)
};

class WallSkillLevelUP : public ComponentBase {
 public:
  void InitData(int32_t WallSkillID);  // opens it
  void RefreshUI();                    // closes it at the skill's top level
  void OnClickClose() { object().SetActive(false); }

  Ref<Label> SkillCurLevel, SkillCurLevelDesc, SkillNextLevel, SkillNextLevelDesc;
  Ref<GrowthButton> upgrade;
  Ref<engine::Animated> WallSkillLevelUpEffect;
  DESCRIBE(SkillCurLevel, SkillCurLevelDesc, SkillNextLevel, SkillNextLevelDesc, upgrade,
           WallSkillLevelUpEffect)
  ACTIONS(OnClickClose)

 private:
  Row<DRWallSkill> dRWallSkill;
};
