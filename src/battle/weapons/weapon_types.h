#pragma once
// The enumerations and small types that weapons share with their owners and with the screens.
#include <functional>

#include "data/heroes/base_weapon_ui_attr_type.h"
#include "engine/core/describe.h"

// Who carries a weapon. It decides where the weapon looks for its owner.
ENUM(WeaponActorType, None = -1, Hero = 0, Pet = 1, Enemy = 2, Tower = 3, Item = 4, Wall = 5, Summon = 6,
     WarMachine = 7);

// The column Weapon.AttackRangeType: enemies within a circle around the middle of the wall, or below a line.
enum class AttackRangeType { Circle = 1, Line = 2 };

// The column Weapon.Type.
enum class WeaponGroupType {
  None = 0,
  Normal = 1,
  Passive = 2,
  Super = 3,
  Monster = 4,
  PetNormal = 5,
  PetSuper = 6,
  Weapon = 7,
  RotaryCutter = 8
};

// The column Weapon.AppearConditions: when the player is offered it.
enum class WeaponAppearConditions { Always = 1, AfterLevel, WithRelatedWeapon, InRotaryCutter };

// The values of the column Weapon.WeaponAttribute. The first entry is the weapon's element.
enum class WeaponAttributeType {
  None = 0,
  Energy = 1,
  Ice = 2,
  Physical = 3,
  Fire = 4,
  Lighting = 5,
  Wind = 6,
  Ballistic = 7
};

// The code by which an enemy finds one of its skills. The codes of other weapons decide nothing.
enum class WeaponType {
  Wall = -3,
  Enemy = -2,
  Pet = -1,
  Invalid = 0,
  HandSword = 2,
  FireCloak = 22,
  FreezingCannon = 30,
  Slimer = 36,
  Drones = 39,
  LinkLaser = 56,
  FrostClaw = 110,
  EnemyBallistic = 1000,
  EnemyBomb = 1001,
  EnemyBoomerange = 1002,
  EnemyAreaInstant = 1003,
  EnemyImpact = 1004,
  EnemySummon = 1005,
  EnemyJump = 1006,
  EnemyFireCloak = 1007,
  EnemyHealingAura = 1008,
  EnemyDevour = 1009,
  EnemyRandomRange = 1010,
  EnemyGuidedMissiles = 1011,
  EnemyDamagePrefab = 1012,
  EnemyConnectSkill = 1013,
  EnemyRateGetSkill = 1101,
  EnemyShield = 1102,
  EnemyWallHpRateDmg = 1103,
  EnemyDiffuseDmg = 1104,
  EnemyIntercept = 1105,
  EnemyMiss = 1106,
  EnemyKill = 1107,
  EnemyImposeHeroBuff = 1108,
  ClimbTower = 10001
};

enum class CurCooldownType { Up = 1, Down = 2 };

// Drives the bar under a hero: the seconds counted so far and the seconds of a full bar.
using CooldownCallback = std::function<void(float elapsed, float full)>;
