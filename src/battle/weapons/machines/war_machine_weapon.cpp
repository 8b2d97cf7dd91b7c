/*
 * Turns the machine's signals into stages for the derived weapons: being sent in or called off
 * starts the entrance or exit, and the end of a one-shot animation comes back through
 * OnAnimComplete. Looped animations report nothing. Names get a prefix for the side that the
 * machine faces, which is cut off before the callback.
 */
#include "battle/weapons/machines/war_machine_weapon.h"

#include "battle/allies/war_machine.h"
#include "battle/battle.h"
#include "battle/units/hero.h"

namespace {

constexpr std::string_view kFacingLeft = "a-", kFacingRight = "b-";
constexpr float kShakeStrength = 0.15f;
constexpr Vec2 kParkingPlace{99999, 0};

}  // namespace

void WarMachineWeapon::OnEquip() {
  // Skills add to this value: a first pick of 1.5 brings it to 0.5.
  dmgParam = -1;
  pet().OnWarMachineBattleIn.Add(this, &WarMachineWeapon::OnWarMachineBattleIn);
}

WarMachine& WarMachineWeapon::pet() const { return dynamic_cast<WarMachine&>(*owner()); }

void WarMachineWeapon::OnWarMachineBattleIn(bool in) {
  if (in)
    SetRuChang();
  else
    SetLiChang();
}

std::string WarMachineWeapon::GetAnimName(std::string_view name) const {
  return std::string(move_dir.x > 0 ? kFacingRight : kFacingLeft).append(name);
}

void WarMachineWeapon::PlayOnce(std::string_view name) {
  pet().PlaySpineAnim(GetAnimName(name), false, [self = Ref(this)](const std::string& finished) {
    // The cut goes by length, so it holds even if the machine has turned since the animation
    // began. Both prefixes must therefore stay equally long.
    if (self) self->OnAnimComplete(std::string(finished).substr(kFacingLeft.size()));
  });
}

void WarMachineWeapon::PlayLoop(std::string_view name) { pet().PlaySpineAnim(GetAnimName(name), true); }

void WarMachineWeapon::Land(Vec2 at) {
  pet().SetPosition(at);
  PlayOnce(kEntrance);
  PlayEmitSound();
  CallAfter(DelayCameraShakeTime, [] { ShakeCamera(); });
}

void WarMachineWeapon::ShakeCamera() { TheBattle().CameraShake(kShakeStrength); }

void WarMachineWeapon::Park() { pet().SetPosition(kParkingPlace); }

void WarMachineWeapon::BuffHeroes(int32_t buffId) {
  for (const Ref<Hero>& hero : TheBattle().heroes) hero->AddBuffCustom(buffId, this);
}
