#pragma once
// The two active abilities of the controlled hero: the skill of its equipment, which kills and time charge,
// and the dash of its chip. Both buttons are hidden until whoever gives the hero an ability shows them.
#include <optional>

#include "battle/actors/hero_skill_data.h"
#include "ui/screens/battle/hud/hud_part.h"
#include "ui/screens/battle/hud/ui_procss_event_base.h"

// Charges, is ready, is active for a while, and charges again.
class UIBattleSummonBtn : public UIProcssEventBase {
 public:
  void InitData(const EquipSkillData& data, std::function<bool()> use);
  void CustomUpdate(float seconds) override;
  void OnClickSummon();
  bool Use() const { return Using; }

  Ref<Image> icon;
  DESCRIBE_MORE(UIProcssEventBase, icon)
  ACTIONS(OnClickSummon)

 private:
  void Charge();

  std::optional<EquipSkillData> CurData;
  std::function<bool()> use_;
  float curTickTime = 0;
  bool Using = false;
};

// Cools down, and is ready until it is pressed.
class UIBattleDisplacementBtn : public UIProcssEventBase {
 public:
  void InitData(const ChipData& chip, Action<ChipData> use);  // only the first valid chip counts
  void OnClickDisplacement();

  Ref<Image> icon;
  DESCRIBE_MORE(UIProcssEventBase, icon)
  ACTIONS(OnClickDisplacement)

 private:
  std::optional<ChipData> data;
  Action<ChipData> use_;
};

class BattleSkillButtons : public HudPart {
 public:
  void InitData() override;
  void CustomUpdate(float seconds) override;

  // `use` starts the skill, or returns false when it cannot.
  void UpdateEquipSkill(const EquipSkillData& skill, std::function<bool()> use);
  // Shows or hides the button for the chip in the player's first slot. `use` performs the chip's move.
  void UpdateDisplacement(bool show, Action<ChipData> use);

  Ref<Object> SkillGroupBackImg;
  Ref<UIBattleSummonBtn> SummonBtn;
  Ref<UIBattleDisplacementBtn> DisplacementBtn;
  DESCRIBE(SkillGroupBackImg, SummonBtn, DisplacementBtn)

 private:
  void OnEnemyDeadEvent(bool heroKill);
  void UpdateSkillBtnPos();
};
