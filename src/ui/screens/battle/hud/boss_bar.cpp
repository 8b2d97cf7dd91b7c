// The hit points of the bosses on the field, with the name, icon and shield of a single one.
#include "battle/enemies/enemy.h"
#include "battle/scene/battle_popup.h"
#include "battle/scene/targets.h"
#include "battle/waves/enemies_spawn.h"
#include "data/player/analytics_milestones.h"
#include "tables/enemy_tables.h"
#include "tables/function_unlock_tables.h"
#include "ui/screens/battle/hud/hud_part.h"
#include "ui/screens/levels/enemy_cells.h"

// Two hooks share the work. UpdateGameSecond decides whether the bar shows and sets the name and
// icon from the first boss; UpdateTenthFrame refreshes hit points and shield while it is visible,
// and passes the rounded share on to the battle as BossHpRate.
class BossBar : public HudPart {
 public:
  void InitData() override { Hide(); }
  void UpdateGameSecond() override;
  void UpdateTenthFrame() override;
  void OnBossInfoBtnClick();

  Ref<Slider> slider;
  Ref<Label> BossNameLabel;
  Ref<Image> BossInfo;  // the icon
  Ref<Object> BossInfoTipsPos;
  Ref<Object> BossSheildAmount;
  Ref<Label> shieldLabel;
  DESCRIBE(slider, BossNameLabel, BossInfo, BossInfoTipsPos, BossSheildAmount, shieldLabel)
  ACTIONS(OnBossInfoBtnClick)

 private:
  void Update() override;

  Row<DREnemy> pictured_;
};
REGISTER(BossBar);

void BossBar::UpdateGameSecond() {
  const auto& bosses = InBattle<Targets>().BossEnemys;
  if (!TheBattle().enemiesSpawn->InBassWave || bosses.empty()) {
    AFMD_NewUserLivingTime(TheBattle().FightTime());
    return Hide();
  }
  const LifeRef<Enemy> first = bosses.front();
  if (!first || first->IsDead) return Hide();

  if (bosses.size() > 1)
    SetTextEx(BossNameLabel, "");
  else
    SetText(BossNameLabel, first->EnemyName());
  // The exchange stores the new row and returns the old one, so the icon is set again only when
  // the first boss is of another kind than the one pictured.
  if (std::exchange(pictured_, first->tableData) != first->tableData) SetEnemyIcon(*BossInfo, *pictured_);
  Show();
  // Fills in the values at once, so that a bar just shown does not wait for the next tenth frame.
  UpdateTenthFrame();
}

void BossBar::UpdateTenthFrame() {
  if (!object().Active()) return;
  int64_t hp = 0;
  int64_t max_hp = 0;
  for (const LifeRef<Enemy>& boss : InBattle<Targets>().BossEnemys) {
    if (!boss) continue;
    hp += std::max<int64_t>(boss->Hp, 0);  // the last blow may take more than was left
    max_hp += boss->MaxHp();
    BossSheildAmount->SetActive(boss->ShieldAmount > 0);
    shieldLabel->text = std::to_string(boss->ShieldAmount);
  }
  // Without a boss left to count, the maximum is zero and the division below has no meaning.
  if (max_hp <= 0) return Hide();
  const double share = double(hp) / double(max_hp);
  slider->SetValue(float(share));
  // Whole percent, rounded down. Bosses with 500 and -50 hit points of 1000 each count as 500 of
  // 2000, which gives 25; 74.9 percent would give 74.
  TheBattle().BossHpRate = float(std::trunc(share * 100));
}

// The HUD hooks stop coming when the battle is over, so the bar is taken down from here.
void BossBar::Update() {
  const Ref<Battle> battle = Battle::Instance();
  if (battle && battle->GameOver) Hide();
}

void BossBar::OnBossInfoBtnClick() {
  const auto& bosses = InBattle<Targets>().BossEnemys;
  if (bosses.empty() || !bosses.front() || BattlePopup::AnyOpen()) return;
  OpenEnemyInfo(bosses.front()->tableData, BossInfoTipsPos);
}
