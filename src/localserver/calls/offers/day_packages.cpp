// Packages of the table SeveralDaysReward: bought once, they pay a reward for each day on which the player
// logs in. One is on sale for LastTime days from when it is first seen, and pays for DisclaimTime days from
// its purchase.
#include "data/offers/recharge_rewards.h"
#include "framework/constants.h"
#include "localserver/checks.h"
#include "localserver/claims.h"
#include "localserver/store.h"
#include "localserver/wallet.h"
#include "tables/activity_tables.h"
#include "tables/gift_pack_tables.h"
#include "tables/pass_tables.h"
#include "tables/seven_day_tables.h"
#include "tables/shop_tables.h"
#include "user.pb.h"
#include "util/contains.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using namespace proto::user;

// Keeps for each package a player has seen one entry whose end has two meanings: until the
// purchase it closes the sale, afterwards it closes the payout. ShowPackage, ClaimDay and Sell
// reach the entry through PackageOf, which starts the sale clock on first contact. Sell then sets
// loginDays to 1 and moves end, NewDay raises loginDays, and ClaimDay pays a day that loginDays
// has reached. Ends hands the reached days to MailInstead together with ClaimDay, so both ways of
// paying pass the same checks.
struct DayPackage {
  int64_t end = 0;
  int32_t loginDays = 0;  // 0: not bought
  IntList claimed;
  DESCRIBE(end, loginDays, claimed)
};
struct DayPackages {
  engine::OrderedMap<int32_t, DayPackage> all;
  DESCRIBE(all)
};

int64_t EndAfter(const CallContext& call, int32_t days) {
  using namespace Utils::TimeHelp;
  // Counts from the start of today, so today is the first of the days: with 7 days, a package
  // touched at 15:00 ends at the midnight six days after the coming one.
  return PeriodStart(Period::day, call.now) + days * day;
}

DayPackage& PackageOf(CallContext& call, const DRSeveralDaysReward& row) {
  DayPackage& package = call.player.Change<DayPackages>().all[row.Id];
  // An end of 0 marks an entry just made by the lookup above. Setting it only then keeps later
  // calls from prolonging the sale.
  if (package.end == 0) package.end = EndAfter(call, row.LastTime);
  return package;
}

std::string Describe(CallContext& call, int32_t id) {
  RechargeSevenDayReward answer;
  answer.set_id(id);
  // Reads without creating an entry, so describing a package does not put it on sale; an unknown
  // one is answered with its id alone.
  const DayPackage* package = call.player.Get<DayPackages>().all.Find(id);
  if (!package) return ToJson(answer);
  const auto days = int32_t(DaysOfPackage(id).size());
  // Over either by time or because as many days are claimed as the package has. A sale that ran
  // out without a purchase counts as over too.
  if (call.now >= package->end || std::ssize(package->claimed) >= days) {
    answer.set_enable(PackageState::kOver);
  } else {
    answer.set_enable(package->loginDays > 0 ? PackageState::kRunning : PackageState::kNotBought);
    answer.set_rest_time(package->end);
  }
  // NewDay goes on counting until end, which may be more days than there are rewards: 9 logins on
  // a package of 7 days are shown as 7.
  answer.set_day_login(std::min(package->loginDays, days));
  answer.set_reward_today(answer.day_login());
  for (int32_t day : package->claimed) answer.add_reward_days(day);
  return ToJson(answer);
}

std::string ShowPackage(CallContext& call) {
  const int32_t id = call.Read<ReqRechargeSevenDayRewardInfo>().id();
  // An id that is not in the table makes no entry.
  if (const auto row = Utils::Table::Load<DRSeveralDaysReward>(id)) PackageOf(call, *row);
  return Describe(call, id);
}

std::string ClaimDay(CallContext& call) {
  const auto request = call.Read<ReqGetRewardRechargeSevenDay>();
  DayPackage& package = PackageOf(call, RowOf<DRSeveralDaysReward>(request.id()));
  const auto days = DaysOfPackage(request.id());
  const int32_t day = request.today();
  // Days count from 1 while the list counts from 0; this range check is what makes the index day -
  // 1 below valid.
  Require(day >= 1 && day <= std::ssize(days));
  Require(package.loginDays > 0, errors::Unpurchase);
  Require(call.now < package.end, errors::OutDate);
  // A missed claim is not lost before end: with loginDays at 3, days 1 to 3 can be claimed in any
  // order, and day 4 not yet.
  RequireClaimable(day <= package.loginDays, Contains(package.claimed, day));
  package.claimed.push_back(day);
  GrantAward(call, days[size_t(day - 1)]->Award, "RechargeSevenDay");
  return Describe(call, request.id());
}

bool Sell(CallContext& call, const DRShop& product) {
  const auto sold = Utils::Table::First(&DRSeveralDaysReward::ShopID, product.Id);
  if (!sold) return false;
  DayPackage& package = PackageOf(call, *sold);
  // loginDays never goes back to 0 after a purchase, so a package that has ended cannot be bought
  // again either. Starting at 1 makes the first day claimable at once.
  Require(package.loginDays == 0, errors::AlreadyBought);
  Require(OrderTime(call) < package.end, errors::OutDate);
  package.loginDays = 1;
  package.end = EndAfter(call, sold->DisclaimTime);
  return true;
}

void Ends(CallContext& call) {
  // A copy, because ClaimDay, which is passed on below, changes the very record that this loop
  // walks through.
  const DayPackages packages = call.player.Get<DayPackages>();
  for (const auto& [id, package] : packages.all) {
    IntList days;
    // Days already claimed, or beyond the last reward, are listed as well; ClaimDay refuses them.
    // An unbought package gives an empty list.
    for (int32_t day = 1; day <= package.loginDays; ++day) days.push_back(day);
    MailInstead(call, package.end, {{ClaimDay, days, "today", {{"id", std::to_string(id)}}}});
  }
}

void NewDay(CallContext& call) {
  // Change is reached only if the record exists, so players without packages do not get an empty
  // one.
  if (!call.player.Has<DayPackages>()) return;
  for (auto& [id, package] : call.player.Change<DayPackages>().all)
    if (call.now < package.end && package.loginDays > 0) ++package.loginDays;
}

constexpr CallRow kCalls[] = {
    {"rpc_recharge_seven_day_reward", ShowPackage},
    {"rpc_get_recharge_seven_day_reward", ClaimDay},
};

// Nothing before he has seen the package, which puts it on sale.
template <int32_t id>
std::string ShowIfSeen(CallContext& call) {
  return call.player.Get<DayPackages>().all.Has(id) ? Describe(call, id) : "";
}
constexpr CallRow kAfterPurchase[] = {
    {"RechargeSign", ShowIfSeen<Const::RechargeSignInId>},
    {"ManyDaysLimitsPackge", ShowIfSeen<Const::ManyDaysLimitsPackageId>},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .ends = Ends, .new_day = NewDay, .sell = Sell,
             .after_purchase = kAfterPurchase);

}  // namespace localserver
