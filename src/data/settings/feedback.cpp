/*
 * Opens a mail draft to support whose subject is built from the running app and the account, such
 * as "Game(v1.2.0_345)-678" for app version 1.2.0, client version 345 and account id 678.
 */
#include "data/settings/feedback.h"

#include "data/player/player_account.h"
#include "engine/core/text.h"
#include "engine/host/device.h"
#include "framework/base.h"
#include "framework/build_settings.h"
#include "platform/channel_settings.h"

void SenddFeedBack() {
  auto& device = App::State<engine::Device>();
  const auto& channel = App::State<ChannelSettings>();
  const std::string subject =
      engine::Format("{0}(v{1}_{2})-{3}", {channel.ProductName, device.app_version,
                                           std::to_string(App::State<BuildSettings>().clientVersion),
                                           Global<PlayerAccount>().User->Id});
  device.OpenMail(channel.SupportMail, subject, "1.Problem\r\n\r\n2.Sreenshots\r\n");
}
