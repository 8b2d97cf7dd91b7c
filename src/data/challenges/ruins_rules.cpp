/*
 * Works out what the ruins record means at a given moment: which cells come next, what a choice
 * costs, what still fits in the bag, how tasks and pass levels stand. The functions keep no state
 * of their own; they take a record or a table row and return a fresh value. ApplyShopRefresh alone
 * changes the record it is given.
 */
#include "data/challenges/ruins_rules.h"

#include <numeric>

#include "consts.pb.h"
#include "framework/constants.h"
#include "framework/enumerations/battle.h"
#include "protocol/messages.h"
#include "tables/ruins_mode_tables.h"
#include "user.pb.h"
#include "util/contains.h"
#include "util/table.h"

namespace ruins {
namespace {

using namespace proto::user;
using Type = Const::TableDefine::ExploreSubEvent_Type;
using Kind = ChoiceKind;
using Utils::Table::LoadAll;

// A type that is missing here falls through KindOf to the default kind: no amount, no loss, no
// capsules. Such a choice counts as free, so a new type that takes coins needs a row.
constexpr std::pair<Type, Kind> kChoiceKinds[] = {
    {Type::AddBloodForLimit, {.amount = Kind::MaxHp}},
    {Type::AddBloodLimit, {.amount = Kind::MaxHp, .raisesMax = true}},
    {Type::SubBlood_GetPills, {.amount = Kind::CurrentHp, .loss = true, .capsules = Kind::Given}},
    {Type::SubBlood_SelPills, {.amount = Kind::CurrentHp, .loss = true, .capsules = Kind::Chosen}},
    {Type::SelPills, {.capsules = Kind::Chosen}},
    {Type::AddCoin, {.amount = Kind::Coins}},
    {Type::SubRandCoin_GetPills,
     {.amount = Kind::Coins, .loss = true, .random = true, .capsules = Kind::Given}},
    {Type::SubRandCoin_SelPills,
     {.amount = Kind::Coins, .loss = true, .random = true, .capsules = Kind::Chosen}},
    {Type::AddRandCoin, {.amount = Kind::Coins, .random = true}},
    {Type::SubRandBlood_SelPills,
     {.amount = Kind::CurrentHp, .loss = true, .random = true, .capsules = Kind::Chosen}},
    {Type::AddRandBlood, {.amount = Kind::CurrentHp, .random = true}},
    {Type::SubCoin_GetPills, {.amount = Kind::Coins, .loss = true, .capsules = Kind::Given}},
    {Type::SubCoin_SelPills, {.amount = Kind::Coins, .loss = true, .capsules = Kind::Chosen}},
};

}  // namespace

IntList ReachableColumns(int32_t row, int32_t column, int32_t nextRowSize) {
  // From the first row, or towards a row of one cell, the column does not matter: all columns from
  // 0 to nextRowSize - 1 are open.
  if (row == 0 || nextRowSize <= 1) {
    IntList all(size_t(nextRowSize), 0);
    std::iota(all.begin(), all.end(), 0);
    return all;
  }
  // Odd rows have two cells, each between two of the three above: column 0 leads to 0 and 1,
  // column 1 to 1 and 2.
  if (row % 2 == 1) return column == 0 ? IntList{0, 1} : IntList{1, 2};
  // Even rows have three cells and lead to two: column 0 only to 0, column 1 to both, column 2
  // only to 1.
  if (column == 0) return {0};
  return column == 2 ? IntList{1} : IntList{0, 1};
}

bool AtRunStart(const RuinsUserSeasonData& season) {
  return season.currstage() == kFirstStorey && season.mapinfo().currgridnumb() == kFirstCell;
}

// Only the count 0 gets the first price; the limit of resets is left to the caller.
int32_t ResetCost(int32_t resetCount) {
  return Const::GetTableConst(resetCount == 0 ? proto::consts::RuinsSeasonFirstResetCost
                                              : proto::consts::RuinsSeasonSecondResetCost);
}

void ApplyShopRefresh(RuinsInfo& info, int32_t grid, const ResRuinsShopRefresh& refresh) {
  RuinsCell* cell = Find(*info.mutable_season()->mutable_mapinfo()->mutable_cellmap(), grid);
  // The price still standing in the cell tells whether the answer is new. If the cell asks 10 and
  // the answer says cost 10, next 20, then 100 coins become 90 and the cell asks 20; the same
  // answer again finds 20 and changes nothing.
  if (!cell || cell->shopcelldata().refreshcost() != refresh.cost()) return;
  info.set_explorecoin(info.explorecoin() - refresh.cost());
  RuinsShopCellData& shop = *cell->mutable_shopcelldata();
  *shop.mutable_ids() = refresh.ids();
  // The purchases belonged to the old stock; kept, they could mark new goods as sold.
  shop.clear_purchasedids();
  shop.set_refreshcost(refresh.nextrreshcost());
}

ChoiceKind KindOf(const DRExploreSubEvent& choice) {
  for (const auto& [type, kind] : kChoiceKinds)
    if (type == Type(choice.Type)) return kind;
  return {};
}

bool CanAfford(const DRExploreSubEvent& choice, int32_t coins) {
  // For a random loss Param1 is the upper limit, so the player must hold the most that can be
  // drawn. Losses of hit points never fail here.
  return !KindOf(choice).CostsCoins() || choice.Param1 <= float(coins);
}

bool IsMedicament(const DRExploreCapsule& row) { return row.Type != 0; }

BagCount GetBagCurNums(const RuinsBag& bag) {
  BagCount held;
  // Sums the counts of the stacks, not the stacks; ids without a table row count towards neither
  // limit.
  for (const auto& [id, count] : bag.items())
    if (const auto row = Utils::Table::Load<DRExploreCapsule>(id))
      (IsMedicament(*row) ? held.medicaments : held.capsules) += count;
  return held;
}

bool HoldsUnique(const RuinsBag& bag, const DRExploreCapsule& row) {
  return row.Repeat < 1 && bag.items().contains(row.Id);
}

bool FitsInBag(const RuinsBag& bag, const DRExploreCapsule& row) {
  if (HoldsUnique(bag, row)) return false;
  const BagCount held = GetBagCurNums(bag);
  // The two limits are separate: with 3 medicaments and 49 capsules one more capsule fits, but no
  // medicament.
  return IsMedicament(row) ? held.medicaments < kMaxMedicaments : held.capsules < kMaxCapsules;
}

std::vector<Milestone> PointTasks(const RuinsUserSeasonData& season) {
  std::vector<Milestone> tasks;
  // All tasks measure the same season.point_max(); only target, claim and reward differ.
  for (const DRExploreTask& row : LoadAll<DRExploreTask>())
    tasks.push_back({.id = row.Id,
                     .target = float(row.Target),
                     .progress = float(season.point_max()),
                     .claimed = Contains(season.cmptaskids(), row.Id),
                     .rewards = row.Award});
  return tasks;
}

std::vector<PassLevel> PassLevels(const RuinsPassport& passport) {
  std::vector<PassLevel> levels;
  int32_t threshold = 0;
  for (const DRExplorePass& row : LoadAll<DRExplorePass>()) {
    // Exp is the step from the level before, so the sum relies on table order: steps of 100 and
    // 150 give thresholds of 100 and 250, and 120 points reach only the first.
    threshold += row.Exp;
    const bool reached = passport.pointtotal() >= threshold;
    const int32_t* claims = Find(passport.rewards(), row.Id);
    const auto state = [&](int32_t track, bool owned) {
      if (!reached) return ClaimState::Open;
      // The claim value is a set of bits: 1 is free, 2 is paid, 3 is both. A reached paid reward
      // stays Open until the pass is unlocked.
      if (claims && (*claims & track)) return ClaimState::Claimed;
      return owned ? ClaimState::Claimable : ClaimState::Open;
    };
    levels.push_back(
        {&row, threshold, reached, state(kFreeTrack, true), state(kPaidTrack, passport.unlock())});
  }
  return levels;
}

}  // namespace ruins
