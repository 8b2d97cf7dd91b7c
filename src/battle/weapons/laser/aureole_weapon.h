#pragma once
// The hero raises a broad beam from her halo towards the enemy nearest to the wall and holds it for a number
// of ticks, each of which hurts everybody inside. Cards widen and lengthen it, let it sweep, slow and expose
// its victims and double against those who stay in it, and add short beams at every tick and from its kills.
#include "battle/weapons/casting_weapon.h"

class AureoleWeapon : public CastWeapon<VolleyData> {
 public:
  // Set in the template.
  int32_t hit_times = 0;  // ticks of a beam
  float hit_interval = 0;
  int32_t MaxDmgTimes = 0;  // after so many hits of one beam the damage doubles; 0: never
  bool isFireBack = false;  // a sweeping beam also sweeps back
  int32_t AureoleSlowBuffId = 0, AureoleDmgDeepBuffId = 0;
  std::string AureoleSecondRes, AureoleEnemyLaserRes;
  int32_t skill_enemy_laser_limit = 5;  // beams from kills, for each shot

  // Raised by cards. A "DmgFactor" is a share of origin_damage(); while it is 0 there are no such beams.
  float hit_times_factor = 0;
  float width = 1;
  bool AureoleTimesUp = false;   // MaxDmgTimes counts
  bool AureoleFireBack = false;  // the beam sweeps
  float AureoleLaserDmgFactor = 0, AureoleKillEnemyLaserDmgFactor = 0;

  int32_t Ticks() const;
  void SpawnLaser();                // a short beam beside the main one
  void SpawnEnemyLaser(Vec2 from);  // one from a kill to a random enemy

 protected:
  void OnShown(const Shown& shown) override;
  void OnEquip() override { AttrInUIShow.Get(Attr::DamageTimes, hit_times); }
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Cast() override;
  Task<> Fire() override;

 private:
  void SpawnShortBeam(const std::string& res, Vec2 from, Vec2 direction, float factor);

  Vec2 main_laser_dir;
  int32_t curr_skill_enemy_laser_count = 0;
  DESCRIBE_MORE(CastWeapon<VolleyData>, hit_times, hit_interval, MaxDmgTimes, isFireBack, AureoleSlowBuffId,
                AureoleDmgDeepBuffId, AureoleSecondRes, AureoleEnemyLaserRes, skill_enemy_laser_limit)
};
