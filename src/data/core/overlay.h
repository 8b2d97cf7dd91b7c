#pragma once
// Blocks all input, with a spinner when it gets long, for as long as an object of this class lives:
//
//   const Overlay overlay;
//   co_await ChannelLogic::GoogleLogin();
//
// Take one only for what the player has pressed. It covers only where that was: one from the main screen does
// not follow him into a fight. While he is asked whether to reconnect, none is shown.
#include <memory>

class Overlay {
 public:
  // Real seconds. Waiting for the device's own dialogs needs a limit, since they may never answer.
  explicit Overlay(float spinner_after = 1, double at_most = 1e9);
  static void Update();  // every frame

  struct Hold;

 private:
  std::shared_ptr<const Hold> hold_;
};
