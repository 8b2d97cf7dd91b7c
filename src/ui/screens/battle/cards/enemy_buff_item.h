#pragma once
// The card of one effect that strengthens the enemies: a challenge's or a guild boss's. As a cell of the HUD
// it also times the tower's fury. Every widget but the icon may be absent.
#include "framework/objects/component_base.h"
#include "ui/framework/screen.h"
#include "util/table.h"

struct DRChallengeMonsterEffect;
struct DRGuildBossEffect;

class EnemyBuffItem : public GameComponent {
 public:
  // All three ignore a missing row.
  void InitData(Row<DRChallengeMonsterEffect> table);
  void InitData(Row<DRGuildBossEffect> table);
  void InitHudCell(Row<DRChallengeMonsterEffect> table);  // only the icon, and a fury's countdown

  void SetSkillCD(float curvalue, float Totalvalue);
  void TriggerEnemyFury();
  void OnClickBuff();  // explains a guild boss's effect

  Ref<Label> BufName, BuffDesc;
  Ref<Image> BuffIcon;
  Ref<Image> SkillFill;  // the time left until the fury; without it there is no countdown
  DESCRIBE(BufName, BuffDesc, BuffIcon, SkillFill)
  ACTIONS(OnClickBuff)

 private:
  void Update() override;
  void SetCounting(bool counting);

  bool IsTowerFury = false;
  float TowerInterval = 0;  // seconds of game time
  Row<DRChallengeMonsterEffect> table_;
  Row<DRGuildBossEffect> bossEffect;
};
