// The gold and the kills of the run; in developer builds also the number of living enemies.
#include "battle/drops/pickups.h"
#include "battle/scene/kills.h"
#include "framework/build_settings.h"
#include "ui/screens/battle/hud/hud_part.h"

class BattleCounters : public HudPart {
 public:
  // Subscribes to the battle's events, then fills the labels once by hand, so that they are right
  // before the first event arrives.
  void InitData() override {
    Battle& battle = TheBattle();
    battle.OnRefreshUI.Add(this, &BattleCounters::OnRefreshUI);
    battle.OnGoldUpdateEvent.Add(this, &BattleCounters::OnGoldUpdateEvent);
    battle.OnEnemyDeadEvent.Add(this, &BattleCounters::OnEnemyDeadEvent);
    const bool developer = App::State<BuildSettings>().GM;
    SetObjActive(EnemyAmountLabel, developer);
    // Without this subscription nothing writes to the label, which is hidden in other builds.
    if (developer) battle.OnEnemyAmountUpdateEvent.Add(this, &BattleCounters::OnEnemyAmountUpdateEvent);
    OnRefreshUI();
  }

  Ref<Label> goldLabel, killEnemyLabel, EnemyAmountLabel;
  DESCRIBE(goldLabel, killEnemyLabel, EnemyAmountLabel)

 private:
  void OnRefreshUI() {
    OnGoldUpdateEvent(InBattle<Pickups>().Gold);
    // Passing true makes the handler write the current total; no kill is added here.
    OnEnemyDeadEvent(true);
  }
  void OnGoldUpdateEvent(int32_t count) { goldLabel->text = std::to_string(count); }
  void OnEnemyAmountUpdateEvent(int32_t count) { EnemyAmountLabel->text = std::to_string(count); }
  void OnEnemyDeadEvent(bool heroKill) {
    // The total is read afresh instead of being counted up here, so a missed event cannot leave
    // the label behind for good. Other deaths leave the text as it is.
    if (heroKill) killEnemyLabel->text = std::to_string(InBattle<Kills>().KillAmount);
  }
};
REGISTER(BattleCounters);
