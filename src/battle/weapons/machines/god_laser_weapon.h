#pragma once
// A tower that lands before the wall and sweeps the field with turning beams for as long as it stays. Skills
// add beams and damage, a row of straight beams at its entrance, and quicker heroes after its exit.
#include "battle/projectiles/damage_custom.h"
#include "battle/weapons/machines/war_machine_weapon.h"

class GodLaser;

class GodLaserWeapon : public WarMachineWeapon {
 public:
  // Set in the template.
  std::string RuChangEffectRes, LiChangEffectRes;  // the effects of its entrance and exit
  float rotate_speed = 0.5f;                       // degrees a physics step
  int32_t Pet_GodLaserCDBuffID = 3;
  // The row of straight beams.
  std::string RuChangLaserRes;
  float ruchang_duration = 5;
  int32_t col_count = 3;
  float col_space = 1;
  Vec2 lotof_origin_pos;  // only its y counts

 protected:
  void OnPick(int32_t type, const Pick& p) override;
  void SetRuChang() override;
  void SetLiChang() override { PlayOnce("atk-end"); }
  void OnAnimComplete(std::string_view name) override;

 private:
  void StartShoot();
  void SpawnLotof();
  void Leave();

  bool Pet_GodLaserLotof = false, Pet_GodLaserCDBuff = false;
  float lotof_dmg_param = 0;
  bool row_fired_ = false;                // in this stay
  std::vector<LifeRef<GodLaser>> lasers;  // the turning ones
  DESCRIBE_MORE(WarMachineWeapon, RuChangEffectRes, LiChangEffectRes, rotate_speed, Pet_GodLaserCDBuffID,
                RuChangLaserRes, ruchang_duration, col_count, col_space, lotof_origin_pos)
  LASTS_MORE(BaseWeapon, row_fired_)
};

// A beam that points up its own y axis. Once it has opened it hurts all enemies in its box at an interval.
class GodLaser : public DamageCustom {
 public:
  float hit_interval = 0.3f;

  // `turn`: degrees a physics step.
  void InitData(BaseWeapon& weapon, float seconds, int32_t dmg, float turn);

 protected:
  void FixedStep(float seconds) override;

 private:
  Task<> Shine();

  bool open_ = false;
  float turn_ = 0;
  Ticker pulse_;
  DESCRIBE_MORE(DamageCustom, hit_interval)
};
