#pragma once
// What the puppet weapon puts on the field besides the puppets.
#include "battle/projectiles/damage_collision.h"

class PuppetSummonWeapon;
class SummonItem;

// Strings between puppets. The enemies inside the triangle of the first three are hit and gathered in its
// middle. When the strings snap, those enemies are held and the puppets break.
class PuppetChain : public BaseWeaponEntity {
 public:
  std::vector<Ref<Object>> Strings;  // the art of the three sides

  void InitData(PuppetSummonWeapon& pulled_by, int32_t dmg, std::vector<LifeRef<SummonItem>> puppets);

 private:
  Task<> Process();
  void Catch();
  void CustomUpdate(float seconds) override;
  void StopMove();

  Ref<PuppetSummonWeapon> weapon;
  int32_t _dmg = 0;
  std::vector<LifeRef<SummonItem>> SummonList;
  std::vector<Vec2> PosList;
  Vec2 CenterPos;
  std::vector<LifeRef<IAtkable>> Enmeys;
  DESCRIBE_MORE(BaseWeaponEntity, Strings)
};

// A baby puppet that strengthens a hero, or the debris of a broken puppet. Enemies that touch its collider,
// which only the debris has, are weakened and take no damage.
class PuppetEffect : public DamageCollision {
 public:
  void InitBaby(PuppetSummonWeapon& sent_by, ActorBase* hero);
  void InitDebris(PuppetSummonWeapon& left_by);

 private:
  void Start(PuppetSummonWeapon& source, float seconds);
  Task<> Sit();
  Task<> Crumble();
  void HitEvent(IAtkable& victim) override;

  Ref<PuppetSummonWeapon> weapon;
  DESCRIBE_MORE(DamageCollision)
};
