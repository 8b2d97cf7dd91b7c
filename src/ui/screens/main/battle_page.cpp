#include "ui/screens/main/battle_page.h"

#include "battle/result/level_settle.h"
#include "data/core/server_connection.h"
#include "data/levels/level_entry.h"
#include "data/levels/level_preview.h"
#include "data/levels/level_rules.h"
#include "data/levels/levels.h"
#include "data/main/chapter_chests.h"
#include "data/offers/month_cards.h"
#include "data/offers/privileges.h"
#include "data/player/analytics_events.h"
#include "data/player/functions.h"
#include "data/player/local_save.h"
#include "data/player/wallet.h"
#include "engine/services/settings.h"
#include "framework/build_settings.h"
#include "framework/constants.h"
#include "framework/message_box.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "tables/level_tables.h"
#include "ui/framework/screen.h"
#include "ui/framework/visit.h"
#include "ui/screens/main/entries.h"
#include "ui/screens/main/pop_up_queue.h"
#include "user.pb.h"
#include "util/loading.h"
#include "util/short_text.h"
#include "util/text.h"

REGISTER(BattlePage);

namespace {

using Const::TableDefine::Level::PassType;

constexpr double kHoldBackSeconds = 0.5;
constexpr auto kUnlimitedSweeps = Const::TableDefine::PrivilegeType::SweetNoLimit;
constexpr Color kClearedColor{0x8e, 0xff, 0x20, 255};

int32_t RecordOf(const DRLevel& level) {
  const auto& info = *Global<Levels>().LevelInfo;
  switch (PassType(level.PassType)) {
    case PassType::Clear:
      return info.level_turn();
    case PassType::KillAmount:
      return info.level_kill();
    case PassType::KillBoss:
      return info.level_rate();
    case PassType::Survival:
      return info.level_last();
  }
  return 0;
}

bool HasEnergyFor(int32_t level) {
  return Global<Wallet>().GetItemCount(Const::EnergyID) >= Utils::Game::GetLevelCostEnergy(level);
}

bool HasSweepsLeft() {
  return Utils::Game::HasSweepsLeft(*Global<Levels>().LevelInfo,
                                    Global<Privileges>().GetPrivilege(kUnlimitedSweeps));
}

}  // namespace

void BattlePage::CpnStart() {
  chapterSelect->InitLevelData({this, &BattlePage::InitInfo});
  SetObjActive(GMBtn, App::State<BuildSettings>().GM);
  CheckSaveFight();
  Global<ServerConnection>().Renewed.Add(this, &BattlePage::OfferUnusedRun);
}

void BattlePage::InitInfo() {
  const auto& levels = Global<Levels>();
  const auto level = Utils::Table::Load<DRLevel>(levels.Levelid());
  if (!level) return;
  SetText(levelname, level->Name);
  SetText(levelNumber, "MissionId", level->Id);
  const bool cleared = level->Id < levels.LevelInfo->level_now();
  RecordLabel->color = cleared ? kClearedColor : Color();
  if (cleared)
    SetText(RecordLabel, "Mission_Clear");
  else
    SetTextEx(RecordLabel, Utils::Game::GetLevelConditionShow(*level, RecordOf(*level)));

  const int32_t swept = SweepLevel();
  SetObjActive(sweepBtn, swept > 0);
  SetText(sweepLevelName, "FastGameBtn_Text", swept);
  SetTextEx(CostEnergyText.at(0), Utils::Text::Times(level->CostEnergy));
  SetTextEx(CostEnergyText.at(1), Utils::Text::Times(Utils::Game::GetLevelCostEnergy(swept)));
}

// ---- Starting a level

void BattlePage::OnClickBattle() {
  if (!HoldBackForPopUps()) EnterFight(Global<Levels>().Levelid());
}

// While pop-ups wait, only a second, deliberate press starts the battle, or the one that the tutorial asks
// for.
bool BattlePage::HoldBackForPopUps() {
  const auto* queue = object().FindAbove<PopUpQueue>();
  const bool insists = Global<MainScreen>().IsGuiding() ||
                       (curClicktime != 0 && Now().game - curClicktime >= kHoldBackSeconds);
  const bool hold = queue && queue->GetPopUICount() > 0 && !insists;
  curClicktime = hold ? Now().game : 0;
  return hold;
}

void BattlePage::EnterFight(int32_t id) {
  const bool enough = HasEnergyFor(id) || Global<Levels>().UnusedRun() == id;  // which is paid
  ChannelLogic::SendShuShuEvent("Game_Level_enter",
                                {{"level_id", std::to_string(id)},
                                 {"level_name", Utils::Table::Load<DRLevel>(id)->Name},
                                 {"is_first_enter", MDisFirstEnterLevel(id) ? "True" : "False"},
                                 {"is_energy_enough", enough ? "true" : "false"}});
  if (!enough) return Utils::UI::Visit("UICostCommon");
  Spawn(Utils::Game::RequestEnterFight(id));
}

