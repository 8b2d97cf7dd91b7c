#pragma once
// The button of a wall skill that the player fires by hand. Until it is charged a press explains the skill.
#include "battle/scene/battle_popup.h"
#include "ui/screens/battle/hud/hud_part.h"

struct DRSkillValue;
struct DRWallSkill;

class BattleWallSkinSkill : public HudPart {
 public:
  void InitData() override;
  void CustomUpdate(float seconds) override;
  void SetSkillCD(float curvalue, float Totalvalue);
  Task<> OnClickSkill();

  Ref<Image> SkillIcon, SkillFill;
  DESCRIBE(SkillIcon, SkillFill)
  ACTIONS(OnClickSkill)

 private:
  Row<DRWallSkill> dRWallSkill;
  Row<DRSkillValue> dRSkillValue;
  BattlePopup tips_;
  bool IsCanClick = false;
  bool waits_for_wall_ = false;  // the wall gets the skill's weapon once it has loaded
};
