#include "data/challenges/trial_tower.h"

#include "data/core/ask.h"
#include "data/heroes/heroes.h"
#include "data/levels/levels.h"
#include "inventory.pb.h"
#include "user.pb.h"

int32_t TrialTower::HeroTowerStage() const { return std::max(TrialInfo->stage(), 1); }

std::shared_ptr<const proto::inventory::Role> TrialTower::GetTowerFightHeroData() const {
  return Global<Heroes>().GetRole(*curTowerFightHeroID);
}

Task<bool> TrialTower::RpcTrialStart() {
  auto asking = Ask<proto::user::TrialStartRes>({"rpc_trial_start", *curTowerFightHeroID, true});
  const auto answer = co_await asking;
  if (!answer) co_return false;
  TrialInfo.Store(*answer);
  Global<Levels>().LevelRevive.Store(*answer);
  co_return true;
}

bool TrialTower::IsPassTrialLevel(int32_t stage) const { return TrialInfo->first_rewards().contains(stage); }
