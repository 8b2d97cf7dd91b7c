// The season pass: seasons without end, their experience, rewards and paid tiers.
#include "activity.pb.h"
#include "consts.pb.h"
#include "framework/constants.h"
#include "framework/enumerations/functions.h"
#include "framework/enumerations/shop.h"
#include "localserver/calls/offers/pass_claim.h"
#include "localserver/functions.h"
#include "localserver/mail.h"
#include "localserver/season.h"
#include "localserver/store.h"
#include "localserver/wallet.h"
#include "tables/season_tables.h"
#include "tables/shop_tables.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using namespace proto::activity;

// The running season, else the next. After its last row the schedule starts over.
SeasonInfo SeasonAt(int64_t now) {
  const auto rows = Utils::Table::LoadAll<DRSeasonSchedule>();
  SeasonInfo season;
  if (rows.empty()) return season;
  const int64_t period = int64_t(rows.back().SeasonClosed) - rows.front().SeasonStart;
  Require(period > 0, errors::ConfigError);
  const int64_t rounds = std::max<int64_t>(0, now - rows.front().SeasonStart) / period;
  const int64_t shift = rounds * period;
  const auto row = std::ranges::find_if(rows, [&](auto& each) { return now < each.SeasonClosed + shift; });
  season.set_season(int32_t(rounds * std::ssize(rows) + (row - rows.begin()) + 1));
  season.set_type(row->RewardType);
  season.set_start_time(row->SeasonStart + shift);
  season.set_end_time(row->SeasonClosed + shift);
  return season;
}

// Marks a reward that is due as claimed and returns it. The last step pays all the repeats that are due.
IntMap Collect(SeasonPassList& pass, const DRSeasonReward& step, int32_t gear) {
  if (!step.Loop) {
    MarkClaimed(*pass.mutable_list(), step.Id, gear);
    return PresentsOf(step, gear);
  }
  const int32_t times = LoopClaimsDue(pass, step);
  pass.mutable_list()->set_cyc_times(pass.list().cyc_times() + times);
  return Times(step.FreePresents, times);
}

IntMap CollectAll(SeasonPassList& pass) {
  IntMap due;
  for (const SeasonClaim& claim : SeasonClaims(pass)) AddGoods(due, Collect(pass, *claim.step, claim.gear));
  return due;
}

// The pass of a season that begins. A wrong date may have ended it before: then it counts again, with all
// that was bought for it.
SeasonPassList PassOf(CallContext& call, const SeasonInfo& season) {
  auto& ended = call.player.Change<Pieces<SeasonPassList>>().all;
  const auto found = ended.extract(std::to_string(season.start_time()));
  SeasonPassList pass;
  if (found) pass = found.mapped();
  *pass.mutable_season() = season;
  pass.set_level(std::max(pass.level(), 1));
  pass.mutable_list();
  return pass;
}

void KeepEnded(CallContext& call, const SeasonPassList& pass) {
  constexpr size_t kKept = 4;
  auto& ended = call.player.Change<Pieces<SeasonPassList>>().all;
  ended[std::to_string(pass.season().start_time())] = pass;
  const auto begin = [](const auto& each) { return each.second.season().start_time(); };
  if (ended.size() > kKept) ended.erase(std::ranges::min_element(ended, {}, begin));
}

// What a player has left unclaimed at a season's end comes by mail. Who has not heard of seasons yet gets
// none for the first level, which needs no experience.
void Renew(CallContext& call) {
  const SeasonInfo season = SeasonAt(call.now);
  auto& pass = call.player.Change<SeasonPassList>();
  const int32_t ended = pass.season().season();
  // A new version may have moved a season, or removed earlier ones, by which it is counted.
  const bool moved = ended == season.season() && season.start_time() < pass.season().end_time();
  if (moved || pass.season().start_time() == season.start_time()) {
    *pass.mutable_season() = season;
    return;
  }
  // The clock was set back over the season's beginning, which is not to come a second time.
  const SeasonInfo next = SeasonAt(call.now + Utils::TimeHelp::kDaysAhead * Utils::TimeHelp::day);
  if (pass.season().start_time() == next.start_time()) return;
  const bool concerned = HasOpened(call, Const::TableDefine::Function::Season) || pass.level() > 1 ||
                         !pass.list().gear().empty();
  if (const IntMap left = CollectAll(pass); concerned && !left.empty())
    SendMail(call, {.key = "Offer_SeasonMail", .args = {std::to_string(ended)}, .attachments = left});
  SeasonPassList next_pass = PassOf(call, season);
  // Back from a wrong date: what was bought under it is for the season in which the player really is.
  if (season.start_time() < pass.season().start_time()) {
    auto& bought = *pass.mutable_list()->mutable_gear();
    next_pass.mutable_list()->mutable_gear()->insert(bought.begin(), bought.end());
    bought.clear();
  }
  if (ended > 0) KeepEnded(call, pass);
  pass = next_pass;
  if (ended > 0) PushRecord(call, proto::consts::SeasonPassUpdate, pass);
}

