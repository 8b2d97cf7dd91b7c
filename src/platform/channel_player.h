#pragma once
// What the channel wants to know about the player and his session, and whom it tells of what it did. The hub
// derives from this and sets it once, at the start of the run:
//
//   App::State<ChannelPlayer::Slot>().player = std::make_unique<HubPlayer>();
//
// Until then everybody is a new guest without limits.
#include <functional>
#include <memory>
#include <string>

#include "framework/base.h"

struct AccountInfo;

class ChannelPlayer {
 public:
  virtual ~ChannelPlayer() = default;

  // The session.
  virtual bool Connected() { return true; }
  virtual std::string DeviceId();                  // that the session logs in with
  virtual std::string GameServer() { return {}; }  // host:port
  // A mini-game login was accepted: remember its device id and kind, make it the current account, go in.
  virtual void EnterGame(const AccountInfo&) {}

  // The host has told these, which may be long after the login.
  virtual void PushTokenArrived() {}
  virtual void Invited() {}  // he has followed a friend's invitation
  virtual void StoreAnswered() {}

  // Analytics.
  virtual bool TestAccount() { return false; }  // nothing is sent for it
  virtual bool HasPaid() { return false; }
  virtual void Paid() {}

  // Rewarded videos.
  virtual bool NoAD() { return false; }  // has bought the reward without the video
  // True: an offer is shown first. The callback hears whether the player still wants the reward.
  virtual bool IsFirstWatchAds(std::function<void(bool)>) { return false; }
  virtual bool CheckADUserValue() { return false; }  // worth more videos a day
  virtual int32_t TodayADCount() { return 0; }
  virtual bool CanWatchAD() { return true; }  // not too many in a short time
  // While it lives, the player can press nothing. Null where he goes on playing.
  virtual std::shared_ptr<const void> BlockInput() { return nullptr; }
  virtual void AddViewADCount() {}
  virtual void AddAdRevenue(double) {}
  virtual void ReportAdTotal() {}  // one more, to the server

  struct Slot {
    std::unique_ptr<ChannelPlayer> player = std::make_unique<ChannelPlayer>();
  };
  static ChannelPlayer& Current() { return *App::State<Slot>().player; }
};
