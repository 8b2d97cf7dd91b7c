#pragma once
// Claws come down on the enemies nearest to the wall, hurt what lies under them and carry some of the light
// ones back up the field, dropping a few on the way. Cards add blasts at the grab and at a drop, debuffs,
// bombs from enemies that die in a claw, and a recurring super catch with more claws.
#include "battle/weapons/hero_weapon.h"

class ClawMachineBullet;

class ClawMachineWeapon : public HeroWeapon<VolleyData> {
 public:
  // Set in the template; cards and gems raise some. Ranges are diameters.
  float every_claw_interval = 0.5f;
  int32_t CatchTimes = 0;                 // passes of one launch
  int32_t CatchNum = 0, ExtCatchNum = 0;  // their sum is what one claw can hold
  float CatchRange = 0, CatchChance = 0;
  float MoveDis = 0;             // how far a claw carries its catch
  Vec2 MoveOffset, MoveYOffset;  // least and most that is added sideways and upwards
  float MoveSpeed = 1;           // factor on its speed
  float DropChance = 0, DropChanceInterval = 0;
  float CatchAOERange = 0, ClawMachineDropAOERange = 0;
  std::string CatchAOERangeRes, DropAOERes, ClawMachineBombRes, SuperCatchReleaseRes;
  int32_t ClawMachineDropSlowBuffId = 0, ClawMachineDmgDeepBuffId = 0, ClawMachineCatchBloodBuffId = 0;
  float SuperCatchCD = 0, SuperCatchDuration = 0;

  // Set by cards. A "Factor" is a share of origin_damage(); at 0 there is no such blast.
  float ClawMachineCatchAOEDmgFactor = 0, ClawMachineCatchAOEDmgParam = 0;
  float ClawMachineDropAOEDmgFactor = 0;
  bool ClawMachineDropSlow = false;     // those it lets go at the top are slowed
  bool ClawMachineNoCatchSlow = false;  // and those it leaves behind

  void SpawnBomb(Vec2 at);                 // if it has the card
  bool Carries(const Enemy& enemy) const;  // in one of its claws

 protected:
  void OnShown(const Shown& shown) override { shown.Get(Attr::RangeDamage, weaponDmgParam); }
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Fire() override;

 private:
  Task<> SuperCatch();

  std::vector<LifeRef<ClawMachineBullet>> claws_;
  float ClawMachineCatchDeadBombDmgFactor = 0;
  bool super_catch_chosen_ = false;
  bool ClawMachineSuperCatch = false;  // one is running
  float ClawMachineSuperCatchCoolDown = 0;
  int32_t ClawMachineSuperCatchAmountMult = 0;
  DESCRIBE_MORE(HeroWeapon<VolleyData>, every_claw_interval, CatchTimes, CatchNum, ExtCatchNum, CatchRange,
                CatchChance, MoveDis, MoveOffset, MoveYOffset, MoveSpeed, DropChance, DropChanceInterval,
                CatchAOERange, ClawMachineDropAOERange, CatchAOERangeRes, DropAOERes, ClawMachineBombRes,
                SuperCatchReleaseRes, ClawMachineDropSlowBuffId, ClawMachineDmgDeepBuffId,
                ClawMachineCatchBloodBuffId, SuperCatchCD, SuperCatchDuration)
};
