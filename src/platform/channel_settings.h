#pragma once
// The outside services of this build. Whoever starts the game may set them; what is empty is not used.
#include <string>

#include "engine/core/ordered_map.h"

struct ChannelSettings {
  std::string ReleaseGateway = "gateway.example", TestGateway = "test-gateway.example";
  std::string StorePage = "https://wall.example";  // where there is no store
  std::string ProductName = "Wall Defence", SupportMail = "support@wall.example";
  TextMap AdjustTokens;        // attribution event → its token on this channel
  std::string GameCenterTest;  // for developers: the login answer that the word "test" stands for
};
