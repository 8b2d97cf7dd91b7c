/*
 * Works out prices, proficiency tiers, support places and red dots from a hero's record and its
 * table row, and sends hero actions. The red dot functions only read the current state and accept
 * a missing hero or row, which shows no dot. Both senders end in Heroes::RpcGetRoleInfo.
 */
#include "data/heroes/hero_actions.h"

#include "consts.pb.h"
#include "data/heroes/hero_values.h"
#include "data/heroes/heroes.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "framework/enumerations/items.h"
#include "inventory.pb.h"
#include "tables/hero_tables.h"
#include "util/item_kind.h"

using namespace proto::inventory;

namespace {

// Tiers count from 0, so the dot looks at six rewards at most.
constexpr int32_t kLastRewardTier = 5;

}  // namespace

Row<DRRole> HeroRowOf(const Role& hero) {
  return Utils::Table::Load<DRRole>(engine::ParseOr0(hero.role_id()));
}

// The key of the last SkillStar pair, or 0 for a hero without any.
int32_t MainWeaponOf(const DRRole& role) { return role.SkillStar.empty() ? 0 : role.SkillStar.Last().first; }

// The group has one row per level, so its size is the highest level.
int32_t HeroTopLevel(const DRRole& role) {
  return int32_t(Utils::Table::Group(&DRRoleLv::RankGroup, role.RoleLvGroup).size());
}

Price HeroUnlockPrice(const DRRole& role) {
  Price price;
  // UnlockItem may list other kinds of things; only plain items become part of the price.
  for (const auto& [id, count] : role.UnlockItem)
    if (Utils::Game::GetItemType(id) == Const::TableDefine::TableType::Item) price.Set(id, count);
  return price;
}

int32_t ProficiencyTierOf(const Role& hero) {
  int32_t tier = -1;
  // Each threshold reached raises the tier by one from -1. Thresholds of 0, 100 and 300 with a
  // proficiency of 150 give tier 1; -1 means none reached or no row.
  if (const auto row = HeroRowOf(hero))
    for (const auto& [threshold, reward] : row->Proficiency) tier += threshold <= hero.proficiency();
  return tier;
}

// The first place opens with the second hero. The second needs three at least, as one of them must fight.
int32_t HeroSupportPlaces(int32_t heroesOwned) {
  // If the constant is 5, then 1 hero gives no place, 2 to 4 give one and 5 give two. A constant
  // below 3 acts as 3.
  const int32_t forSecond = std::max(3, Const::GetTableConst(proto::consts::CharacterSupportLocationUnlock));
  return (heroesOwned > 1) + (heroesOwned >= forSecond);
}

bool RoleUnlockRedDot(Row<DRRole> role) {
  const Price price = role ? HeroUnlockPrice(*role) : Price();
  // An empty price means no row or no item cost, and must not count as affordable.
  return !price.empty() && CanPay(price);
}

bool RoleUpRedDot(const Role* hero) {
  const auto row = hero ? HeroRowOf(*hero) : Row<DRRole>();
  const auto price = row ? HeroLevelUpPrice(*row, hero->level()) : std::nullopt;
  return price && CanPay(*price);
}

bool RoleProAwardRedDot(const Role* hero) {
  // A null hero gives -1, so the loop below never runs and never touches the pointer.
  const int32_t reached = hero ? std::min(ProficiencyTierOf(*hero), kLastRewardTier) : -1;
  // A tier counts as claimed when its key is present, whatever value is stored. A gap below the
  // highest claimed tier still shows the dot.
  for (int32_t tier = 0; tier <= reached; ++tier)
    if (!hero->proficiency_reward().contains(tier)) return true;
  return false;
}

bool RoleSupportRedDot() {
  const RoleList& roster = *Global<Heroes>().RoleInfo;
  return roster.support_list_size() < HeroSupportPlaces(roster.list_size());
}

Task<bool> SendHeroAction(InventoryAction action, int32_t roleId, int32_t extra) {
  ReqRoleAction request;
  request.set_action(action);
  request.set_role_id(std::to_string(roleId));
  request.set_extra(std::to_string(extra));
  return Global<Heroes>().RpcGetRoleInfo(request);
}

Task<bool> SendHeroesAction(InventoryAction action, const StringList& roleIds) {
  ReqRoleAction request;
  request.set_action(action);
  // A single hero is named in role_id as well as in the list; for several, role_id stays unset.
  if (roleIds.size() == 1) request.set_role_id(roleIds.front());
  request.mutable_argslist()->Assign(roleIds.begin(), roleIds.end());
  request.set_extra("1");
  return Global<Heroes>().RpcGetRoleInfo(request);
}
