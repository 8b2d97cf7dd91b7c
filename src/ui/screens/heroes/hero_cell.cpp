/*
 * Draws one hero in a list from a model that works in two modes: a table row stands for any hero,
 * owned or not, while a player's hero without a row means picking among his own. Table() settles
 * the row for both modes, and the drawing and tap code tell them apart by whether the model has a
 * row. Taps go back to the list through SelectRole with the cell's index.
 */
#include "ui/screens/heroes/hero_cell.h"

#include "data/heroes/hero_actions.h"
#include "data/idle/lab.h"
#include "inventory.pb.h"
#include "tables/hero_tables.h"
#include "tables/weapon_tables.h"
#include "ui/widgets/item_look.h"
#include "ui/widgets/portraits.h"
#include "util/short_text.h"

CELL(AllRolePrefabModel, AllRolePrefabItem);

// One of the two must be set, since curRole is dereferenced when there is no row.
Row<DRRole> AllRolePrefabItem::Table() const { return data->table ? data->table : HeroRowOf(*data->curRole); }

// The first match wins: the lab, if the model asks for it, then battle, then support. An idle hero
// gives an empty key, which hides the label.
std::string AllRolePrefabItem::StatusKey(const proto::inventory::Role& hero) const {
  if (data->isLab)
    for (const auto& [station, id] : Global<Lab>().GetLabRoleInfo())
      if (id == Table()->Id) return "Inherit_Tips";
  if (hero.battle()) return "RoleStatue_StandBy";
  return hero.support() ? "RoleStatue_Support" : "";
}

void AllRolePrefabItem::UpdateViews() {
  const auto row = Table();
  const bool picking = !data->table;
  // Null for a hero whom the player does not have; he is then drawn at level 1, covered, and
  // without a status.
  const auto hero = picking ? data->curRole : Global<Heroes>().GetRole(row->Id);
  SetTextEx(level, Utils::Text::LevelText(hero ? hero->level() : 1));
  Utils::Game::SetRoleIcon(icon, row);
  SetQualityFrame(Frame, row->Quality);

  const std::string status = hero ? StatusKey(*hero) : "";
  SetText(tips, status);
  SetObjActive(tips, !status.empty());
  SetObjActive(battleBk, hero && hero->battle());
  SetObjActive(stopFlag, hero && hero->disable());
  // When picking with no place left, heroes who already fight or support stay uncovered, so that
  // they can still be told apart from the idle ones.
  SetObjActive(mask, !hero || (picking && data->isFull && !hero->battle() && !hero->support()));
  const bool due = hero ? RoleUpRedDot(hero.get()) || RoleProAwardRedDot(hero.get()) : RoleUnlockRedDot(row);
  SetObjActive(reddot, due && !picking);

  // A hero's own frame appears just when picking, and it replaces the special mark.
  const bool ownFrame = picking && !row->IconFrame.empty();
  if (ownFrame) SetPicture(*SpeIconFrame, *row, "IconFrame");
  SetObjActive(SpeIconFrame, ownFrame);
  SetObjActive(specialImage, row->IsSpecial && !ownFrame);
  SetObjActive(select, data->index == data->curindex);
}

// The model must go in first, because Table() reads it. The marks are hidden after that, and the
// level and weapon are shown for owned heroes alone.
void AllRolePrefabItem::UpdateViewsForNormal(AllRolePrefabModel model) {
  SetModel(std::move(model));
  SetObjActive(reddot, false);
  SetObjActive(specialImage, false);
  const bool owned = Global<Heroes>().IsUnlockRole(Table()->Id);
  const auto weapon = Utils::Table::Load<DRWeapon>(MainWeaponOf(*Table()));
  SetObjActive(level, owned);
  SetObjActive(weaponBg, owned && weapon);
  if (!owned || !weapon) return;
  SetPicture(*weaponBg, *weapon, "AttributeBg");
  SetPicture(*weaponIcon, *weapon, "Icon");
}

void AllRolePrefabItem::OnClickSelectBtn() {
  // In a list of any heroes a tap on the selected cell is ignored. When picking, it is passed on
  // too, so the receiver can react to a second tap.
  if (!data->table || data->index != data->curindex) data->SelectRole(data->index);
}
