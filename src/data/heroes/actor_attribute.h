#pragma once
// The kinds of attributes that heroes, enemies, pets and the wall have. Tables name them by number.
#include "engine/core/describe.h"

// Rates are fractions: 0.1 adds 10 %. `Count` marks the end and is not an attribute.
ENUM(ActorAttribute, Ap = 1, MaxHp, ApReduce, HpRecoverValue_Meat, HpRecoverPercent_Meat, Talent,
     EntityMoveSpeed, HpRecoverPercent_LevelUp, DyingInvincible, Reselect, MonsterHunter, MonsterDevourer,
     MonsterPredator, MonsterResearcher, CritProb, CritValuePlus, SuperCritProb, CdTimeRateReduce,
     EquipmentPercent_BaseValue, DarkView, ApRate = 21, MaxHpRate, SeckillProb,
     ApFinalAdditionPercent_BossElite, AllRecoverUp, BulletShapeRate, BulletSpeedRate, ApFinalPercent,
     CdTimeRate, EntityMoveSpeedRate, ExpRate, Duration, PetHpRate = 33, PetAtkRate, DiamondBoxCount,
     ADBombCount, ShopFreeGoldCount, ADMagnetCount, ShopFreeDiamondCount, ADResurrectionCount,
     ADSkillTurnTableCount, DemonTreasureADTime, DemonKingCollectionADTime, ResurrectionInvincible,
     AddPatrolIncome = 45, AddBattleSetttleGold, ResurrectionRampage, ApReducePercent,
     SlowDownSpeedDurationPercent = 51, BleedDurationPercent, BurnDurationPercent, VertigoDurationPercent,
     FreezeDurationPercent, HpHighDmgUp75, HpLowDmgUp, FireDmgUp, LightingDmgUp, IceDmgUp, WindDmgUp,
     EnergyDmgUp, PhysicalDmgUp, FireCoolDown = 64, LightingCoolDown, IceCoolDown, WindCoolDown,
     EnergyCoolDown, PhysicalCoolDown, Wave5DmgUp = 70, NegativeEnemyDmg, EnemyDmgRandomFluctuate,
     SlowDownSpeedDurationUp, BleedDurationUp, BurnDurationUp, VertigoDurationUp, FreezeDurationUp,
     AtkDownDurationUp, NegativeDurationUp, BulletResistanceEnergy = 101, BulletResistanceIce,
     BulletResistancePhysical, BulletResistanceFire, BulletResistanceLighting, BulletResistanceWind,
     BulletResistanceShoot, BulletResistanceRolling, BulletResistanceLaser, BulletResistanceGround,
     FireDmgAdd = 111, LightingDmgAdd, IceDmgAdd, WindDmgAdd, EnergyDmgAdd, PhysicalDmgAdd, Count = 117);
