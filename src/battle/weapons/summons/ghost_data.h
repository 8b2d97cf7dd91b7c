#pragma once
// The data asset of the ghost summon weapon and of the weapon that its ghosts carry.
#include "battle/weapons/weapon_data.h"

struct GhostData : BaseWeaponScriptableData {
  int32_t StartAmount = 0;  // ghosts of one launch; at least one comes
  int32_t EnemyAmount = 0;  // enemies that a ghost taunts
  int32_t FreezeBuffID = 0, DmgUpBuffID = 0, AttractBuffID = 0;
  int32_t DiffuseDmgRange = 0;  // radius of the blast when a ghost arrives
  int32_t IceAreaDmgRange = 0;  // diameter
  float ChainDuration = 0;
  float ChainOffsetY = 0;       // how far below the wall the chains start
  float GhostSummmonDealy = 0;  // seconds between the summoning effect and the ghost
  std::string IceAreaResName, ChainResName, SecondGhostResName, GhostDmgResName, GhostSummmonResName;
  DESCRIBE_MORE(BaseWeaponScriptableData, StartAmount, EnemyAmount, FreezeBuffID, DmgUpBuffID, AttractBuffID,
                DiffuseDmgRange, IceAreaDmgRange, ChainDuration, ChainOffsetY, GhostSummmonDealy,
                IceAreaResName, ChainResName, SecondGhostResName, GhostDmgResName, GhostSummmonResName)
};
