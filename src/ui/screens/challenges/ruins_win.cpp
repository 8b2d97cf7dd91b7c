// The result of a run through the ruins, shown while the player stands on the last boss.
#include "data/challenges/ruins.h"
#include "ui/framework/screen.h"
#include "user.pb.h"

struct DataUIExploreWin {};
using ControllerUIExploreWin = EmptyController<DataUIExploreWin>;

class UIExploreWin : public UIDisplay<DataUIExploreWin> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Label> coinLine, coinNums, score;
  DESCRIBE(coinLine, coinNums, score)
};
SCREEN(UIExploreWin);

void UIExploreWin::OnRefreshView(const std::any&) {
  const auto& info = *Global<Ruins>().ruinsInfo;
  SetText(coinLine, "UIExploreWin_Text_4", info.explorecoin());
  SetTextEx(coinNums, std::to_string(info.explorecoin()));
  SetTextEx(score, std::to_string(info.season().point_max()));
}
