/*
 * Decides whether a screen shows its rewarded-video button. HasAdBtn picks the rule by banner
 * type: energy, level result and patrol go by global state, while the card choice and the revive
 * page depend on the AdSituation that the caller fills in. With the default situation the revive
 * button is off.
 */
#include "data/offers/ad_buttons.h"

#include "data/levels/levels.h"
#include "data/player/energy.h"
#include "data/player/functions.h"
#include "data/player/game_session.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "framework/enumerations/levels.h"
#include "tables/level_tables.h"
#include "user.pb.h"

using namespace Const::TableDefine;
using Const::GetTableConst;

namespace {

bool IsOpen(Function function) { return Global<Functions>().FuncUnLock(function); }

// Unused: the card choice has no room for the banner that asks.
bool OnCardChoice(const AdSituation& battle) {
  // A refresh still within its limit is enough by itself; the conditions for taking all matter
  // only when it is not on offer.
  if (IsOpen(Function::ADSkillRefresh) &&
      battle.ADRefreshWeaponCount < GetTableConst(ConstType::FightRefresh_Limit))
    return true;
  // The optional has to be tested before it is read below, where an amount equal to MaxEquipAmount
  // still fits.
  if (!battle.afterTakingAll || battle.ADGetAllWeaponDisableCount > 0) return false;
  return IsOpen(Function::ADSkillAllGet) &&
         battle.ADGetAllWeaponCount < GetTableConst(ConstType::FightGetAllWeapon_Limit) &&
         battle.afterTakingAll->active <= Const::MaxEquipAmount &&
         battle.afterTakingAll->passive <= Const::MaxEquipAmount;
}

// The video that pays a normal level's reward once more.
bool OnResult() {
  const Row<DRLevel> level = Global<GameSession>().battleData->CurLevelTable;
  // A missing level row gives false. With a limit of 3, an ad_times of 2 still offers the video
  // and 3 does not.
  return level && Level::LevelType(level->Type) == Level::LevelType::Normal &&
         Global<Levels>().LevelInfo->ad_times() < GetTableConst(ConstType::LevelEndDoubleLimit);
}

bool OnPatrol() {
  const auto& levels = Global<Levels>();
  return levels.LastPassLevelID() > 1 && levels.LevelInfo->patrol_advert() == 0 &&
         IsOpen(Function::RapidPatrol);
}

}  // namespace

bool HasAdBtn(MonthCardBannerType type, const AdSituation& situation) {
  switch (type) {
    case MonthCardBannerType::UIcostCommon:
      return Global<Energy>().VideoOffer().left > 0;
    case MonthCardBannerType::UIBattleSkill:
      return OnCardChoice(situation);
    case MonthCardBannerType::UIBattleRevive:
      return situation.HasAdResurrection;
    case MonthCardBannerType::UILevelSettle:
      return OnResult();
    case MonthCardBannerType::UIPatrol:
      return OnPatrol();
    case MonthCardBannerType::None:
      break;
  }
  return false;
}
