// The screen of a battle that was won. Its stars tell how well the wall has held. It also ends every climb of
// the tower, where it tells how high that went.
#include "battle/battle.h"
#include "battle/modes/tower_run.h"
#include "battle/scene/kills.h"
#include "battle/units/wall.h"
#include "framework/enumerations/sounds.h"
#include "framework/sound/logic_sound.h"
#include "platform/analytics.h"
#include "ui/screens/battle/result/level_result.h"

using ControllerUILevelVictory = EmptyController<DataLevelResult>;

class UILevelVictory : public LevelResult {
 public:
  void OnInitDisplay() override {
    ChannelLogic::SendShuShuPageEvent("7-0");
    const Ref<Battle> battle = Battle::Instance();
    const bool trial = battle && battle->gameMode == GameMode::Trial;
    SetObjActive(TrialGoBtn, trial);
    SetObjActive(leaveTrialBtn, trial);
    SetObjActive(okBtn, !trial);
    const bool left = battle && battle->initiativeLeave;  // a climb or the gold mine
    if (battle && (left || !battle->IsVictory)) SetText(title, "Battle_ResultFightOver");
    // From the gold mine.
    const bool escaped = battle && InBattle<Kills>().EscapeBossAmount > 0;
    if (escaped) SetText(title, "Battle_ResultBossEscaped");
    confetti->SetActive(!escaped && !left);
    Present(true, RefreshStar());
  }
  void PlayOpenSound() override { Utils::Sound::PlaySound(AudioIDType::BattleVictory); }
  Task<> OnClickTrialGoOn() {
    TheBattle().ChangeFightTimeSpeed(1);
    const bool opened = co_await Utils::UI::OpenUI("UIHeroTower").Opened();
    if (opened) CloseSelf();
  }

  Ref<Label> title;
  Ref<Object> confetti;
  Ref<Object> TrialGoBtn, leaveTrialBtn, okBtn;
  Ref<Object> StarNode, GoldStarNode;  // three stars, and the five of the gold mine
  std::vector<Ref<Object>> Stars, GoldStars;
  Ref<Label> wallLabel;  // what is left of the wall, by which the three stars go
  Ref<Object> ClimbNode, NewRecord;
  Ref<Label> climbedLabel, highestLabel;  // floors of this climb, and of all together
  DESCRIBE_MORE(LevelResult, title, confetti, TrialGoBtn, leaveTrialBtn, okBtn, StarNode, GoldStarNode, Stars,
                GoldStars, wallLabel, ClimbNode, NewRecord, climbedLabel, highestLabel)
  ACTIONS_MORE(LevelResult, OnClickTrialGoOn)

 private:
  std::vector<Ref<Object>> RefreshStar();  // returns those that are lit
  void ShowClimb(const TowerRun& run);
};
SCREEN(UILevelVictory);

namespace {

constexpr int32_t kAllStars = 3;
constexpr double kTwoStarWall = 0.5;  // share of its hit points

double WallLeft(const Battle& battle) {
  return battle.wall ? std::max(double(battle.wall->Hp) / double(battle.wall->MaxHp()), 0.0) : 0;
}

int32_t StarsOf(const Battle& battle) {
  if (battle.IsGoldMode()) return battle.GoldLevelStar;
  if (battle.IsGuildMode()) return kAllStars;
  const double share = WallLeft(battle);
  return share >= 1 ? kAllStars : share >= kTwoStarWall ? 2 : share > 0 ? 1 : 0;
}

}  // namespace

std::vector<Ref<Object>> UILevelVictory::RefreshStar() {
  const Ref<Battle> battle = Battle::Instance();
  const bool gold_mine = battle && battle->IsGoldMode();
  const bool tower = battle && battle->IsTowerMode();
  StarNode->SetActive(!gold_mine && !tower);
  GoldStarNode->SetActive(gold_mine);
  ClimbNode->SetActive(tower);
  if (tower) ShowClimb(InBattle<TowerRun>());

  const int32_t earned = battle ? StarsOf(*battle) : 0;
  if (battle) SetTextEx(wallLabel, std::to_string(std::max(1, int32_t(WallLeft(*battle) * 100))) + "%");
  wallLabel->object().parent()->SetActive(battle && !battle->IsGuildMode());
  std::vector<Ref<Object>> lit;
  for (const Ref<Object>& star : gold_mine ? GoldStars : Stars) {
    star->SetActive(int32_t(lit.size()) < earned);
    if (star->Active()) lit.push_back(star);
  }
  return lit;
}

void UILevelVictory::ShowClimb(const TowerRun& run) {
  SetTextEx(climbedLabel, std::to_string(run.FloorsClimbed()));
  SetTextEx(highestLabel, std::to_string(run.FloorsOfAllRuns()));
  NewRecord->SetActive(run.FloorsClimbed() > 0);  // each climb begins where the last one has ended
}
