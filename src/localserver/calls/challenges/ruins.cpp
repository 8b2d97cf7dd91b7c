// The ruins' seasons, runs and battles. The other cells are in ruins_cells.cpp, the tasks, the exchange and
// the pass in ruins_rewards.cpp.
#include "localserver/calls/challenges/ruins.h"

#include "consts.pb.h"
#include "data/challenges/ruins_rules.h"
#include "framework/constants.h"
#include "localserver/calls/challenges/ruins_floor.h"
#include "localserver/claims.h"
#include "localserver/runs.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/level_tables.h"
#include "tables/ruins_mode_tables.h"
#include "tables/saturate.h"
#include "tables/skill_tables.h"
#include "task.pb.h"
#include "user.pb.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using namespace proto::user;
using Const::GetTableConst;
namespace consts = proto::consts;

// These counters have no period of their own: RenewSeason clears them by this name when it opens a
// new season.
constexpr std::string_view kSeasonGoods = "RuinsSeasonGoods";

// The cell whose battle has been started. Whatever moves the player voids it.
struct RuinsFight {
  // Zero means that no battle is under way, so SettleRuins pays nothing for it.
  int32_t grid = 0;
  DESCRIBE(grid)
};

// Seasons follow one another without end, with a rest between them. During a rest this is the last one.
RuinsSeasonInfo SeasonAt(int64_t now) {
  // With a length of 28 days and a rest of 2, the period is 30. On day 65 after the first start,
  // passed is 2: season 3, which runs from day 60 to day 88. On day 89 passed is still 2, so
  // season 3 is returned, but closed.
  const int64_t first = GetTableConst(consts::RuinsSeasonStartTS);
  const int64_t length = GetTableConst(consts::RuinsSeasonDuration) * Utils::TimeHelp::day;
  const int64_t period = length + GetTableConst(consts::RuinsSeasonRest) * Utils::TimeHelp::day;
  RuinsSeasonInfo season;
  // The empty season returned here has isopen false, so callers treat it like a rest. The check on
  // the length also guards the division by the period below.
  if (first <= 0 || length <= 0 || now < first) return season;
  if (Utils::Table::LoadAll<DRExploreLevel>().empty()) return season;  // there are no floors to build
  const int64_t passed = (now - first) / period;
  season.set_seasonnumber(passed + 1);
  season.set_starttime(first + passed * period);
  season.set_endtime(season.starttime() + length);
  season.set_isopen(now < season.endtime());
  return season;
}

// Replaces the whole map and voids a started battle, whose cell number would otherwise point into
// the new floor. The bag must already be in its final state, because the floor's capsules are
// drawn with regard to it.
void EnterFloor(CallContext& call, RuinsUserSeasonData& season, int32_t storey) {
  season.set_currstage(storey);
  *season.mutable_mapinfo() = BuildRuinsFloor(call, storey, season.baginfo());
  call.player.Change<RuinsFight>().grid = 0;
}

// Starts again within the same season: the coins are set, not added to, and the bag and the wall
// go. The best score, the number of resets and the number of cleared runs stay. The bag is cleared
// before EnterFloor, or capsules from the old run would still be kept out of the new floor.
void BeginRuinsRun(CallContext& call, RuinsInfo& info) {
  RuinsUserSeasonData& season = *info.mutable_season();
  season.clear_point();
  season.clear_baginfo();
  season.clear_clientdata();
  info.set_explorecoin(GetTableConst(consts::RuinsSeasonInitCoin));
  EnterFloor(call, season, ruins::kFirstStorey);
}

// A pass with dates lasts until its end, over several seasons; the one without dates lasts one season.
void RenewPass(CallContext& call, RuinsPassport& pass) {
  const auto row = Utils::Table::FindItem<DRExplorePassSchedule>([&](const DRExplorePassSchedule& each) {
    return each.SeasonClosed == 0 || (each.SeasonStart <= call.now && call.now < each.SeasonClosed);
  });
  // The same dated pass goes on: only the points of the past season are cleared, while its total
  // stays. The pass without dates never ends here and is renewed below.
  if (row && row->SeasonClosed != 0 && row->Id == pass.id()) return pass.clear_currsvp();
  // Has to be collected before the pass is cleared, since PassLevels works out the levels from it.
  IntMap left;
  for (const ruins::PassLevel& level : ruins::PassLevels(pass)) {
    if (level.free == ClaimState::Claimable) AddGoods(left, level.row->FreePresents);
    if (level.paid == ClaimState::Claimable) AddGoods(left, level.row->T1Presents);
  }
  MailUnclaimed(call, left);
  pass.Clear();
  // Without a matching row the pass stays empty, with id 0.
  if (row) pass.set_id(row->Id);
}

