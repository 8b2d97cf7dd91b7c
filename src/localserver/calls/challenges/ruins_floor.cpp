/*
 * Draws the floors of the ruins at random from the tables and tells which cells the player can
 * reach next. A floor is built row by row from the bottom: PlansOf chooses the plan of each row,
 * and FillRow draws a kind for each cell and fills it, looking at the cells already there to avoid
 * repeated events and fights. RenewRuinsRows takes the same path for single rows of a floor in
 * play. Capsules are drawn with regard to the bag, which must be up to date beforehand. Cells are
 * numbered through the whole floor, and kRowStarts alone ties a number to its row.
 */
#include "localserver/calls/challenges/ruins_floor.h"

#include <ranges>
#include <set>

#include "consts.pb.h"
#include "data/challenges/ruins_rules.h"
#include "framework/constants.h"
#include "localserver/checks.h"
#include "tables/level_tables.h"
#include "tables/patterns.h"
#include "tables/ruins_mode_tables.h"
#include "user.pb.h"
#include "util/random.h"

namespace localserver {
namespace {

using namespace proto::user;

// The first cell of each row from the bottom up, as the map screen's platforms stand, and the end.
constexpr int32_t kRowStarts[] = {ruins::kFirstCell,   2, 4, 7, 9, 12, 14, 17, 19, 22, ruins::kLastCell,
                                  ruins::kLastCell + 1};
// The last entry only closes the last row, so twelve entries make eleven rows, 0 to 10.
constexpr int32_t kRows = int32_t(std::size(kRowStarts)) - 1;
constexpr int32_t kCapsulesPerPick = 3;

// Row 2 runs from cell 4 up to the start of row 3 at 7, so it has three cells.
int32_t RowSize(int32_t row) { return kRowStarts[row + 1] - kRowStarts[row]; }
int32_t RowOfCell(int32_t grid) {
  // For cell 5 the first start above it is 7, at index 3, which gives row 2. A number below the
  // first cell gives -1. The starts must stay in ascending order for this search.
  return int32_t(std::ranges::upper_bound(kRowStarts, grid) - kRowStarts) - 1;
}

// Up to `count` different capsules, by weight. `type` limits them to one kind.
IntList DrawCapsules(CallContext& call, const RuinsBag& bag, int32_t count,
                     std::optional<int32_t> type = {}) {
  auto pool = Utils::Table::FindItems<DRExploreCapsule>([&](const DRExploreCapsule& row) {
    // Without a type the row is compared with itself, so every type passes. Unique capsules
    // already in the bag are left out.
    return row.Type == type.value_or(row.Type) && !ruins::HoldsUnique(bag, row);
  });
  IntList drawn;
  while (int32_t(drawn.size()) < count) {
    const DRExploreCapsule* row = PickByWeight(call.random, pool, &DRExploreCapsule::Weight);
    // The pool has run out of capsules to pick, so the caller gets fewer than it asked for.
    if (!row) break;
    drawn.push_back(row->Id);
    // Taking the row out of the pool is what keeps the drawn capsules different.
    std::erase(pool, row);
  }
  return drawn;
}

// An event comes again only once the floor has all of them.
const DRExploreEvent& DrawEvent(CallContext& call, RuinsCellType type, const FloorMapData& floor = {}) {
  auto pool = Utils::Table::Group(&DRExploreEvent::Type, type);
  const auto is_there = [&](const DRExploreEvent* event) {
    return std::ranges::any_of(floor.cellmap(), [&](const auto& cell) {
      return cell.second.eventcelldata().eventtypeid() == event->Id;
    });
  };
  // With events A, B and C and a floor that has A and B, only C is left. Once all three are there,
  // nothing is removed and each may come again. Supplies pass no floor, so they may repeat freely.
  if (!std::ranges::all_of(pool, is_there)) std::erase_if(pool, is_there);
  const auto* event = PickByWeight(call.random, pool, &DRExploreEvent::Weight);
  Require(event, errors::ConfigError);
  return *event;
}

void FillEvent(CallContext& call, const RuinsBag& bag, const FloorMapData& floor, RuinsEventCellData& cell) {
  const DRExploreEvent& event = DrawEvent(call, RuinsCellType::Event, floor);
  cell.set_eventtypeid(event.Id);
  for (const int32_t id : event.Sub_Events) {
    cell.add_evtids(id);
    const auto& choice = RowOf<DRExploreSubEvent>(id, errors::ConfigError);
    const auto capsules = ruins::KindOf(choice).capsules;
    if (capsules == ruins::ChoiceKind::NoCapsules) continue;
    // Stored under the choice's id, where CheckedCapsules looks it up when the player chooses.
    RuinsCapsuleSelector& selector = (*cell.mutable_selectors())[id];
    // Param2 counts the gifts here, all from one draw and therefore different. For picks, below,
    // it counts the rounds: 2 means two lists of up to three capsules, and both lists may hold the
    // same one.
    if (capsules == ruins::ChoiceKind::Given) {
      for (const int32_t gift : DrawCapsules(call, bag, choice.Param2))
        selector.add_directfetchcapsuleids(gift);
      continue;
    }
    for (int32_t round = 0; round < choice.Param2; ++round) {
      const IntList offer = DrawCapsules(call, bag, kCapsulesPerPick);
      selector.add_list()->mutable_ids()->Assign(offer.begin(), offer.end());
    }
  }
}

void FillSupply(CallContext& call, RuinsSupplyCellData& cell) {
  const DRExploreEvent& supply = DrawEvent(call, RuinsCellType::Supply);
  cell.set_eventtypeid(supply.Id);
  cell.mutable_evtids()->Assign(supply.Sub_Events.begin(), supply.Sub_Events.end());
}

void FillShop(CallContext& call, const RuinsBag& bag, RuinsShopCellData& cell) {
  for (const int32_t id : DrawRuinsShop(call, bag)) cell.add_ids(id);
  // Each new shop starts again from the base price.
  cell.set_refreshcost(Const::GetTableConst(proto::consts::RuinsSeasonShopRefreshCost));
}

// Fights come again as late as possible, and never in the same row, since a battle is started by its level's
// id alone.
void FillFight(CallContext& call, const DRExploreLevel& plan, const FloorMapData& floor, RuinsCell& cell) {
  const auto distance = [&](int32_t level) {
    // A level that is not on the floor keeps this value, which no distance between two cells
    // reaches, and so comes first.
    int32_t nearest = ruins::kLastCell;
    for (const auto& [grid, other] : floor.cellmap())
      if (other.fightcelldata().levelid() == level)
        nearest = std::min(nearest, std::abs(grid - cell.gridnumb()));
    return nearest;
  };
  IntList levels = RowOf<DRExploreData>(plan.Type, errors::ConfigError).LevelGroups;
  Require(!levels.empty(), errors::ConfigError);
  // For cell 8, with level A in cell 3, B in cell 7 and C nowhere, only C remains. Without C it
  // would be A, at distance 5 against 1. Levels at the same distance are left to chance. The list
  // must not be empty for max.
  const int32_t farthest = std::ranges::max(levels | std::views::transform(distance));
  std::erase_if(levels, [&](int32_t level) { return distance(level) < farthest; });
  cell.mutable_fightcelldata()->set_exploredataid(plan.Type);
  cell.mutable_fightcelldata()->set_levelid(Utils::RandomList(levels, call.random));
}

void FillRow(CallContext& call, const DRExploreLevel& plan, const RuinsBag& bag, FloorMapData& floor) {
  // The whole row goes first, so that when it is drawn anew its old events and fights do not count
  // as taken.
  for (int32_t grid = kRowStarts[plan.Rows]; grid < kRowStarts[plan.Rows + 1]; ++grid)
    floor.mutable_cellmap()->erase(grid);
  for (int32_t grid = kRowStarts[plan.Rows]; grid < kRowStarts[plan.Rows + 1]; ++grid) {
    const auto* drawn =
        PickByWeight(call.random, plan.EventProbability, [](auto& kind) { return kind.second; });
    Require(drawn && RuinsCellType_IsValid(drawn->first), errors::ConfigError);
    RuinsCell& cell = (*floor.mutable_cellmap())[grid];
    cell.set_id(plan.Id);  // pays also for a battle that was here before an update
    // Must be set before the cell is filled, because FillFight measures its distances from it.
    cell.set_gridnumb(grid);
    cell.set_type(RuinsCellType(drawn->first));
    switch (cell.type()) {
      case RuinsCellType::Event:
        FillEvent(call, bag, floor, *cell.mutable_eventcelldata());
        break;
      case RuinsCellType::Supply:
        FillSupply(call, *cell.mutable_supplycelldata());
        break;
      case RuinsCellType::Shop:
        FillShop(call, bag, *cell.mutable_shopcelldata());
        break;
      // Valid kinds without a case of their own hold a battle.
      default:
        FillFight(call, plan, floor, cell);
    }
  }
}

// A row of the map may be planned several times, for players who have come further.
std::map<int32_t, const DRExploreLevel*> PlansOf(CallContext& call, int32_t storey) {
  // At least 1, so that plans with LevelId 0 also apply to a player whose level is not set yet.
  const int32_t level = std::max(1, call.player.Get<LevelInfo>().level_now());
  std::map<int32_t, const DRExploreLevel*> plans;
  for (const DRExploreLevel* plan : Utils::Table::Group(&DRExploreLevel::StoreyId, storey)) {
    // The player must be above LevelId. With plans at 0, 10 and 20 for one row, level 20 still
    // gets the plan at 10 and level 21 the one at 20.
    if (plan->LevelId >= level) continue;
    const DRExploreLevel*& best = plans[plan->Rows];
    if (!best || best->LevelId < plan->LevelId) best = plan;
  }
  return plans;
}

// False when an update has removed what the cell holds.
bool Exists(const RuinsCell& cell) {
  using Utils::Table::Load;
  const auto exist = [](const auto& choices) {
    return std::ranges::all_of(choices, [](int32_t id) { return bool(Load<DRExploreSubEvent>(id)); });
  };
  const auto& event = cell.eventcelldata();
  if (cell.has_eventcelldata() && !Load<DRExploreEvent>(event.eventtypeid())) return false;
  if (cell.has_fightcelldata())
    return Load<DRExploreLevel>(cell.id()) && Load<DRLevel>(cell.fightcelldata().levelid());
  // Parts that the cell does not have read as empty lists and pass, so the starting cell always
  // exists.
  return exist(event.evtids()) && exist(cell.supplycelldata().evtids());
}

}  // namespace

FloorMapData BuildRuinsFloor(CallContext& call, int32_t storey, const RuinsBag& bag) {
  FloorMapData floor;
  floor.set_currgridnumb(ruins::kFirstCell);
  (*floor.mutable_cellmap())[ruins::kFirstCell].set_gridnumb(ruins::kFirstCell);
  for (const auto& [row, plan] : PlansOf(call, storey)) {
    // Row 0 is the starting cell placed above, which no plan may overwrite.
    Require(row > 0 && row < kRows, errors::ConfigError);
    FillRow(call, *plan, bag, floor);
  }
  // Catches a storey with a row left unplanned, which would leave the player without a way up.
  Require(floor.cellmap_size() == ruins::kLastCell, errors::ConfigError);
  return floor;
}

void RenewRuinsRows(CallContext& call) {
  const RuinsUserSeasonData& now = call.player.Get<RuinsInfo>().season();
  const auto plans = PlansOf(call, now.currstage());
  // A better plan replaces a row only while the run is at its start; after that, a higher level no
  // longer changes the floor. The test for a fight also keeps the starting cell away from
  // plans.at, which has no plan for its row.
  const auto outgrown = [&](int32_t row, const RuinsCell& cell) {
    return ruins::AtRunStart(now) && cell.has_fightcelldata() &&
           RowOf<DRExploreLevel>(cell.id()).LevelId < plans.at(row)->LevelId;
  };
  std::set<int32_t> rows;
  // The rows are gathered before anything is drawn, since FillRow changes the map being read here.
  // Exists comes first, so outgrown can count on the cell's plan still being in the table.
  for (const auto& [grid, cell] : now.mapinfo().cellmap())
    if (!Exists(cell) || outgrown(RowOfCell(grid), cell)) rows.insert(RowOfCell(grid));
  // Nothing to renew is the usual case, and the record is then not touched.
  if (rows.empty()) return;
  auto& season = *call.player.Change<RuinsInfo>().mutable_season();
  // Rows are replaced whole, even if just one cell is affected.
  for (const auto& [row, plan] : plans)
    if (rows.contains(row)) FillRow(call, *plan, season.baginfo(), *season.mutable_mapinfo());
}

IntList DrawRuinsShop(CallContext& call, const RuinsBag& bag) {
  // Shelves of one type are drawn together, so they hold different capsules: types 1, 1 and 2 give
  // two different ones of type 1 and one of type 2.
  IntMap shelves;  // capsule type → how many
  for (const DRExploreShop& shelf : Utils::Table::LoadAll<DRExploreShop>()) shelves.Add(shelf.CapsuleType, 1);
  IntList offer;
  for (const auto& [type, count] : shelves)
    for (const int32_t id : DrawCapsules(call, bag, count, type)) offer.push_back(id);
  return offer;
}

IntList NextRuinsCells(const FloorMapData& floor) {
  // A shop where the player has bought something is the only way on until the visit ends.
  if (floor.currselectgn() != 0) return {floor.currselectgn()};
  const int32_t here = floor.currgridnumb();
  const int32_t row = RowOfCell(here);
  // There is nothing above the last cell, and an empty map, with the player on cell 0, has no row
  // at all.
  if (row < 0 || row + 1 >= kRows) return {};
  // Works in columns counted from 0. Cell 5 is column 1 of row 2; a column 1 returned for row 3,
  // which starts at 7, becomes cell 8.
  IntList cells = ruins::ReachableColumns(row, here - kRowStarts[row], RowSize(row + 1));
  for (int32_t& cell : cells) cell += kRowStarts[row + 1];
  return cells;
}

}  // namespace localserver
