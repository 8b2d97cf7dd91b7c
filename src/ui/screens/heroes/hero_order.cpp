/*
 * Builds the rows for a tab in two steps: it filters the hero table by show state and ownership,
 * then sorts by a key made for the tab. Keys compare in ascending order, so a condition that
 * should come first is negated, and ids are negated to put higher ones first.
 */
#include "ui/screens/heroes/hero_order.h"

#include "data/heroes/heroes.h"
#include "data/idle/lab.h"
#include "framework/enumerations/items.h"
#include "inventory.pb.h"
#include "tables/hero_tables.h"
#include "util/collections.h"

using Const::TableDefine::RoleStatue;
using Utils::Collections::StableSort;

namespace {

// An owned hero is listed in both show states. One not owned needs the plain Show state and
// appears in the overview alone.
bool IsListed(const DRRole& row, HeroListMode mode) {
  const auto state = RoleStatue(row.ShowState);
  if (Global<Heroes>().GetRole(row.Id)) return state == RoleStatue::Show || state == RoleStatue::ActiveShow;
  return state == RoleStatue::Show && mode == HeroListMode::Default;
}

// The leader, supporters, those in the lab, all whom he has, the rest.
void SortOverview(std::vector<Row<DRRole>>& rows) {
  const auto& heroes = Global<Heroes>();
  // Without a first fighter there is no leader to put in front, so quality alone decides, lowest
  // first.
  if (!heroes.GetBattleFirstRole()) return StableSort(rows, [](Row<DRRole> row) { return row->Quality; });
  const IntMap lab = Global<Lab>().GetLabRoleInfo();
  StableSort(rows, [&](Row<DRRole> row) {
    const auto hero = heroes.GetRole(row->Id);
    const bool inLab =
        std::ranges::any_of(lab, [&](const auto& station) { return station.second == row->Id; });
    // False sorts before true, so the leader's first element is false and beats everyone else's.
    // Ties fall through to the next element and end at the id.
    return std::tuple(row != heroes.GetBattleRole(), !(hero && hero->support()), !inLab, !hero, -row->Id);
  });
}

}  // namespace

std::vector<Row<DRRole>> ListedHeroes(HeroListMode mode) {
  std::vector<Row<DRRole>> rows;
  for (const DRRole& row : Utils::Table::LoadAll<DRRole>())
    if (IsListed(row, mode)) rows.emplace_back(&row);
  if (mode == HeroListMode::Default) {
    SortOverview(rows);
    return rows;
  }
  // Those whom the tab is about come first, those who cannot be chosen last.
  StableSort(rows, [mode](Row<DRRole> row) {
    // Not null here, because outside the overview IsListed lets through owned heroes alone.
    const auto hero = Global<Heroes>().GetRole(row->Id);
    // A fighter gives -1, an idle hero 0 and one set aside 1. The Battle tab uses this as it is;
    // the Stop tab flips the sign, so those set aside lead and the fighters come last.
    const int place = hero->disable() - hero->battle();
    return std::pair(mode == HeroListMode::Battle ? place : -place, -row->Id);
  });
  return rows;
}
