#pragma once
// How screens show a kind of enemy: its icon, a badge for its category, and the cell of the level previews
// that has both and its description.
#include "ui/framework/screen.h"
#include "util/table.h"

struct DREnemy;

// Not that of its handbook entry, which the second form of a boss shares with the first.
void SetEnemyIcon(Image& icon, const DREnemy& enemy);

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
