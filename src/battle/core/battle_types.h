#pragma once
// Plain values that describe a hit, shared by actors, weapons and the battle scene.
#include <cstdint>

#include "framework/enumerations/battle.h"

using Const::TableDefine::ActorType;

// What one hit brings besides its damage.
struct HurtAttriData {
  int32_t Crit = 0;                  // extra chance, per mille
  int32_t SuperCrit = 0;             // extra chance, per mille
  bool NotUseWeaponHitback = false;  // the two values below replace the weapon's
  float BeatBackPower = 0;
  float KnockBack = 0;
  bool IsHitNotShake = false;  // no camera shake
  bool IsHitNotVoice = false;  // no hit sound
};

// The kind of a floating number, and the result of a hit.
enum class PopTextType {
  None = 0,
  NormalDmg = 1,
  CritDmg = 2,
  SuperCirtDmg = 3,
  Seckill = 4,  // instant kill
  Treatment = 5,
  Gold = 6,
  Wall = 7,
  Miss = 8,
  ResistanceAddDmg = 9,
  ResistanceReduceDmg = 10,
  ImmuneDamage = 11
};

enum class KillType { Default = 0, Hero = 1, Bomb = 2 };
