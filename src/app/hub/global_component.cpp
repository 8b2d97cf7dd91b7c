/*
 * Sets up at the start what the player's data needs, and saves when the component goes.
 * OnInitComponent runs before any login, so what it installs looks up the account only when asked.
 * RegisterUpdate adds the parts that have to wait for the main scene: error tips, device settings
 * and the clock of DayChange.
 */
#include "app/hub/global_component.h"

#include "app/hub/day_change.h"
#include "app/hub/hub_player.h"
#include "app/hub/login_batch.h"
#include "data/core/ask.h"
#include "data/player/device_settings.h"
#include "data/player/local_save.h"
#include "data/player/player_account.h"
#include "engine/host/device.h"
#include "engine/services/localization.h"
#include "engine/services/settings.h"
#include "framework/objects/scheduler.h"
#include "framework/tips.h"
#include "user.pb.h"
#include "util/table.h"

REGISTER(GlobalComponent);

void GlobalComponent::OnInitComponent() {
  constexpr const char* kIdentifier = "UserIdentifierKey_RQMTV";
  auto& settings = App::State<engine::Settings>();
  // Made only once, from the device's id and the Unix seconds of that moment. Saved at once, so
  // that later starts find the same one.
  if (!settings.Has(kIdentifier)) {
    settings.Set(kIdentifier,
                 App::State<engine::Device>().ReportId() + "-" + std::to_string(Now().unix_ms / 1000));
    settings.Save();
  }
  user_identifier_ = settings.Get(kIdentifier, "");
  App::State<AbTest>().group = [] { return Global<PlayerAccount>().UserInfo->ab(); };
  App::State<ChannelPlayer::Slot>().player = std::make_unique<HubPlayer>();
  Global<LoginBatch>();  // hears of pushes from now on
}

void GlobalComponent::RegisterUpdate() {
  // The exchange returns true from the second call on. Otherwise each return to the main scene
  // would add another error tip and another daily clock.
  if (std::exchange(hasCustomUpdate, true)) return;
  App::State<ServerErrors>().ErrorMessage.Add(
      Owner(this), [](const std::string& text) {  // a key, or the server's own words
        Utils::UI::OpenUITips(text, App::State<engine::Localization>().Has(text));
      });
  DeviceSettings::InitLocalSettingData();
  ClientEntry::Scheduler()->SchedulerEveryFrame(
      1, Owner(this), [](float elapsed) { Global<DayChange>().GlobalDataUpdate(elapsed); }, true, true);
}

void GlobalComponent::OnDestroy() {
  // Without a login no save has been loaded, and none may be written.
  if (Global<LocalSave>().Loaded()) Global<LocalSave>().Save();
}
