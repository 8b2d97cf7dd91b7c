#include "ui/screens/challenges/challenge_tower.h"

#include "data/challenges/tower_climb.h"
#include "data/levels/level_entry.h"
#include "data/levels/level_rules.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "tables/level_tables.h"
#include "tables/tower_tables.h"
#include "ui/screens/challenges/ui_challenge.h"
#include "user.pb.h"
#include "util/random.h"

REGISTER(ChallengeTower);

void ChallengeTower::Open() {
  TowerClimb& tower = Global<TowerClimb>();
  adButton->SetActive(false);
  if (tower.newTowerInfo.Loaded()) RefreshUI();
  tower.newTowerInfo.Changed.Add(this, &ChallengeTower::RefreshUI);
  Spawn(tower.RpcNewTowerInfo(false));
}

void ChallengeTower::RefreshUI() {
  const TowerClimb& tower = Global<TowerClimb>();
  const auto& record = *tower.newTowerInfo;
  SetText(history, "TowerTimes", record.totalstage());
  SetText(times, "TowerRecord", record.dailychallengesleftcount());
  enter->grey = !tower.HasUnusedRun() && (record.dailychallengesleftcount() < 1 || tower.ReachedTop());
  const auto rules = Utils::Game::GetLevelTypeTable(LevelType::Tower);
  adButton->SetActive(rules && record.adwatchcount() < rules->AdEnergy && !tower.ReachedTop());
}

void ChallengeTower::OnClickEnter() {
  const TowerClimb& tower = Global<TowerClimb>();
  if (!tower.newTowerInfo.Loaded()) return;
  if (tower.HasUnusedRun()) return Spawn(Utils::Game::RequestEnterUnusedFight());
  if (tower.newTowerInfo->dailychallengesleftcount() < 1) return Utils::UI::OpenUITips("NoTimes", true);
  if (tower.ReachedTop()) return Utils::UI::OpenUITips("Today_TowerFloorMax", true);
  const int32_t level = Utils::RandomList(Utils::Table::Load<DRChallengeData>(1)->LevelGroups);
  Spawn(Utils::Game::RequestEnterDailyFight(level, {}));
  ChannelLogic::SendShuShuEvent(
      "challenge_enter",
      {{"change_id", std::to_string(tower.newTowerInfo->totalstage())}, {"change_name", "tower"}});
}

void ChallengeTower::OnClickHelp() {
  UIChallenge::ShowTips("TowerChallenge_Title", "TowerChallenge_Content");
}
void ChallengeTower::OnClickBuy() { Utils::UI::OpenUI("UITowerInfo", false); }
