// Which time-limited task lists and sign-ins are still running.
#include "data/player/function_content.h"

#include "activity.pb.h"
#include "consts.pb.h"
#include "data/player/functions.h"
#include "data/tasks/seven_day_challenge.h"
#include "data/tasks/sign_ins.h"
#include "data/tasks/target_tasks.h"
#include "framework/constants.h"
#include "tables/activity_tables.h"
#include "tables/gift_pack_tables.h"
#include "tables/patterns.h"
#include "tables/seven_day_tables.h"
#include "user.pb.h"
#include "util/table.h"
#include "util/time_help.h"

namespace {

using namespace Const::TableDefine;
using Utils::TimeHelp::CurTime;

// The last day ends at midnight.
bool Lasts(int64_t begin, int32_t days) {
  using namespace Utils::TimeHelp;
  return CurTime() < PeriodStart(Period::day, begin + days * day);
}

bool SevenDays() {
  if (!Global<Functions>().HasOpened(Function::SevenDays)) return true;
  const auto& days = Global<SevenDayChallenge>().SevenDaysInfo;
  return days.Loaded() &&
         Lasts(days->begin_time(), Const::GetTableConst(proto::consts::SevenDaysDurationTime) +
                                       Const::GetTableConst(proto::consts::SevenDaysLiquidationTime));
}

bool NoviceSignIn() {
  const auto& info = *Global<SignIns>().NewbieInfo;
  return Lasts(info.begin_time(), Const::GetTableConst(proto::consts::NoviceSignDurationDays)) &&
         std::ranges::any_of(Utils::Table::LoadAll<DRNewbieReward>(), [&](auto& reward) {
           return ClaimOf(reward.Id, 0, 0, info.get_rewards()) != Claim::Taken;
         });
}

bool HasTargetTask() {
  return std::ranges::any_of(
      kTargetPages, [](const TargetPage& page) { return Global<TargetPages>().HasSomethingLeft(page.type); });
}

constexpr ContentRow kContent[] = {
    {Function::SevenDays, [](int32_t) { return SevenDays(); }},
    {Function::NoviceSignIn, [](int32_t) { return NoviceSignIn(); }},
    {Function::LevelTask, [](int32_t) { return HasTargetTask(); }},
};

}  // namespace

std::span<const ContentRow> TasksContent() { return kContent; }
