#pragma once
// A cell of the turntable, which shows a hero, or a card of its result, which shows the skill that was won.
#include "framework/objects/component_base.h"
#include "ui/framework/screen.h"

class SetImageIcon : public GameComponent {
 public:
  void SetSkillData(int32_t roleId);
  void SetSkillResultData(int32_t skillId);
  void SetHighLight(bool lit) { SetObjActive(HighLight, lit); }

  int32_t role_id = 0;
  Ref<Image> Icon;  // the hero on a cell, his weapon on a card
  Ref<Object> HighLight;
  Ref<Label> Name, Des;
  Ref<Image> HeroIcon, AttributeBg;
  Ref<Object> SuperSkillBG;
  DESCRIBE(Icon, HighLight, Name, Des, HeroIcon, AttributeBg, SuperSkillBG)
};
