#pragma once
// A formation of drones crosses the field, downwards and upwards in turn. Each fires straight ahead while an
// enemy is near it. The weapon grows by its levels and its five special effects, which its cards bring: wider
// sight, both directions at once, a shorter cooldown, another row and faster fire.
#include "battle/weapons/hero_weapon.h"

struct DronesData : BaseWeaponScriptableData {
  PerLevel<int32_t> Amount, DroneSpd, ShootPassThrough;
  PerLevel<int32_t> row;         // drones side by side
  PerLevel<float> Spacing;       // between neighbours and between rows
  PerLevel<float> ArrowSpacing;  // how far a drone lags for each column from the middle
  PerLevel<float> ShootRadius, ShootIntervals;
  PerLevel<float> ShootAngle;  // spread of the shots, in degrees
  DESCRIBE_MORE(BaseWeaponScriptableData, Amount, DroneSpd, ShootPassThrough, row, Spacing, ArrowSpacing,
                ShootRadius, ShootIntervals, ShootAngle)
};

class DronesWeapon : public HeroWeapon<DronesData> {
 public:
  // Set in the template.
  float Edgedistance = 10;  // how far above or below the first hero a formation starts
  float EffVal_ShootRadiusRate = 1;
  int32_t EffVal_coolDown = 25;  // percent
  float EffVal_shootTimeRate = 0.25f;

  float DroneSpd() const { return float(data->DroneSpd[_level]); }
  float ShootRadius() const { return data->ShootRadius[_level] * (1 + eff_ShootRadiusRate); }
  float ShootIntervals() const;
  float ShootAngle() const { return data->ShootAngle[_level]; }
  int32_t Amount() const override { return BaseWeapon::Amount() + (moreRow ? row() : 0); }
  Vec2 DronesPos(int32_t index, bool upToDown) const;
  bool CardHelps(int32_t type) const override;
  WeaponType GetWeaponType() const override { return WeaponType::Drones; }

 protected:
  void OnLevel() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Fire() override;
  void SpecialEffect1() override { eff_ShootRadiusRate = EffVal_ShootRadiusRate; }
  void SpecialEffect2() override { eff_doubleShoot = true; }
  void SpecialEffect3() override;
  void SpecialEffect4() override { moreRow = true; }
  void SpecialEffect5() override { eff_shootTimeRate = EffVal_shootTimeRate; }

 private:
  int32_t row() const { return std::max(data->row[_level], 1); }
  void Shoot(bool upToDown);

  bool UpToDown = true;  // the next formation
  float eff_ShootRadiusRate = 0, eff_shootTimeRate = 0;
  bool eff_doubleShoot = false, eff_coolDown = false, moreRow = false;
  DESCRIBE_MORE(HeroWeapon<DronesData>, Edgedistance, EffVal_ShootRadiusRate, EffVal_coolDown,
                EffVal_shootTimeRate)
};
