/*
 * Compares what the player owns now with what each account last held, and books the difference as
 * earned or spent, by day and by the caller's label. Look does the booking, Earned and Spent add
 * up the days through Sum, and Print writes both with the largest labels. Only net changes between
 * two calls are seen: a gain and an equal loss in between leave no trace. The first call finds
 * empty accounts, so all that he owns then counts as earned on that day.
 */
#include "game/ledger.h"

#include <algorithm>
#include <vector>

#include "data/player/wallet.h"
#include "framework/constants.h"
#include "tables/item_tables.h"
#include "util/table.h"
#include "util/text.h"

namespace {

std::map<int32_t, int64_t> WhatHeOwns() {
  std::map<int32_t, int64_t> all;
  for (const int32_t currency : {Const::GoldID, Const::DiamondID, Const::FoodId})
    all[currency] = Global<Wallet>().GetItemCount(currency);
  // Where an item has the id of a currency, the count from the list replaces the one above.
  for (const ItemModel& item : Global<Wallet>().ItemList()) all[item.Table->Id] = item.Count;
  return all;
}

std::string Greatest(const std::map<std::string, int64_t>& amounts) {
  constexpr size_t kShown = 6;
  std::vector<std::pair<int64_t, std::string>> sorted;
  for (const auto& [name, amount] : amounts) sorted.emplace_back(amount, name);
  // Pairs sort by amount first, the largest in front, and equal amounts by name backwards. {a: 5,
  // b: 9} becomes " b 9 a 5".
  std::ranges::sort(sorted, std::greater());
  std::string all;
  for (size_t i = 0; i < std::min(sorted.size(), kShown); ++i)
    all += " " + sorted[i].second + " " + std::to_string(sorted[i].first);
  return all;
}

}  // namespace

void Ledger::Look(int day, const std::string& where) {
  auto now = WhatHeOwns();
  // An item that is used up may be missing from the list. Entering it as 0 lets its loss be
  // booked; counts already there stay.
  for (const auto& [item, account] : accounts_) now.try_emplace(item, 0);
  for (const auto& [item, count] : now) {
    Account& account = accounts_[item];
    // The exchange stores the new count and yields the old one. With 10 left and 7 now, gained is
    // -3, and subtracting it below adds 3 to the spending.
    const int64_t gained = count - std::exchange(account.left, count);
    if (gained > 0) account.earned[day] += gained, account.sources[where] += gained;
    if (gained < 0) account.spent[day] -= gained, account.purposes[where] -= gained;
  }
}

// The member pointer chooses between earned and spent. Both end days count, and an item without an
// account gives 0.
int64_t Ledger::Sum(int32_t item, ByDay Account::* days, int first_day, int last_day) const {
  const auto account = accounts_.find(item);
  if (account == accounts_.end()) return 0;
  int64_t sum = 0;
  for (const auto& [day, amount] : account->second.*days)
    if (day >= first_day && day <= last_day) sum += amount;
  return sum;
}

int64_t Ledger::Earned(int32_t item, int first_day, int last_day) const {
  return Sum(item, &Account::earned, first_day, last_day);
}

int64_t Ledger::Spent(int32_t item, int first_day, int last_day) const {
  return Sum(item, &Account::spent, first_day, last_day);
}

void Ledger::Print() const {
  std::printf("\nearned and spent, by day; most of it by\n");
  for (const auto& [item, account] : accounts_) {
    std::printf(
        "%s, %lld left:", Utils::Text::GetLanguageText(Utils::Table::Load<DRItem>(item)->Name).c_str(),
        static_cast<long long>(account.left));
    // The maps are ordered by day, so their last key is the latest day. Days without a booking
    // print as +0-0.
    const int last = std::max(account.earned.empty() ? 0 : account.earned.rbegin()->first,
                              account.spent.empty() ? 0 : account.spent.rbegin()->first);
    for (int day = 1; day <= last; ++day)
      std::printf(" +%lld-%lld", static_cast<long long>(Earned(item, day, day)),
                  static_cast<long long>(Spent(item, day, day)));
    std::printf("\n   +%s\n   -%s\n", Greatest(account.sources).c_str(), Greatest(account.purposes).c_str());
  }
}
