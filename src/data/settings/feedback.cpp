#include "data/settings/feedback.h"

#include "data/player/player_account.h"
#include "engine/host/device.h"
#include "framework/build_settings.h"
#include "util/text.h"

void SenddFeedBack() {
  auto& device = App::State<engine::Device>();
  device.OpenMail("support@wall.example", Utils::Text::GetLanguageText("Settings_FeedbackSubject"),
                  "\n\nID: " + Global<PlayerAccount>().User->Id + "\n" +
                      App::State<BuildSettings>().WebglVersion + ", " + device.model);
}
