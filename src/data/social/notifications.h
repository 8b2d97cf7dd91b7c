#pragma once
// Notifications to the player's device: its push token, the server's topic, and the system's permission.
#include "data/core/held.h"

namespace proto::user {
class TopicInfo;
}

class Notifications : public Feature {
 public:
  Held<proto::user::TopicInfo> topicData;

  Task<> RpcFireBaseClientToken(std::string token);  // registers the device
  Task<bool> RpcSubTopic(bool unsubscribe);          // false after a failure, which the player has been told
  bool HasFBSubscribe() const;
  void CheckSystenNotice();  // asks for the permission, at most once a month

 private:
  PerLogin<std::string> topicClientToken;  // that the server knows
};
