// The panel of the gold mine: the gold still to be won, kills, escapes, and the stars that the settlement
// reports.
#include "battle/scene/kills.h"
#include "data/levels/level_preview.h"
#include "data/levels/level_rules.h"
#include "data/player/game_session.h"
#include "tables/level_tables.h"
#include "ui/screens/battle/hud/hud_part.h"

class BattleGoldLevel : public HudPart {
 public:
  void InitData() override;

  Ref<Label> GoldValueText, killEnemyCount, EnemyEscapeValueText;
  std::vector<Ref<Object>> StarList;
  std::vector<Ref<Object>> HideNodes;  // readouts that this panel replaces
  DESCRIBE(GoldValueText, killEnemyCount, EnemyEscapeValueText, StarList, HideNodes)

 private:
  void UpdateEnemyEscape();
  void UpdateKillEnemyAmount() { killEnemyCount->text = std::to_string(InBattle<Kills>().KillAmount); }
  int32_t GetCurStar() const;

  int32_t NormalEnemyNum = 0, BossEnemyNum = 0;
  int32_t TotalGoldValue = 0;  // of a run that nobody escapes from
};
REGISTER(BattleGoldLevel);

namespace {

// One star for each of these shares of escaped enemies that is not exceeded.
constexpr double kStarLimits[] = {0, 0.25, 0.5, 0.75, 0.9};

int32_t GoldFor(int32_t normal, int32_t bosses) {
  const IntMap reward = Utils::Game::GetGoldLevelRewardData(normal, bosses);
  return reward.empty() ? 0 : reward.First().second;
}

}  // namespace

void BattleGoldLevel::InitData() {
  Battle& battle = TheBattle();
  object().SetActive(battle.IsGoldMode());
  if (!battle.IsGoldMode()) return;
  for (const Ref<Object>& node : HideNodes) SetObjActive(node, false);

  const int32_t difficulty = Global<GameSession>().battleData->Difficulty;
  if (const auto row = Utils::Game::GetLevelSpecialTime(Battle::LevelType::Gold, difficulty)) {
    NormalEnemyNum = row->EnemyNum.size() > 0 ? row->EnemyNum[0] : 0;
    BossEnemyNum = row->EnemyNum.size() > 1 ? row->EnemyNum[1] : 0;
  }
  TotalGoldValue = GoldFor(NormalEnemyNum, BossEnemyNum);
  battle.OnRefreshUI.Add(this, &BattleGoldLevel::UpdateEnemyEscape);  // of a fight that goes on
  battle.OnEnemyEscaped.Add(this, &BattleGoldLevel::UpdateEnemyEscape);
  battle.OnEnemyDeadEvent.Add(this, &BattleGoldLevel::UpdateKillEnemyAmount);
  UpdateEnemyEscape();
  UpdateKillEnemyAmount();
}

void BattleGoldLevel::UpdateEnemyEscape() {
  const Kills& kills = InBattle<Kills>();
  const int32_t stars = GetCurStar();
  TheBattle().GoldLevelStar = stars;
  for (size_t i = 0; i < StarList.size(); ++i) SetObjActive(StarList[i], int32_t(i) < stars);
  const int32_t lost = GoldFor(kills.EscapeEnemyAmout - kills.EscapeBossAmount, kills.EscapeBossAmount);
  SetTextEx(EnemyEscapeValueText, std::to_string(kills.EscapeEnemyAmout));
  SetText(GoldValueText, "Battle_Bounty", std::max(0, TotalGoldValue - lost));
}

int32_t BattleGoldLevel::GetCurStar() const {
  const int32_t total = NormalEnemyNum + BossEnemyNum;
  const double escaped = total > 0 ? double(InBattle<Kills>().EscapeEnemyAmout) / total : 0;
  return int32_t(std::ranges::count_if(kStarLimits, [&](double limit) { return escaped <= limit; }));
}
