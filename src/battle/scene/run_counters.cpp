/*
 * Works out how many refreshes the player has from privileges and bonuses, and saves the fight
 * right after a counter is raised.
 */
#include "battle/scene/run_counters.h"

#include "battle/choices/choose_skill_mgr.h"
#include "battle/scene/battle_cheats.h"
#include "battle/scene/fight_save.h"
#include "data/offers/privileges.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"

int32_t RunCounters::RefreshWeaponAmountLimit() const {
  return Global<Privileges>().PrivilegeWeaponRefresh() +
         int32_t(ChooseSkillMgr::Instance().Bonus(ChooseSkillMgr::kExtraRefreshes));
}

bool RunCounters::ResetSelectWeapon() const {
  if (InBattle<BattleCheats>().GM_Reselect) return true;
  return !OpeningChoiceRunning && RefreshSurplusCount() > 0;
}

int32_t RunCounters::MarqueeADlimit() {
  // A negative value means that the constant has not been read yet. It is read at the first call
  // and kept for this object's lifetime.
  if (marquee_limit_ < 0)
    marquee_limit_ = Const::GetTableConst(Const::TableDefine::ConstType::ADMarqueeCountLimitInBattle);
  return marquee_limit_;
}

void RunCounters::Count(int32_t& counter) {
  ++counter;
  InBattle<FightSave>().SaveBattle();
}