// What is claimed for a player who was away counts for the season in which he played last.
bool Running(CallContext& call) {
  if (!call.mailed) Renew(call);
  const SeasonPassList& pass = call.player.Get<SeasonPassList>();
  return !SeasonSteps(pass).empty() && call.now >= pass.season().start_time();
}

SeasonPassList& OpenSeason(CallContext& call) {
  Require(Running(call), errors::NotOpen);
  return call.player.Change<SeasonPassList>();
}

// Levels go on beyond the last step for as long as that repeats.
void Climb(SeasonPassList& pass, int32_t exp) {
  const DRSeasonReward& last = *SeasonSteps(pass).back();
  const int32_t top = last.Level + (last.Loop ? last.Times - 1 : 0);
  pass.set_exp(pass.exp() + exp);
  while (pass.level() < top && pass.exp() >= SeasonLevelExp(pass)) {
    pass.set_exp(pass.exp() - SeasonLevelExp(pass));
    pass.set_level(pass.level() + 1);
  }
  pass.set_exp(std::min(pass.exp(), SeasonLevelExp(pass)));
}

IntMap CollectNamed(SeasonPassList& pass, const PassClaim& claim) {
  IntMap due;
  for (const int32_t id : claim.steps) {
    const auto& step = RowOf<DRSeasonReward>(id);
    Require(step.Type == pass.season().type(), errors::OutDate);  // of the season that has just ended
    if (step.Loop)
      Require(claim.gear == Gear::Free && LoopClaimsDue(pass, step) > 0, errors::NoRewardFind);
    else
      RequireClaimable(pass.list(), id, claim.gear, pass.level() >= step.Level);
    AddGoods(due, Collect(pass, step, claim.gear));
  }
  return due;
}

void Claim(CallContext& call, const std::string& extra) {
  SeasonPassList& pass = OpenSeason(call);
  const IntMap due = extra.empty() ? CollectAll(pass) : CollectNamed(pass, PassClaim(ParseTexts(extra)));
  Require(!due.empty(), errors::NoRewardFind);
  GrantAward(call, due, "SeasonPass");
}

void BuyLevel(CallContext& call) {
  SeasonPassList& pass = OpenSeason(call);
  Require(InstantUnlockPrice(pass) > 0, errors::TimesMaxLimit);
  Spend(call, {{Const::DiamondID, InstantUnlockPrice(pass)}}, "SeasonPassLevel");
  Climb(pass, InstantUnlockExp(pass));
}

const SeasonPassList& Shown(CallContext& call) {
  Renew(call);
  return call.player.Get<SeasonPassList>();
}

std::string Act(CallContext& call) {
  const auto request = call.Read<ReqSeasonPass>();
  if (request.action() == ONECLICK)
    Claim(call, request.extra());
  else if (request.action() == BUYEXP)
    BuyLevel(call);
  else
    Require(request.action() == GET);
  RspSeasonPass answer;
  *answer.mutable_list() = Shown(call);
  return ToJson(answer);
}

bool Sell(CallContext& call, const DRShop& row) {
  if (row.Type != int32_t(Const::TableDefine::StoreType::SeasonOrder)) return false;
  SeasonPassList& pass = OpenSeason(call);
  Require(OrderTime(call) >= pass.season().start_time(), errors::OutDate);  // it was for the last season
  const IntList& packs = ScheduleOf(pass.season().season())->ShopID;
  const auto pack = std::ranges::find(packs, row.Id);
  Require(pack != packs.end(), errors::NotOpen);
  const auto gear = int32_t(pack - packs.begin()) + 1;
  Require(!OwnsGear(pass.list(), gear), errors::AlreadyBought);
  MarkBought(*pass.mutable_list(), gear);
  return true;
}

constexpr CallRow kCalls[] = {{"rpc_season_pass", Act}};
constexpr CallRow kAfterPurchase[] = {
    {"SeasonPassList", [](CallContext& call) { return ToJson(Shown(call)); }}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .new_day = Renew, .sell = Sell, .after_purchase = kAfterPurchase);

void GrantSeasonExp(CallContext& call, int32_t exp) {
  if (exp <= 0 || !Running(call)) return;
  auto& pass = call.player.Change<SeasonPassList>();
  Climb(pass, exp);
  PushRecord(call, proto::consts::SeasonPassUpdate, pass);
}

}  // namespace localserver
