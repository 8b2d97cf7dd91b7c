/*
 * Leads the main screen to a page or pop-up on behalf of other code by raising events. Jump
 * numbers are looked up in kJumps, a hero is passed through tempSelectRoleId, and a level-up goes
 * to PushOpenUI or, where nothing listens, straight to its window.
 */
#include "data/main/main_screen.h"

#include "data/player/functions.h"
#include "data/player/game_session.h"
#include "data/player/wallet.h"
#include "framework/enumerations/shop.h"
#include "framework/open_ui.h"

namespace {

using Const::TableDefine::Function;
using Const::TableDefine::StoreType;

struct JumpRow {
  int32_t number;
  MainScreen::Jump jump;
  Function needs = Function::None;
};
// The inner braces fill page, type and taskJump in turn, so number 9 has type 0 and taskJump 9.
// Number 13 has no row and raises nothing.
constexpr JumpRow kJumps[] = {
    {1, {PageType::Battle}},
    {2, {PageType::Shop}},
    {3, {PageType::Equip}},
    {4, {PageType::Talent}},
    {5, {PageType::Role}},
    {6, MainScreen::kToChallenges},
    {7, MainScreen::kToPatrol},
    {8, {PageType::Recruit, int32_t(StoreType::RoleRecruit)}},
    {9, {PageType::Equip, 0, 9}},
    {10, {PageType::Equip, 0, 10}},
    {11, {PageType::Equip, 0, 11}},
    {12, {PageType::Battle, 0, 12}, Function::Security},
    {14, {PageType::Battle, 0, 14}, Function::NewActivity},
    {15, {PageType::Battle, 0, 15}, Function::PayActivity},
    {16, {PageType::MainGuild, 0, 16}},
    {17, {PageType::Battle, 0, 17}, Function::FestivalActivity},
};

}  // namespace

void MainScreen::UIMainSkip(int32_t number) {
  for (auto& row : kJumps)
    if (row.number == number && (row.needs == Function::None || Global<Functions>().FuncUnLock(row.needs)))
      Skip.Raise(row.jump);
}

void MainScreen::ShowHero(int32_t roleId) {
  // Set before the event, so that a listener that shows the page at once already finds the hero.
  tempSelectRoleId = roleId;
  Skip.Raise({.page = PageType::Role});
}

void MainScreen::OpenLevelUp() {
  if (Global<GameSession>().gameData->LastPlayerLevel >= Global<Wallet>()->level) return;
  if (!PushOpenUI.Empty())
    PushOpenUI.Raise(PopUI::LevUp);
  else
    Utils::UI::OpenUI("UIPlayerLevelUp", Utils::UIParameter::UIPlayerLevelUp{true});
}
