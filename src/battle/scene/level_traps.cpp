#include "battle/scene/level_traps.h"

#include "battle/battle.h"
#include "battle/core/factors.h"
#include "battle/effects/warnings.h"
#include "battle/units/hero.h"

REGISTER(Meteorite);
REGISTER(Venom);
REGISTER(ArtTrap);

namespace {

// The hero and the pet, as far as they are alive.
std::array<ActorBase*, 2> Victims() {
  const Battle& battle = TheBattle();
  if (!battle.CheckHeroVaild()) return {};
  return {battle.controlHero.Get(), battle.pet.Get()};
}

}  // namespace

void LevelTrap::InitData(float dmgRate) {
  dmgRate_ = dmgRate;
  Spawn(WarnAndStrike());
}

Task<> LevelTrap::WarnAndStrike() {
  DmaAreaObj->SetActive(false);
  const auto show = [this](CircleWarning* warning) {
    if (!warning) return;
    warning->object().SetPosition(object().Position());
    warning->object().SetLocalScale(2 * WarningRadius);
    warning->StartWarningAnim(WarningTime, {}, true);
  };
  CircleWarning::LoadWarning(LifeOf(*this), show, true);
  co_await Delay(WarningTime);
  DmaAreaObj->SetActive(true);
  AutoReturnPool();
  Strike();
}

void LevelTrap::Hurt(ActorBase& victim) const { victim.Hurt(Trunc(dmgRate_ * float(victim.MaxHp()) / 100)); }

void Meteorite::Strike() {
  SetHitEvent([this] {
    for (ActorBase* victim : Victims())
      if (victim && (victim->object().Position() - object().Position()).Length() <= WarningRadius)
        Hurt(*victim);
  });
}

void Venom::SubTriggerStay2D(engine::Collider& collision) {
  if (!Armed()) return;
  for (ActorBase* victim : Victims())
    if (victim && &victim->object() == &collision.object() && victim->CheckDamageTime(StayDamageInterval))
      Hurt(*victim);
}

void ArtTrap::OnTriggerStay(engine::Collider& other) {
  Hero* hero = other.object().Find<Hero>();
  if (!hero || Now().game <= next_hit_) return;
  next_hit_ = Now().game + dmginterval;
  hero->Hurt(Ceil(dmgRate * float(hero->MaxHp())));
}
