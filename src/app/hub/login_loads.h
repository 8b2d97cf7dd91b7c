#pragma once
// What is asked of the server at each login, in this order. A feature adds its row in login_loads.cpp.
#include <functional>
#include <vector>

#include "data/core/ask.h"
#include "framework/enumerations/functions.h"

struct LoginLoad {
  enum How {
    kAside,    // comes when it comes
    kCounted,  // the game waits for most of these
    kAwaited   // counted, and what follows needs it
  };
  std::string id;
  Payload payload;
  std::function<void(const std::string&)> store;
  How how = kAside;
  // Asked only while this function's condition holds, and when it opens later.
  std::optional<Const::TableDefine::Function> function{};
};
std::vector<LoginLoad> LoginLoads();
