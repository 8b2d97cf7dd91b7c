/*
 * Turns the tree of Drop rows below a root into a flat list of tiers with weighted lines, and
 * draws from it or describes it for screens. Branches and Flatten call each other down the tree,
 * scaling the weights at every level so that a line keeps the odds of its whole path. TiersOf
 * caches the result by root id; DrawFrom and GetDrawCardsData both read from there.
 * GetDrawCardsDataXXX goes round the tiers and reads the lines of one row with their raw weights.
 */
#include "data/shop/draw_pools.h"

#include "framework/enumerations/items.h"
#include "tables/accessory_tables.h"
#include "tables/constant_tables.h"
#include "tables/equipment_tables.h"
#include "tables/hero_tables.h"
#include "tables/patterns.h"
#include "tables/pet_tables.h"
#include "util/table.h"

using Const::TableDefine::RoleStatue;
using Const::TableDefine::TableType;
using Utils::Table::Load;

namespace {

// The root counts as depth 0. A row at depth 6 can still give its own items, but its choices are
// skipped, which ends a circle.
constexpr int kDeepestTree = 6;                // rows may name each other in a circle
constexpr int64_t kWholeTier = 1'000'000'000;  // the weight that a tier's lines share

struct TierCache {
  std::map<int32_t, std::vector<DrawTier>> byDrop;
};

template <class T>
IntList IdsWith(int32_t T::* column, int32_t grade) {
  IntList ids;
  for (const T* row : Utils::Table::Group(column, grade)) ids.push_back(row->Id);
  return ids;
}

// Role gives the heroes themselves, Item the first unlock item of the same heroes; hidden heroes
// are left out of both. The highest tier matters for equipment alone, where 0 means no limit. An
// unknown kind gives no goods.
IntList GoodsOfKind(TableType kind, int32_t grade, int32_t highestTier) {
  IntList ids;
  switch (kind) {
    case TableType::Role:
    case TableType::Item:
      for (const DRRole* hero : Utils::Table::Group(&DRRole::Rank, grade)) {
        if (RoleStatue(hero->ShowState) == RoleStatue::No) continue;
        if (kind == TableType::Role)
          ids.push_back(hero->Id);
        else if (!hero->UnlockItem.empty())
          ids.push_back(hero->UnlockItem.begin()->first);
      }
      return ids;
    case TableType::Equip:
      for (const DREquipment* piece : Utils::Table::Group(&DREquipment::QualityLevel, grade))
        if (highestTier == 0 || piece->EquipLevel <= highestTier) ids.push_back(piece->Id);
      return ids;
    case TableType::Accessory:
      return IdsWith(&DRAccessory::QualityLevel, grade);
    case TableType::Chip:
      return IdsWith(&DRChip::QualityLv, grade);
    case TableType::Pet:
      return IdsWith(&DRPet::QualityLv, grade);
    default:
      return ids;
  }
}

std::vector<DrawTier::Line> OwnLines(const DRDrop& row) {
  std::vector<DrawTier::Line> lines;
  for (const DropEntry& entry : ReadParts<DropEntry>(row, &DRDrop::DropWeight))
    if (entry.Weight > 0) lines.push_back({entry.Item, entry.Count, entry.Weight});
  const IntList& rule = row.DropIDWeight1;
  // The rule applies only to a row without a DropWeight list, and needs at least kind, grade and
  // count. A list whose weights are all 0 therefore gives no lines rather than falling back to the
  // rule.
  if (!row.DropWeight.empty() || rule.size() < 3) return lines;
  // Goods found by rule weigh 1 each, so they are equally likely.
  for (int32_t id : GoodsOfKind(TableType(rule[0]), rule[1], rule.size() > 3 ? rule[3] : 0))
    lines.push_back({id, rule[2], 1});
  return lines;
}

template <class T, class Weight>
int64_t Sum(const std::vector<T>& entries, Weight weight) {
  int64_t sum = 0;
  for (const T& entry : entries) sum += entry.*weight;
  return sum;
}

// Weights 1 and 3 scaled to a total of 1000 become 250 and 750. The division comes first and in
// doubles, because the product of two such weights can exceed 64 bits. The minimum of 1 keeps a
// very rare line from dropping out. An empty list is left alone, so its sum of 0 is never divided
// by.
void ScaleWeights(std::vector<DrawTier::Line>& lines, int64_t total) {
  const int64_t sum = Sum(lines, &DrawTier::Line::weight);
  for (auto& line : lines)
    line.weight = std::max<int64_t>(1, int64_t(double(line.weight) / double(sum) * double(total)));
}

std::vector<DrawTier> Branches(const DRDrop& row, int depth);

// All lines below a row, each with its share of kWholeTier.
DrawTier Flatten(const DRDrop& row, int depth) {
  DrawTier tier{.title = row.ShowTitle};
  // Once a row has choices, its own items are ignored.
  if (row.DropIDWeight.empty()) tier.lines = OwnLines(row);
  for (DrawTier& branch : Branches(row, depth)) {
    // Makes lines of different branches comparable. With branches of weight 1 and 3, their lines
    // add up to about 1 and 3 billion here, and to 250 and 750 million after the last scaling
    // below.
    ScaleWeights(branch.lines, branch.weight * kWholeTier);
    tier.lines.insert(tier.lines.end(), branch.lines.begin(), branch.lines.end());
    // An untitled row takes the title of its first branch that has one.
    if (tier.title.empty()) tier.title = branch.title;
  }
  ScaleWeights(tier.lines, kWholeTier);
  return tier;
}

std::vector<DrawTier> Branches(const DRDrop& row, int depth) {
  std::vector<DrawTier> branches;
  for (const DropChoice& choice : ReadParts<DropChoice>(row, &DRDrop::DropIDWeight)) {
    const auto next = Load<DRDrop>(choice.Drop);
    // Skipped choices do not count towards the odds: if weights 1, 1 and 2 lose the 2, the others
    // rise from a quarter to a half each.
    if (!next || choice.Weight <= 0 || depth >= kDeepestTree) continue;
    DrawTier branch = Flatten(*next, depth + 1);
    // Flatten leaves the weight at 0, since it belongs to the choice that leads to the row and not
    // to the row itself.
    branch.weight = choice.Weight;
    if (!branch.lines.empty()) branches.push_back(std::move(branch));
  }
  return branches;
}

std::vector<DrawTier> ReadTiers(const DRDrop& root) {
  if (!root.DropIDWeight.empty()) return Branches(root, 0);
  DrawTier only = Flatten(root, 0);
  // Any positive weight would do: a single tier has the chance 1.
  only.weight = 1;
  if (only.lines.empty()) return {};
  return {only};
}

// Each share of the weights, cut to three decimals.
template <class T, class Weight>
FloatList Chances(const std::vector<T>& entries, Weight weight) {
  // Weights 1 and 2 give 0.333 and 0.666, so the chances may add up to slightly less than 1.
  const auto sum = float(Sum(entries, weight));
  FloatList chances;
  for (const T& entry : entries)
    chances.push_back(float(int32_t(float(entry.*weight) / sum * 1000) / 1000.0));
  return chances;
}

}  // namespace

