#include "battle/units/guild_hero_check.h"

#include "battle/units/hero.h"

REGISTER(GuildHeroCheck);

namespace {
constexpr int kFramesBetweenChecks = 5;
}  // namespace

float GuildHeroCheck::DistanceSquared(const Hero& member) const {
  return (member.object().Position() - object().Position()).LengthSquared();
}

void GuildHeroCheck::Update() {
  if (!mainHero || Now().frame % kFramesBetweenChecks != 0) return;
  const bool stands = std::exchange(checked_at_, object().Position()) == object().Position();
  if (!stands || !nearest_ || DistanceSquared(*nearest_) > checkDisSqr) {
    nearest_ = nullptr;
    for (const Ref<Hero>& member : guildHeros) {
      if (!member) return;  // the hall is changing its members
      const float distance = DistanceSquared(*member);
      if (distance > checkDisSqr || (nearest_ && distance >= DistanceSquared(*nearest_))) continue;
      nearest_ = member;
    }
  }
  OnNearHeroEvent.Raise(nearest_.Get());
}
