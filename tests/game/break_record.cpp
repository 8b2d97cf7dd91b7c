/*
 * Notes what a player owns when he sets out for a battle, prints the breaks as a table and looks
 * in them for currencies that pile up. SetOut fills `unspent` in the order of kColumns, and the
 * other two functions find the name and the items of an amount by that index alone. Hoards sets
 * these amounts against what the ledger says was earned and spent.
 */
#include "game/break_record.h"

#include <numeric>

#include "data/player/wallet.h"
#include "game/ledger.h"

namespace {

// Several items can share a column; their counts are added up.
struct Column {
  const char* name;
  IntList items;
};
const Column kColumns[] = {
    {"gold", {204001}},
    {"gems", {203001}},
    {"scroll", {233001}},
    {"stone", {209003}},
    {"dust", {209001}},
    {"oil", {209002}},
    {"rivets", {212001, 212002, 212003}},
    {"drawing", {213001, 213002, 213003, 213004, 213005, 213006}},
    {"letter", {210005}},
    {"key", {210001, 210002, 210003}},
    {"festival", {210009}},
    {"guild", {209007}},
};

}  // namespace

void BreakRecord::SetOut(int heroes_fielded) {
  heroes = heroes_fielded;
  player_level = Global<Wallet>()->level;
  // Without this a second call would append its amounts and shift them away from their columns.
  unspent.clear();
  for (const Column& column : kColumns)
    unspent.push_back(
        std::accumulate(column.items.begin(), column.items.end(), int64_t(0),
                        [](int64_t sum, int32_t item) { return sum + Global<Wallet>().GetItemCount(item); }));
}

void PrintBreaks(const std::vector<BreakRecord>& breaks) {
  std::printf("day level after  taps heroes player");
  for (const Column& column : kColumns) std::printf(" %8s", column.name);
  std::printf("  windows, lessons; dots; dots that stay\n");
  for (const BreakRecord& b : breaks) {
    std::printf("%3d %5d %-6s %4d %6d %6d", b.day, b.next_level, b.after_start ? "start" : "battle", b.taps,
                b.heroes, b.player_level);
    // A break that no battle followed has no amounts; blanks keep its row in line.
    for (size_t i = 0; i < std::size(kColumns); ++i)
      std::printf(" %8s", i < b.unspent.size() ? std::to_string(b.unspent[i]).c_str() : "");
    std::printf(" ");
    for (const auto& window : b.windows) std::printf(" %s", window.c_str());
    for (const int32_t lesson : b.lessons) std::printf(" %d", lesson);
    for (const StringList* dots : {&b.dots, &b.dots_that_stay}) {
      std::printf("; %zu", dots->size());
      for (const auto& dot : *dots) std::printf(" %s", dot.c_str());
    }
    std::printf("\n");
  }
}

StringList Hoards(const std::vector<BreakRecord>& breaks, const Ledger& ledger) {
  constexpr int kDays = 3;
  constexpr int32_t kFirstLevel = 5;
  StringList hoards;
  for (const BreakRecord& b : breaks) {
    // Before day 3 there are no three full days to look at. On day 7 the sums below run from day 5
    // to day 7.
    if (b.next_level < kFirstLevel || b.day < kDays) continue;
    for (size_t i = 0; i < b.unspent.size(); ++i) {
      int64_t earned = 0, spent = 0;
      for (const int32_t item : kColumns[i].items) {
        earned += ledger.Earned(item, b.day - kDays + 1, b.day);
        spent += ledger.Spent(item, b.day - kDays + 1, b.day);
      }
      // With 100 earned, 120 left is too much, and 50 left is too much only if nothing was spent.
      // An amount of 0 is not reported as unused.
      if (b.unspent[i] > earned || (b.unspent[i] > 0 && spent == 0))
        hoards.push_back(std::string(kColumns[i].name) + " before level " + std::to_string(b.next_level) +
                         " on day " + std::to_string(b.day) + ": " + std::to_string(b.unspent[i]) +
                         " left, " + std::to_string(earned) + " earned and " + std::to_string(spent) +
                         " spent in three days");
    }
  }
  return hoards;
}