// The reference stays good while other pools are added, because a std::map does not move its
// entries. An unknown id gets an empty entry, and so does a root without goods.
const std::vector<DrawTier>& TiersOf(int32_t drop) {
  auto [entry, isNew] = Utils::Table::Cached<TierCache>().byDrop.try_emplace(drop);
  if (const auto root = Load<DRDrop>(drop); root && isNew) entry->second = ReadTiers(*root);
  return entry->second;
}

std::optional<ItemCount> DrawFrom(int32_t drop, engine::Random& from) {
  const DrawTier* tier = PickByWeight(from, TiersOf(drop), &DrawTier::weight);
  if (!tier) return std::nullopt;
  // There is a line to pick here: tiers without lines were left out when the tree was read, and
  // scaled weights are at least 1.
  const DrawTier::Line* line = PickByWeight(from, tier->lines, &DrawTier::Line::weight);
  return ItemCount{line->item, line->count};
}

std::optional<DrawCardsData> GetDrawCardsData(int32_t drop) {
  if (!Load<DRDrop>(drop)) return std::nullopt;
  const auto& tiers = TiersOf(drop);
  DrawCardsData data{.probility = Chances(tiers, &DrawTier::weight)};
  // Tier keys start at 1 while the chances are a plain list, so the tier with key 2 has the chance
  // at index 1. Untitled tiers have no entry in titleDic.
  int32_t key = 0;
  for (const DrawTier& tier : tiers) {
    ++key;
    if (!tier.title.empty()) data.titleDic.Set(key, tier.title);
    for (const DrawTier::Line& line : tier.lines) data.itemlist[key].Set(line.item, line.count);
  }
  return data;
}

std::optional<DrawCardsData> GetDrawCardsDataXXX(int32_t drop) {
  const auto root = Load<DRDrop>(drop);
  if (!root) return std::nullopt;
  const auto lines = OwnLines(*root);
  DrawCardsData data{.probility = Chances(lines, &DrawTier::Line::weight)};
  IntMap& items = data.itemlist[0];
  for (const DrawTier::Line& line : lines) {
    data.id_rateList.push_back({line.item, line.count, int32_t(line.weight)});
    // An item may stand on several lines with different counts. The map keeps the first, while
    // id_rateList keeps every line, in the same order as the chances.
    if (!items.Has(line.item)) items.Set(line.item, line.count);
  }
  return data;
}
