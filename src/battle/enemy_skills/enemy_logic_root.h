#pragma once
// The child "Logic" of an enemy: it carries the weapon set and shows a health bar over elites.
#include "framework/objects/component_base.h"

class Enemy;
class EnemyWeaponControler;
class Slider2D;

class EnemyLogicRoot : public GameComponent {
 public:
  EnemyWeaponControler& weaponControler() const;
  void InitRoot(Enemy& enemy);  // at every set-up: creates or removes the bar
  void ChangeHpBar(int64_t hp, int64_t maxHp);

 private:
  Ref<Object> bar_object_;
  Ref<Slider2D> hpbar;
  DESCRIBE()
};
