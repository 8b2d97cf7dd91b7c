// Talents, bought strictly in order, and the talent page's video rewards, which start again each day.
#include "data/talents/talents.h"

#include "framework/enumerations/shop.h"
#include "localserver/growth.h"
#include "localserver/records.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/accessory_tables.h"
#include "tables/rewarded_ad_tables.h"
#include "task.pb.h"
#include "user.pb.h"
#include "util/contains.h"

namespace localserver {
namespace {

using Const::TableDefine::AdResType;
using proto::user::EvolveData;

std::string UpEvolve(CallContext& call) {
  const TextMap request = PayloadTexts(call);
  const DREvolved& step = RowOf<DREvolved>(ParseNumber(request.Get("evolve")));
  const auto purchase = TalentPurchase(ParseNumber(request.Get("active")));
  // There is no price when the step does not offer this kind of purchase, and the call is then
  // refused.
  const auto price = TalentPrice(step, purchase);
  Require(price.has_value());

  auto& progress = call.player.Change<EvolveData>();
  const bool key = purchase == TalentPurchase::KeyTalent;
  // Has to be asked before the step is recorded, because it compares the step with the progress so
  // far. Key talents and common ones advance separately, in special and commons.
  Require(ComesNext(step, key, progress), errors::PreNotFinish);
  if (key) {
    progress.set_special(step.Id);
    // A key talent counts twice: here as a big one, and below among all talents.
    CountTasks(call, proto::task::UnlockBigTalentCount, 1);
  } else {
    progress.set_commons(step.Id);
  }
  CountTasks(call, proto::task::UnlockTalentCount, 1);
  Require(PlayerLevel(call) >= step.Level, errors::LevelNotEnough);
  PayStep(call, price, "Talent");
  return ToJson(progress);
}

// The page shows the reward itself.
std::string ClaimVideoReward(CallContext& call) {
  const DRAdResource& reward = RowOf<DRAdResource>(PayloadNumber(call));
  Require(AdResType(reward.Type) == AdResType::Talent);
  auto& progress = call.player.Change<EvolveData>();
  // Comes before the test of order, so that a repeated claim is reported as received and not as
  // out of turn.
  Require(!Contains(progress.reward(), reward.Id), errors::AlreadyRecieved);
  const auto& rewards = Utils::Table::Group(&DRAdResource::Type, int32_t(AdResType::Talent));
  const auto claimed = size_t(progress.reward_size());
  // The number of claims is the index of the next reward: after two claims only rewards[2] is
  // accepted. The comparison is by address, so both lookups have to yield the table's own rows.
  Require(claimed < rewards.size() && rewards[claimed] == &reward, errors::PreNotFinish);
  Require(call.now >= progress.refresh_time(), errors::IsCoolingDown);
  progress.add_reward(reward.Id);
  progress.set_last_time(call.now);
  // The wait is set by the reward just claimed and holds back the next one.
  progress.set_refresh_time(call.now + reward.CD);
  Grant(call, reward.Reward, "TalentAd");
  return ToJson(progress);
}

void NewDay(CallContext& call) {
  // Clears only the list of claims. A wait that is still running goes on into the new day, and
  // bought talents stay. A player without a record gets none here.
  if (call.player.Has<EvolveData>()) call.player.Change<EvolveData>().clear_reward();
}

constexpr CallRow kCalls[] = {
    {"rpc_get_evolve", Record<EvolveData>},
    {"rpc_up_evolve", UpEvolve},
    {"rpc_evolve_ad_reward", ClaimVideoReward},
};
constexpr StorageRow kStorage[] = {{"user", ListRecord<EvolveData>}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .storage = kStorage, .new_day = NewDay);

}  // namespace localserver
