// The notice at the first meeting with a kind of enemy. It goes by itself, and can be switched off for the
// day. Kinds that come together are introduced one after the other.
#include <deque>

#include "data/player/local_save.h"
#include "tables/enemy_tables.h"
#include "ui/screens/battle/hud/hud_part.h"
#include "ui/screens/levels/enemy_cells.h"
#include "util/text.h"
#include "util/time_help.h"

// Kinds reported through OnNewEnemy wait in waiting_, and CustomUpdate takes them from the front
// while the notice is hidden. Hiding is therefore what lets the next kind in, whether time_left_
// ran out or the player pressed OnClickTips. Moving to the next floor drops the queue together
// with the notice on show.
class BattleNewEnemyTips : public HudPart {
 public:
  void InitData() override {
    TheBattle().OnNewEnemy.Add(Owner(*this), [this](Row<DREnemy> enemy) { waiting_.push_back(enemy); });
    TheBattle().OnNextFloor.Add(this, &BattleNewEnemyTips::Clear);
    Hide();
  }

  void CustomUpdate(float seconds) override {
    time_left_ -= seconds;
    // Once this has hidden the notice, the check below passes, so a waiting kind is introduced in
    // the same call.
    if (time_left_ <= 0 && object().Active()) Hide();
    if (object().Active() || waiting_.empty()) return;
    Introduce(waiting_.front());
    waiting_.pop_front();
  }

  void OnClickNotTips() {
    if (NotTipsToday->Active()) return;
    waiting_.clear();
    NotTipsToday->SetActive(true);
    Global<LocalSave>().Set(&SaveData::NotShowNewEnmeyTime, Utils::TimeHelp::CurTime());
    // Leaves the tick in view for half a second before CustomUpdate hides the notice. The queue
    // was emptied above, so no kind that was already waiting follows it.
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

  void Clear() {
    waiting_.clear();
    if (object().Active()) Hide();
  }

  void Introduce(Row<DREnemy> enemy) {
    Show();
    time_left_ = ShowTime;
    NotTipsToday->SetActive(false);
    badges->Show(*enemy);
    SetEnemyIcon(*EnemyIcon, *enemy);
    SetText(EnemyName, "Battle_NewEnemy", Utils::Text::GetLanguageText(enemy->name));
    SetText(EnemyDesc, enemy->desc);
  }

  std::deque<Row<DREnemy>> waiting_;
  float time_left_ = 0;
};
REGISTER(BattleNewEnemyTips);
