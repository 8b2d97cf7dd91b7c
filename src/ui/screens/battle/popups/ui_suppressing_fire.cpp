// The offer at the start of a fight: a rewarded video for a few extra card choices. The battle waits until
// the player has answered. He can take it a few times a day, or switch it off until tomorrow.
#include "battle/choices/level_up_queue.h"
#include "data/levels/battle_allowances.h"
#include "data/player/local_save.h"
#include "data/player/server_storage.h"
#include "platform/analytics.h"
#include "platform/channel_logic.h"
#include "ui/screens/battle/popups/battle_popup_screen.h"
#include "util/time_help.h"

struct DataUISuppressingFire {};
using ControllerUISuppressingFire = EmptyController<DataUISuppressingFire>;

class UISuppressingFire : public BattlePopupScreen<DataUISuppressingFire> {
 public:
  void OnInitPopup() override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickDecline() { CloseSelf(); }
  Task<> OnClickAD();
  void OnClickNotToday();

  Ref<Label> descLabel, adCountLabel;
  Ref<Object> notTodayTick;
  DESCRIBE(descLabel, adCountLabel, notTodayTick)
  ACTIONS(OnClickDecline, OnClickAD, OnClickNotToday)
};
SCREEN(UISuppressingFire);

namespace {

constexpr const char* kAd = "AdType_SuppressingFire";

}  // namespace

void UISuppressingFire::OnInitPopup() {
  popup_.Open(BattlePopup::Kind::SuppressingFire);
  SetText(descLabel, "Battle_CoveringFireText", LevelUpQueue::kSuppressingFirePicks);
  SetText(adCountLabel, "PowerBuyRestAdTime", SuppressingFiresLeft());
  ChannelLogic::GoogleEvent("adReward_show", {{"ad_name", kAd}});
}

Task<> UISuppressingFire::OnClickAD() {
  const bool watched = co_await ChannelLogic::PlayVedio(kAd);
  if (!watched || !popup_.IsOpen() || !Battle::Instance()) co_return;
  Global<ServerStorage>().Count(&ServerStorageData::SuppressingFireCount);
  InBattle<LevelUpQueue>().SuppressingFire();
  CloseSelf();
}

void UISuppressingFire::OnClickNotToday() {
  const bool muted = !notTodayTick->Active();
  notTodayTick->SetActive(muted);
  LocalSave& save = Global<LocalSave>();
  save.Set(&SaveData::SuppressingFireTime, Utils::TimeHelp::CurTime());
  save.Set(&SaveData::SuppressingFireNoPopOneDay, muted);
}
