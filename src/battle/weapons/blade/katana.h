#pragma once
// What the katana weapon puts on the field. These stand still and cut at set times whoever is inside their
// shape, without knock-back. Its blade lights are plain Darts.
#include "battle/projectiles/base_weapon_entity.h"
#include "battle/weapons/blade/blades.h"
#include "engine/render/skeleton.h"

class KatanaWeapon;

class KatanaCut : public BaseWeaponEntity {
 protected:
  static constexpr float kSpikeRound = 3.7f;  // seconds

  void BeginCut(KatanaWeapon& wielded, int32_t dmg);
  Hits LivingInside(const engine::Collider& shape) const;
  void After(float seconds, std::function<void()> step) { Spawn(RunAfter(seconds, std::move(step))); }

  Ref<KatanaWeapon> weapon;

 private:
  Task<> RunAfter(float seconds, std::function<void()> step);
  DESCRIBE_MORE(BaseWeaponEntity)
};

// A slash. It cuts once and breaks shields.
class Katana : public KatanaCut {
 public:
  float DmgDelay = 0.25f;
  float DestroyTime = 3;
  float ExporRange = 0;  // diameter of Explode()

  void InitData(KatanaWeapon& wielded);
  void Explode(Vec2 at, int32_t layers);  // the damage of so many broken layers to everybody around

 private:
  void Hit();
  float BreakShield(ActorBase& victim);  // returns the damage that this adds
  DESCRIBE_MORE(KatanaCut, DmgDelay, DestroyTime, ExporRange)
};

// The warrior's soul. It rises from the hero (animation "1"), hangs over its target ("2"), dives ("3") and
// kneels ("4") while its spikes last. It cuts when it rises and when it dives.
class KatanaSwordSoul : public KatanaCut {
 public:
  Ref<engine::Skeleton> ground_effect;  // the crack: it opens ("1"), glows ("2") and closes ("3")

  void InitData(KatanaWeapon& wielded, const Quarry& target);

 private:
  Task<> Run(Quarry target);
  Task<> OpenCrack();
  Task<> CloseCrack();
  void Hit();
  DESCRIBE_MORE(KatanaCut, ground_effect)
};

// The soul's spikes. In each round three shapes cut one after another, each enemy at most once.
class KatanaSwordSoulRange : public KatanaCut {
 public:
  float dmg_delay_1 = 0, dmg_delay_2 = 0, dmg_delay_3 = 0;  // seconds before each cut
  Ref<engine::CircleCollider> col_1, col_2, col_3;

  void InitData(KatanaWeapon& wielded);

 private:
  Task<> LoopAnim(int32_t rounds);
  void Hit(const engine::Collider& shape);

  std::vector<LifeRef<IAtkable>> ignore_target;  // cut in this round
  DESCRIBE_MORE(KatanaCut, dmg_delay_1, dmg_delay_2, dmg_delay_3, col_1, col_2, col_3)
};
