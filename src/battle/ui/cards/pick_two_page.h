#pragma once
// The face of the card panel in the modes that offer four cards of which two are taken: guild, gold mine,
// tower and ruins. The panel holds the pause; the page ends a visit with `GetWeaponSelect::ClosePage`.
#include "framework/objects/component_base.h"

class GetWeaponSelect;

class PickTwoPage : public GameComponent {
 public:
  virtual void InitData(GetWeaponSelect& panel) = 0;                 // begins the turns of choosing
  virtual void ShowGoldLevelSelectPage(GetWeaponSelect& panel) = 0;  // only shows the enemies' effects
  virtual void ContinueFightRefrshBuff(GetWeaponSelect& panel) = 0;  // fills in these effects without opening
  virtual void RefreshTowerFury() = 0;
  DESCRIBE()
};
