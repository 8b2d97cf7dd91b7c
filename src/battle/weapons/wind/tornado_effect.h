#pragma once
// A tornado of the tornado weapon. It hurts at intervals and pulls enemies towards its middle. A launched one
// roams through the crowd, freezes, spreads burns and throws blades; the great one that it leaves stands
// still.
#include "battle/projectiles/damage_custom.h"
#include "battle/projectiles/motion.h"

class TornadoWeapon;

class TornadoEffect : public DamageCustom {
 public:
  void InitTornado(TornadoWeapon& raised_by, bool launched);

 protected:
  void CustomUpdate(float seconds) override;

 private:
  float Diameter() const;
  void TornadoDmg();
  void AfflictSurvivors(const Hits& survivors);
  void ThrowBlade(const Hits& survivors);
  void Dissolve();

  Ref<TornadoWeapon> weapon;
  bool IsCDTornado = false;  // it was launched
  Ticker pulse_;
  CrowdWalk walk_;
  DESCRIBE_MORE(DamageCustom)
};
