#pragma once
// Tornadoes rise on the enemy nearest to the wall and in the crowd around it. They roam from group to group,
// hurt at intervals and pull enemies in; the cooldown starts when their time is up. Cards add tornadoes,
// size, pull, freezing, a harder eye and wind blades; one that ends can leave a great tornado and a ring of
// blades.
#include "battle/weapons/casting_weapon.h"

struct TornadoData : BaseWeaponScriptableData {
  int32_t FreezeBuffID = 0;
  float TornadoTraction = 1;  // speed of the pull
  float TowRate = 0.9f;       // the share of its range within which it pulls
  float TornadoScale = 2;     // of the great tornado
  std::string TornadoWindBladeResName = "Hero_WindBlade";
  int32_t WindBladePassAmount = 5;
  int32_t MusicalNoteAmount = 8;  // blades of the ring
  DESCRIBE_MORE(BaseWeaponScriptableData, FreezeBuffID, TornadoTraction, TowRate, TornadoScale,
                TornadoWindBladeResName, WindBladePassAmount, MusicalNoteAmount)
};

class TornadoWeapon : public CastWeapon<TornadoData> {
 public:
  // Raised by cards and gems. A "Param" is a factor on a tornado's damage; 0 switches its effect off.
  float DmgFreezeProbability = 0;
  int32_t DmgFreezeBuffID = 0;
  float FireBuffDiffProb = 0;          // that a burning victim sets the others on fire
  float TornadoGatherDmgParam = 0;     // the great tornado
  float TornadoLightningDmgParam = 0;  // a blade after every pass
  float TornadoCenterDmgRangeRate = 0, TornadoCenterRangeDmgParam = 0;  // the eye

  float TornadoTraction() const { return (tractionRate + 1) * data->TornadoTraction; }
  void ShootBigTornado(Vec2 at);
  void ShootWindBlade(int32_t dmg, Vec2 direction, Vec2 start);
  void ShootMusicalNote(Vec2 start);  // the ring of blades, if a card has brought it

 protected:
  void OnShown(const Shown& shown) override;
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Cast() override;
  Task<> Fire() override;

 private:
  Task<> StartShoot();

  float tractionRate = 0;
  float _Gem_TornadoGatherDmgParam = 0, _Gem_TornadoLightningDmgParam = 0;
  int32_t MusicalNoteAmount = 0;
  float MusicalNoteDmgParam = 0;
  DESCRIBE_MORE(CastWeapon<TornadoData>, interval)
};
