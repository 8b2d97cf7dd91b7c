#pragma once
// One run of the game against the embedded server, behind a link that the test holds in its hands.
#include <gmock/gmock.h>
#include <stdlib.h>

#include <filesystem>

#include "app/hub/global_component.h"
#include "app/hub/login_batch.h"
#include "app/login_buttons.h"
#include "app/player_notes.h"
#include "engine/core/log.h"
#include "framework/client_entry.h"
#include "framework/game_wait_lock.h"
#include "gameserver/test_link.h"
#include "localserver/server.h"
#include "tables/load.h"

constexpr int64_t kMidnight = 1'767'225'600;  // the first second of a day

struct DataFolder {
  std::string path;
  DataFolder() {
    char name[] = "/tmp/player-XXXXXX";
    path = mkdtemp(name);
  }
  ~DataFolder() { std::filesystem::remove_all(path); }
};

struct PlayerRun {
  App app;
  engine::LogBook& log = App::State<engine::LogBook>();
  std::shared_ptr<TestLink> link = std::make_shared<TestLink>();
  Ref<InitController> session;
  Living ears;
  int entered = 0;
  std::vector<std::string> tips;
  std::vector<PlayerQuestion> questions;

  explicit PlayerRun(const std::string& data = "", int64_t at = kMidnight + 43'200)
      : app({.unix_ms = at * 1000, .data = data}) {
    log.quiet = !std::getenv("LOUD");
    for (auto* table : {"Const", "Item", "PlayerLevel", "Task", "Wall", "HeadIcon", "Level"})
      LoadTable(table);
    localserver::Install();
    link->inner = App::State<gameserver::Network>().Open({});
    App::State<gameserver::Network>().Open = [this](auto&) { return link; };
    ClientEntry::OpenStartScene();
    ClientEntry::InitFrameworkComponents(ClientEntry::InitLogicComponents, {{"Logic/LogicFramework", {}}});
    session = ClientEntry::initController();
    App::State<PlayerNotes>().Tip.Add(Owner(ears), [this](const std::string& t, bool) { tips.push_back(t); });
    App::State<PlayerNotes>().Question.Add(Owner(ears),
                                           [this](const PlayerQuestion& q) { questions.push_back(q); });
    Global<LoginBatch>().EnterMain.Add(Owner(ears), [this] {
      ++entered;
      ClientEntry::GlobalHub()->RegisterUpdate();
    });
  }

  void Play(double seconds, double step = 0.1) {
    for (double end = Now().real + seconds - step / 2; Now().real < end;) app.Step(step);
  }
  void Login() {
    Utils::Game::VisitorLogin();
    Play(2);
  }
  bool Covered() {
    return App::State<engine::Scene>().interface().FindBelow<GameWaitLock>()->object().Active();
  }
};