// Only the medals are sure to outlast a season. Rewards that were left come by mail.
void RenewSeason(CallContext& call) {
  const RuinsSeasonInfo now = SeasonAt(call.now);
  // During a rest the record stays as the last season left it, and the rewards are mailed once the
  // next season opens.
  if (!now.isopen()) return;
  // Within the same season only the rows of the map may need renewal.
  if (call.player.Get<RuinsInfo>().season().seasonnumber() == now.seasonnumber()) return RenewRuinsRows(call);
  auto& info = call.player.Change<RuinsInfo>();
  if (info.createtime() == 0) info.set_createtime(call.now);
  // The tasks are read from the old season, so this must come before clear_season. A player who
  // was away from season 3 to season 6 comes through here once, with the mail for season 3.
  MailUnclaimed(call, ruins::PointTasks(info.season()));
  info.clear_season();
  info.mutable_season()->set_seasonnumber(now.seasonnumber());
  RenewPass(call, *info.mutable_passport());
  ResetCounters(call, kSeasonGoods);
  BeginRuinsRun(call, info);
}

std::string NextFloor(CallContext& call) {
  RuinsUserSeasonData& season = *OpenRuins(call).mutable_season();
  Require(season.mapinfo().currgridnumb() == ruins::kLastCell, errors::PreNotFinish);
  const int32_t from = season.currstage();
  const int32_t to = call.Read<ReqRuinsNextFloor>().storeyid();
  // Floors are climbed one at a time up to kLastStorey; the one shortcut leads from kForkStorey to
  // kHighStorey.
  Require((from < ruins::kLastStorey && to == from + 1) ||
          (from == ruins::kForkStorey && to == ruins::kHighStorey));
  RuinsClientData& wall = *season.mutable_clientdata();
  // With hpmax 1000, a wall at 120 is raised to 500 and one at 700 keeps its 700.
  wall.set_hp(std::max(wall.hp(), wall.hpmax() / 2));  // else whoever barely won could not go on
  EnterFloor(call, season, to);
  return AnswerRuins(call);
}

std::string Reset(CallContext& call) {
  RuinsInfo& info = OpenRuins(call);
  const int32_t resets = info.season().resetcount();
  Require(!ruins::AtRunStart(info.season()));
  Require(resets < ruins::kMaxResets, errors::TimesMaxLimit);
  // The price follows from the resets made before this one, so it is worked out before the count
  // goes up. The count belongs to the season and starts from zero in the next.
  Spend(call, {{Const::DiamondID, ruins::ResetCost(resets)}}, "RuinsReset");
  info.mutable_season()->set_resetcount(resets + 1);
  BeginRuinsRun(call, info);
  return AnswerRuins(call);
}

// One grant may carry coins, points and medals together. The season is renewed first, or points
// that arrive after a change of season would land in the old one and be cleared with it.
void GrantRuinsItems(CallContext& call, const IntMap& items, const std::string&) {
  RenewSeason(call);
  // The sum is formed in 64 bits, so it cannot overflow before Saturate brings it back into range.
  const auto plus = [&](int32_t held, int32_t item) { return Saturate(int64_t(held) + items.Get(item)); };
  auto& info = call.player.Change<RuinsInfo>();
  info.set_explorecoin(plus(info.explorecoin(), ruins::CoinId));
  info.set_medal(plus(info.medal(), ruins::MedalId));
  RuinsUserSeasonData& season = *info.mutable_season();
  season.set_point(plus(season.point(), ruins::ScoreId));
  // A reset clears the points of the run, but this keeps the best score of the season.
  season.set_point_max(std::max(season.point_max(), season.point()));
  RuinsPassport& pass = *info.mutable_passport();
  pass.set_pointtotal(plus(pass.pointtotal(), ruins::ScoreId));
  pass.set_currsvp(plus(pass.currsvp(), ruins::ScoreId));
}

// Hands the wall and the cards on to the next battle. The count of victories is the server's own.
void KeepBattleState(const RuinsClientData& sent, RuinsClientData& kept) {
  // The wall's values are wider than 32 bits in the message, so the upper bound has to be checked
  // here.
  Require(sent.hpmax() > 0 && sent.hpmax() <= INT32_MAX);
  // Called only for its lookup of the card; the row itself is not used.
  for (const int32_t card : sent.skillids()) RowOf<DRSkill>(card);
  *kept.mutable_skillids() = sent.skillids();
  kept.set_hpmax(sent.hpmax());
  // At least 1 is kept even if the client sends 0, because ChangeWall takes a wall without hit
  // points for one that does not exist yet.
  kept.set_hp(std::clamp<int64_t>(sent.hp(), 1, sent.hpmax()));
  kept.set_challengesuccesscount(kept.challengesuccesscount() + 1);
}

