#pragma once
// One run of the game against the embedded server, behind a link that the test holds in its hands.
#include <gmock/gmock.h>
#include <stdlib.h>

#include "app/data_folder.h"
#include "app/hub/global_component.h"
#include "app/hub/login_batch.h"
#include "app/init_controller.h"
#include "app/login_buttons.h"
#include "data/player/local_save.h"
#include "engine/core/log_book.h"
#include "engine/core/scene.h"
#include "engine/services/localization.h"
#include "engine/ui/graphic.h"
#include "engine/ui/press.h"
#include "framework/build_settings.h"
#include "framework/client_entry.h"
#include "framework/loading/framework_loader.h"
#include "framework/locks/game_wait_lock.h"
#include "framework/open_ui.h"
#include "framework/paths.h"
#include "gameserver/test_link.h"
#include "localserver/server.h"
#include "localserver/wallet.h"
#include "tables/load.h"
#include "ui/framework/logic_ui_base.h"

constexpr int64_t kMidnight = 1'767'225'600;  // the first second of a day

struct PlayerRun {
  App app;
  engine::LogBook& log = App::State<engine::LogBook>();
  std::shared_ptr<TestLink> link = std::make_shared<TestLink>();
  Ref<InitController> session;
  Living ears;
  int entered = 0;

  explicit PlayerRun(const std::string& data = "", int64_t at = kMidnight + 43'200)
      : app({.unix_ms = at * 1000, .data = data}) {
    log.quiet = !std::getenv("LOUD");
    for (auto* table :
         {"Const", "Item", "PlayerLevel", "Task", "Wall", "HeadIcon", "Level", "Equipment", "WarChip"})
      LoadTable(table);
    localserver::Install();
    link->inner = App::State<gameserver::Network>().Open({});
    App::State<gameserver::Network>().Open = [this](auto&) { return link; };
    ClientEntry::OpenStartScene();
    ClientEntry::InitFrameworkComponents(ClientEntry::InitLogicComponents, {{"Logic/LogicFramework", {}}});
    session = ClientEntry::initController();
    Global<LoginBatch>().EnterMain.Add(Owner(ears), [this] {
      ++entered;
      Spawn(ClientEntry::FrameworkLoader()->LoadSceneComplete(
          std::string(Const::Path::ArtScene::SceneMain), std::string(Const::Path::LogicScene::SceneMain)));
    });
  }

  ~PlayerRun() {
    EXPECT_THAT(App::State<engine::Localization>().Missing(), testing::IsEmpty()) << "keys without a text";
  }

  void Play(double seconds, double step = 0.1) {
    for (double end = Now().real + seconds - step / 2; Now().real < end;) app.Step(step);
  }
  void Login() {
    Utils::Game::VisitorLogin();
    Play(2);
    // Tests that watch a video are not about the day's first offer of the no-ads card.
    Global<LocalSave>()->isFirstWatchAds = Now().unix_ms / 1000;
  }
  // What the server does to the player by itself, such as
  //   run.Change([](auto& call) { Spend(call, {{Const::GoldID, 5}}, "Test"); });
  void Change(const std::function<void(localserver::CallContext&)>& how) {
    dynamic_cast<localserver::Server&>(*link->inner).Change(session->connection().Account.User.Id, how);
    Play(0.2);
  }
  void Grant(const IntMap& items) {
    Change([&](auto& call) { localserver::Grant(call, items, "Test"); });
  }
  // What stands on a screen; nothing when it is not open.
  static std::vector<std::string> Texts(std::string_view screen) {
    std::vector<std::string> all;
    if (auto* open = Utils::UI::FindUI(screen))
      for (auto* label : open->object().AllBelow<engine::Label>(false))
        if (!label->text.empty()) all.push_back(label->text);
    return all;
  }
  bool Asked(const std::string& question = "Tips_NetFail") {
    const auto texts = Texts("UIMessageBox");
    return std::any_of(texts.begin(), texts.end(),  // without a dictionary a text shows its key
                       [&](auto& text) { return text.find(question) != text.npos; });
  }
  bool Covered() {
    return App::State<engine::Scene>().interface().FindBelow<GameWaitLock>()->object().Active();
  }
};
