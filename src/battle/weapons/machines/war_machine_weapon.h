#pragma once
// Base of the war machines' weapons. They never launch by a cooldown: a kind acts when its machine is sent
// in, when the machine's time is up, and when one of the machine's animations completes.
#include "battle/weapons/hero_weapon.h"

class WarMachine;

class WarMachineWeapon : public HeroWeapon<VolleyData> {
 public:
  // Set in the template.
  float DelayCameraShakeTime = 0.5f;  // from the start of the entrance
  std::string hitRes;                 // shown on those whom its body hits
  Vec2 move_dir;                      // where it walks; x also decides which way it faces

 protected:
  static constexpr std::string_view kEntrance = "ruchang", kExit = "lichang";

  void OnEquip() override;  // its damage is 0 until the machine's first skill raises it
  void UpdateWeapon() override {}
  virtual void SetRuChang() = 0;
  virtual void SetLiChang() = 0;
  virtual void OnAnimComplete(std::string_view /*name*/) {}  // without the prefix of its side

  WarMachine& pet() const;
  void PlayOnce(std::string_view name);
  void PlayLoop(std::string_view name);
  void Land(Vec2 at);  // places the machine and plays its entrance, with sound and a shake of the camera
  static void ShakeCamera();
  void Park();  // far outside the field
  void BuffHeroes(int32_t buffId);

 private:
  std::string GetAnimName(std::string_view name) const;
  void OnWarMachineBattleIn(bool in);
  DESCRIBE_MORE(HeroWeapon<VolleyData>, DelayCameraShakeTime, hitRes, move_dir)
};
