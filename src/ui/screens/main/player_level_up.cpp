// The pop-up that congratulates the player on each level that he has reached since it last showed.
#include "data/machines/machine_rules.h"
#include "data/main/main_screen.h"
#include "data/player/functions.h"
#include "data/player/game_session.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "platform/analytics.h"
#include "tables/player_tables.h"
#include "tables/war_machine_tables.h"
#include "ui/framework/screen.h"
#include "ui/widgets/effects.h"
#include "ui/widgets/reward_row.h"
#include "util/contains.h"

using Parameter = Utils::UIParameter::UIPlayerLevelUp;

namespace {

// Returns a reference, so the increment in Initinfo and the assignment below write straight into
// the game data. The pop-up queue compares the same field with the wallet's level to see whether
// this pop-up is due.
int32_t& LastShown() { return Global<GameSession>().gameData->LastPlayerLevel; }
bool HasMoreToShow() { return LastShown() < Global<Wallet>()->level; }

}  // namespace

struct DataUIPlayerLevelUp : Parameter {};

class ControllerUIPlayerLevelUp : public IUIDisplayDataController<DataUIPlayerLevelUp, Parameter> {
  Task<> OnInitDisplayData(Parameter parameter) override {
    if (!HasMoreToShow()) CallOff();  // the open pop-up has shown this level too
    static_cast<Parameter&>(*DisplayData) = parameter;
    co_return;
  }
};

class UIPlayerLevelUp : public UIDisplay<DataUIPlayerLevelUp> {
 public:
  void OnInitDisplay() override;
  void OnClickCloseBtn();

  Ref<RewardRow> itemlist;
  Ref<Label> level, tips;
  Ref<Object> machinePlace;  // one more war machine can fight
  Ref<engine::Animated> burst;
  DESCRIBE(itemlist, level, tips, machinePlace, burst)
  ACTIONS(OnClickCloseBtn)

 private:
  void Initinfo();  // shows the next level
};

namespace {

// Only these levels send the Adjust event, and its name contains the level, as in player_level_15.
constexpr int32_t kAttributedLevels[] = {10, 15, 25};

void Report(int32_t level) {
  using namespace ChannelLogic;
  const std::string number = std::to_string(level);
  if (Contains(kAttributedLevels, level)) SendAdjustEvent("player_level_" + number);
  for (auto& seat : Utils::Table::LoadAll<DRWarMachineField>()) {
    // Only a seat that opens at exactly this level is reported. That works because the pop-up
    // passes through the levels one by one and reports each, even if several were gained at once.
    if (seat.GameLv != level) continue;
    GoogleEvent("Mech_seat_unlock", {{"Mech_sys_rank", number}});
    SendShuShuEvent("Mech_seat_unlock", {{"Mech_sys_rank", number}});
  }
}

}  // namespace

SCREEN(UIPlayerLevelUp, [] {
  LastShown() = int32_t(Global<Wallet>()->level) - 1;  // else there is nothing to show
  return Parameter();
});

void UIPlayerLevelUp::OnInitDisplay() {
  UpdateRedHot(RedDotType::Fund);
  Initinfo();
}

// Moves LastShown on by one and shows that level. If 4 was shown last and the wallet says 7, it
// runs for 5, 6 and 7: once on opening, then on each tap. It doesn't check the limit itself, so
// the caller must have asked HasMoreToShow first.
void UIPlayerLevelUp::Initinfo() {
  const int32_t reached = ++LastShown();
  Report(reached);
  Global<Functions>().CheckOpenFunc(Functions::Condition::Level);
  SetTextEx(level, std::to_string(reached));
  SetText(tips, "LevelUp_Title", reached);
  const auto row = Utils::Table::Load<DRPlayerLevel>(reached);
  // A level without a row shows an empty row of rewards.
  itemlist->Show(row ? row->Award : IntMap());
  const bool has_machines = Global<Functions>().FuncUnLock(Functions::Function::Pet);
  // Appears only at a level where the number of machines in battle grows, for example from 2 at
  // level 14 to 3 at level 15.
  machinePlace->SetActive(has_machines && BattlePetCountAt(reached) > BattlePetCountAt(reached - 1));
  Spawn(PlayOnce(burst));
}

void UIPlayerLevelUp::OnClickCloseBtn() {
  if (HasMoreToShow()) return Initinfo();
  // New functions wait until the last level has been shown, so they don't break into the series.
  if (DisplayData->checkOpenFunc) Global<Functions>().CheckNewFuncOpen();
  CloseSelf();
}
