// A new player's sign-in. It begins on the day on which its function opens.
#include "data/tasks/novice_gifts.h"

#include "consts.pb.h"
#include "localserver/checks.h"
#include "localserver/claims.h"
#include "localserver/functions.h"
#include "localserver/records.h"
#include "localserver/wallet.h"
#include "tables/gift_pack_tables.h"
#include "user.pb.h"
#include "util/contains.h"
#include "util/event_days.h"

namespace localserver {
namespace {

using proto::user::NoviceSign;

void BeginWhenOpen(CallContext& call, TaskProgressStep) {
  // Runs on every counted step, whatever its kind; begin_time doubles as the mark that the sign-in
  // has begun, so the start is set and pushed once.
  if (call.player.Get<NoviceSign>().begin_time() > 0) return;
  if (!HasOpened(call, Const::TableDefine::Function::NoviceSignIn)) return;
  auto& info = call.player.Change<NoviceSign>();
  info.set_begin_time(call.now);
  PushRecord(call, proto::consts::NoviceSignUpdate, info);
}

std::string ClaimDay(CallContext& call) {
  const auto& gift = RowOf<DRNewbieReward>(PayloadNumber(call));
  auto& info = call.player.Change<NoviceSign>();
  // Tested before the end, which is reckoned from begin_time and means nothing while that is 0.
  Require(info.begin_time() > 0, errors::NotOpen);
  Require(call.now < NoviceSignEnd(info.begin_time()), errors::OutDate);
  // Days that have passed stay claimable until the end, and only later ones are refused: on day 3
  // the gifts of days 1 to 3 can be taken, in any order.
  RequireClaimable(gift.Day <= Utils::TimeHelp::DayNumber(info.begin_time(), call.now),
                   Contains(info.get_rewards(), gift.Id));
  info.add_get_rewards(gift.Id);
  GrantAward(call, gift.Award, "NewSignIn");
  return Record<NoviceSign>(call);
}

void Ends(CallContext& call) {
  const int64_t end = NoviceSignEnd(call.player.Get<NoviceSign>().begin_time());
  // Hands over the call's own handler with the ids of all gifts, so the conditions for a claim are
  // written down only in ClaimDay.
  MailInstead(call, end, {{ClaimDay, IdsOf(Utils::Table::LoadAll<DRNewbieReward>())}});
}

constexpr CallRow kCalls[] = {{"rpc_novice_sign_award", ClaimDay}};
constexpr StorageRow kStorage[] = {{"user", ListRecord<NoviceSign>}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .storage = kStorage, .ends = Ends, .count = BeginWhenOpen);

}  // namespace localserver
