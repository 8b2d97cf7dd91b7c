// Marks a widget as the target of a tutorial step: `+GuideTrigger guideID=101` in its template.
#include "data/player/wallet.h"
#include "data/tutorial/guide_component.h"
#include "ui/framework/screen.h"

class GuideTrigger : public ComponentBase {
 public:
  int32_t guideID = 0;
  DESCRIBE(guideID)

 private:
  void CpnAwake() override { Spawn(Register()); }
  Task<> Register();
};
REGISTER(GuideTrigger);

Task<> GuideTrigger::Register() {
  auto& guide = Global<GuideComponent>();
  if (!guide.IsOn() || guide.GuideComplete(guideID)) co_return;
  const auto row = Utils::Table::Load<DRGuide>(guideID);
  if (!row || Global<Wallet>()->level < row->OpenRank) co_return;
  if (row->AutoPlay) {
    co_await Delay(row->Delay);
    const Ref<LogicUIBase> screen = object().FindAbove<LogicUIBase>();
    while (screen && !screen->IsTopActive()) co_await NextStep();
  }
  guide.AddCheckGuideID(guideID, object());
}
