// The prompt that asks for a rating. Happy players are sent to the store's review, and anybody can write to
// the support instead.
#include "data/levels/levels.h"
#include "data/player/player_account.h"
#include "data/settings/feedback.h"
#include "engine/host/device.h"
#include "engine/services/settings.h"
#include "framework/build_settings.h"
#include "platform/analytics.h"
#include "platform/channel_logic.h"
#include "platform/channel_settings.h"
#include "ui/framework/screen.h"
#include "ui/screens/main/pop_ups.h"
#include "util/busy_scope.h"

struct DataUIPositiveGuidance {};
using ControllerUIPositiveGuidance = EmptyController<DataUIPositiveGuidance>;

class UIPositiveGuidance : public UIDisplay<DataUIPositiveGuidance> {
 public:
  void OnClickBackGround() override;
  bool IsEnableUpdate1S() override { return true; }
  void OnUpdate1S(float) override;
  Task<> OnClickSelectStar(int32_t star);
  void OnClickFeedBackPage();
  void OnClickFeedBack();

  Ref<Object> mainPage, feedBackPage;
  std::vector<Ref<Object>> Stars;
  DESCRIBE(mainPage, feedBackPage, Stars)
  ACTIONS(OnClickSelectStar, OnClickFeedBackPage, OnClickFeedBack)

 private:
  bool IsClick = false;
};
SCREEN(UIPositiveGuidance);

namespace {

constexpr int32_t kGoodStars = 4;
constexpr float kLowRatingPause = 0.5f;

void EndPrompts() {
  App::State<engine::Settings>().Set(kAppGoodScore, 1);
  App::State<engine::Settings>().Save();
}

void Report(int32_t star) {
  ChannelLogic::SendShuShuEvent("google_app_score", {{"score", std::to_string(star)}});
}

void AskForReview(int32_t star) {
  if (App::State<BuildSettings>().platfrom == PlatformType::Editor) {
    App::State<engine::Device>().OpenUrl(App::State<ChannelSettings>().StorePage);
    return;
  }
  EndPrompts();
  Report(star);
  ChannelLogic::RequestReview();
}

}  // namespace

Task<> UIPositiveGuidance::OnClickSelectStar(int32_t star) {
  if (IsClick) co_return;
  const BusyScope busy(IsClick);
  for (int32_t i = 0; i < std::ssize(Stars); ++i) SetObjActive(Stars[size_t(i)], i < star);
  if (star >= kGoodStars) {
    AskForReview(star);
  } else {
    co_await Delay(kLowRatingPause);
    Report(star);
  }
  OnClickBackGround();
}

void UIPositiveGuidance::OnClickFeedBackPage() {
  SetObjActive(mainPage, false);
  SetObjActive(feedBackPage, true);
}

void UIPositiveGuidance::OnClickFeedBack() {
  SenddFeedBack();
  OnClickBackGround();
}

void UIPositiveGuidance::OnClickBackGround() {
  if (Global<Levels>().LastPassLevelID() >= kRatingFromLevel) EndPrompts();
  CloseSelf();
}

void UIPositiveGuidance::OnUpdate1S(float) {
  if (Utils::UI::IsOpen("UIBattle")) OnClickBackGround();
}
