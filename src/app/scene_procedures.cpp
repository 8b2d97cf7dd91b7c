/*
 * Handles every change of scene in the same way. Go stores the paths and the following phase in
 * Way, resets the loading view and enters ProcedureLoadScene; that phase clears the old screens
 * and entities, loads the new scene, waits for the bar and moves on to the stored phase. Way lies
 * in the app's state because a phase is entered by its type and takes no arguments. The phases at
 * the end open the screen that belongs to their scene.
 */
#include "app/scene_procedures.h"

#include "app/hub/login_batch.h"
#include "app/loading_view.h"
#include "app/standalone_game.h"
#include "data/player/game_session.h"
#include "data/player/red_dots.h"
#include "engine/assets/resources.h"
#include "engine/services/entities.h"
#include "engine/ui/button.h"
#include "framework/constants.h"
#include "framework/loading/framework_loader.h"
#include "framework/open_ui.h"
#include "framework/paths.h"
#include "ui/screens/main/pop_ups.h"
#include "util/loading.h"
#include "util/setting.h"

namespace {

// Where the last request leads.
struct Way {
  std::string art, logic;
  // Null until the first request, so Load may run only after Go.
  engine::ProcedureType next = nullptr;
};

template <class Next>
void Go(std::string_view art, std::string_view logic) {
  App::State<Way>() = {std::string(art), std::string(logic), &typeid(Next)};
  // Must precede the change: ProcedureLoadScene takes the bar's position as its starting point,
  // and after a finished load Reset puts that back to 0.
  ProcedureLoadingView::Instance()->Reset();
  App::State<engine::Procedures>().Change<ProcedureLoadScene>();
}

}  // namespace

namespace Art = Const::Path::ArtScene;
namespace Logic = Const::Path::LogicScene;

void ProcedureLoadScene::OnInit() {
  // Bound to the app's lifetime, because requests arrive while other phases are current; a
  // subscription of this phase would end when it is left.
  App::State<SceneChange>().Requested.Add(App::Current().Lifetime(), [](auto kind, auto& scenery) {
    switch (kind) {
      case SceneChange::Kind::Main:
        return Go<ProcedureMain>(Art::SceneMain, Logic::SceneMain);
      case SceneChange::Kind::GuildHall:
        return Go<ProcedureGuildScene>(Art::SceneGuild, Logic::SceneGuild);
      case SceneChange::Kind::Nowhere:
        return Go<ProcedureNull>(Art::SceneNull, Logic::SceneNull);
      case SceneChange::Kind::Battle:
        return Go<ProcedureBattle>(std::string(Const::Path::ArtSceneRoot) + scenery, Logic::Battle);
    }
  });
}

void ProcedureLoadScene::OnEnter() {
  LogicProcedureBase::OnEnter();
  Utils::IsLoading() = true;
  Utils::UI::CloseAll();
  auto& entities = App::State<engine::Entities>();
  entities.HideLoading();
  entities.HideAll();
  App::State<engine::BackKeys>().Clear();
  // Comes after screens and entities have gone, so that what only they used can be dropped.
  App::State<engine::Resources>().DropUnused();
  // One step, so the single AddProgress in Load leads to the final number. Load then waits for a
  // full bar, which needs a target of 100, as creeping stops soon after 90.
  SetFinalProgressNumber(Const::ProcedureProgressNums::LoadScene, 1);
  Spawn(Load());
}
void ProcedureLoadScene::OnLeave(bool isShutdown) {
  LogicProcedureBase::OnLeave(isShutdown);
  Utils::IsLoading() = false;
}

// The first main screen of a run, on a device that has shown it before: its pop-ups are worth preloading.
static bool IsHotLaunch() {
  return Global<GameSession>().FirstEnter && Utils::Setting::Get(Const::LocalSettingKey::HotLaunch, false);
}

Task<> ProcedureLoadScene::Load() {
  // A copy, since another request can overwrite the shared Way during the waits below.
  const Way way = App::State<Way>();
  const Ref<SceneBase> scene = co_await ClientEntry::FrameworkLoader()->LoadSceneComplete(way.art, way.logic);
  if (!scene) co_return;  // the player has been told
  // The pop-ups are loaded for the app's lifetime and so survive the end of this phase. The name
  // is what follows the last slash; a path without one is used whole, as npos + 1 is 0.
  if (*way.next == typeid(ProcedureMain) && IsHotLaunch())
    // A screen's template is found by its name, whichever area holds it.
    for (const std::string& path : GetAllPopUIList())
      co_await App::State<engine::Resources>().Load(App::Current().Lifetime(),
                                                    path.substr(path.rfind('/') + 1));
  AddProgress();
  while (!scene->ChildEntityIsLoaded()) co_await NextStep();
  auto& view = *ProcedureLoadingView::Instance();
  while (!view.IsFinal()) co_await NextStep();
  // The main screen uncovers itself when it has opened.
  if (*way.next != typeid(ProcedureMain) && *way.next != typeid(ProcedureNull)) view.HideLoadingUI();
  // Stands last, because leaving this phase ends the work it has begun, this task included.
  App::State<engine::Procedures>().Change(way.next);
}

void ProcedureMain::OnEnter() {
  LogicProcedureBase::OnEnter();
  // Not waited for, so the request below does not depend on the screen having opened.
  Spawn(OpenScreen());
  Global<LoginBatch>().WhenEnerGameRequest();
}
void ProcedureMain::OnUpdate() {
  constexpr int kFramesBetweenChecks = 60;
  // About once a second at 60 frames a second, every two seconds at 30.
  if (Now().frame % kFramesBetweenChecks == 0) Global<RedDotManage>().ChcekActive1S();
}
Task<> ProcedureMain::OpenScreen() {
  co_await Utils::UI::OpenUI("UIMain").Opened();
  // From now on Reset may show the fetched pictures and tips; the load before this one showed the
  // main picture.
  StandaloneGame::Instance().IsInitGame = true;
  auto& view = *ProcedureLoadingView::Instance();
  view.HideLoadingUI();
  view.VisibleDesc(false);
}

void ProcedureBattle::OnEnter() {
  LogicProcedureBase::OnEnter();
  // Load has already asked the loading view to hide, which for the main screen is left to
  // OpenScreen.
  Utils::UI::OpenUI("UIBattle");
}
void ProcedureGuildScene::OnEnter() {
  LogicProcedureBase::OnEnter();
  Utils::UI::OpenUI("UIGuildScene");
}
