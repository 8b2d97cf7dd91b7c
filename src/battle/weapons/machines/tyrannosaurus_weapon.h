#pragma once
// A dinosaur that jumps onto the enemy nearest to the wall, then runs across the field and bites whatever it
// meets. At the edge it turns towards the next enemy. Skills add damage, a stunning bite, a stunning landing,
// and stronger heroes after its exit.
#include "battle/weapons/machines/walking_weapon.h"

class TyrannosaurusWeapon : public WalkingWeapon {
 public:
  // Set in the template.
  int32_t Pet_TyrannosaurusVertigo_BuffID = 4;         // of the bite
  int32_t Pet_TyrannosaurusVertigoWhenIn_BuffID = 4;   // of the landing
  int32_t Pet_TyrannosaurusVertigoWhenOut_BuffID = 4;  // for the heroes
  std::string Pet_TyrannosaurusVertigoRes;             // the landing blow

  float Pet_TyrannosaurusVertigoWhenInDmgFactor = 0;

 protected:
  void OnPick(int32_t type, const Pick& p) override;
  void SetRuChang() override;
  void SetWalk() override;
  void Walk(float seconds) override;
  void OnAnimComplete(std::string_view name) override;

 private:
  const IAtkable* Prey() const;
  void ResetMoveDir();

  bool Pet_TyrannosaurusVertigoWhenIn = false, Pet_TyrannosaurusVertigoWhenOut = false;
  DESCRIBE_MORE(WalkingWeapon, Pet_TyrannosaurusVertigo_BuffID, Pet_TyrannosaurusVertigoWhenIn_BuffID,
                Pet_TyrannosaurusVertigoWhenOut_BuffID, Pet_TyrannosaurusVertigoRes)
};

// The landing blow. It hurts and stuns those who touch it, and after a delay hurts everybody in its circle.
class TyrannosaurusJumpIn : public DamageCollision {
 public:
  float DelayTime = 0.5f;
  float DmgRange = 1;  // diameter

  void InitData(TyrannosaurusWeapon& weapon);

 protected:
  void AfterHit(IAtkable& victim, int32_t dmg) override;

 private:
  Task<> Land();

  Ref<TyrannosaurusWeapon> weapon_;
  DESCRIBE_MORE(DamageCollision, DelayTime, DmgRange)
};
