/*
 * Keeps the held payback record current, spends chances and decides when to bring up the payback
 * screen. A push goes through UpdatePayback, which stores the record first, then counts the usable
 * chances of the open activity and may raise the pop-up. The answer to a stake goes into the same
 * record through StoreEntry, so later counts see its effect. CanUse is the test behind those
 * counts.
 */
#include "data/activities/payback.h"

#include "activity.pb.h"
#include "data/activities/activities.h"
#include "data/core/ask_into.h"
#include "data/main/main_screen.h"
#include "data/player/analytics_events.h"
#include "data/player/functions.h"
#include "data/player/local_save.h"
#include "data/player/red_dots.h"
#include "tables/draw_tables.h"
#include "util/time_help.h"

using namespace proto::activity;
using Utils::TimeHelp::CurTime;

// The end is exclusive: a chance with end_time 100 can be used at 99 but not at 100.
bool CanUse(const ActivityPaybackChance& chance, int64_t now) {
  return chance.status() == kOpenChance && now < chance.end_time();
}

// A null tier counts as 0, so a failed lookup can be passed in directly.
int32_t GetTimes(const ActivityPaybackGachas* tier) {
  if (!tier) return 0;
  return int32_t(std::ranges::count_if(tier->data(), [](auto& chance) { return CanUse(chance, CurTime()); }));
}

// Ignores the noise of binary fractions: 90 × 1.3 is 117, not 116.
int32_t PayoutOf(const DRPaybackGacha& result, int32_t stake) {
  // The cast cuts off decimals, so a product a hair under a whole number needs the small push.
  // Real fractions still round down: 1.25 × 90 is 112.5 and pays 112.
  return int32_t(double(result.Times) * stake + 1e-3);
}

Task<bool> Payback::RepActivityPaybackData() {
  return AskInto({"rpc_activity_payback_info", "", true}, PayBackInfo);
}

Task<Shared<const ActivityPaybackGachaRes>> Payback::RepReceiveActivityPaybackAward(int32_t actId,
                                                                                    int32_t rewardId,
                                                                                    int32_t costNum) {
  ActivityPaybackGachaReq request;
  request.set_act_id(actId);
  request.set_reward_id(rewardId);
  request.set_cost_num(costNum);
  const auto answer =
      co_await AskShared<ActivityPaybackGachaRes>({"rpc_activity_payback_gacha", request, true});
  if (!answer) co_return nullptr;
  StoreEntry(PayBackInfo, *answer);
  // The row is needed just for the event. A result that the table lacks skips the event, and the
  // caller still gets the answer.
  if (const auto result = Utils::Table::Load<DRPaybackGacha>(answer->result_id()))
    MDEvent_Payback_drew(rewardId, costNum, std::to_string(result->Id), PayoutOf(*result, costNum));
  co_return answer;
}

void Payback::UpdatePayback(const std::string& json) {
  PayBackInfo.Store(FromJson<ActivityPaybackDatas>(json));
  const auto open = GetOpenPayBackGachas();
  if (!open) return;
  IntMap chances;
  // Tiers without a usable chance stay out, so an empty map means there is nothing to announce.
  // Tiers 1 and 2 with 0 and 3 chances give {2: 3}.
  for (const auto& [id, tier] : InOrder(open->gacha_info()))
    if (const int32_t times = GetTimes(&tier); times > 0) chances.Set(id, times);
  if (chances.empty()) return;

  MDEvent_Payback_Trigger(chances);
  UpdateRedHot(RedDotType::PayBack);
  auto& save = Global<LocalSave>();
  // The event and the red dot come before these checks, so they also happen while the function is
  // locked or when the pop-up has had its turn.
  if (!Global<Functions>().FuncUnLock(Functions::Function::Payback)) return;
  if (!Utils::TimeHelp::AnotherDay(save->PaybackChargePopTime)) return;
  Global<MainScreen>().PushOpenUI.Raise(PopUI::Payback);
  // The AnotherDay check above reads this time on the next push, which keeps the pop-up from
  // opening on each one.
  save.Set(&SaveData::PaybackChargePopTime, CurTime());
}

Shared<const ActivityPaybackData> Payback::GetOpenPayBackGachas() const {
  const auto activity = Global<Activities>().Open(Const::TableDefine::FestivalActivityType::PayBack);
  return activity.id > 0 ? PayBackInfo.Part(Find(PayBackInfo->data(), activity.id)) : nullptr;
}
