#pragma once
// The outside services of this build. Whoever builds a channel sets them, with --set or before the start;
// what is empty is not used.
#include <string>

#include "engine/core/describe.h"

struct ChannelSettings {
  std::string ReleaseGateway = "gateway.example", TestGateway = "test-gateway.example";
  std::string StorePage = "https://wall.example";  // where there is no store
  std::string ProductName = "Wall Defence", SupportMail = "support@wall.example";
  TextMap AdjustTokens;        // attribution event → its token on this channel
  std::string GameCenterTest;  // for developers: the login answer that the word "test" stands for
  DESCRIBE(ReleaseGateway, TestGateway, StorePage, ProductName, SupportMail, AdjustTokens, GameCenterTest)
};
