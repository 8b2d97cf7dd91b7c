/*
 * Declares the game's side of the channel's interface, so that platform code can ask about the
 * player without knowing the features behind the answers.
 */
#pragma once
// The player as the platform's channel sees him.
#include "platform/channel_player.h"

// GlobalComponent puts one into ChannelPlayer::Slot at its start, before any login. It has no
// fields of its own.
struct HubPlayer : ChannelPlayer {
  bool Connected() override;
  std::string DeviceId() override;
  std::string GameServer() override;
  void EnterGame(const AccountInfo& account) override;
  void PushTokenArrived() override;
  void Invited() override;
  void StoreAnswered() override;
  bool TestAccount() override;
  bool HasPaid() override;
  void Paid() override;
  bool NoAD() override;
  bool IsFirstWatchAds(std::function<void(bool)> answer) override;
  bool CheckADUserValue() override;
  int32_t TodayADCount() override;
  bool CanWatchAD() override;
  // May be null, so test before use.
  std::shared_ptr<const void> BlockInput() override;
  void AddViewADCount() override;
  void AddAdRevenue(double dollars) override;
  void ReportAdTotal() override;
};
