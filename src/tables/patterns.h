#pragma once
// What many tables have in common: ladders, ranges, picks by weight, growth by level, rewards to claim. The
// rows are those of LoadAll, FindItems or Group.
#include <algorithm>
#include <cstdint>
#include <functional>
#include <type_traits>

#include "engine/core/app.h"

namespace table_patterns {
template <class T>
const T& RowOf(const T* row) {
  return *row;
}
template <class T>
const T& RowOf(const T& row) {
  return row;
}
}  // namespace table_patterns

// How far some points lead up a ladder whose rows each take their share.
struct Climbed {
  size_t rows = 0;   // passed; all of them: the top
  int64_t rest = 0;  // points beyond
  int64_t next = 0;  // that the next row takes; 0 at the top
};
//   Climbed pass = Climb(LoadAll<DRExplorePass>(), points, &DRExplorePass::Exp);
template <class Rows, class Cost>
Climbed Climb(const Rows& rows, int64_t points, Cost cost) {
  Climbed to{.rest = points};
  for (auto& row : rows) {
    to.next = std::invoke(cost, table_patterns::RowOf(row));
    if (to.rest < to.next) return to;
    to.rest -= to.next;
    ++to.rows;
  }
  to.next = 0;
  return to;
}

// The first row whose column {from, to} holds the value; empty when none does. `to` itself counts, if not
// told otherwise.
enum class UpTo { Included, Excluded };
template <class Rows, class Column>
auto InRange(const Rows& rows, Column column, int64_t value, UpTo to = UpTo::Included) {
  using R = std::remove_reference_t<decltype(table_patterns::RowOf(*std::begin(rows)))>;
  for (auto& each : rows) {
    R& row = table_patterns::RowOf(each);
    auto& range = std::invoke(column, row);
    if (range.size() > 1 && value >= range[0] && value < range[1] + int64_t(to == UpTo::Included))
      return &row;
  }
  return static_cast<R*>(nullptr);
}

// One of the items, each as likely as its weight says; empty when there is no weight at all.
//   const DropEntry* entry = PickByWeight(App::Current().fight, entries, &DropEntry::Weight);
template <class Items, class Weight>
auto PickByWeight(engine::Random& random, const Items& items, Weight weight) {
  auto of = [&](auto& item) {
    return std::max<int64_t>(0, std::invoke(weight, table_patterns::RowOf(item)));
  };
  int64_t sum = 0;
  for (auto& item : items) sum += of(item);
  int64_t at = sum ? int64_t(random.Next() % uint64_t(sum)) : 0;
  for (auto& item : items)
    if ((at -= of(item)) < 0) return &table_patterns::RowOf(item);
  return decltype(&table_patterns::RowOf(*std::begin(items)))(nullptr);
}

// What a value has grown to: the base at level 1, a step for each further level, cut to a whole number.
int32_t AtLevel(float base, float step, int32_t level);
int32_t AtLevel(int32_t base, int32_t step, int32_t level);

// How much stronger the tower and the ruins make their enemies.
struct DRChallengeData;
struct DRExploreLevel;
struct EnemyRaise {
  double hp = 1, atk = 1;     // factors
  double more = 0, rate = 1;  // hit points added after that, and a factor on all
  int64_t Hp(int64_t own) const;
  int64_t Atk(int64_t own) const;
};
EnemyRaise RaiseOf(const DRChallengeData& floor, int32_t floors_reached);
EnemyRaise RaiseOf(const DRExploreLevel& cell, int32_t battles_won);
