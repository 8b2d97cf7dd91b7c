/*
 * Opens the preview with one cell for each enemy of the level, scrolls it by whole cells and flies
 * it away on closing. InitData takes the battle popup and saves the fight; OnClickClose gives the
 * popup back once the flight is over. The tweens run in real time, as the battle is held
 * meanwhile.
 */
#include "ui/screens/battle/hud/battle_enemy_gen.h"

#include "battle/battle.h"
#include "battle/scene/fight_save.h"
#include "data/levels/level_preview.h"
#include "tables/enemy_tables.h"
#include "tables/level_tables.h"
#include "ui/screens/levels/enemy_cells.h"
#include "ui/widgets/fill.h"

REGISTER(BattleEnemyGen);

namespace {

constexpr int32_t kVisibleCells = 3;
constexpr float kMoveTime = 0.5f;

}  // namespace

void BattleEnemyGen::InitData() {
  const auto enemies = Utils::Game::GetLevelPreviewEnemys(*TheBattle().Level);
  EnemyAmount = int32_t(enemies.size());
  FillFrom<UILevelInfoPageMonsterItem>(layoutGroup->object(), EnemyTemp, enemies,
                                       [](auto& cell, const DREnemy* enemy) { cell.Setup(enemy); });
  layoutGroup->align = EnemyAmount > kVisibleCells ? engine::Align::Left : engine::Align::Middle;

  Show();
  BgNode->SetActive(true);
  // Closing leaves the window shrunk to nothing at MoveEndRoot, so opening puts it back.
  window->SetLocalScale(1);
  window->SetLocalPosition({});
  popup_.Open(BattlePopup::Kind::EnemyPreview);
  ScrollToIndex(0);
  InBattle<FightSave>().SaveBattle();
}

void BattleEnemyGen::ScrollToIndex(int32_t index) {
  // Five enemies with three visible cells give 2 as the last index; three or fewer give 0, which
  // hides both buttons.
  const int32_t last = std::max(0, EnemyAmount - kVisibleCells);
  Index = std::clamp(index, 0, last);
  LeftButton->SetActive(Index > 0);
  RightButton->SetActive(Index < last);
  const float step = layoutGroup->spacing + EnemyTemp.root->Size().x;
  engine::TweenMove(layoutGroup->object(), {-step * float(Index), 0}, kMoveTime,
                    {.real_time = true, .key = "Scroll"});
}

Task<> BattleEnemyGen::OnClickClose() {
  // The background doubles as the mark of an open window: a second tap during the flight ends
  // here.
  if (!BgNode->Active()) co_return;
  BgNode->SetActive(false);
  closing();
  engine::TweenMoveWorld(*window, MoveEndRoot->Position(), kMoveTime, {.real_time = true});
  engine::TweenScale(*window, {0, 0}, kMoveTime, {.real_time = true});
  co_await RealDelay(kMoveTime);
  Hide();
  popup_.Close();
}
