/*
 * Keeps the pickup circle as wide as the hero's range plus what the level's effects add, and hands
 * entering drops to Pick until the game is over.
 */
#include "battle/units/check_diamond.h"

#include "battle/battle.h"
#include "battle/drops/drop_base.h"
#include "battle/scene/level_effects.h"
#include "battle/units/hero.h"

REGISTER(CheckDiamond);

void CheckDiamond::OnStart() {
  hero = object().FindAbove<Hero>();
  circle = object().Find<engine::CircleCollider>();
  // Sets the radius at once instead of after the first frame.
  LateUpdate();
}

void CheckDiamond::LateUpdate() {
  if (!hero || !circle) return;
  const float earned = Battle::Instance() ? InBattle<LevelEffects>().LevEff_PickRange : 0;
  circle->radius = hero->PickRange() + earned;
}

void CheckDiamond::OnTriggerEnter(engine::Collider& other) {
  if (!Battle::Instance() || TheBattle().GameOver) return;
  if (auto* drop = other.object().Find<DropBase>()) drop->Pick(object());
}
