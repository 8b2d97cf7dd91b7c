/*
 * Leads the main screen to a page by jump number and brings up the level-up window, both through
 * events. UIMainSkip searches kJumps, and OpenLevelUp opens the window itself when LevelUp has no
 * listener.
 */
#include "data/main_screen.h"

#include "data/functions.h"
#include "data/game_session.h"
#include "data/wallet.h"
#include "ui/framework/open_ui.h"

namespace {

using Const::TableDefine::Function;

enum Page { kShop, kEquip, kBattle, kRole, kRecruit, kTalent = 7 };
struct JumpRow {
  int32_t number;
  MainScreen::Jump jump;
  Function needs = Function::None;
};
// The inner braces fill page, type and taskJump in turn: number 6 leaves taskJump at -1, while
// number 9 sets all three.
constexpr JumpRow kJumps[] = {
    {1, {kBattle}},
    {2, {kShop}},
    {3, {kEquip}},
    {4, {kTalent}},
    {5, {kRole}},
    {6, {kBattle, 4}},   // challenges
    {7, {kBattle, 11}},  // patrol
    {8, {kRecruit}},
    {9, {kEquip, 0, 9}},
    {10, {kEquip, 0, 10}},
    {11, {kEquip, 0, 11}},
    {12, {kBattle, 0, 12}, Function::Security},
    {14, {kBattle, 0, 14}, Function::NewActivity},
    {15, {kBattle, 0, 15}, Function::PayActivity},
};

}  // namespace

void MainScreen::UIMainSkip(int32_t number) {
  for (auto& row : kJumps)
    if (row.number == number && (row.needs == Function::None || Global<Functions>().FuncUnLock(row.needs)))
      Skip.Raise(row.jump);
}

void MainScreen::OpenLevelUp() {
  // At a last level of 7 and a level of 8 it goes on; at 8 and 8 it stops.
  if (Global<GameSession>().gameData->LastPlayerLevel >= Global<Wallet>()->level) return;
  if (!LevelUp.Empty())
    LevelUp.Raise();
  else
    Utils::UI::OpenUI("UIPlayerLevelUp", Utils::UIParameter::UIPlayerLevelUp{true});
}
