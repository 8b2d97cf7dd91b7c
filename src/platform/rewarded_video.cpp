// Rewarded videos: who may see one, and what it brings.
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "platform/channel_logic.h"
#include "platform/channel_player.h"
#include "platform/native_bridge.h"
#include "platform/sdk_receive.h"

namespace {

using Result = std::shared_ptr<engine::TaskSource<bool>>;
using Const::TableDefine::ConstType;

struct LastVideo {
  double clicked = 0;  // real time
};

void Refuse(const Result& result, const char* tip) {
  Utils::UI::OpenUITips(tip, true);
  result->Set(false);
}

// The window that asks must still be there when the video ends, or the player has watched it for nothing.
Task<> AskHost(std::string type, Result result) {
  const auto blocked = ChannelPlayer::Current().BlockInput();
  Task<bool> watched = App::State<NativeAnswers>().video.Wait();
  CallHost(OnChannel(PlatformType::Webgl) ? "PlayWechatVideo" : "LoadRewardVideo", {type});
  result->Set(co_await watched);
}

// By value: the offer that calls this again may end meanwhile, and what it kept with it.
void Play(std::string type, Result result) {
  auto& player = ChannelPlayer::Current();
  if (!player.Connected()) return Refuse(result, "Tips_NetFail");
  if (player.NoAD()) {
    player.ReportAdTotal();
    return result->Set(true);
  }
  const auto after_offer = [type, result](bool wanted) { wanted ? Play(type, result) : result->Set(false); };
  if (player.IsFirstWatchAds(after_offer)) return;

  const bool high_value = player.CheckADUserValue();
  const int32_t limit =
      Const::GetTableConst(high_value ? ConstType::HighValueADCountLimit : ConstType::LowValueADCountLimit);
  const bool too_many = player.TodayADCount() > limit;
  if (too_many || !player.CanWatchAD()) {
    ChannelLogic::SendShuShuEvent(
        "Ad_cd", {{"user_type", high_value ? "True" : "False"}, {"reason", too_many ? "MAX" : "InCD"}});
    return Refuse(result, too_many ? "Ad_prompts2" : "Ad_prompts1");
  }

  double& clicked = App::State<LastVideo>().clicked;
  if (clicked > 0 && Now().real <= clicked + 1.5) return result->Set(false);  // a double click
  clicked = Now().real;
  ChannelLogic::GoogleEvent("adReward_click", {{"ad_name", type}});
  ChannelLogic::SendShuShuEvent("adReward_click", {{"ad_name", type}});
  ChannelLogic::SetShuShuUserProperties("total_ad_num", "1", "user_add");

  if (OnChannel(PlatformType::Editor)) {
    player.AddViewADCount();
    player.AddAdRevenue(App::Current().show.Range(0.001f, 0.01f));
    result->Set(true);
    return player.ReportAdTotal();
  }
  Spawn(AskHost(std::move(type), result));
}

}  // namespace

Task<bool> ChannelLogic::PlayVedio(std::string type) {
  auto result = std::make_shared<engine::TaskSource<bool>>();
  auto answer = result->Await();
  Play(type, result);
  return answer;
}
