#pragma once
// The hero stands puppets on the field. They taunt the enemies around them (PuppetWeapon) and strike back at
// whoever hurts them. Cards add wind blades, dolls that strengthen other heroes, fire, debris, and a triangle
// of puppets whose strings gather all enemies inside.
#include "battle/weapons/summons/puppet_data.h"
#include "battle/weapons/summons/summon_base_weapon.h"

class PuppetEffect;

class PuppetSummonWeapon : public HeroWeapon<PuppetData, SummonBaseWeapon> {
 public:
  // Raised by cards and gems; the puppets, the chain and the debris read them when they act.
  float PuppetAttractInterVal = 0;
  int32_t PuppetAttractAmount = 0;
  float TowDmgParam = 0;  // 0: puppets neither hit on arrival nor drag
  int32_t ChainSummonAmount = 0;
  float StopMoveBuffDuration = 0;   // seconds added to the hold at the end of a chain
  float AtkDownParam = 0;           // share of their base attack that debris takes from enemies
  float dizzyEnemyDmgAddParam = 0;  // added to counters at the stunned

  bool CardHelps(int32_t type) const override;
  void OnTakeDmg(SummonItem& puppet, ActorBase& attacker) override;
  void PuppetbabyDeadShootWind();

 protected:
  void OnLevel() override;
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Cast() override;
  Task<> Fire() override;
  void CustomUpdate() override;
  void SummonArrives(Vec2 at) override;
  void SummonDied(SummonItem& puppet) override;

 private:
  // A series of wind blades from a puppet. The factor is a share of its attack.
  struct Blades {
    int32_t amount = 0;
    float factor = 0;
  };
  void PuppetFireDmg(SummonItem& puppet);
  void PuppetShootWindBlade(const SummonItem& puppet, Blades blades);
  Task<> ShootWindBlades(int32_t amount, Vec2 from, int32_t dmg);
  void ShootPuppetBaby();
  void CreateChainPuppet();
  void ShootPuppetChain();

  std::string PuppetResName;  // empty: the weapon's own template
  Blades when_hit_, when_dead_, when_baby_ends_;
  float ShootWindBladeProbability = 0, WindBladeAddProb = 0;
  int32_t HitEnemyAmount = 0;  // counter strikes for one baby; 0: no babies
  int32_t _curHitEnemyAmount = 0;
  int32_t PuppetBabyMaxAmount = 0;
  std::vector<LifeRef<PuppetEffect>> PuppetBabys;
  float FireDmgParam = 0, FireBuffProbability = 0;
  bool IsPuppetDeadStayDebris = false;
  Ticker chain_{0, {.keep_rest = false}};  // a period of 0: no chains
  float ChainDmgParam = 0, ChainDmgAddParam = 0;
  std::vector<LifeRef<SummonItem>> ChainSummons;  // those that have arrived in this period
  bool IsWaitShootChain = false;
  using Base = HeroWeapon<PuppetData, SummonBaseWeapon>;
  DESCRIBE_MORE(Base)
  LASTS_MORE(BaseWeapon, _curHitEnemyAmount)
};
