/*
 * Compares squared distances to the listed heroes and raises the nearest in range, or null, so
 * that listeners also learn when nobody is near.
 */
#include "battle/units/guild_hero_check.h"

#include "battle/units/hero.h"

REGISTER(GuildHeroCheck);

namespace {
constexpr int kFramesBetweenChecks = 5;
}  // namespace

void GuildHeroCheck::Update() {
  if (!mainHero || Now().frame % kFramesBetweenChecks != 0) return;
  Hero* nearest = nullptr;
  float best = 0;
  for (const Ref<Hero>& member : guildHeros) {
    if (!member) return;  // the hall is changing its members
    const float distance = (member->object().Position() - object().Position()).LengthSquared();
    // The limit is a squared one: 2.25 reaches 1.5 units.
    if (distance > checkDisSqr || (nearest && distance >= best)) continue;
    nearest = member.Get();
    best = distance;
  }
  OnNearHeroEvent.Raise(nearest);
}
