#pragma once
// One card: its name and effect, its hero with the level that the card brings him to, and a line for each
// card that taking it leads to. The card panels show it by itself, lists through `WeaponSelectModel`.
#include "ui/framework/screen.h"
#include "util/table.h"

class WeaponSelectItem;
struct DRRole;
struct DRSkill;
struct DRWeapon;

struct WeaponSelectModel {
  int32_t skillID = 0;
  Action<int32_t, Ref<WeaponSelectItem>> ClickBack{};  // may be empty
};

class WeaponSelectItem : public OSAItem<WeaponSelectModel> {
 public:
  void SetData(int32_t skill_id, Action<int32_t, Ref<WeaponSelectItem>> callback) {
    SetModel({skill_id, std::move(callback)});
  }
  void UpdateViews() override;  // logs a card that cannot be filled, and shows as much of it as it can
  void OnClickSelect();
  void SetSelectedVisible(bool shown) { SetObjActive(SelectedNode, shown); }
  void TurnFaceUp(size_t place);  // animates; cards at later places of an offer start later
  bool IsNewhero() const;

  Ref<Object> normalImg, passiveImg, superImg;  // the faces of a skill, a super skill and a hero
  Ref<Label> NameLabel, Desc;
  Ref<Image> Icon;                                 // the hero's head
  Ref<Image> Portrait;                             // on a hero's face, in place of the weapon
  Ref<Image> WeaponIcon, AttributeBg, EffectIcon;  // the weapon, its element, and what the card changes
  Ref<Object> LevelStep;
  Ref<Label> LevelNow, LevelNext;
  Ref<Object> RecommendLabel, SelectedNode;
  Prefab CanUnLockSkillTemp;
  Ref<Object> SkillTempPatent;  // holds the lines
  bool taken = false;           // the card has been taken already: it promises no level and no further cards
  DESCRIBE(normalImg, passiveImg, superImg, NameLabel, Desc, Icon, Portrait, WeaponIcon, AttributeBg,
           EffectIcon, LevelStep, LevelNow, LevelNext, RecommendLabel, SelectedNode, CanUnLockSkillTemp,
           SkillTempPatent, taken)
  ACTIONS(OnClickSelect)

 private:
  void ShowFace(const DRSkill& card);
  void ShowArt(const DRSkill& card, const DRRole& role);
  void RefreshCanUnLockSkill(const DRSkill& card);
};

// Skill.BgType.
enum class CardFace { Skill = 1, SuperSkill, Hero };

// The card's description in the player's language, with its numbers highlighted.
std::string CardText(const DRSkill& card);
Row<DRWeapon> WeaponOfHero(const DRRole& role);  // missing when the hero has none
