#include "battle/weapons/earth/slimer_weapon.h"

#include "battle/scene/targets.h"
#include "battle/weapons/earth/slimer_effect.h"
#include "util/geometry.h"

REGISTER(SlimerData);
REGISTER(SlimerWeapon);

namespace {

// The skill types of this weapon.
constexpr int32_t kDmgUp = 13601;
constexpr int32_t kNextLevel = 13602;
constexpr int32_t kSpecialEffect = 13603;  // Param1 is its number, from 1

}  // namespace

void SlimerWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case kDmgUp:
      dmgParam += p[1];
      break;
    case kNextLevel:
      Levelup();
      break;
    case kSpecialEffect:
      GrantSpecialEffect(p.n(1));
      break;
  }
}

// A find on the field may have brought a level, too.
bool SlimerWeapon::CardHelps(int32_t type) const { return type != kNextLevel || !LevMax(); }

// It runs again at every refresh, and must not wipe out what equipment has taken off the cooldown.
void SlimerWeapon::SpecialEffect3() {
  if (!std::exchange(hastened_, true)) cooldownModifyRate += float(EffVal_cooldown);
}

Task<> SlimerWeapon::Fire() {
  const IAtkable* target = InBattle<Targets>().GetPriorityTarget();
  if (!target) co_return;
  const Vec2 middle = Toward(Position(), target);
  for (int32_t i = 0; i < Amount(); ++i) {
    const float turn = data->angle[_level] * (float(i) - float(Amount() - 1) / 2);
    const Vec2 direction = Utils::Math::VecRotateRoundDir(middle, turn);
    Emit<SlimerEffect>(ResName(), Position(), [=, this](auto& slime) { slime.InitData(*this, direction); });
  }
}
