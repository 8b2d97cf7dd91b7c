#pragma once
// What the gemini weapon puts on the field.
#include "battle/projectiles/dart.h"
#include "battle/projectiles/motion.h"

class GeminiWeapon;
class Hero;
namespace engine {
class Label;
}

// The devil's bullet. An extra one, which a consumed debuff has released, has none of the cards' effects.
class HateEffect : public Dart {
 public:
  void InitHate(GeminiWeapon& fired_by, Vec2 direction, int32_t dmg, bool extra);

 private:
  Vec2 Movement(float seconds) override;
  void HitEvent(IAtkable& victim) override;

  Ref<GeminiWeapon> weapon;
  int32_t realDmg = 0;
  bool _IsNotUpHate = false;
  bool IsSearchNewEnemy = false;
  LifeRef<IAtkable> last_hit_;
  DESCRIBE_MORE(Dart)
};

// The angel's tornado. It wanders from one group of enemies to the next.
class GoodFaithEffect : public BaseWeaponEntity {
 public:
  void InitGoodFaith(GeminiWeapon& sent_by, int32_t dmg);

 private:
  void CustomUpdate(float seconds) override;
  void TornadoDmg();

  Ref<GeminiWeapon> weapon;
  int32_t realDmg = 0;
  CrowdWalk walk_;
  Ticker pulse_;
  DESCRIBE_MORE(BaseWeaponEntity)
};

// Rolls across the field from one side and may lay both debuffs.
class EnergyBall : public BaseWeaponEntity {
 public:
  float MaxX = 8;  // where it ends

  void InitBall(GeminiWeapon& sent_by, int32_t dmg, float debuff_chance, bool IsRight);

 private:
  void CustomUpdate(float seconds) override;

  Ref<GeminiWeapon> weapon;
  int32_t realDmg = 0;
  float _AddDoubleBuffProb = 0;
  Vec2 Dir;
  Ticker pulse_;
  DESCRIBE_MORE(BaseWeaponEntity, MaxX)
};

// Hovers over another hero and buffs him once for each stack up to the weapon's limit. Every stack keeps it
// there for one more period, even if the twins fall.
class AngelBaby : public BaseWeaponEntity {
 public:
  Ref<engine::Label> Amount;

  void InitBaby(GeminiWeapon& sent_by, Ref<Hero> served);
  void UpdateBabyAmount();  // one more stack
  void AddAngelBless();

 private:
  Task<> Stay(float period);
  void Bless(int32_t buff);

  Ref<GeminiWeapon> weapon;
  Ref<Hero> hero;
  int32_t curAmount = 0;
  DESCRIBE_MORE(BaseWeaponEntity, Amount)
};