constexpr CallRow kCalls[] = {
    {"rpc_ruins_info", AnswerRuins},
    {"rpc_ruins_next_floor", NextFloor},
    {"rpc_ruins_reset", Reset},
};
constexpr GrantRow kGrants[] = {{ruins::CoinId, ruins::MedalId, GrantRuinsItems}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .grants = kGrants);

// The check comes before the renewal, so a call during a rest changes nothing. Handlers that alter
// a run start here, and can then rely on the record belonging to the open season.
RuinsInfo& OpenRuins(CallContext& call) {
  Require(SeasonAt(call.now).isopen(), errors::NotOpen);
  RenewSeason(call);
  return call.player.Change<RuinsInfo>();
}

RuinsInfo ShownRuins(CallContext& call) {
  RenewSeason(call);
  // A copy: the season's dates and the stock added below go to the client and are not stored.
  RuinsInfo info = call.player.Get<RuinsInfo>();
  *info.mutable_staticinfo() = SeasonAt(call.now);
  // Makes the field present even before the first battle, when there is no wall.
  info.mutable_season()->mutable_clientdata();
  if (!info.staticinfo().isopen()) info.mutable_season()->clear_mapinfo();
  for (const DRExploreGoods& goods : Utils::Table::LoadAll<DRExploreGoods>()) {
    RuinsExchangeItem& stock = (*info.mutable_exchangeinfo()->mutable_items())[goods.Id];
    stock.set_itemid(goods.Id);
    stock.set_limitcount(goods.Lmt_Times);
    // The stock shows how often each item was bought in its own period, as counted by the same
    // counter that limits it.
    stock.set_exchangecount(TimesUsed(call, RuinsExchangeCounter(goods)));
  }
  return info;
}

std::string AnswerRuins(CallContext& call) { return ToJson(ShownRuins(call)); }

void StepOntoRuinsCell(CallContext& call, int32_t grid) {
  FloorMapData& floor = *call.player.Change<RuinsInfo>().mutable_season()->mutable_mapinfo();
  floor.set_currgridnumb(grid);
  // Otherwise NextRuinsCells would go on offering only the shop the player has just left.
  floor.clear_currselectgn();
  call.player.Change<RuinsFight>().grid = 0;
}

Counter RuinsExchangeCounter(const DRExploreGoods& goods) {
  // The values match Lmt_Type: 0 is the season, 1 the day, and whatever else is the week.
  enum { kEachSeason, kEachDay };
  if (goods.Lmt_Type == kEachSeason) return {kSeasonGoods, goods.Id};
  return {"RuinsGoods", goods.Id, goods.Lmt_Type == kEachDay ? Period::day : Period::week};
}

// A run begun in an earlier season fails this even when a new season is open.
bool IsInRuinsSeason(CallContext& call, const Run& run) {
  const RuinsSeasonInfo season = SeasonAt(call.now);
  return season.isopen() && run.begun >= season.starttime();
}

void AdmitToRuins(CallContext& call, const DRLevel& level, Run&) {
  const FloorMapData& floor = OpenRuins(call).season().mapinfo();
  // The battle is found by its level among the cells within reach, which works because FillFight
  // puts no level twice in a row. Cells of other kinds have level id 0 here.
  const IntList next = NextRuinsCells(floor);
  const auto grid = std::ranges::find(
      next, level.Id, [&](int32_t each) { return floor.cellmap().at(each).fightcelldata().levelid(); });
  Require(grid != next.end());
  call.player.Change<RuinsFight>().grid = *grid;
}

// A defeat changes nothing, and neither does a victory when the next season has begun. Until then, the season
// in which the battle began can still grow: what it owes is paid when it is renewed.
IntMap SettleRuins(CallContext& call, const DRLevel& level, const Run&, const ArgLevelSettle& result) {
  // If a new season has begun, this builds a new floor and sets the started cell to 0, so the old
  // victory falls out at the check below.
  RenewSeason(call);
  // The cell is taken out whatever the result: the same battle cannot be paid twice, and after a
  // defeat the player must be admitted again.
  const int32_t grid = std::exchange(call.player.Change<RuinsFight>().grid, 0);
  if (!result.victory() || grid == 0) return {};
  RuinsUserSeasonData& season = *call.player.Change<RuinsInfo>().mutable_season();
  KeepBattleState(result.clientdata(), *season.mutable_clientdata());
  StepOntoRuinsCell(call, grid);
  if (grid == ruins::kLastCell && season.currstage() >= ruins::kLastStorey)
    season.set_clearedcount(season.clearedcount() + 1);
  CountTasks(call, proto::task::PassChallengeLevelCount, 1);
  // The cell's id is that of the plan its row was filled from, which sets the points. The level's
  // own goods are added to them.
  IntMap reward{
      {ruins::ScoreId, RowOf<DRExploreLevel>(season.mapinfo().cellmap().at(grid).id()).BonusPoints}};
  AddGoods(reward, level.JoinReward);
  return reward;
}

}  // namespace localserver
