#pragma once
// Hears what the native side says by itself or answers to ChannelLogic. The messages stand in one table in
// sdk_receive.cpp, those of a mini-game's host in mini_game.cpp.
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "framework/base.h"
#include "platform/account_info.h"

namespace engine {
struct NativeMessage;
}

// What the native side has told so far.
struct SDKConst {
  bool SystemNotification = false;  // the player lets us notify him
  bool vpnState = false;
  bool recommendReward = false;  // the app was opened by a friend's link
  std::string FireBaseFCMToken;  // for pushes
  std::string gaid;              // advertising id
  std::string GoogleEmail;       // of the store's account; whoever has sent it on empties it
  std::string UseMemory;
};

// One request of a kind waits for its answer. A newer one takes its place; whoever awaits the older ends.
template <class T>
class Awaited {
 public:
  Task<T> Wait() {
    result_ = std::make_shared<engine::TaskSource<T>>();
    return result_->Await();
  }
  void Answer(T value) {
    if (auto result = std::exchange(result_, nullptr)) result->Set(std::move(value));
  }
  bool Pending() const { return result_ != nullptr; }

 private:
  std::shared_ptr<engine::TaskSource<T>> result_;
};
struct NativeAnswers {
  Awaited<bool> video, vpn;
  Awaited<AccountInfo> login;
};

struct NativeHandler {
  std::string_view message;
  void (*take)(const std::string& text);
};

class SDKReceive : public Component {
 public:
  void OnCreate() override;
  DESCRIBE()

 private:
  void Hear(const engine::NativeMessage& message);
};
