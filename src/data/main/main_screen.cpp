#include "data/main/main_screen.h"

#include "data/player/functions.h"
#include "data/player/game_session.h"
#include "data/player/wallet.h"
#include "framework/enumerations/shop.h"
#include "framework/open_ui.h"
#include "util/contains.h"

namespace {

using Const::TableDefine::Function;
using Const::TableDefine::StoreType;

struct JumpRow {
  int32_t number;
  MainScreen::Jump jump;
  Function needs = Function::None;
};
constexpr JumpRow kJumps[] = {
    {1, {PageType::Battle}},
    {2, {PageType::Shop}, Function::Shop},
    {3, {PageType::Equip}, Function::Equip},
    {4, {PageType::Talent}, Function::Talent},
    {5, {PageType::Role}, Function::Role},
    {6, MainScreen::kToChallenges, Function::Challenge},
    {7, MainScreen::kToPatrol, Function::Patrol},
    {8, {PageType::Recruit, int32_t(StoreType::RoleRecruit)}, Function::RoleRecruitment},
    {9, {PageType::Equip, 0, 9}, Function::Equip},
    {10, {PageType::Equip, 0, 10}, Function::Equip},
    {11, {PageType::Equip, 0, 11}, Function::Equip},
    {12, {PageType::Battle, 0, 12}, Function::Security},
    {14, {PageType::Battle, 0, 14}, Function::NewActivity},
    {15, {PageType::Battle, 0, 15}, Function::PayActivity},
    {16, {PageType::MainGuild, 0, 16}, Function::Guild},
    {17, {PageType::Battle, 0, 17}, Function::FestivalActivity},
};

const JumpRow* RowOf(int32_t number) { return FindIn(kJumps, number, &JumpRow::number); }

}  // namespace

bool MainScreen::CanSkip(int32_t number) const {
  const JumpRow* row = RowOf(number);
  return !row || row->needs == Function::None || Global<Functions>().FuncUnLock(row->needs, 0, true);
}

bool MainScreen::UIMainSkip(int32_t number) {
  if (!CanSkip(number)) return false;
  if (const JumpRow* row = RowOf(number)) Skip.Raise(row->jump);
  return true;
}

void MainScreen::ShowHero(int32_t roleId) {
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
