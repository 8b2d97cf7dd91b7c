#pragma once
// Small panels about a hero, for screens that offer or present one. Each hides itself when given no row.
#include "ui/framework/screen.h"
#include "util/table.h"

struct DRGuideListEx;
struct DRRole;
struct DRRoleSkin;

// His weapon; a tap presents it.
class CheckRoleSkill : public GameComponent {
 public:
  void SetData(Row<DRRole> role, Row<DRRoleSkin> skin = {});
  void CheckSkillVideo();

  Ref<Image> skillIcon;
  Ref<Label> skillName;
  DESCRIBE(skillIcon, skillName)
  ACTIONS(CheckSkillVideo)

 private:
  Row<DRRole> curtable;
  Row<DRRoleSkin> skin_;
};

// What a skin gives for being owned, and in battle. Unused: no screen of the game shows it.
class CheckRoleAddEffect : public GameComponent {
 public:
  void SetData(Row<DRGuideListEx> row, Row<DRRoleSkin> skin);

  engine::Color lockColor, unlockColor;
  Ref<Object> allRoot;
  Prefab textPrefab;
  Ref<Label> battleEffLabel;
  DESCRIBE(lockColor, unlockColor, allRoot, textPrefab, battleEffLabel)
};

// A button that unfolds the ways to get a hero or a skin.
class CheckRoleGetWay : public ComponentBase {
 public:
  void SetData(Row<DRRole> role);
  void SetData(Row<DRRoleSkin> skin);
  void OnClickView() { ViewRoot->SetActive(!ViewRoot->Active()); }

  Ref<Object> ViewRoot;
  Prefab textPrefab;
  DESCRIBE(ViewRoot, textPrefab)
  ACTIONS(OnClickView)

 private:
  void ShowWays(const StringList& keys);
};
