// What the ruins pay: point tasks, the medal exchange and the pass.
#include "data/challenges/ruins_rules.h"
#include "localserver/calls/challenges/ruins.h"
#include "localserver/checks.h"
#include "localserver/wallet.h"
#include "tables/ruins_mode_tables.h"
#include "user.pb.h"
#include "util/contains.h"

namespace localserver {
namespace {

using namespace proto::user;

// Coins and medals stay out of the reward push: the map's currency strip announces them.
std::string Award(CallContext& call, const IntMap& goods, const std::string& reason) {
  IntMap silent;
  IntMap pushed;
  for (const auto& [id, count] : goods)
    (id == ruins::CoinId || id == ruins::MedalId ? silent : pushed).Add(id, count);
  // Coins and medals take the plain grant and the rest the announced one. With goods of 50 coins
  // and 2 of some item, `silent` holds the coins and `pushed` the item; the count of each entry is
  // kept.
  Grant(call, silent, reason);
  GrantAward(call, pushed, reason);
  return AnswerRuins(call);
}

// The task is marked as done before the payment, and that mark is what refuses a second claim.
std::string ClaimTask(CallContext& call) {
  const auto& task = RowOf<DRExploreTask>(call.Read<ReqRuinsTaskReward>().id());
  RuinsUserSeasonData& season = *OpenRuins(call).mutable_season();
  // Measured against `point_max`, not against a current balance.
  Require(season.point_max() >= task.Target, errors::PreNotFinish);
  Require(!Contains(season.cmptaskids(), task.Id), errors::AlreadyRecieved);
  season.add_cmptaskids(task.Id);
  return Award(call, task.Award, "RuinsTask");
}

std::string Exchange(CallContext& call) {
  const auto& goods = RowOf<DRExploreGoods>(call.Read<ReqRuinsExchange>().id());
  RuinsInfo& info = OpenRuins(call);
  // Counts one purchase against the limit of these goods; a call buys one lot.
  UseLimit(call, RuinsExchangeCounter(goods), goods.Lmt_Times);
  // Checked before the subtraction, so that the medals cannot drop below zero.
  Require(info.medal() >= goods.Price, errors::CostNotEnough);
  info.set_medal(info.medal() - goods.Price);
  return Award(call, goods.Item, "RuinsExchange");
}

// Level 0 claims both tracks of every level.
std::string ClaimPass(CallContext& call) {
  const auto request = call.Read<ReqRuinsPassportReward>();
  RuinsPassport& pass = *OpenRuins(call).mutable_passport();
  IntMap goods;
  for (const ruins::PassLevel& level : ruins::PassLevels(pass)) {
    // `track` is both the type in the request and the bit stored for the level. It is added with
    // OR, so claiming one track keeps the mark of the other.
    const auto claim = [&](int32_t track, ClaimState state, const IntMap& presents) {
      const bool asked =
          request.level() == 0 || (request.level() == level.row->Level && request.type() == track);
      if (!asked || state != ClaimState::Claimable) return;
      (*pass.mutable_rewards())[level.row->Id] |= track;
      AddGoods(goods, presents);
    };
    claim(ruins::kFreeTrack, level.free, level.row->FreePresents);
    claim(ruins::kPaidTrack, level.paid, level.row->T1Presents);
  }
  // Reached with empty goods when nothing asked for was claimable, for example when everything has
  // been claimed already.
  Require(!goods.empty(), errors::NoRewardFind);
  return Award(call, goods, "RuinsPass");
}

std::string UnlockPass(CallContext& call) {
  RuinsPassport& pass = *OpenRuins(call).mutable_passport();
  // A second unlock is refused, not ignored.
  Require(!pass.unlock(), errors::AlreadyBought);
  pass.set_unlock(true);
  return AnswerRuins(call);
}

constexpr CallRow kCalls[] = {
    {"rpc_ruins_task_reward", ClaimTask},
    {"rpc_ruins_exchange", Exchange},
    {"rpc_ruins_passport_reward", ClaimPass},
    {"rpc_ruins_open_passport_vip", UnlockPass},
};

}  // namespace

SERVER_GROUP(.calls = kCalls);

}  // namespace localserver
