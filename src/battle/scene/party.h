#pragma once
// Brings the player's side onto the field: heroes, war machines and the wall. A hero joins when its base
// skill is chosen in ChooseSkillMgr, which calls LoadHero; that is the same for the line-up and for a hero
// card.
#include "battle/battle.h"
#include "util/shared.h"

struct DRRole;
namespace proto::inventory {
class Mecha;
}  // namespace proto::inventory

class Party : public BattleFeature {
 public:
  // Gathers the skills of equipment, talents, skins and chips, and connects ChooseSkillMgr to LoadHero.
  void Init();
  IntList GetHeroBattleSkills() const;  // the base skills of the fielded heroes
  IntList HeroCards() const;            // the cards that bring the roster back

  void CreateAll();                    // of a new fight
  Task<> ChooseHeroes(IntList cards);  // one after another; other cards than hero cards are skipped
  Task<> LoadHero(int32_t roleId, std::function<void()> ready = {});
  Task<> CreateWall();
  Task<> CreatePet();  // the war machines; ends when all of them are there
  IntList roster;      // the role ids of the heroes, including those who are still loading
  bool is_load_hero_weapon_complate = false;  // set when a hero's weapon has arrived
  // Wall and heroes have arrived. Cards are drawn for the heroes on the field, so their choice waits for
  // this.
  bool Complete() const;

  Hero* FindHero(int32_t roleId) const;  // null when he is not in the battle
  bool CanJoin(int32_t roleId) const;    // he is not here yet, and there is room for him
  // The player has set him aside or sealed his weapon. Who is here already fights and learns all the same.
  bool Unwanted(const DRRole& role) const;

  // Of the controlled hero.
  int32_t GetWeaponLevel(int32_t weaponId) const;  // -1 without a living hero
  BaseWeapon* GetWeapon(int32_t weaponId) const;
  int32_t GetPassiveMaxLevel(int32_t weaponId) const;
  void UnLockWeaponSpecialEff(int32_t weaponId, const IntList& gear);

  IntMap GetWeaponMap;           // of the first hero, for the settlement: weapon id → level + 1
  void CheckWeaponSettleData();  // fills it

  // Raises one of the run's bonuses, such as Const::SkillType::EnergyDmgUp, for all heroes, also for those
  // who join later.
  void AddTempAttackTypeBuff(int32_t skillType, float value);
  void UpdateRangeLines();  // shows the range of the hero that the player holds a finger on

 private:
  void InitEquipData();
  Task<> LoadPet(Shared<const proto::inventory::Mecha> record);

  bool range_shown_ = false;
};
