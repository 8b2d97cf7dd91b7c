#include "battle/scene/run_counters.h"

#include "battle/scene/battle_cheats.h"
#include "battle/scene/fight_save.h"
#include "framework/constants.h"

bool RunCounters::ResetSelectWeapon() const {
  if (InBattle<BattleCheats>().GM_Reselect) return true;
  return !OpeningChoiceRunning && RefreshWeaponAmount < RefreshWeaponAmountLimit;
}

int32_t RunCounters::MarqueeADlimit() {
  if (marquee_limit_ < 0)
    marquee_limit_ = Const::GetTableConst(Const::TableDefine::ConstType::ADMarqueeCountLimitInBattle);
  return marquee_limit_;
}

void RunCounters::Count(int32_t& counter) {
  ++counter;
  InBattle<FightSave>().SaveBattle();
}
