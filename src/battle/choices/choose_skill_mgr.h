#pragma once
// The cards of the current run: which were taken, which are on offer, and the sum of the passive bonuses that
// the run carries. Weapons and heroes listen to `OnChooseSkill` to apply their cards.
//
// A card is a row of the table Skill. A skill card has a row of the same id in SkillValue, which holds its
// effect. A hero card has none and brings its hero into the battle.
#include <vector>

#include "engine/core/event.h"
#include "engine/core/ordered_map.h"
#include "framework/action.h"
#include "framework/base.h"
#include "framework/singletons.h"

inline constexpr int32_t kNoCard = -1;  // an empty slot of an offer

class ChooseSkillMgr : public ISingleton<ChooseSkillMgr> {
 public:
  // Keys of `equip_skill_dic` that change how cards are offered.
  static constexpr int32_t kStartPicks = 80001, kExtraRefreshes = 80002, kExtraTurntableCards = 80003;

  struct HeroCard {
    int32_t role_id = 0, skill_id = 0;
  };

  void Init();  // starts a run: forgets cards, bonuses and listeners; a pending offer stays

  // Takes a card and empties the offer. `callBack` runs once the card is applied, which for a hero card is
  // when the hero has loaded. Throws for an unknown id.
  void ChooseSkill(int32_t skill_id, Action<> callBack = {});
  void HandChooseSkill(int32_t skill_id);  // the player took it: its weapon may fire at once
  void GrantCard(int32_t skill_id, Action<> callBack = {});  // a gift beside the offer, which stays
  int32_t GetLastHandChooseSkill() const { return last_hand_choose_skill_id; }
  void AddSkill(int32_t skill_id);  // grants a skill without a card, such as what a hero has studied
  int32_t GetSkillCountById(int32_t skill_id) const;

  // Both replace the offer. The first always has `RandomNum` slots; the second draws for one hero after the
  // other, starting with the second, and leaves out empty slots.
  const IntList& RandomSkills(int32_t RandomNum, bool isAd);
  std::vector<HeroCard> RandomSkillByRoles(const IntList& role_id_list, int32_t skill_count);
  const IntList& GetCurrPickUpSkills() const { return pick_up_list; }
  void SetCurrPickUpSkills(IntList list) { pick_up_list = std::move(list); }
  bool HasOffer() const;  // at least one slot holds a card
  // One weighted draw among the cards not in `pick_dic`, or kNoCard. A `role_id` of -1 means any hero.
  int32_t PickOneSkill(const IntList& pick_dic, int32_t role_id, bool isAd) const;

  void AddEquipSkill(int32_t skill_id);           // adds Param1 of a SkillValue row under the row's Type
  void AddEquipSkill(int32_t type, float value);  // adds a value under a type
  float Bonus(int32_t type) const { return equip_skill_dic.Get(type); }  // 0 when the run lacks it
  bool HasBonus(int32_t type) const { return equip_skill_dic.Has(type); }

  Event<int32_t, int32_t> OnChooseSkill;  // skill id, SkillValue.Type (-1 without a row)
  Event<int32_t, Action<>> OnChooseHero;  // hero id, and what to call once the hero has loaded

  IntList have_skill_id_list;    // everything taken or granted, in order, with repeats
  IntList have_skill_type_list;  // the type of each card taken; -1 for hero cards
  IntList picked_skill_id_list;  // the skill cards that a resumed battle takes again
  IntFloatMap equip_skill_dic;   // SkillValue.Type → summed value
  IntList equip_skill_list;      // the SkillValue rows behind it
  IntList pick_up_list;          // the offer
  int32_t last_hand_choose_skill_id = 0;
};

int32_t HeroCardOf(int32_t role_id);  // the card that brings this hero, or kNoCard
bool IsHeroCard(int32_t skill_id);
