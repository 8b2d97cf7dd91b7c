#pragma once
// A battle without waves in which one hero's weapon is tried on dummies.
//
//   WeaponRun run(kIceDragon);
//   Enemy& dummy = run.Dummy({0, 5});
//   run.Take(10914);
//   run.FireOnce();
//   EXPECT_EQ(run.Out<IceDragonBullet>().size(), 2u);
#include "battle/battle_run.h"
#include "battle/enemies/enemy.h"
#include "battle/projectiles/base_weapon_entity.h"
#include "battle/units/hero.h"
#include "battle/weapons/base_weapon.h"

class BaseLevelEvent;

struct WeaponRun : BattleRun {
  static constexpr int32_t kAttack = 100;
  static constexpr float kReach = 8.5f;

  // The hero's attack is kAttack and he never hits critically. His weapon launches at enemies up to kReach,
  // whatever the table says.
  explicit WeaponRun(int32_t role);

  Hero& hero() const { return *TheBattle().controlHero; }
  template <class W = BaseWeapon>
  W& weapon() const {
    return dynamic_cast<W&>(*hero().FirstWeapon());
  }
  BaseWeapon& Equip(int32_t weapon_id);  // a further weapon for the same hero

  // Every card of a role once, each after its prerequisites.
  static IntList CardsOf(int32_t role);
  static IntList UpTo(int32_t card);  // with its prerequisites before it
  void Wear(const IntList& gems);     // arms the hero anew with them; these are rows of SkillValue
  void TakeAllCards();                // and wears every gem that is made for him

  // A skill tower that no number of hits opens.
  BaseLevelEvent& Tower(Vec2 at);

  // Waits for the next launch and for what it has asked from the pool. The weapon does not launch again.
  void FireOnce();
  // Keeps so many walking enemies on the field while the time passes.
  void Fight(double seconds, size_t enemies, int64_t hp);
  void KillAll();
  static int64_t Lost(const Enemy& dummy) { return dummy._maxHp - dummy.Hp; }

  // The entities of a class that are on the field.
  template <class T = BaseWeaponEntity>
  static std::vector<T*> Out() {
    auto all = App::State<engine::Scene>().All<T>();
    std::erase_if(all, [](T* entity) { return entity->poolState; });
    return all;
  }

 private:
  int32_t role_;
  int32_t spawned_ = 0;
};

// The ids in the Role table. It reads the file, so it works before there is an app.
IntList AllRoles();
