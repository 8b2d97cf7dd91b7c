/*
 * Tells which newcomer gifts are claimed, which day it is and when the sign-in closes, all from
 * the NewbieInfo record that a claim refreshes.
 */
#include "data/tasks/novice_gifts.h"

#include "consts.pb.h"
#include "data/core/ask_into.h"
#include "framework/constants.h"
#include "tables/gift_pack_tables.h"
#include "user.pb.h"
#include "util/contains.h"
#include "util/event_days.h"
#include "util/table.h"

int64_t NoviceSignEnd(int64_t begin) {
  return Utils::TimeHelp::EndOfDayNumber(begin, Const::GetTableConst(proto::consts::NoviceSignDurationDays));
}

Task<bool> NoviceGifts::RpcReceiveNewbieSignInAward(int32_t cid) {
  return AskInto({"rpc_novice_sign_award", cid, true}, NewbieInfo);
}

// The record lists claimed gifts by row id, not by day.
bool NoviceGifts::IsClaimed(const DRNewbieReward& row) const {
  return Contains(NewbieInfo->get_rewards(), row.Id);
}

bool NoviceGifts::AllClaimed() const {
  return std::ranges::all_of(Utils::Table::LoadAll<DRNewbieReward>(),
                             [this](const DRNewbieReward& row) { return IsClaimed(row); });
}

int64_t NoviceGifts::Today() const {
  const int64_t begin = NewbieInfo->begin_time();
  // Without a begin time there is no day to count from; 0 keeps later gifts from looking due.
  return begin < 1 ? 0 : Utils::TimeHelp::DayNumber(begin);
}
