#include "data/tasks/novice_gifts.h"

#include "consts.pb.h"
#include "data/core/ask_into.h"
#include "framework/constants.h"
#include "tables/gift_pack_tables.h"
#include "user.pb.h"
#include "util/table.h"
#include "util/time_help.h"

int64_t NoviceSignEnd(int64_t begin) {
  using namespace Utils::TimeHelp;
  return PeriodStart(Period::day, begin + Const::GetTableConst(proto::consts::NoviceSignDurationDays) * day);
}

Task<bool> NoviceGifts::RpcReceiveNewbieSignInAward(int32_t cid) {
  return AskInto({"rpc_novice_sign_award", cid, true}, NewbieInfo);
}

bool NoviceGifts::IsClaimed(const DRNewbieReward& row) const {
  return std::ranges::count(NewbieInfo->get_rewards(), row.Id) > 0;
}

bool NoviceGifts::AllClaimed() const {
  return std::ranges::all_of(Utils::Table::LoadAll<DRNewbieReward>(),
                             [this](const DRNewbieReward& row) { return IsClaimed(row); });
}

int64_t NoviceGifts::Today() const {
  const int64_t begin = NewbieInfo->begin_time();
  return begin < 1 ? 0 : Utils::TimeHelp::OffsetDay(begin) + 1;
}
