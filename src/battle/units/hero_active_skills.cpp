/*
 * Runs the chip and the equipment skill, whose weapons are loaded through the hero's weaponControl
 * as temporary ones and switched by their Disable flag. A chip use goes from UseChip through
 * BeginChip to EndChip, which Dash reaches after its delay and ChipingUpdate once the speed-up's
 * time is spent. running_ marks the use in progress, and uses_ lets an effect that arrives late
 * find out whether its use is still the current one. Interval weapons and speed-ups advance only
 * while ChipingUpdate is being called.
 */
#include "battle/units/hero_active_skills.h"

#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "battle/steering/joystick_instance.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/hero.h"
#include "battle/weapons/base_weapon.h"
#include "tables/accessory_tables.h"

REGISTER(HeroActiveSkills);

namespace {

constexpr float kMiddleShare = 0.2f;  // of a dash's time, when its middle weapons fire
constexpr float kDashAftermath = 0.02f;

EquipOptions Temporary() { return {.type = WeaponActorType::Hero, .temp = true}; }

void Rest(BaseWeapon& weapon) {
  weapon.Disable = true;
  weapon.object().SetActive(false);
}

}  // namespace

Hero& HeroActiveSkills::hero() const { return object().Get<Hero>(); }

// ---- The chip

void HeroActiveSkills::InitChip(int32_t chipId) {
  if (chipId >= 1) chipData = ChipData(chipId);
}

void HeroActiveSkills::UseChip(const ChipData& chip) {
  // A call during a running use is dropped, so BeginChip never overwrites the state that EndChip
  // still has to undo.
  if (running_) return;
  if (chip.ShiftType() == ChipShiftType::Displacement) return Spawn(Dash(chip));
  if (chip.ShiftType() != ChipShiftType::Accelerate) return;
  for (const int32_t id : chip.Table->SpeedBuff) hero().AddBuffCustom(&hero(), id);
  speedUpLeft_ = chip.spdUpTime();
  chipSpdVal = chip.spdUpVal();
  BeginChip(chip);
}

// The chip is taken by value because the coroutine goes on after UseChip has returned, when a
// reference could dangle.
Task<> HeroActiveSkills::Dash(ChipData chip) {
  const float seconds = chip.ShiftTime();
  const Vec2 stick = JoystickInstance::Direction();
  const Vec2 facing{hero().OrientationRight ? 1.0f : -1.0f, 0};
  // Normalizing gives a half-pushed stick the full distance. Without a stick he dashes the way he
  // faces: 3 units to the left make (-3, 0).
  const Vec2 dash = (stick == Vec2{} ? facing : stick.Normalized()) * chip.ShiftDis();
  BeginChip(chip);
  hero().SetHold(true);
  hero().SetTimeGod(seconds);
  engine::TweenMoveWorld(object(), object().Position() + dash, seconds, {.ease = engine::Ease::Linear});
  CallAfter(seconds * kMiddleShare, [this, chip] { ChipWeaponStar(Role::Mid, chip.MidWeapons()); });
  co_await Delay(seconds + kDashAftermath);
  hero().SetHold(false);
  EndChip();
}

void HeroActiveSkills::BeginChip(const ChipData& chip) {
  running_ = chip;
  // The list holds a weapon id and then its period in seconds, so a shorter one starts no ticker.
  if (const FloatList& interval = chip.IntervalWeapons(); interval.size() > 1)
    interval_ = Ticker{interval[1]};
  ChipWeaponStar(Role::Life, chip.LifeWeapons());
  ChipWeaponStar(Role::Start, chip.StartWeapons());
  PlayEffect(chip.Table->HeroEffect, {.parent = &hero(), .autoReturn = false},
             [this, use = ++uses_](Effect& effect) {
               // If BeginChip set uses_ to 1 and EndChip has since made it 2, an effect that still
               // carries 1 is cleared instead of stored.
               if (use != uses_) return effect.Clear();
               ChipEffect = effect;
             });
}

void HeroActiveSkills::EndChip() {
  // running_ is emptied first, so a Life weapon that finishes loading after this point is put to
  // rest by RunChipWeapon.
  const ChipData chip = *std::exchange(running_, std::nullopt);
  ++uses_;
  interval_.reset();
  speedUpLeft_.reset();
  chipSpdVal = 0;
  BattleEntityPool::Release(ChipEffect.Get());
  for (const auto& [key, weapon] : chipWeapons_)
    if (key.first == Role::Life && weapon) Rest(*weapon);
  ChipWeaponStar(Role::End, chip.EndWeapons());
}

void HeroActiveSkills::ChipingUpdate(float elapsed) {
  // interval_ is reset in EndChip along with running_, so running_ can be read here without a
  // check.
  if (interval_ && interval_->Tick(elapsed))
    ChipWeaponStar(Role::Interval, {Trunc(running_->IntervalWeapons().front())});
  if (!speedUpLeft_) return;
  *speedUpLeft_ -= elapsed;
  if (*speedUpLeft_ <= 0) EndChip();
}

// A weapon is loaded at its first use and kept for the later ones.
void HeroActiveSkills::ChipWeaponStar(Role role, const IntList& ids) {
  for (const int32_t id : ids) {
    if (id <= 0) continue;
    const std::pair key{role, id};
    if (const Ref<BaseWeapon>* kept = chipWeapons_.Find(key)) {
      if (*kept) RunChipWeapon(role, **kept);
      continue;
    }
    // The null entry marks the load as begun, and a second call meanwhile neither loads nor fires.
    // It stays after a failed load, so that weapon is not requested again.
    chipWeapons_.Set(key, nullptr);
    const auto arrived = [this, key](BaseWeapon* weapon) {
      if (!weapon) return;
      weapon->tmpWeapon = true;
      if (key.first != Role::Life) weapon->SetTriggerWeapon();
      chipWeapons_.Set(key, weapon);
      RunChipWeapon(key.first, *weapon);
    };
    hero().weaponControl->EquipWeaponASync(id, arrived, Temporary());
  }
}

void HeroActiveSkills::RunChipWeapon(Role role, BaseWeapon& weapon) const {
  weapon.object().SetActive(true);
  if (role == Role::Life && running_) {
    weapon.Disable = false;
    return;
  }
  if (role != Role::Life) weapon.CustomEmitter();
  Rest(weapon);
}

// ---- The equipment skill

void HeroActiveSkills::InitEquSkill(const DREquipment& equipment) {
  EquSkillData = EquipSkillData(equipment);
  const auto arrived = [this](BaseWeapon* weapon) {
    equWeapon = weapon;
    if (!weapon) return;
    weapon->Disable = true;
    weapon->tmpWeapon = true;
  };
  hero().weaponControl->EquipWeaponASync(equipment.WeaponID, arrived, Temporary());
}

bool HeroActiveSkills::UseEquipSkill() {
  if (!equWeapon) return false;
  equWeapon->Disable = false;
  equWeapon->StartCooldown();
  // Using the skill again restarts its time. With a Duration of 5, a second use after 3 seconds
  // switches the weapon off at 8, not at 5.
  UnschedulerTrigger(equipSkillEnd_);
  equipSkillEnd_ = CallAfter(EquSkillData->Duration, [this] {
    if (equWeapon) equWeapon->Disable = true;
  });
  return true;
}
