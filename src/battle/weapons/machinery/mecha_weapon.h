#pragma once
// The hero calls mechas. Each flies in from one side, strafes, lands and sprints off across the field; the
// cooldown starts when the last has left. Cards add mines, saws, missiles and hearts that protect and repair
// the wall (MechaHearts).
#include "battle/weapons/casting_weapon.h"
#include "battle/weapons/machinery/mecha_hearts.h"

class MechaBody;
enum class MechaState;

struct MechaData : BaseWeaponScriptableData {
  float Knockback = 0.5f;
  int32_t bleedBuffID = 0, DizzyBuffID = 0;
  int32_t OnceBulletAmount = 5;   // bullets of a strafe, and missiles of a volley
  int32_t OnceMissileAmount = 5;  // counts only for the length of a strafe
  float BulletDmgParam = 0.5f;
  float BulletInterval = 0.1f, MissileInterval = 0.1f;
  float Partduration = 5, PartExplodeRange = 1.5f;
  float ElectricSawDistance = 10;  // that a mecha sprints before it throws its saws
  float BulletRandomRange = 4;     // diameter within which missiles come down
  float BulletSpeed = 8, BulletRotSpeed = 1, BulletExplodeRange = 1;  // of missiles
  float amplitude = 0.8f;  // share of its speed that a sprinting mecha makes on each axis
  float OffSetY = 1.5f;    // between the mechas of a launch
  float MechaInterval = 0.5f;
  Vec2 HeartOffsetPos{0.5f, 1};
  std::string MechaDownResName = "Hero_MechaStand";
  std::string MechaGoResName = "Hero_MechaSprint";
  std::string MechaPartResName = "Hero_MechaPart";
  std::string ElectricSawResName = "Hero_MechaSaw";
  std::string BulletResName = "Hero_MechaGunBullet";
  std::string MissileBallResName = "Hero_MechaBullet";
  std::string earlyWarningResName = "UVAWarning_Enemy";
  std::string HeartResName = "Hero_MechaHeart";
  std::string FireBallResName = "Hero_MechaFireBall";
  DESCRIBE_MORE(BaseWeaponScriptableData, Knockback, bleedBuffID, DizzyBuffID, OnceBulletAmount,
                OnceMissileAmount, BulletDmgParam, BulletInterval, MissileInterval, Partduration,
                PartExplodeRange, ElectricSawDistance, BulletRandomRange, BulletSpeed, BulletRotSpeed,
                BulletExplodeRange, amplitude, OffSetY, MechaInterval, HeartOffsetPos, MechaDownResName,
                MechaGoResName, MechaPartResName, ElectricSawResName, BulletResName, MissileBallResName,
                earlyWarningResName, HeartResName, FireBallResName)
};

class MechaWeapon : public CastWeapon<MechaData> {
 public:
  // Set in the template, changed by cards and gems.
  int32_t MechaHeartMaxAmount = 0;
  int32_t WallDmgDowmValue = 0;      // taken off every hit on the wall, for each heart
  int32_t _NeedKillEnemyAmount = 0;  // kills after which all hearts repair the wall; 0: never
  float FreezeDmgParam = 0;          // bonus of a mecha's body against the frozen

  // Raised by cards. A "DmgParam" is a share of damage(); at 0 the effect is off.
  int32_t BleedBuffID = 0;
  float DizzyProbability = 0;
  float ElectricSawDistance = 0, ElectricSawDmgParam = 0;
  float MechaBulletDmgParam = 0;  // missiles
  float MechaDownDmgParam = 0;    // the landing
  MechaHearts hearts{*this};

  bool CardHelps(int32_t type) const override;

  // Called by its mechas.
  float MechaDuration() const;  // seconds of a strafe
  void ChangeMecha(MechaBody& mecha, MechaState next);
  void StrafeBullet(Vec2 from);
  void ShootMechaBullet(Vec2 from);
  void ShootMechaPart(Vec2 around);
  void ShootMechaSaw(Vec2 from);

 protected:
  void OnLevel() override { interval = data->MechaInterval; }
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Cast() override;
  Task<> Fire() override;
  WeaponType GetWeaponType() const override { return WeaponType::FreezingCannon; }

 private:
  bool MechasLeft() const;
  Task<> OpeningHearts(int32_t amount);
  Task<> Strafe(Vec2 muzzle);
  Task<> FireMissiles(Vec2 from, Vec2 target);

  std::vector<LifeRef<MechaBody>> mechas_;  // of this launch
  float knockBackBaseParam = 0;
  int32_t PartAmount = 0;
  bool missiles_ = false;
  DESCRIBE_MORE(CastWeapon<MechaData>, MechaHeartMaxAmount, WallDmgDowmValue, _NeedKillEnemyAmount,
                FreezeDmgParam)
  LASTS_MORE(BaseWeapon, hearts)
  void Restored() override { hearts.Restored(); }
};