Task<> BattlePage::OnClickSweep() {
  if (!HasEnergyFor(SweepLevel())) co_return Utils::UI::Visit("UICostCommon");
  if (!HasSweepsLeft() && !Global<Functions>().FuncUnLock(Functions::Function::MonthCard))
    co_return Utils::UI::OpenUITips("Tips_CountNotEnough", true);
  if (!HasSweepsLeft())
    co_return Utils::UI::OpenMsgBox(
        {.OnOkEvent = {*this, [] { OpenEntry(Entry::MonthCard); }},
         .content = Utils::Text::GetLanguageText("FastGameLimit", CardNameFor(kUnlimitedSweeps))});
  const bool swept = co_await Global<Levels>().RpcSweetReward();
  if (swept) Global<Levels>().LevelInfo.Change([](auto& info) { info.set_ms_cnt(info.ms_cnt() + 1); });
}

void BattlePage::OnClickLevelEffect() { Utils::UI::Visit("UILevelInfoPage"); }
void BattlePage::OnClickMilestones() { levelEffView->Show(); }
void BattlePage::OnClickGMPanel() { Utils::UI::Visit("UIGM"); }

// ---- An interrupted battle

void BattlePage::CheckSaveFight() {
  if (!Global<Levels>().CanResume()) {
    Spawn(SettleSavedFight());  // the answer to its result was lost, or its day has ended
    return OfferUnusedRun();
  }
  const auto level = Utils::Table::Load<DRLevel>(Global<LocalSave>()->fightData.LevelID);
  if (!level) return;
  const bool free = Utils::Game::IsFree(Utils::Game::TypeOf(*level));
  const Action<> give_up =
      free ? Action<>{this, &BattlePage::DiscardFight} : Action<>{this, &BattlePage::AskAgain};
  Utils::UI::OpenMsgBox({.OnOkEvent = {this, &BattlePage::ContinueFight},
                         .OnCancelEvent = give_up,
                         .title = "Tips_Title",
                         .content = "Tips_ResumeGame",
                         .okLabel = "Main_FightOn",
                         .cancelLabel = "Main_GiveUp",
                         .language = true,
                         .mustAnswer = true});
}

// The other way round, so that two taps on one place do not give up.
void BattlePage::AskAgain() {
  Utils::UI::OpenMsgBox({.OnOkEvent = {this, &BattlePage::DiscardFight},
                         .OnCancelEvent = {this, &BattlePage::ContinueFight},
                         .title = "Tips_Title",
                         .content = "GiveupFight",
                         .okLabel = "Main_GiveUp",
                         .cancelLabel = "Main_FightOn",
                         .language = true,
                         .mustAnswer = true});
}

// The answer to a start can be lost for so long that the player has given up, or the game has been closed.
// Who does not want to fight now can begin the level later without paying again, unless he begins another.
void BattlePage::OfferUnusedRun() {
  constexpr const char* kDeclinedRun = "DeclinedRun";  // in the device's settings
  const std::string run = Global<Levels>().LevelRevive->seed();
  auto& settings = App::State<engine::Settings>();
  if (Utils::IsLoading() || Global<Levels>().UnusedRun() == 0) return;
  if (settings.Get(kDeclinedRun, std::string()) == run) return;
  const auto decline = [run, &settings] {
    settings.Set(kDeclinedRun, run);
    settings.Save();
  };
  Utils::UI::OpenMsgBox({.OnOkEvent = {*this, [] { Spawn(Utils::Game::RequestEnterUnusedFight()); }},
                         .OnCancelEvent = {*this, decline},
                         .title = "Tips_Title",
                         .content = "Main_UnusedRun",
                         .language = true,
                         .mustAnswer = true});
}

Task<> BattlePage::ContinueFight() {
  ChannelLogic::SendShuShuEvent("ReturnFight", {{"is_continue", "true"}});
  if (auto* queue = object().FindAbove<PopUpQueue>()) queue->ClearPopUI();
  constexpr float kBoxCloses = 0.1f;  // seconds
  co_await Delay(kBoxCloses);
  Utils::Game::ContinueFight(Global<LocalSave>()->fightData.LevelID);
}

Task<> BattlePage::DiscardFight() {
  ChannelLogic::SendShuShuEvent("ReturnFight", {{"is_continue", "false"}});
  co_await SettleSavedFight();
  Global<Functions>().CheckNewFuncOpen();
}
