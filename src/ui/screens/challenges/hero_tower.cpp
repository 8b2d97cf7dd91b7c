// The hero trial: the ladder of stages with their first rewards, the boss of the next one, and the heroes of
// whom one fights him. Choosing a hero also puts him into the trial's line-up.
#include "battle/battle.h"
#include "data/challenges/trial_tower.h"
#include "data/heroes/heroes.h"
#include "data/levels/level_entry.h"
#include "data/levels/level_preview.h"
#include "data/levels/level_rules.h"
#include "data/player/rewards.h"
#include "framework/tips.h"
#include "inventory.pb.h"
#include "tables/enemy_tables.h"
#include "tables/hero_tables.h"
#include "tables/level_tables.h"
#include "tables/trial_level_tables.h"
#include "ui/framework/screen.h"
#include "ui/screens/levels/enemy_cells.h"
#include "ui/widgets/portraits.h"
#include "ui/widgets/reward_row.h"
#include "user.pb.h"
#include "util/collections.h"
#include "util/short_text.h"

namespace {

TrialTower& Trial() { return Global<TrialTower>(); }

// The ladder also opens over the result of a battle, where what is granted would wait for the main screen.
Task<> ShowAtOnce(std::function<Task<bool>()> claim) {
  auto rewards = Global<Rewards>().Hold();
  const bool claimed = co_await claim();
  if (claimed) Global<Rewards>().ShowUIAward(rewards.Take());
}

// All stages that need no fight, and what waits for their first pass.
Task<bool> SweepAll() {
  const int32_t first = Trial().HeroTowerStage();
  for (int32_t stage = first; stage == Trial().HeroTowerStage() && Trial().MaySweep(); ++stage) {
    if (!co_await Trial().RpcTrialSweep()) break;
    if (Trial().TrialFirstRewardState(stage) == TrialTower::RewardState::Collect)
      co_await Trial().RpcTrialFirstReward(stage);
  }
  co_return Trial().HeroTowerStage() > first;
}

}  // namespace

struct TrialStageModel {
  Row<DRTrialLevel> stage;
};

class TrialStageItem : public OSAItem<TrialStageModel> {
 public:
  void UpdateViews() override {
    using enum TrialTower::RewardState;
    const auto state = Trial().TrialFirstRewardState(data->stage->Id);
    SetText(title, "TrialTowerLevel", data->stage->Id);
    SetText(kind, state == Received ? "Challenge_TrialReward" : "Challenge_TrialFirstReward");
    rewards->Show(state == Received ? data->stage->NormalTreasure : data->stage->FirstTreasure);
    SetTextEx(meantFor, state == Lock ? Utils::Game::MeantForText(LevelType::Trial, data->stage->Id) : "");
    current->SetActive(data->stage->Id == Trial().HeroTowerStage());
    claim->SetActive(state == Collect);
    passed->SetActive(state == Received && data->stage->Id < Trial().HeroTowerStage());
  }
  Task<> OnClickClaim() {
    return ShowAtOnce([stage = data->stage->Id] { return Trial().RpcTrialFirstReward(stage); });
  }

  Ref<Label> title, kind, meantFor;
  Ref<RewardRow> rewards;
  Ref<Object> current, claim, passed;
  DESCRIBE(title, kind, meantFor, rewards, current, claim, passed)
  ACTIONS(OnClickClaim)
};
CELL(TrialStageModel, TrialStageItem);

struct TrialHeroModel {
  Row<DRRole> role;
  int32_t level;
  Action<int32_t> choose;
};

class TrialHeroItem : public OSAItem<TrialHeroModel> {
 public:
  void UpdateViews() override {
    Utils::Game::SetRoleIcon(head, data->role);
    SetTextEx(level, Utils::Text::LevelText(data->level));
    SetText(battles, "Challenge_TrialBattles", Trial().GetTrialHeroCount(data->role->Id));
    chosen->SetActive(data->role->Id == *Trial().curTowerFightHeroID);
  }
  void OnClickHero() { data->choose(data->role->Id); }

  Ref<Image> head;
  Ref<Label> level, battles;
  Ref<Object> chosen;
  DESCRIBE(head, level, battles, chosen)
  ACTIONS(OnClickHero)
};
CELL(TrialHeroModel, TrialHeroItem);

struct DataUIHeroTower {};

class ControllerUIHeroTower : public IUIDisplayDataController<DataUIHeroTower> {
  Task<> OnInitDisplayData() override {
    const bool loaded = co_await Trial().RpcTrialInfo();
    if (!loaded) CallOff();
  }
};

