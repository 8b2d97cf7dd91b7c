// The cells of the ruins that need no battle: events, supplies and shops.
#include "consts.pb.h"
#include "data/challenges/ruins_rules.h"
#include "framework/constants.h"
#include "localserver/calls/challenges/ruins.h"
#include "localserver/calls/challenges/ruins_floor.h"
#include "localserver/checks.h"
#include "localserver/wallet.h"
#include "tables/ruins_mode_tables.h"
#include "user.pb.h"
#include "util/contains.h"

namespace localserver {
namespace {

using namespace proto::user;
using ruins::ChoiceKind;

constexpr float kLeastRandomShare = 0.5f;  // of a random choice's Param1

// The gate for handlers of these cells: the cell must be within reach and of the expected kind.
// Reach is checked first, since at() needs a cell that exists. The player does not move yet; that
// is left to StepOntoRuinsCell.
RuinsCell& NextCell(RuinsInfo& info, int32_t grid, RuinsCellType type) {
  FloorMapData& floor = *info.mutable_season()->mutable_mapinfo();
  Require(Contains(NextRuinsCells(floor), grid));
  RuinsCell& cell = floor.mutable_cellmap()->at(grid);
  Require(cell.type() == type);
  return cell;
}

void PayCoins(RuinsInfo& info, int32_t coins) {
  Require(info.explorecoin() >= coins, errors::CostNotEnough);
  info.set_explorecoin(info.explorecoin() - coins);
}

// Leaves the bag untouched when it returns false. An event then merely reports the capsule as
// without effect, while a purchase is refused.
bool PutInBag(RuinsInfo& info, const DRExploreCapsule& capsule) {
  RuinsBag& bag = *info.mutable_season()->mutable_baginfo();
  if (!ruins::FitsInBag(bag, capsule)) return false;
  ++(*bag.mutable_items())[capsule.Id];
  return true;
}

// No choice brings the wall down. Before the first battle there is no wall to change.
void ChangeWall(RuinsClientData& wall, const ChoiceKind& kind, float share) {
  if (wall.hp() <= 0) return;
  // With 300 of 1000 hit points and a share of 0.25 of the maximum, the amount is 250: a gain
  // leads to 550, a loss to 50. From 200 the same loss would stop at 1.
  const auto amount = int64_t(share * float(kind.amount == ChoiceKind::MaxHp ? wall.hpmax() : wall.hp()));
  // The maximum goes up first, or the added hit points would be cut off at the old one.
  if (kind.raisesMax) wall.set_hpmax(std::min<int64_t>(wall.hpmax() + amount, INT32_MAX));
  wall.set_hp(std::clamp<int64_t>(wall.hp() + (kind.loss ? -amount : amount), 1, wall.hpmax()));
}

// Applies what a choice does to the coins or the wall. Returns the coins or the share, without a sign.
float ApplyAmount(CallContext& call, RuinsInfo& info, const DRExploreSubEvent& choice) {
  Require(ruins::CanAfford(choice, info.explorecoin()), errors::CostNotEnough);
  const ChoiceKind kind = ruins::KindOf(choice);
  // A random choice with a Param1 of 40 comes to between 20 and 40; others use Param1 as it
  // stands.
  const float amount = choice.Param1 * (kind.random ? call.random.Range(kLeastRandomShare, 1.0f) : 1);
  if (kind.OfHp())
    ChangeWall(*info.mutable_season()->mutable_clientdata(), kind, amount);
  else if (kind.CostsCoins())
    PayCoins(info, int32_t(amount));
  else if (kind.amount == ChoiceKind::Coins)
    Grant(call, {{ruins::CoinId, int32_t(amount)}}, "RuinsEvent");
  // Not rounded. Callers that report coins must cut it to a whole number as above, so that 37.8 is
  // both paid and shown as 37.
  return amount;
}

// The capsules that a choice gives: its gifts, and one pick from each of its lists.
IntList CheckedCapsules(const RuinsEventCellData& event, const ReqRuinsSubEventSelect& request) {
  // A choice without capsules has no selector. The empty default then stands in, and the request
  // must name no capsules either.
  const RuinsCapsuleSelector* found = Find(event.selectors(), request.id());
  const RuinsCapsuleSelector& selector = found ? *found : RuinsCapsuleSelector::default_instance();
  // The picks come in the order of the lists, exactly one for each.
  Require(request.capsuleids_size() == selector.list_size());
  IntList capsules(selector.directfetchcapsuleids().begin(), selector.directfetchcapsuleids().end());
  for (int round = 0; round < selector.list_size(); ++round) {
    // Each pick is checked against the list of its own round. The lists are drawn separately, so
    // the same capsule may be picked from two of them and is then returned twice.
    Require(Contains(selector.list(round).ids(), request.capsuleids(round)));
    capsules.push_back(request.capsuleids(round));
  }
  return capsules;
}

std::string ChooseEvent(CallContext& call) {
  const auto request = call.Read<ReqRuinsSubEventSelect>();
  RuinsInfo& info = OpenRuins(call);
  const RuinsEventCellData& event = NextCell(info, request.gridnumb(), RuinsCellType::Event).eventcelldata();
  Require(Contains(event.evtids(), request.id()));
  const auto& choice = RowOf<DRExploreSubEvent>(request.id());

  ResRuinsSubEventSelect answer;
  const float amount = ApplyAmount(call, info, choice);
  // The client cannot know what was drawn, so a random amount is sent back: as a share for the
  // wall, as coins otherwise.
  if (const ChoiceKind kind = ruins::KindOf(choice); kind.random && kind.OfHp())
    answer.set_randhppercent(amount);
  else if (kind.random)
    answer.set_randexplorecoin(int32_t(amount));
  for (const int32_t id : CheckedCapsules(event, request)) {
    // A capsule that does not fit does not spoil the choice; the client is told which ones were
    // left out.
    if (PutInBag(info, RowOf<DRExploreCapsule>(id)))
      answer.add_ids(id);
    else
      answer.add_noteffectiveids(id);
  }
  // Comes before the answer is built, so that the client sees the player already on the new cell.
  StepOntoRuinsCell(call, request.gridnumb());
  *answer.mutable_ruinsinfo() = ShownRuins(call);
  return ToJson(answer);
}

std::string ChooseSupply(CallContext& call) {
  const auto request = call.Read<ReqRuinsSupplySelect>();
  RuinsInfo& info = OpenRuins(call);
  Require(Contains(NextCell(info, request.gridnumb(), RuinsCellType::Supply).supplycelldata().evtids(),
                   request.id()));
  // The supplies' choices are stored without selectors, so only coins or the wall can change here.
  // The amount is not reported by itself, but shows in the record sent back.
  ApplyAmount(call, info, RowOf<DRExploreSubEvent>(request.id()));
  StepOntoRuinsCell(call, request.gridnumb());
  ResRuinsSupplySelect answer;
  *answer.mutable_ruinsinfo() = ShownRuins(call);
  return ToJson(answer);
}

// A purchase commits the player to this cell. Capsule 0 ends the visit.
std::string Buy(CallContext& call) {
  const auto request = call.Read<ReqRuinsShopBuy>();
  RuinsInfo& info = OpenRuins(call);
  RuinsShopCellData& shop = *NextCell(info, request.gridnumb(), RuinsCellType::Shop).mutable_shopcelldata();
  if (request.id() == 0) {
    // Leaving also lifts the commitment made by a purchase, and the cells of the next row come
    // within reach.
    StepOntoRuinsCell(call, request.gridnumb());
    return AnswerRuins(call);
  }
  Require(Contains(shop.ids(), request.id()));
  // Sold capsules stay in the list of offers, so they need this check of their own.
  Require(!Contains(shop.purchasedids(), request.id()), errors::AlreadyBought);
  const auto& capsule = RowOf<DRExploreCapsule>(request.id());
  PayCoins(info, capsule.Price);
  Require(PutInBag(info, capsule), errors::TimesMaxLimit);
  shop.add_purchasedids(capsule.Id);
  // From now on NextRuinsCells returns this cell alone. The player may buy again or refresh, but
  // can neither enter another cell nor start a battle until the visit ends.
  info.mutable_season()->mutable_mapinfo()->set_currselectgn(request.gridnumb());
  return AnswerRuins(call);
}

std::string RefreshShop(CallContext& call) {
  const int32_t grid = call.Read<ReqRuinsShopRefresh>().gridnumb();
  RuinsInfo& info = OpenRuins(call);
  const int32_t cost = NextCell(info, grid, RuinsCellType::Shop).shopcelldata().refreshcost();
  // Only a check: this method takes no coins itself, and the change to the record is left to
  // ApplyShopRefresh, which gets the finished answer.
  Require(info.explorecoin() >= cost, errors::CostNotEnough);
  ResRuinsShopRefresh answer;
  answer.set_cost(cost);
  // The price rises by the same step: with a constant of 10, the first refresh costs 10 and
  // announces 20 for the next.
  answer.set_nextrreshcost(cost + Const::GetTableConst(proto::consts::RuinsSeasonShopRefreshCost));
  // Drawn with the present bag, so a unique capsule bought since the last draw is not offered
  // again.
  for (const int32_t id : DrawRuinsShop(call, info.season().baginfo())) answer.add_ids(id);
  ruins::ApplyShopRefresh(info, grid, answer);
  return ToJson(answer);
}

// The developer console's: capsules, coins, points or medals.
std::string AddForDeveloper(CallContext& call) {
  RequireDeveloper();
  RuinsInfo& info = OpenRuins(call);
  // Each pair is an id and how many of it to add.
  for (const auto& [key, value] : PayloadTexts(call)) {
    const int32_t id = ParseNumber(key);
    const int32_t count = ParseNumber(value);
    Require(count > 0);
    // The ruins' currencies go through Grant, which also updates the season and pass totals; other
    // ids are taken for capsules.
    if (id >= ruins::CoinId && id <= ruins::MedalId) {
      Grant(call, {{id, count}}, "GM");
      continue;
    }
    // One at a time, because each copy put in the bag can use up the room for the next.
    for (int32_t i = 0; i < count; ++i)
      Require(PutInBag(info, RowOf<DRExploreCapsule>(id)), errors::TimesMaxLimit);
  }
  return AnswerRuins(call);
}

// Cells of the present floor may still offer capsules that an update has removed.
void Begin(CallContext& call) {
  // Leaves before Change, so a player without a floor gets no record from this.
  if (!call.player.Has<RuinsInfo>() || !call.player.Get<RuinsInfo>().season().has_mapinfo()) return;
  const auto drop = [](auto& ids) {
    const auto gone = [](int32_t id) { return !Utils::Table::Load<DRExploreCapsule>(id); };
    ids.erase(std::remove_if(ids.begin(), ids.end(), gone), ids.end());
  };
  FloorMapData& floor = *call.player.Change<RuinsInfo>().mutable_season()->mutable_mapinfo();
  // Only the capsules on offer are thinned out here. Events, supplies and battles that have been
  // removed are dealt with by RenewRuinsRows, which draws their rows anew.
  for (auto& [grid, cell] : *floor.mutable_cellmap()) {
    if (cell.has_shopcelldata()) drop(*cell.mutable_shopcelldata()->mutable_ids());
    if (!cell.has_eventcelldata()) continue;
    for (auto& [choice, selector] : *cell.mutable_eventcelldata()->mutable_selectors()) {
      drop(*selector.mutable_directfetchcapsuleids());
      for (auto& pick : *selector.mutable_list()) drop(*pick.mutable_ids());
    }
  }
}

constexpr CallRow kCalls[] = {
    {"rpc_ruins_sub_event_select", ChooseEvent},
    {"rpc_ruins_supply_select", ChooseSupply},
    {"rpc_ruins_shop_buy", Buy},
    {"rpc_ruins_shop_refresh", RefreshShop},
    {"rpc_ruins_add", AddForDeveloper},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .begin = Begin);

}  // namespace localserver
