/*
 * Takes a run from its first step to the menu procedure, where the login follows. ProcedureLaunch
 * makes the services and the loading view, ProcedureInitResources passes straight on, and
 * ProcedureLoadTableLanguage reads the texts and then the tables in a coroutine. The order
 * matters, since each stage uses what the one before has made. If texts or tables cannot be read,
 * Broken fires an event and the run does not go on to the menu.
 */
#include "app/start_procedures.h"

#include "app/damaged_saves_notice.h"
#include "app/developer_panel.h"
#include "app/hub/login_batch.h"
#include "app/interface_language.h"
#include "app/loading_view.h"
#include "app/procedure_menu.h"
#include "app/scene_procedures.h"
#include "app/standalone_game.h"
#include "data/levels/level_entry.h"
#include "data/levels/levels.h"
#include "engine/assets/resources.h"
#include "engine/core/scene.h"
#include "engine/services/events.h"
#include "framework/constants.h"
#include "framework/error_upload.h"
#include "framework/loading/dictionaries.h"
#include "framework/loading/remote_content.h"
#include "framework/locks/game_lock.h"
#include "framework/paths.h"
#include "platform/analytics.h"
#include "tables/load.h"
#include "util/setting.h"

void StartGame() {
  // The scene has to exist first, because ProcedureLaunch puts the loading view into its
  // interface.
  ClientEntry::OpenStartScene();
  App::State<engine::Procedures>()
      .Start<ProcedureLaunch, ProcedureInitResources, ProcedureLoadTableLanguage, ProcedureMenu,
             ProcedureLoadScene, ProcedureMain, ProcedureBattle, ProcedureGuildScene, ProcedureNull,
             ProcedureDebugMemory>();
}

bool IsInScene() {
  // Before the first procedure this may be null; dynamic_cast then yields null and the answer is
  // false.
  const auto* now = App::State<engine::Procedures>().Current();
  return dynamic_cast<const ProcedureMain*>(now) || dynamic_cast<const ProcedureBattle*>(now) ||
         dynamic_cast<const ProcedureGuildScene*>(now);
}

// ---- launch

void ProcedureLaunch::OnEnter() {
  LogInfo("ver " + App::State<BuildSettings>().WebglVersion);
  LogInfo(engine::DataPath(""));
  ErrorUpload::Init();
  LogicProcedureBase::OnEnter();
  LanguageSupport::InitLanguageSettings();  // services and views begin in it
  Object& screens = App::State<engine::Scene>().interface();
  ClientEntry::InitFrameworkComponents(ClientEntry::InitLogicComponents,
                                       {{std::string(Const::Path::Prefab::LogicFrameWork), {}},
                                        {std::string(Const::Path::Prefab::ProcedureLoadingView), screens}});
  // After the components are made, since Init may register with the scheduler of ClientEntry.
  StandaloneGame::Instance().Init();
  Global<LoginBatch>().EnterMain.Add(App::Current().Lifetime(), [] { GoToMainScene(); });
  Global<LoginBatch>().FirstFight = [] { return Utils::Game::RequestEnterFight(Global<Levels>().Levelid()); };

  // The view exists by now: its prefab was in the list given to InitFrameworkComponents.
  auto& view = *ProcedureLoadingView::Instance();
  view.VisibleDesc(true);
  view.Reset();
}
void ProcedureLaunch::OnUpdate() { ChangeState<ProcedureInitResources>(); }

void ProcedureInitResources::OnEnter() {
  LogicProcedureBase::OnEnter();
  ChannelLogic::SendShuShuEvent("load_initialize_res");
  ChangeState<ProcedureLoadTableLanguage>();
}

// ---- texts and tables

namespace {

// After so many tables the loader gives way for a step. With 30 tables it pauses after the 14th
// and the 28th.
constexpr size_t kTablesAStep = 14;

// A returning player goes to the main screen, so its templates are parsed while the login waits for the
// server.
Task<> PreloadMainScreen() {
  LogInfo("HotLaunch");
  auto& resources = App::State<engine::Resources>();
  // Holds the templates until a scene runs, as the local vector is destroyed when the coroutine
  // ends. If a scene starts early, the remaining names are skipped.
  std::vector<engine::Prefab> held;
  for (const char* name : {"UIMain", "RolePage", "ShopPage", "EquipPage", "RecruitPage"})
    if (!IsInScene()) held.push_back(co_await resources.Load(App::Current().Lifetime(), name));
  while (!IsInScene()) co_await NextStep();
}

// Adds the few texts the message needs itself, because this is also called when the dictionaries
// could not be loaded.
void Broken(std::string what) {
  // The player must be able to read that the game ends, whatever else is missing.
  auto& texts = App::State<engine::Localization>();
  texts.Add(engine::Language::English, "Notification_Error", "Something went wrong. The game has to close.");
  texts.Add(engine::Language::English, "Tips_Sure", "OK");
  engine::Fire(DataBroken{std::move(what)});
}

}  // namespace

void ProcedureLoadTableLanguage::OnEnter() {
  LogicProcedureBase::OnEnter();
  ChannelLogic::SendShuShuEvent("load_language");
  // Must agree with the calls of AddProgress in Load: with 40 tables there are 42 steps, and the
  // bar is full only if all succeed.
  const size_t steps = 1 + GameTables().size() + 1;  // the texts, the tables, the news that all are there
  SetFinalProgressNumber(Const::ProcedureProgressNums::LoadTable, int32_t(steps));
  Spawn(Load());
}

Task<> ProcedureLoadTableLanguage::Load() {
  co_await NextStep();  // the loading view has been drawn
  if (!LoadDictionaries()) {
    Broken("Localization");
    co_return;
  }
  AddProgress();

  auto& remote = *ClientEntry::PreLoadResource();
  const bool newer = co_await remote.DownloadRemoteTable();
  LogInfo(std::string("rtable ") + (newer ? "使用远程表" : "使用本地表"));
  // Collects the names of all tables that fail, so that one report tells of every one instead of
  // only the first.
  std::string broken;
  size_t read = 0;
  for (auto& table : GameTables()) {
    // A table that was downloaded takes precedence; for a null result LoadTable is given no text.
    const std::string* text = remote.GetRemoteTable(table.name);
    if (LoadTable(table.name, text ? *text : ""))
      AddProgress();
    else
      broken += table.name + " ";
    if (++read % kTablesAStep == 0) co_await NextStep();
  }
  if (!broken.empty()) {
    Broken(broken);
    co_return;
  }
  // Reached only with every table read, so whoever is told here can rely on all of them.
  ClientEntry::DataTableLoaded();
  TellOfDamagedSaves();
  AddProgress();
  // Runs beside the login and is not awaited, so slow templates cannot delay the menu.
  if (Utils::Setting::Get(Const::LocalSettingKey::HotLaunch, false)) Spawn(PreloadMainScreen());
  ChangeState<ProcedureMenu>();
}
