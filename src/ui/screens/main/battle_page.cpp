#include "ui/screens/main/battle_page.h"

#include "data/levels/level_entry.h"
#include "data/levels/levels.h"
#include "data/main/return_page.h"
#include "data/player/analytics_events.h"
#include "data/player/functions.h"
#include "data/player/local_save.h"
#include "data/player/price.h"
#include "data/player/wallet.h"
#include "framework/constants.h"
#include "framework/loading/table_pictures.h"
#include "platform/analytics.h"
#include "tables/level_tables.h"
#include "ui/framework/text_extend.h"
#include "ui/screens/common/message_box.h"
#include "user.pb.h"
#include "util/scene_objects.h"
#include "util/table.h"

REGISTER(BattlePage);

void BattlePage::ShowPage() {
  BaseMainPage::ShowPage();
  const auto& levels = Global<Levels>();
  const auto level = Utils::Table::Load<DRLevel>(levels.Levelid());
  if (!level) return;
  TextExtend::SetText(levelname, level->Name);
  TextExtend::SetText(levelNumber, "MissionId", level->Id);
  TextExtend::SetTextEx(CostEnergyText, std::to_string(level->CostEnergy));
  TextExtend::SetText(RecordLabel, "Mission_Clear");
  Utils::SetObjActive(RecordLabel, level->Id < levels.LevelInfo->level_now());
  if (levelIcon) SetPicture(*levelIcon, *level, "Icon");
}

void BattlePage::OnClickBattle() { EnterFight(Global<Levels>().Levelid()); }

void BattlePage::EnterFight(int32_t id) {
  const auto level = Utils::Table::Load<DRLevel>(id);
  const bool enough = Global<Wallet>().GetItemCount(Const::EnergyID) >= level->CostEnergy;
  ChannelLogic::SendShuShuEvent("Game_Level_enter",
                                {{"level_id", std::to_string(id)},
                                 {"level_name", level->Name},
                                 {"is_first_enter", MDisFirstEnterLevel(id) ? "True" : "False"},
                                 {"is_energy_enough", enough ? "true" : "false"}});
  if (!enough) return (void)RequirePrice({{Const::EnergyID, level->CostEnergy}}, {}, "PowerNotEnough_Title");
  Utils::Game::ReturnPage() = BattleReturnPage::Normal;
  Spawn(Utils::Game::RequestEnterFight(id));
}

// ---- An interrupted battle

void BattlePage::CpnStart() {
  BaseMainPage::CpnStart();
  CheckSaveFight();
}

void BattlePage::CheckSaveFight() {
  auto& save = Global<LocalSave>();
  if (!save->hasFightData) return save.ClearFightData();
  if (!Utils::Table::Load<DRLevel>(save->fightData.LevelID)) return;
  Utils::UI::OpenMsgBox({.OnOkEvent = {this, &BattlePage::ContinueFight},
                         .OnCancelEvent = {this, &BattlePage::DiscardFight},
                         .title = "Tips_Title",
                         .content = "Tips_ResumeGame",
                         .language = true,
                         .mustAnswer = true});
}

Task<> BattlePage::ContinueFight() {
  ChannelLogic::SendShuShuEvent("ReturnFight", {{"is_continue", "true"}});
  co_await Delay(0.1);  // the box closes first
  Utils::Game::ContinueFight(Global<LocalSave>()->fightData.LevelID);
}

void BattlePage::DiscardFight() {
  ChannelLogic::SendShuShuEvent("ReturnFight", {{"is_continue", "false"}});
  Global<LocalSave>().ClearFightData();
  Global<Functions>().CheckNewFuncOpen();
}
