#pragma once
// The projectile of an enemy. It flies straight, homes in on the hero, spirals or swings; it may grow, bounce
// off fences or be thrown back by the wall, and at its end fire another pattern, leave a trap and explode.
#include "battle/enemy_skills/enemy_weapon_data.h"
#include "battle/projectiles/ballistic.h"

class EnemyBallisticWeapon;

class EnemyBallistic : public Ballistic {
 public:
  // `centre` is the middle of a spiral.
  void InitEnemyBallistic(EnemyBallisticWeapon& weapon, const BallisticPattern& data, Vec2 direction,
                          Vec2 centre);
  void InitWave(int32_t index);  // the second of a doubled wave swings the other way
  void DestoryThis() override;

 protected:
  void CustomUpdate(float seconds) override;
  void ProcessUpdateCustom(float seconds) override;
  void CustomTriggerEnter(engine::Collider& other) override;
  void HitEvent(IAtkable& victim) override;

 private:
  void FlyPath(float seconds);
  void Grow(float seconds);
  void ThrowBack();
  Task<> Explode();

  Ref<EnemyBallisticWeapon> ebWeapon;
  BallisticPattern pattern_;  // keeps `ebData` alive
  const EnemyBallisticData* ebData = nullptr;
  BallisticType btype = BallisticType::Normal;
  Vec2 startPos;
  float rad = 0, waveVal = 0, originalSize = 0;
  bool ending_ = false;
  DESCRIBE_MORE(Ballistic)
};
