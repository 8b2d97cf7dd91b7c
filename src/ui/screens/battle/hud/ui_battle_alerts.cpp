// The banners that warn of a large wave or a boss, a few seconds before they come.
#include "framework/constants.h"
#include "framework/enumerations/battle.h"
#include "framework/enumerations/sounds.h"
#include "framework/sound/logic_sound.h"
#include "ui/screens/battle/hud/hud_part.h"

// Each alert runs as its own task: it plays the sound, unfolds the banner from a flat line and
// hides it after Const::WarningTime.
class UIBattleAlerts : public HudPart {
 public:
  void InitData() override { TheBattle().OnAlertsEvent.Add(this, &UIBattleAlerts::OnAlertsEvent); }

  Ref<Object> LargeWaveObject, BossObject;
  DESCRIBE(LargeWaveObject, BossObject)

 private:
  using EventAlerts = Const::TableDefine::EventAlerts;
  static constexpr float kUnfoldTime = 0.25f;

  Task<> OnAlertsEvent(EventAlerts alert) {
    if (alert == EventAlerts::None) co_return;
    const bool boss = alert == EventAlerts::Boss;
    Utils::Sound::PlaySound(boss ? AudioIDType::BossWarning : AudioIDType::WaveWarning);
    // Any alert other than None and Boss gets the banner of the large wave, in line with the sound
    // chosen above.
    const Ref<Object> banner = boss ? BossObject : LargeWaveObject;
    banner->SetActive(true);
    // Zero height at full width is the start of the tween, and must be set again because the last
    // showing left the banner at full height.
    banner->SetLocalScale({1, 0});
    engine::TweenScale(*banner, {1, 1}, kUnfoldTime, {.ease = engine::Ease::OutBack, .real_time = true});
    co_await Delay(Const::WarningTime);
    banner->SetActive(false);
  }
};
REGISTER(UIBattleAlerts);
