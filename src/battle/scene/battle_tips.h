#pragma once
// Notices for the player during a battle. The battle screen listens to the events and empties the queues.
#include <deque>

#include "battle/battle.h"

struct DREquipmentEff;

// A hero or a helper who is presented on a page of its own.
struct SuperWeaponTipData {
  Row<DRWeapon> weapon;
  bool support = false;
  int32_t weapon_skill_id = 0;
  IntList add_skills;
};

class BattleTips {
 public:
  void ShowEquipEffectTips(Row<DREquipmentEff> effect);  // skipped when no screen listens
  void ShowCustomTips(const std::string& key);           // of a text; queued when no screen listens
  void ShowNewEnemyTips(Row<DREnemy> enemy) { TheBattle().OnNewEnemy.Raise(enemy); }
  void AddSuperWeaponTips(Row<DRWeapon> weapon);
  void AddSupportWeaponTips(Row<DRWeapon> weapon, bool support, int32_t skillId, IntList addSkills);
  void CheckWeaponDrawing();  // presents the next queued weapon, unless one is being presented

  Event<Row<DREquipmentEff>> OnEquipEffectTips;
  Event<std::string> OnCustomTips;
  std::deque<std::string> WaitPopTipsData;
  std::deque<SuperWeaponTipData> TipsSuperWeaponList;
};
