#pragma once
// A card that a battle may offer, shown outside the battle. The screens "UISkillHandbook" (all cards of a
// hero; parameter: his id) and "UISkillTips" (what one card needs and excludes; its id) are made of these.
#include "ui/framework/screen.h"

struct DRSkill;

enum class CardLook { Locked = 0, Normal = 1, Super = 2, Hero = 3 };  // BgType of DRSkill and DRAttribute

class UISkilltipsItem : public Component {
 public:
  void SetSkill(const DRSkill& card);
  void SetAttritube(int32_t attributeId);  // in place of a card: the damage type that a card needs

  Ref<Label> NameLabel, DescLabel;
  Ref<Image> Icon, IconBk, HeroIcon, back;
  std::vector<Sprite> backSprites;  // by CardLook
  DESCRIBE(NameLabel, DescLabel, Icon, IconBk, HeroIcon, back, backSprites)

 protected:
  void RefreshBgState(CardLook look) { SetPicture(*back, backSprites, int32_t(look)); }
};
