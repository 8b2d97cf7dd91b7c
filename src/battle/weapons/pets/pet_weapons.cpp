/*
 * Passes a pet weapon's launch on to the hero whom the pet follows, if he is there and alive, and
 * each kind then does its favour. The amount of gold is worked out when the weapon is shown and
 * paid at each launch. Invincibility is handed to PetProtection, which times it, and drops in
 * range are picked for the hero.
 */
#include "battle/weapons/pets/pet_weapons.h"

#include "battle/core/factors.h"
#include "battle/drops/drop_base.h"
#include "battle/drops/pickups.h"
#include "battle/effects/effect.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "data/idle/patrol_income.h"
#include "data/levels/levels.h"
#include "framework/enumerations/levels.h"
#include "framework/enumerations/sounds.h"

REGISTER(FuncCreateGold);
REGISTER(FuncInvincible);
REGISTER(FuncPickExp);

namespace {

constexpr int32_t kFirstLevelWithGold = 2;

// It belongs to the battle, so that it ends on time even when the pet has died or left meanwhile.
class PetProtection : public BattleFeature {
 public:
  void Begin(Hero& hero, float seconds, float speedFactor, const std::string& effect) {
    hero.SetGod(true, speedFactor);
    BattleEntityPool::Release(aura_.Get());
    // A new call while a protection runs replaces it: the old End finds another number and
    // returns, so it can't cut the new time short.
    const uint32_t window = ++window_;
    PlayEffect(effect, {.parent = &hero, .autoReturn = false}, [this, window](Effect& aura) {
      // The aura may arrive after its window has been replaced or has ended, since End raises the
      // number too. Keeping it then would leave an effect that nobody releases.
      if (window != window_) return aura.Clear();
      aura_ = aura;
    });
    Spawn(End(hero, seconds, window));
  }

 private:
  Task<> End(Ref<Hero> hero, float seconds, uint32_t window) {
    co_await Delay(seconds);
    if (window != window_) co_return;
    ++window_;
    BattleEntityPool::Release(aura_.Get());
    if (hero) hero->SetGod(false, 1);
  }

  uint32_t window_ = 0;  // changes when one begins or ends
  LifeRef<Effect> aura_;
};

}  // namespace

Hero* PetBaseWeapon::hero() const {
  return owner() ? dynamic_cast<Hero*>(owner()->followActor.Get()) : nullptr;
}

void PetBaseWeapon::Emitter() {
  if (Hero* served = hero(); served && served->Alive()) Serve(*served);
}

void FuncCreateGold::OnShown(const Shown&) {
  const bool earns = TheBattle().levelType != Battle::LevelType::Challenge &&
                     Global<Levels>().LastPassLevelID() >= kFirstLevelWithGold;
  // A factor of 0.5 in total on an income of 101 gives 50. With 0, Serve returns before any
  // effect, sound or text.
  GoldValue = earns ? MulTrunc(weaponDmgParam * damageModify, PatrolIncome()) : 0;
}

void FuncCreateGold::Serve(Hero&) {
  if (GoldValue == 0) return;
  PlayEffectHere(UseEffect);
  Utils::Sound::PlaySound(AudioIDType::PickItem);
  InBattle<Pickups>().PickGold(GoldValue);
  TheBattle().PopText(PopTextType::Gold, GoldValue, Position().x, Position().y);
}

void FuncInvincible::Serve(Hero& hero) {
  PlayEffectHere(UseEffect);
  InBattle<PetProtection>().Begin(hero, duration(), speedModify, GodEffectRes);
}

void FuncPickExp::Serve(Hero& hero) {
  PlayEffectHere(UseEffect);
  const std::vector<DropBase*> drops = InBattle<Targets>().OverlapCircleAllDrop(Position(), range());
  for (DropBase* drop : drops) drop->Pick(hero.object());
}
