/*
 * Fire() launches whole formations at once, and DronesPos() gives each drone its starting place
 * from its index alone. Most figures are looked up in the data by the current level when needed,
 * while OnLevel() copies two into the weapon. Special effects set flags and rates that those
 * lookups take into account.
 */
#include "battle/weapons/machinery/drones_weapon.h"

#include "battle/battle.h"
#include "battle/units/hero.h"
#include "battle/weapons/machinery/drones_effect.h"

REGISTER(DronesData);
REGISTER(DronesWeapon);

namespace {

// Its skill types.
namespace Skill {
constexpr int32_t DronesDmgUp = 13501, DronesLevelUp = 13502, DronesCD = 13552;
constexpr int32_t DronesSpecialEffect = 13503;  // Param1 is the effect's number, from 1
}  // namespace Skill

}  // namespace

void DronesWeapon::OnLevel() {
  _amount = data->Amount[_level];
  _passthrough = data->ShootPassThrough[_level];
}

void DronesWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::DronesDmgUp:
      dmgParam += p[1];
      break;
    case Skill::DronesLevelUp:
      Levelup();
      break;
    case Skill::DronesSpecialEffect:
      GrantSpecialEffect(p.n(1));
      break;
    case Skill::DronesCD:
      SetCoolDown(p[1]);
      break;
  }
}

// A find on the field may have brought a level, too.
bool DronesWeapon::CardHelps(int32_t type) const { return type != Skill::DronesLevelUp || !LevMax(); }

void DronesWeapon::SpecialEffect3() {
  // This one adds to a shared rate, so it needs a guard against being granted twice; the other
  // effects merely assign.
  if (!std::exchange(eff_coolDown, true)) cooldownModifyRate += float(EffVal_coolDown);
}

float DronesWeapon::ShootIntervals() const {
  constexpr float kShortest = 0.01f;
  // An interval of 0.4 with a rate of 0.25 becomes 0.3. The lower bound keeps it positive even at
  // a rate of 1 or more.
  return std::max(data->ShootIntervals[_level] * (1 - eff_shootTimeRate), kShortest);
}

Task<> DronesWeapon::Fire() {
  if (eff_doubleShoot) {
    Shoot(true);
    Shoot(false);
  } else {
    // The old value is used and the flipped one stored, so the first formation flies down and the
    // second up.
    Shoot(std::exchange(UpToDown, !UpToDown));
  }
  co_return;
}

void DronesWeapon::Shoot(bool upToDown) {
  for (int32_t i = 0; i < Amount(); ++i)
    Emit<DronesEffect>(ResName(), DronesPos(i, upToDown),
                       [=, this](auto& drone) { drone.InitData(*this, upToDown); });
}

// Each row is an arrowhead whose middle leads.
Vec2 DronesWeapon::DronesPos(int32_t index, bool upToDown) const {
  const Vec2 back{0, upToDown ? 1.0f : -1.0f};
  const Vec2 across{-back.y, 0};
  const float spacing = data->Spacing[_level];
  const int32_t column = index % row();
  const float shift = std::floor(spacing * float(row() - 1) / 2);
  // With 5 in a row, an arrow spacing of 0.5 and a spacing of 1, index 5 is column 0 of the second
  // row and lags 0.5 * 2 + 1 = 2; index 2 is the tip and lags 0.
  const float lag =
      data->ArrowSpacing[_level] * float(std::abs(column - row() / 2)) + spacing * float(index / row());
  const Vec2 tip = TheBattle().controlHero->WPosition() + back * Edgedistance;
  return tip + across * (spacing * float(column) - shift) + back * lag;
}
