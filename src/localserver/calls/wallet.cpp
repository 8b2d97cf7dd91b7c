/*
 * Keeps the player's amounts by item id and is the way in for paying costs and handing out
 * rewards. Grant splits a reward by id range among the grant rows of all groups, and the range
 * listed here leads back to GrantItems. That path and Spend both end in Move, which changes the
 * amounts and pushes the new ones to the client. Move does not check for a shortage, so costs have
 * to come through Spend.
 */
#include "localserver/wallet.h"

#include "consts.pb.h"
#include "errors.pb.h"
#include "localserver/start_values.h"

namespace localserver {
namespace {

void Move(Visit& visit, const IntMap& changes, int sign, const std::string& reason) {
  auto& amounts = visit.player.Change<Wallet>().amounts;
  engine::OrderedMap<std::string, int64_t> now, change;
  for (auto& [id, count] : changes) {
    const std::string key = std::to_string(id);
    int64_t& amount = amounts[key];
    // The builtin stores the wrapped sum when it overflows, so the amount is then set to the
    // maximum. The pushed change still names the full count.
    if (__builtin_add_overflow(amount, sign * int64_t(count), &amount)) amount = INT64_MAX;
    now.Set(key, amount);
    change.Add(key, sign * int64_t(count));
  }
  if (now.empty()) return;
  const TextMap content{
      {"content", engine::WriteRecord(now)}, {"sence", reason}, {"change", engine::WriteRecord(change)}};
  visit.Push(proto::consts::WalletUpdate, engine::WriteRecord(content));
}

void GrantItems(Visit& visit, const IntMap& items, const std::string& reason) {
  Move(visit, items, 1, reason);
}

void Begin(Visit& visit) {
  if (auto* wallet = visit.player.New<Wallet>())
    for (auto& a : kFirstWallet) wallet->amounts.Set(a.item, a.count);
}

constexpr CallRow kCalls[] = {
    {"rpc_items_info", [](Visit& v) { return engine::WriteRecord(v.player.Get<Wallet>().amounts); }},
};
constexpr GrantRow kGrants[] = {{200000, 299999, GrantItems}};

}  // namespace

const Group& WalletCalls() {
  static constexpr Group group{.calls = kCalls, .grants = kGrants, .begin = Begin};
  return group;
}

void Spend(Visit& visit, const IntMap& costs, const std::string& reason) {
  // Adds up entries for the same item before checking. With 100 in the wallet, two costs of 60
  // would each pass alone, but their sum of 120 is refused.
  IntMap sums;
  for (auto& [id, count] : costs) {
    if (count < 0) throw Refusal(proto::errors::BadInput);
    // A wrapped sum could turn negative and pass the check below.
    if (__builtin_add_overflow(sums[id], count, &sums[id])) throw Refusal(proto::errors::CostNotEnough);
  }
  // All sums are checked before Move takes the first one, so a shortage leaves no cost half paid.
  for (auto& [id, count] : sums) {
    if (visit.player.Get<Wallet>().amounts.Get(std::to_string(id)) >= count) continue;
    throw Refusal(id == 204001   ? proto::errors::GoldNotEnough
                  : id == 203001 ? proto::errors::GemNotEnough
                                 : proto::errors::CostNotEnough);
  }
  Move(visit, sums, -1, reason);
}

void Grant(Visit& visit, const IntMap& items, const std::string& reason) {
  for (auto& [id, count] : items)
    if (count < 0) throw Refusal(proto::errors::ConfigError);
  // Counts the items that found a range. If only one of two did, 1 differs from 2 and the call is
  // refused; the Refusal also undoes what the first one granted. Overlapping ranges would count an
  // item twice and be refused too.
  size_t filed = 0;
  for (auto* group : Groups())
    for (auto& row : group->grants) {
      IntMap mine;
      for (auto& [id, count] : items)
        if (id >= row.from && id <= row.to) ++filed, mine.Add(id, count);
      if (!mine.empty()) row.grant(visit, mine, reason);
    }
  if (filed == items.size()) return;
  engine::LogError("local server: nobody files all of " + engine::WriteRecord(items));
  throw Refusal(proto::errors::ConfigError);
}

void GrantAward(Visit& visit, const IntMap& items, const std::string& reason) {
  // Comes first, so that a refused grant shows no notice.
  Grant(visit, items, reason);
  visit.Push(proto::consts::RewardNotice, engine::WriteRecord(items));
}

}  // namespace localserver
