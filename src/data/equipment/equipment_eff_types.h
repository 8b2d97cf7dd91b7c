#pragma once
// The columns Condition and Type of the table EquipmentEff. docs/battle.md lists what the parameters mean.

enum class EquipmentEffCondition {
  Always,
  Resurrection,
  EnemyFullHp,  // nothing tests it: such effects are found by their type
  Hurt,
  GetBuff,  // an inspiring one
  HPGreater,
  HpLess,
  MovingDis,
  EnemyAround,
  PickFood,
  Crit,
  Moving,
  KillEnemyCount,
  KillEnemy,
  KillEliteBoss,
  GetShield,  // nothing tests this
  RangeDmgReductioning,
  Invincible,
  HpLose
};

enum class EquipmentEffType {
  Attribute,  // changes Param1 by Param2
  Buff,
  HitDmgUp,
  AdditionalDamage,
  Invincible,
  Lightning,
  RangeDmgReduction,  // of enemy bullets
  SuperShockWave,
  ShockWave,
  RecoverySec,
  Recovery,
  ShieldBuff,
  ShieldShockWave,
  None13,  // does nothing
  RangeDmg,
  DoubleBuff,  // does nothing
  FollowMagicField,
  MagicField,
  MagicFieldDmgUp,
  MagicFieldRangeUp,
  Resurrection,
  UnlockWeaponEffect,
  UnlockPassiveStar,
  WeaponAddPool,
  EquipWeapon  // does nothing
};
