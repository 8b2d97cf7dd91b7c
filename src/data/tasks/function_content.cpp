// Which time-limited task lists and sign-ins are still running.
#include "data/player/function_content.h"

#include "activity.pb.h"
#include "data/player/functions.h"
#include "data/tasks/novice_gifts.h"
#include "data/tasks/seven_day_challenge.h"
#include "data/tasks/target_tasks.h"
#include "tables/gift_pack_tables.h"
#include "user.pb.h"
#include "util/time_help.h"

namespace {

using namespace Const::TableDefine;
using Utils::TimeHelp::CurTime;

// A challenge that has not opened yet counts as still to come, so the answer is true. After that
// the record is needed, because the end is reckoned from its begin time.
bool SevenDays() {
  if (!Global<Functions>().HasOpened(Function::SevenDays)) return true;
  const auto& days = Global<SevenDayChallenge>().SevenDaysInfo;
  return days.Loaded() && CurTime() < SevenDaysRewardEnd(days->begin_time());
}

// It is over at the closing midnight or with the last gift claimed, whichever comes first.
bool NoviceSignIn() {
  const auto& gifts = Global<NoviceGifts>();
  return CurTime() < NoviceSignEnd(gifts.NewbieInfo->begin_time()) && !gifts.AllClaimed();
}

// It begins after the last day that brings newcomers a gift.
bool DailySignIn() {
  // With gifts for days 1 to 7 this turns true on day 8. Before the sign-in has begun Today is 0,
  // which is below each of those days, so it stays false.
  const int64_t today = Global<NoviceGifts>().Today();
  return std::ranges::all_of(Utils::Table::LoadAll<DRNewbieReward>(),
                             [&](const DRNewbieReward& gift) { return gift.Day < today; });
}

// One page with an open task, box or gift is enough.
bool HasTargetTask() {
  return std::ranges::any_of(
      kTargetPages, [](const TargetPage& page) { return Global<TargetPages>().HasSomethingLeft(page.type); });
}

// The checks take no notice of the number that they are passed.
constexpr ContentRow kContent[] = {
    {Function::SevenDays, [](int32_t) { return SevenDays(); }, Nothing},
    {Function::NoviceSignIn, [](int32_t) { return NoviceSignIn(); }, Nothing},
    {Function::DailySignIn, [](int32_t) { return DailySignIn(); }, Nothing},
    {Function::LevelTask, [](int32_t) { return HasTargetTask(); }, Nothing},
};

}  // namespace

std::span<const ContentRow> TasksContent() { return kContent; }
