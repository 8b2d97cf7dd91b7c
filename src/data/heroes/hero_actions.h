#pragma once
// What the player can do with a hero now, and the requests that do it. Screens and red dots share these.
#include "data/player/price.h"
#include "util/table.h"

struct DRRole;
namespace proto::inventory {
enum InventoryAction : int;
class Role;
}  // namespace proto::inventory

Row<DRRole> HeroRowOf(const proto::inventory::Role& hero);
int32_t MainWeaponOf(const DRRole& role);  // a DRWeapon id; 0 when the row names none
int32_t HeroTopLevel(const DRRole& role);
Price HeroUnlockPrice(const DRRole& role);  // only the items among UnlockItem
// The last proficiency tier that the hero has reached, from 0; -1 before the first.
int32_t ProficiencyTierOf(const proto::inventory::Role& hero);
int32_t HeroSupportPlaces(int32_t heroesOwned);

// All are false for a null hero or row.
bool RoleUnlockRedDot(Row<DRRole> role);
bool RoleUpRedDot(const proto::inventory::Role* hero);
bool RoleProAwardRedDot(const proto::inventory::Role* hero);
bool RoleSupportRedDot();

// Both return false after a failure. `extra` is the tier of a proficiency reward, or the id of a skin.
Task<bool> SendHeroAction(proto::inventory::InventoryAction action, int32_t roleId, int32_t extra = 1);
Task<bool> SendHeroesAction(proto::inventory::InventoryAction action, const StringList& roleIds);
