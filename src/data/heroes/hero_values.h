#pragma once
// Numbers and prices that follow from the hero and skill tables alone. Screens, the battle and the embedded
// server all use these.
#include <optional>

#include "data/heroes/base_weapon_ui_attr_type.h"
#include "engine/core/ordered_map.h"
#include "tables/parts.h"
#include "util/table.h"

struct DRRole;
struct DRRoleSkin;
namespace proto::inventory {
class RoleList;
}

struct LevelStats {
  int32_t atk = 0, hp = 0;
};

// The values of a "threshold → id" cell whose threshold has been reached, in the order of the cell.
IntList UnlockedAt(const IntMap& thresholds, int32_t reached);

// Sums Param1 of DRSkillValue rows per Type. Ids without a row are skipped; repeated ids count each time.
IntFloatMap SumSkillValues(const IntList& ids);
float SumSkillAttack(const IntList& ids);  // only the flat attack among them

// The skill values that a hero brings into every fight: of his studies, of his levels, and of the skin he
// wears.
IntList OwnSkills(const DRRole& role, int32_t level, Row<DRRoleSkin> skin);
// His attack in a fight. `shared` is what the player's other things give every hero, and `bonus` the share by
// which they raise the sum.
int32_t AttackInFight(const DRRole& role, int32_t level, int32_t shared, float bonus);

// What the step from `level` to the next costs. Empty at the hero's top level.
std::optional<IntMap> HeroLevelUpPrice(const DRRole& role, int32_t level);

// What a player with this roster gets when `goods` are granted: a further copy of a hero or skin turns into
// other goods, such as keepsakes.
IntMap ArrivingGoods(const IntMap& goods, const proto::inventory::RoleList& roster);
IntMap ArrivingGoods(const IntMap& goods);  // for the player of this device, as screens promise it
ItemCount ArrivingPrize(ItemCount prize);   // the first of these, for a cell that shows one

// How many heroes may be fielded and how many set aside, given the wall lord's summed skill values.
struct HeroPlaces {
  int32_t battle = 0, stop = 0;
};
HeroPlaces HeroPlacesWith(const IntFloatMap& lordSkillValues);

namespace Utils::Game {

int32_t GetActorLevelData(float base, float grow, int32_t level);  // base + grow * (level - 1), truncated
LevelStats GetActorLevelData(const DRRole& role, int32_t level);

}  // namespace Utils::Game

namespace Utils::Actor {

IntList GetLevelUnlockSkill(const DRRole& role, int32_t level);  // without studies and skin
// What his own skills add to each number of his weapon, and those of his gems.
engine::OrderedMap<BaseWeaponUIAttrType, float> CalcBaseDataAttr(const DRRole& role, int32_t level,
                                                                 Row<DRRoleSkin> skin = {},
                                                                 const IntList& gems = {});

}  // namespace Utils::Actor
