#pragma once
// A run with the start scene and its services, as the launch leaves them. LOUD=1 shows the log.
#include <gmock/gmock.h>

#include "engine/core/log_book.h"
#include "framework/client_entry.h"

struct Framework : testing::Test {
  App app;
  engine::LogBook& log = App::State<engine::LogBook>();
  Framework() {
    log.quiet = !std::getenv("LOUD");
    ClientEntry::OpenStartScene();
    ClientEntry::InitFrameworkComponents(ClientEntry::InitLogicComponents, {{"Logic/LogicFramework", {}}});
  }
  void Play(double seconds, double step = 0.1) {
    for (double end = Now().real + seconds - step / 2; Now().real < end;) app.Step(step);
  }
};
