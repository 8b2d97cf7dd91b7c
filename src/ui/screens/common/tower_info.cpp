// The tower's rules (parameter true), or the offer of one more try for a video (false).
#include "data/challenges/tower_climb.h"
#include "platform/analytics.h"
#include "platform/channel_logic.h"
#include "ui/framework/screen.h"

struct DataUITowerInfo {
  bool openTips = false;
};

// The parameter is a bare bool, which cannot be a base class as the parameter structs of other
// screens are, so it is stored in a field by hand.
class ControllerUITowerInfo : public IUIDisplayDataController<DataUITowerInfo, bool> {
  Task<> OnInitDisplayData(bool openTips) override {
    DisplayData->openTips = openTips;
    co_return;
  }
};

class UITowerInfo : public UIDisplay<DataUITowerInfo> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickBuy();

  Ref<Object> tips, buy;
  DESCRIBE(tips, buy)
  ACTIONS(OnClickBuy)
};
SCREEN(UITowerInfo);

// One of the two parts is shown and the other hidden, so a refresh can switch between them.
void UITowerInfo::OnRefreshView(const std::any&) {
  SetObjActive(tips, DisplayData->openTips);
  SetObjActive(buy, !DisplayData->openTips);
}

Task<> UITowerInfo::OnClickBuy() {
  constexpr const char* kVideo = "AdType_Tower";
  const bool watched = co_await ChannelLogic::PlayVedio(kVideo);
  // A video that was not watched leaves the offer open for another try.
  if (!watched) co_return;
  // Spawned and not awaited, so the screen closes without waiting for the reply.
  Spawn(Global<TowerClimb>().RpcNewTowerAd());
  ChannelLogic::GoogleEvent("adReward_show", {{"ad_name", kVideo}});
  CloseSelf();
}
