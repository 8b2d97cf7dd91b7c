#pragma once
// The player as the platform's channel sees him.
#include "platform/channel_player.h"

struct HubPlayer : ChannelPlayer {
  bool Connected() override;
  std::string DeviceId() override;
  std::string GameServer() override;
  void EnterGame(const AccountInfo& account) override;
  bool TestAccount() override;
  bool HasPaid() override;
  void Paid() override;
  int32_t TodayADCount() override;
};
