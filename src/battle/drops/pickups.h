#pragma once
// What collected drops and the battle screen's aid buttons do to the run, and the loot that the settlement
// reports.
#include "battle/battle.h"

struct DRItem;

class Pickups : public BattleFeature {
 public:
  int32_t Gold = 0;
  IntMap getItems;  // item id → count
  IntList getEquipment;
  IntMap Loot() const;  // the gold and the items, as the settlement pays them

  void PickGold(int32_t gold) { AddGold(gold); }
  void AddGold(int32_t gold);  // with the hero's bonus; ignored once the settlement has begun
  void AddItem(const DRItem& item);
  void PickExpGem(int32_t exp);
  void PickGemLvUp();  // a whole level
  void PickMagnet();
  void PickBomb(bool kill, bool light);  // hits every enemy and removes their projectiles
  void PickBombNew(Vec2 pos);            // a blast that spreads from there
  void GMBomb();
  void PickBottleHp(int32_t percent);  // heals the hero and mends the wall
  void PickWeapon(Row<DRWeapon> weapon, bool tip);
  void PickBuff(int32_t buffId);
  void PickAdrenaline(float seconds);
  void AddCutrerExp(int32_t exp) { TheBattle().OnAddCutterExpEvent.Raise(exp); }

  // A chance that falls as the field fills up, for effects that can be left out in a crowd.
  static bool PopEnemyDamageProbability();
};
