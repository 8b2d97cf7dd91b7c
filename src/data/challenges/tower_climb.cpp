/*
 * Keeps the tower record up to date through server calls and judges from it and the level tables
 * whether the top is reached or a try is waiting.
 */
#include "data/challenges/tower_climb.h"

#include "data/core/ask_into.h"
#include "data/levels/level_rules.h"
#include "data/levels/levels.h"
#include "tables/level_tables.h"
#include "user.pb.h"

Task<bool> TowerClimb::RpcNewTowerAd() {
  proto::user::RpcBuyTowerChallenges request;
  request.set_paymenttype(kTowerTryByVideo);
  return AskInto<proto::user::RpcBuyTowerChallenges>({"rpc_tower_climb_buy_times", request, true},
                                                     newTowerInfo);
}

bool TowerClimb::ReachedTop() const { return newTowerInfo->stageid() >= Utils::Game::GetTowerMaxCount(); }

bool TowerClimb::HasUnusedRun() const {
  // The unused run may belong to another mode, so its level's type decides; an id without a level
  // row means no.
  const auto level = Utils::Table::Load<DRLevel>(Global<Levels>().UnusedRun());
  return level && Utils::Game::TypeOf(*level) == LevelType::Tower;
}

Task<bool> TowerClimb::RpcNewTowerInfo(bool overlay) {
  return AskInto({"rpc_tower_climb_get_info", "", overlay}, newTowerInfo);
}

// Only success counts, even with an empty answer; newTowerInfo is not updated.
Task<bool> TowerClimb::RpcNewTowerStart() {
  const auto answer = co_await AskText({"rpc_tower_climb_start", "", true});
  co_return answer.has_value();
}
