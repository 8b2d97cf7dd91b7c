#pragma once
// How screens show a kind of enemy: its handbook icon and description, a badge for its category, and the cell
// of the level previews that has all three.
#include "ui/framework/screen.h"
#include "util/table.h"

struct DREnemy;

// Both change nothing for an enemy that the handbook does not have.
void SetEnemyIcon(Image& icon, const DREnemy& enemy);
void SetEnemyDesc(const Ref<Label>& label, const DREnemy& enemy);

void OpenEnemyInfo(Row<DREnemy> enemy, Ref<Object> beside);  // the tip with its details

class EnemyBadges : public Component {
 public:
  void Show(const DREnemy& enemy);

  Ref<Object> NormalEnemy, EliteEnemy, BossEnemy;
  DESCRIBE(NormalEnemy, EliteEnemy, BossEnemy)
};

class UILevelInfoPageMonsterItem : public Component {
 public:
  void Setup(Row<DREnemy> enemy);
  void OnClick();

  Ref<Image> monsterIcon;
  Ref<Label> monsterName, monsterDesc;  // the description may be absent
  Ref<EnemyBadges> badges;
  Ref<Object> BossBg;  // the frame of all but common enemies
  DESCRIBE(monsterIcon, monsterName, monsterDesc, badges, BossBg)
  ACTIONS(OnClick)

 private:
  Row<DREnemy> enemy_;
};
