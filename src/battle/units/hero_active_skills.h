#pragma once
// The two abilities that a player can fire for a hero. A chip dashes him or speeds him up, with weapons that
// fire around the move. An equipment skill is a weapon that rests until it is called for a while. No battle
// offers them yet; BattleSkillButtons has their buttons.
#include <optional>

#include "battle/actors/hero_skill_data.h"
#include "battle/core/ticker.h"
#include "framework/objects/component_base.h"

class BaseWeapon;
class Effect;
class Hero;

class HeroActiveSkills : public GameComponent {
 public:
  std::optional<ChipData> chipData;
  float chipSpdVal = 0;  // extra share of speed while a speed-up runs
  std::optional<EquipSkillData> EquSkillData;

  void InitChip(int32_t chipId);  // ids below 1 are ignored
  void UseChip(const ChipData& chip);
  void ChipingUpdate(float elapsed);

  void InitEquSkill(const DREquipment& equipment);
  bool UseEquipSkill();  // false while there is no weapon
  DESCRIBE()

 private:
  // When a chip's weapon fires: all the while, or once at one of the other moments.
  enum class Role { Life, Start, Mid, End, Interval };

  Hero& hero() const;
  void BeginChip(const ChipData& chip);
  void EndChip();
  Task<> Dash(ChipData chip);
  void ChipWeaponStar(Role role, const IntList& ids);
  void RunChipWeapon(Role role, BaseWeapon& weapon) const;

  std::optional<ChipData> running_;
  uint32_t uses_ = 0;  // changes whenever a use begins or ends
  engine::OrderedMap<std::pair<Role, int32_t>, Ref<BaseWeapon>> chipWeapons_;  // null while one loads
  std::optional<Ticker> interval_;
  std::optional<float> speedUpLeft_;  // seconds
  LifeRef<Effect> ChipEffect;

  Ref<BaseWeapon> equWeapon;
  SchedulerHandle equipSkillEnd_;
};