class UIHeroTower : public UIDisplay<DataUIHeroTower> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override;
  void OnClickFight();
  Task<> OnClickSweep();

  Ref<OSAListAdapter> stages;
  Ref<UILevelInfoPageMonsterItem> boss;
  Ref<OSAGridAdapter> heroes;
  Ref<Object> fightBtn, sweepBtn, allPassed;
  DESCRIBE(stages, boss, heroes, fightBtn, sweepBtn, allPassed)
  ACTIONS(OnClickFight, OnClickSweep)

 private:
  void Refresh();
  Task<> Choose(int32_t role);
  static bool IsTired();  // the chosen hero has no battle left today

  int32_t stage_ = 0;  // to which the ladder has scrolled
};
SCREEN(UIHeroTower);

void UIHeroTower::OnInitDisplay() {
  Trial().TrialInfo.Changed.Add(this, &UIHeroTower::Refresh);
  Refresh();
  for (int i = 0; i < heroes->Count(); ++i)
    if (heroes->Item<TrialHeroModel>(i).role->Id == *Trial().curTowerFightHeroID) heroes->ScrollTo(i);
  for (int i = 0; i < stages->Count(); ++i)
    if (Trial().TrialFirstRewardState(stages->Item<TrialStageModel>(i).stage->Id) ==
        TrialTower::RewardState::Collect)
      return stages->ScrollTo(i);
}

// After a battle there is nothing left below the ladder.
void UIHeroTower::OnClickBackGround() {
  CloseSelf();
  if (const auto battle = Battle::Instance()) battle->ReturnMainScene(true);
}

void UIHeroTower::Refresh() {
  std::vector<TrialStageModel> ladder;
  for (const DRTrialLevel& stage : Utils::Table::LoadAll<DRTrialLevel>()) ladder.push_back({&stage});
  stages->SetItems(std::move(ladder));
  constexpr int32_t kStagesAbove = 1;
  const int32_t stage = Trial().HeroTowerStage();
  if (std::exchange(stage_, stage) != stage) stages->ScrollTo(std::max(0, stage - 1 - kStagesAbove));
  std::vector<TrialHeroModel> owned;
  for (const DRRole& role : Utils::Table::LoadAll<DRRole>())
    if (const auto hero = Global<Heroes>().GetRole(role.Id); hero && hero->active())
      owned.push_back({&role, hero->level(), {this, &UIHeroTower::Choose}});
  Utils::Collections::StableSort(owned, [](const TrialHeroModel& hero) { return -hero.level; });
  heroes->SetItems(std::move(owned));
  const auto level = Trial().curTowerLevel();
  boss->object().SetActive(bool(level));
  if (level) boss->Setup(Row<DREnemy>(Utils::Game::GetLevelPreviewEnemys(*level).front()));
  allPassed->SetActive(Trial().IsPassAllTrial());
  fightBtn->SetActive(!Trial().IsPassAllTrial());
  sweepBtn->SetActive(Trial().MaySweep());
  fightBtn->Get<engine::Image>().grey = IsTired();
}

// A full line-up makes room by dropping its first member.
Task<> UIHeroTower::Choose(int32_t role) {
  if (!Trial().InLineUp(role)) {
    const IntList before = *Trial().TowerHeroListInBattle;
    if (before.size() >= TrialTower::MaxTowerHeroCount) Trial().SelectTowerHeroInBattle(before.front());
    Trial().SelectTowerHeroInBattle(role);
    const bool saved = co_await Trial().RpcTrialSaveTeam();
    if (!saved) {
      *Trial().TowerHeroListInBattle = before;
      co_return;
    }
  }
  *Trial().curTowerFightHeroID = role;
  Refresh();
}

// A battle that was used up and never fought can still be.
bool UIHeroTower::IsTired() {
  const int32_t hero = *Trial().curTowerFightHeroID;
  return hero != 0 && Trial().GetTrialHeroCount(hero) <= 0 && !Trial().HasUnusedRun();
}

void UIHeroTower::OnClickFight() {
  if (IsTired())
    Utils::UI::OpenUITips("Challenge_TrialTired", true);
  else
    Spawn(Utils::Game::RequestEnterHeroTower());
}

// Nobody fights, but the sweep is booked on the chosen hero: without one, on the first.
Task<> UIHeroTower::OnClickSweep() {
  if (*Trial().curTowerFightHeroID == 0) co_await Choose(heroes->Item<TrialHeroModel>(0).role->Id);
  co_await ShowAtOnce(SweepAll);
}
