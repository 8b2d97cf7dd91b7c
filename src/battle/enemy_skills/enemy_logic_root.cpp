/*
 * Gives elite enemies a health bar and keeps it at their hit points; InitRoot runs at each set-up,
 * so it also deals with a bar left from before.
 */
#include "battle/enemy_skills/enemy_logic_root.h"

#include "battle/enemies/enemy.h"
#include "battle/enemy_skills/enemy_weapon_controler.h"
#include "battle/units/slider_2d.h"
#include "engine/assets/resources.h"
#include "framework/enumerations/battle.h"

REGISTER(EnemyLogicRoot);

EnemyWeaponControler& EnemyLogicRoot::weaponControler() const { return Get<EnemyWeaponControler>(); }

void EnemyLogicRoot::InitRoot(Enemy& enemy) {
  if (enemy.GetType() != ActorType::EnemyElite && enemy.GetType() != ActorType::EnemyEliteEx) {
    // An enemy set up again as a non-elite must lose the bar of its earlier set-up.
    if (bar_object_) bar_object_->DestroyNow();
    return;
  }
  // An elite that already has a bar keeps it; only the values are refreshed.
  if (!bar_object_) {
    bar_object_ = App::State<engine::Resources>().Get("Entity/Effect/EliteHpBar").New(&object());
    bar_object_->SetLocalPosition({0, enemy.EnemyHeight});
    hpbar = bar_object_->FindBelow<Slider2D>();
  }
  ChangeHpBar(enemy.Hp, enemy.MaxHp());
}

void EnemyLogicRoot::ChangeHpBar(int64_t hp, int64_t maxHp) {
  if (hpbar) hpbar->SetState(hp, maxHp);
}
