// Posts at which heroes work over time. A post pays per whole period, up to its MaxTime: training in
// proficiency for the hero, the institute in items.
#include "data/idle/placement_rules.h"
#include "framework/enumerations/items.h"
#include "inventory.pb.h"
#include "localserver/growth.h"
#include "localserver/heroes.h"
#include "localserver/wallet.h"
#include "tables/hero_tables.h"
#include "tables/idle_reward_tables.h"
#include "tables/shop_tables.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using namespace proto::inventory;
using Const::TableDefine::IdleType;
using Const::TableDefine::IdleUnlockType;
using Const::TableDefine::RoleRank;

auto& Posts(CallContext& call) { return *call.player.Change<PlacementDatas>().mutable_datas(); }

bool IsOpen(CallContext& call, const DRIdlePlacement& row) {
  const PlacementData* post = Find(Posts(call), row.Id);
  if (!post) return IdleUnlockType(row.UnlockType) == IdleUnlockType::Free;
  return StillRuns(post->expire_time(), call.now);
}

struct Earnings {
  IntMap items;
  int32_t proficiency = 0;
  int64_t next_begin = 0;  // what is not paid yet carries over, unless the post was full
};

const IntMap& IncomeOf(const DRIdleAward& award, const DRRole& hero) {
  if (RoleRank(hero.Rank) >= RoleRank::S) return award.SRoleReward;
  return RoleRank(hero.Rank) == RoleRank::A ? award.ARoleReward : award.BRoleReward;
}

Earnings EarningsOf(CallContext& call, const DRIdlePlacement& row, const PlacementData& post) {
  Earnings earned{.next_begin = call.now};
  if (post.roleid().empty()) return earned;
  const int32_t id = ParseNumber(post.roleid());
  const auto* worker = FindHero(call, id);
  const auto hero = Utils::Table::Load<DRRole>(id);
  if (!worker || !hero) return earned;  // he has left the game's tables; the other posts go on
  const auto award = PlacementAward(row, worker->level());
  if (!award || award->SingleTime <= 0) return earned;

  const int64_t end = post.expire_time() > 0 ? std::min(call.now, post.expire_time()) : call.now;
  const int64_t worked = std::clamp<int64_t>(end - post.begin_time(), 0, row.MaxTime);
  const int64_t periods = worked / award->SingleTime;
  double paid = double(periods);
  for (const auto& [item, each] : IncomeOf(*award, *hero)) {
    const double income = double(each) * double(row.Rate);
    const auto amount = int32_t(double(periods) * income);
    if (income > 0) paid = std::min(paid, amount / income);  // the rest of a piece stays as time
    if (IdleType(row.Type) == IdleType::Training)
      earned.proficiency += amount;
    else if (amount > 0)
      earned.items.Set(item, amount);
  }
  if (worked < row.MaxTime) earned.next_begin = post.begin_time() + int64_t(paid * award->SingleTime);
  return earned;
}

// Returns false when nothing has been earned yet.
bool Collect(CallContext& call, const DRIdlePlacement& row, PlacementData& post) {
  const Earnings earned = EarningsOf(call, row, post);
  if (earned.proficiency == 0 && earned.items.empty()) return false;
  post.set_begin_time(earned.next_begin);
  if (earned.proficiency > 0) AddProficiency(call, ParseNumber(post.roleid()), earned.proficiency);
  if (!earned.items.empty()) GrantAward(call, earned.items, "IdlePlacement");
  return true;
}

// What the previous hero has earned is paid out first.
void Assign(CallContext& call, const DRIdlePlacement& row, const std::string& hero) {
  PlacementData& post = Posts(call)[row.Id];
  Collect(call, row, post);
  post.set_roleid(hero);
  post.set_begin_time(call.now);
}

// Who has worked there before, and at no other post since, goes on.
void Open(CallContext& call, const DRIdlePlacement& row) {
  Require(!IsOpen(call, row), errors::AlreadyBought);
  Assign(call, row, std::string(Posts(call)[row.Id].roleid()));
  Posts(call)[row.Id].set_expire_time(row.Duration > 0 ? call.now + row.Duration * Utils::TimeHelp::day : 0);
}

// A hero works at one post at a time, so he leaves his previous one.
void SetHero(CallContext& call, const DRIdlePlacement& row, const std::string& id) {
  Require(IsOpen(call, row), errors::PreNotFinish);
  if (id.empty()) return Assign(call, row, "");
  const std::string hero = OwnedHero(call, ParseNumber(id)).role_id();
  for (const auto& other : Utils::Table::LoadAll<DRIdlePlacement>())
    if (const auto* post = Find(Posts(call), other.Id); post && post->roleid() == hero)
      Assign(call, other, "");
  Assign(call, row, hero);
}

void Act(CallContext& call, const PlacementReq& request) {
  const DRIdlePlacement& row = RowOf<DRIdlePlacement>(request.id());
  switch (request.action()) {
    case PLACEMENT_UNLOCK:
      Require(IdleUnlockType(row.UnlockType) == IdleUnlockType::Item, errors::NotAllowed);
      Open(call, row);
      return PayStep(call, row.CostItem, "IdlePlacement");
    case PLACEMENT_SET_ROLE:
      return SetHero(call, row, request.roleid());
    case PLACEMENT_REWARD:
      return Require(Posts(call).contains(row.Id) && Collect(call, row, Posts(call).at(row.Id)),
                     errors::NoRewardFind);
    default:
      throw Refusal(errors::BadInput);
  }
}

std::string PostsAnswer(CallContext& call) {
  PlacementRes answer;
  *answer.mutable_base() = call.player.Get<PlacementDatas>();
  for (const auto& [id, post] : answer.base().datas()) {
    const auto row = Utils::Table::Load<DRIdlePlacement>(id);
    if (!row) continue;
    const Earnings earned = EarningsOf(call, *row, post);
    PlacementReward& reward = (*answer.mutable_reward())[id];
    reward.set_proficiency(earned.proficiency);
    for (const auto& [item, count] : earned.items) (*reward.mutable_items())[std::to_string(item)] = count;
  }
  return ToJson(answer);
}

std::string PlacementAction(CallContext& call) {
  const auto request = call.Read<PlacementReq>();
  if (request.action() != PLACEMENT_INFO) Act(call, request);
  return PostsAnswer(call);
}

bool Sell(CallContext& call, const DRShop& offer) {
  const auto row = Utils::Table::FindItem<DRIdlePlacement>([&](const DRIdlePlacement& post) {
    return IdleUnlockType(post.UnlockType) == IdleUnlockType::Money && post.ShopID == offer.Id;
  });
  if (!row) return false;
  Open(call, *row);
  if (!offer.Content2.empty()) GrantAward(call, offer.Content2, "IdlePlacement");
  return true;
}

// Who began at a later hour, before the clock was set back, begins now.
void Begin(CallContext& call) {
  for (auto& [id, post] : Posts(call)) post.set_begin_time(std::min(post.begin_time(), call.now));
}

constexpr CallRow kCalls[] = {{"rpc_placement_action", PlacementAction}};
constexpr CallRow kAfterPurchase[] = {{"PlacementInfo", PostsAnswer}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .begin = Begin, .sell = Sell, .after_purchase = kAfterPurchase);

}  // namespace localserver
