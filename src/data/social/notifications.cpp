/*
 * Registers the device's push token, and subscribes it to the topic or unsubscribes it. Both calls
 * answer with the topics, which replace the held ones that HasFBSubscribe reads. The remembered
 * token links them: it is set only after a successful registration, and a subscription needs it.
 */
#include "data/social/notifications.h"

#include "data/core/ask.h"
#include "data/player/local_save.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "platform/channel_logic.h"
#include "platform/sdk_receive.h"
#include "user.pb.h"
#include "util/contains.h"
#include "util/time_help.h"

using proto::user::TopicInfo;

Task<> Notifications::RpcFireBaseClientToken(std::string token) {
  if (token.empty()) co_return LogWarning("未获取fireBase Token");
  // The server already knows this token, so calling again with it costs no request.
  if (token == *topicClientToken) co_return;
  proto::user::RefreshClientToken request;
  request.set_clientid(token);
  ChannelLogic::SetShuShuUserProperties("tmp_token", token, "user_set");
  const auto topics = co_await Ask<TopicInfo>({.id = "rpc_client_token", .payload = request, .secret = true});
  if (!topics) co_return;
  *topicClientToken = token;
  topicData.Store(*topics);
}

Task<bool> Notifications::RpcSubTopic(bool unsubscribe) {
  // The registration at login may have been lost.
  if (topicClientToken->empty()) co_await RpcFireBaseClientToken(App::State<SDKConst>().FireBaseFCMToken);
  // Still empty after the attempt above: there was no token, or its registration failed.
  if (topicClientToken->empty()) {
    Utils::UI::OpenUITips("Subscribe_netError", true);
    co_return false;
  }
  proto::user::SubTopic request;
  request.set_clientid(*topicClientToken);
  request.set_topic(proto::user::Topic_1);
  request.set_un(unsubscribe);
  const auto topics =
      co_await Ask<TopicInfo>({.id = "rpc_sub_topic", .payload = request, .overlay = true, .secret = true});
  if (!topics) {
    topicClientToken->clear();  // so that it is registered again, which reads what the server has done
    co_return false;
  }
  topicData.Store(*topics);
  co_return true;
}

bool Notifications::HasFBSubscribe() const {
  return Contains(topicData->topics(), int(proto::user::Topic_1));
}

void Notifications::CheckSystenNotice() {
  if (App::State<SDKConst>().SystemNotification) return;
  auto& save = Global<LocalSave>();
  if (!Utils::TimeHelp::AnotherMonth(save->FirebaseSubscribeTime)) return;
  // Saved before the permission is asked for, so the month counts whatever the player answers.
  save.Set(&SaveData::FirebaseSubscribeTime, Utils::TimeHelp::CurTime());
  ChannelLogic::AskNotificationPermission();
}
