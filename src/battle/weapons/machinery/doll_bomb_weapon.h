#pragma once
// The hero lobs exploding dolls, one at each of the enemies nearest to the wall. Cards let them bounce on to
// another enemy, stun, burn and freeze, and leave a fire where they kill somebody who was burning.
#include "battle/weapons/hero_weapon.h"

class DollBombWeapon : public HeroWeapon<VolleyData> {
 public:
  // Set in the template.
  float jump_dis = 0;  // how far a doll can bounce
  int32_t dizzy_buff_id = 2, DollBombFireBuff_id = 0, DollBombFreezeBuff_id = 0;
  std::string FireRes;

  // Set by cards and gems. A "Rate" is a factor on the damage; at 0 the effect is off.
  bool DollBombDizzy = false, DollBombFireBuff = false;
  float DollBombFireBuffChance = 0;                            // of freezing as well
  float DollBombExtDmgRate = 0, GemDollBombChanceDmgRate = 0;  // two further hits by chance
  float DollBombFreezeDmgUpRate = 0;                           // against the frozen

  void Jump(Vec2 from, IAtkable* struck, int32_t jumps_left);  // to the nearest other enemy
  void WeaponKillTarget(ActorBase& victim) override;

 protected:
  void OnShown(const Shown& shown) override { shown.Get(Attr::RangeDamage, weaponDmgParam); }
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Fire() override;

 private:
  int32_t RollJumps() const;
  void Shoot(Vec2 from, IAtkable& at, int32_t jumps_left, bool bounced);

  bool DollBombJump = false;
  float DollBombFireDmgRate = 0;
  int32_t GemDollBombChanceJumpTimes = 0;
  DESCRIBE_MORE(HeroWeapon<VolleyData>, jump_dis, dizzy_buff_id, DollBombFireBuff_id, DollBombFreezeBuff_id,
                FireRes)
};
