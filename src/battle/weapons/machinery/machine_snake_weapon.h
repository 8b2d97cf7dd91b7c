#pragma once
// The hero steers a mechanical snake through the crowd. It grows a segment with every kill, falls asleep
// where it is when its time is up, and wakes at the next launch. Cards let it split when it is full, add
// beams, bullets, waves and exploding segments, and let its hits earn protective masks for the heroes.
#include "battle/projectiles/reserve.h"
#include "battle/weapons/casting_weapon.h"
#include "battle/weapons/machinery/machine_snake_node.h"

class MachineSnakeWeapon : public CastWeapon<VolleyData> {
 public:
  // Set in the template.
  int32_t head_duration = 15;  // seconds awake
  float tail_duration = 5;     // lifetime of a segment
  int32_t tail_max = 6;        // length of a full snake, with its head
  int32_t head_max = 2;
  int32_t max_node_pool = 20;
  float MachineSnakeTailDmgFactor = 1;  // each segment hurts so many times as much as the one before it
  float TailBulletInterval = 1;
  float HeadLightningInterval = 0.3f, HeadLightningDuration = 3, HeadLightningCD = 3;
  int32_t HeadLightningTargetCount = 3;
  int32_t MachineSnakeHeadMaskResistBuffId = 2486;  // for heroes
  int32_t MachineSnakeHeadMaskBuffId = 2454;        // for enemies
  int32_t SnakeHeadMaskMax = 0;                     // stacks on one hero
  std::string EnergyWaveRes, TailEnergyWaveRes, TailBulletRes, HeadLightningRes, SnakeMaskRes;

  // Raised by cards and gems. A "DmgFactor" is a share of origin_damage(); at 0 the effect is off.
  float MachineSnakeTailDmgParam = 0;
  float MachineSnakeTailBulletDmgFactor = 0;
  float MachineSnakeTailExplodeDmgFactor = 0;
  float HeadLightningDmgFactor = 0;
  bool MachineSnakeTailExt = false;  // segments live longer, and fire while the snake sleeps
  float MachineSnakeTailExtTimeFactor = 0;
  bool MachineSnakeWhenCDHeadTailStillDmg = false;  // a sleeping snake hurts

  std::vector<LifeRef<MachineSnakeNode>> head_list;

  bool CanLaunch() override;
  void WeaponDestoryEvent() override { node_pool.Clear(); }
  void Gather() override;
  void Restored() override;

  // Called by its segments.
  void SpawnNode(MachineSnakeNode& head);  // one segment more, or a division
  void SpawnEnergyWave(Vec2 at);
  void SpawnTailEnergyWave(Vec2 at);
  void SpawnTailBullet(Vec2 from);
  void CountHit();  // towards the next mask

 protected:
  void OnShown(const Shown& shown) override { shown.Get(Attr::RangeDamage, weaponDmgParam); }
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Cast() override;
  void Emitter() override;
  WeaponType GetWeaponType() const override { return WeaponType::LinkLaser; }

 private:
  void SleepAll(bool asleep);
  void SpawnHead(Vec2 direction);
  void SpawnTail(MachineSnakeNode& head);
  void Divide(MachineSnakeNode& head);
  void SendWave(const std::string& res, Vec2 at, int32_t dmg);
  void ShootSnakeMask();

  Reserve<MachineSnakeNode> node_pool;
  bool pool_filled_ = false;
  int32_t tail_ext_count = 0;
  bool MachineSnakeDivision = false;
  float MachineSnakeEnergyWaveDmgFactor = 0, MachineSnakeEnergyWaveDmgParam = 0;
  float MachineSnakeWhenCDTailEnergyWaveDmgFactor = 0;
  float MachineSnakeTailBulletDmgParam = 0;
  int32_t TailBulletPassthough = 0;
  float MachineSnakeSlowMaskDmgFactor = 0;
  int32_t MachineSnakeHeadMaskGenNeed = 0;  // hits for one mask; 0: no masks
  int32_t currKillCount = 0;
  IntMap masks_;  // for the save: hero → how many he wears
  int32_t GemMachineSnakeDefualtTailCount = 0, GemMachineSnakeMaskWhenHitCount = 0;
  float GemMachineSnakeDurationUpTime = 0;
  DESCRIBE_MORE(CastWeapon<VolleyData>, head_duration, tail_duration, tail_max, head_max, max_node_pool,
                MachineSnakeTailDmgFactor, TailBulletInterval, HeadLightningInterval, HeadLightningDuration,
                HeadLightningCD, HeadLightningTargetCount, MachineSnakeHeadMaskResistBuffId,
                MachineSnakeHeadMaskBuffId, SnakeHeadMaskMax, EnergyWaveRes, TailEnergyWaveRes, TailBulletRes,
                HeadLightningRes, SnakeMaskRes)
  LASTS_MORE(BaseWeapon, currKillCount, masks_)
};
