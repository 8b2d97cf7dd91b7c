// The lab's stations. A station starts at level 1 without stars; at its level cap a star raises the cap. The
// lists of its row are indexed by its stars.
#include "inventory.pb.h"
#include "localserver/growth.h"
#include "localserver/heroes.h"
#include "localserver/records.h"
#include "tables/idle_reward_tables.h"
#include "user.pb.h"

namespace localserver {
namespace {

using namespace proto::inventory;

auto& Stations(CallContext& call) { return *call.player.Change<LabDatas>().mutable_datas(); }

int32_t ForStar(const IntList& column, const LabData& station) {
  Require(station.star() < std::ssize(column), errors::ConfigError);
  return column[size_t(station.star())];
}

void Unlock(CallContext& call, const DRLab& row) {
  Require(!Stations(call).contains(row.Id), errors::AlreadyBought);
  Require(call.player.Get<proto::user::LevelInfo>().level_now() > row.UnlockLevelID, errors::ChapterLock);
  PayStep(call, row.ActivateExpend, "Lab");
  Stations(call)[row.Id].set_level(1);
}

void LevelUp(CallContext& call, const DRLab& row, LabData& station) {
  Require(station.level() < ForStar(row.MaxLv, station), errors::TimesMaxLimit);
  PayStep(call, RowOf<DRLabUpgrade>(station.level(), errors::TimesMaxLimit).ItemNum, "Lab");
  station.set_level(station.level() + 1);
}

void StarUp(CallContext& call, const DRLab& row, LabData& station) {
  Require(station.star() < row.MaxStar, errors::TimesMaxLimit);
  Require(station.level() >= ForStar(row.MaxLv, station), errors::PreNotFinish);
  PayStep(call, IntMap{{ForStar(row.StarUpgradeItem, station), ForStar(row.StarUpgradeNum, station)}}, "Lab");
  station.set_star(station.star() + 1);
}

// A hero works at one station at a time. An empty id frees the station.
void SetHero(CallContext& call, LabData& station, const std::string& id) {
  const std::string hero = id.empty() ? "" : OwnedHero(call, ParseNumber(id)).role_id();
  for (auto& [key, other] : Stations(call))
    if (other.role_id() == hero) other.clear_role_id();
  station.set_role_id(hero);
}

void Act(CallContext& call, const LabReq& request) {
  const DRLab& row = RowOf<DRLab>(request.id());
  if (request.action() == LAB_UNLOCK) return Unlock(call, row);
  LabData* station = Find(Stations(call), row.Id);
  Require(station, errors::PreNotFinish);
  switch (request.action()) {
    case LAB_UPGRADE_LEVEL:
      return LevelUp(call, row, *station);
    case LAB_UPGRADE_STAR:
      return StarUp(call, row, *station);
    case LAB_SET_ROLE:
      return SetHero(call, *station, request.roleid());
    default:
      throw Refusal(errors::BadInput);
  }
}

std::string LabAction(CallContext& call) {
  const auto request = call.Read<LabReq>();
  if (request.action() != LAB_INFO) Act(call, request);
  return Record<LabDatas>(call);
}

constexpr CallRow kCalls[] = {{"rpc_lab_action", LabAction}};

}  // namespace

SERVER_GROUP(.calls = kCalls);

}  // namespace localserver
