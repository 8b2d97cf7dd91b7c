// The notice at the first meeting with a kind of enemy. It goes by itself, and can be switched off for the
// day. It would hide a boss, so there is none while one fights; his bar has a button that tells about him.
#include "battle/ui/hud/hud_part.h"
#include "battle/waves/enemies_spawn.h"
#include "data/player/local_save.h"
#include "tables/enemy_tables.h"
#include "ui/screens/levels/enemy_cells.h"
#include "util/text.h"
#include "util/time_help.h"

class BattleNewEnemyTips : public HudPart {
 public:
  void InitData() override {
    TheBattle().OnNewEnemy.Add(this, &BattleNewEnemyTips::Introduce);
    TheBattle().OnNextFloor.Add(this, &BattleNewEnemyTips::OnClickTips);
    Hide();
  }

  void CustomUpdate(float seconds) override {
    time_left_ -= seconds;
    if ((time_left_ <= 0 || BossFights()) && object().Active()) Hide();
  }

  void OnClickNotTips() {
    if (NotTipsToday->Active()) return;
    NotTipsToday->SetActive(true);
    Global<LocalSave>().Set(&SaveData::NotShowNewEnmeyTime, Utils::TimeHelp::CurTime());
    time_left_ = kTickShowTime;
  }
  void OnClickTips() { Hide(); }

  Ref<Image> EnemyIcon;
  Ref<Label> EnemyName, EnemyDesc;
  Ref<EnemyBadges> badges;
  Ref<Object> NotTipsToday;  // the tick
  float ShowTime = 10;
  DESCRIBE(EnemyIcon, EnemyName, EnemyDesc, badges, NotTipsToday, ShowTime)
  ACTIONS(OnClickNotTips, OnClickTips)

 private:
  static constexpr float kTickShowTime = 0.5f;

  static bool BossFights() { return TheBattle().enemiesSpawn->BossFighting; }

  void Introduce(Row<DREnemy> enemy) {
    if (!enemy || BossFights()) return;
    Show();
    time_left_ = ShowTime;
    NotTipsToday->SetActive(false);
    badges->Show(*enemy);
    SetEnemyIcon(*EnemyIcon, *enemy);
    SetText(EnemyName, "Battle_NewEnemy", Utils::Text::GetLanguageText(enemy->name));
    SetText(EnemyDesc, enemy->desc);
  }

  float time_left_ = 0;
};
REGISTER(BattleNewEnemyTips);
