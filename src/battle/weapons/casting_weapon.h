#pragma once
// Base of the weapons whose attack is a sequence of the hero's animations. When the cooldown is over and an
// enemy is in range, Cast() runs; afterwards the hero idles and the next cooldown counts.
//
//   Task<> ThunderStrikeWeapon::Cast() {
//     co_await Play("atk1");
//     PlayLoop("atk2");
//     Launch();
//     co_await Hold(interval * Amount());
//     co_await Close("atk3");
//   }
#include "battle/weapons/hero_weapon.h"
#include "engine/async/tween.h"

class CastingWeapon : public HeroWeaponBase {
 public:
  bool IsAttacking() const override { return casting_ && bar_ != Bar::Counts; }
  void WeaponDestoryEvent() override { BringFigureHome(); }

 protected:
  virtual Task<> Cast() = 0;

  // These steps wait on the weapon's own frames. Before the launch a stun holds them up as well.
  Task<> Play(std::string animation);  // once, and waits for its end
  Task<> Charge(float seconds);
  Task<> Hold(float seconds);           // the hero's bar runs down meanwhile
  Task<> Close(std::string animation);  // the last animation, during which the next cooldown counts
  // Plays an animation and waits for its end on game time, so a time stop does not hold it up.
  Task<> Act(std::string animation);
  void PlayOnce(const std::string& animation);
  void PlayLoop(const std::string& animation);
  void RestartCooldown();  // for casts whose cooldown starts before their last step

  // A cast may send the hero's figure out into the field. He himself stays on his place, where enemies, drops
  // and the boss's fence look for him.
  struct FigureHome {
    Vec2 position, scale;  // local
  };
  Object& SendFigureOut();                 // remembers how the figure stands, and returns it
  void BringFigureHome();                  // at once
  std::optional<FigureHome> figure_home_;  // while it is out
  engine::TweenHandle figure_tween_;       // moves or resizes it meanwhile

  void UpdateWeapon() override;
  void OwnerDied() override;

 private:
  enum class Bar { Counts, Stands, RunsDown };
  Task<> RunCast();
  SpineAnimation* LivingFigure() const;

  Bar bar_ = Bar::Counts;
  float hold_ = 0;
  bool casting_ = false;
  int32_t launches_before_ = 0;  // when this cast began
  DESCRIBE_MORE(HeroWeaponBase)
};

template <class Data>
using CastWeapon = HeroWeapon<Data, CastingWeapon>;
