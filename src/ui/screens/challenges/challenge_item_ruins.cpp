// The ruins' card on the challenge page: the season's state and countdown, and the way to the map.
#include "consts.pb.h"
#include "data/challenges/ruins.h"
#include "framework/constants.h"
#include "framework/message_box.h"
#include "framework/tips.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/screen.h"
#include "ui/framework/ui_logic_button.h"
#include "ui/framework/visit.h"
#include "user.pb.h"

class UIChallengeItemRuins : public GameComponent {
 public:
  void OnEnter();
  void OnClickHelp();

  Ref<CountdownCommon> timeDay;
  Ref<Label> layer, stateText;
  Ref<UILogicButton> enterButton;  // grey while the ruins are closed
  DESCRIBE(timeDay, layer, stateText, enterButton)
  ACTIONS(OnEnter, OnClickHelp)

 private:
  void CpnStart() override;
  void Update() override;
  void Refresh();

  double next_question_ = 0;  // real time
};
REGISTER(UIChallengeItemRuins);

namespace {

constexpr int32_t kLastLayer = 3;         // its two variants have the numbers 3 and 4
constexpr double kBetweenQuestions = 60;  // seconds, while no new season has begun

int64_t SeasonEnd() { return Global<Ruins>().ruinsInfo->staticinfo().endtime() + 1; }
int64_t NextSeason() {
  return SeasonEnd() + Const::GetTableConst(proto::consts::RuinsSeasonRest) * Utils::TimeHelp::day;
}

}  // namespace

void UIChallengeItemRuins::CpnStart() {
  Global<Ruins>().ruinsInfo.Changed.Add(this, &UIChallengeItemRuins::Refresh);
  Refresh();
}

void UIChallengeItemRuins::Refresh() {
  const auto& ruins = Global<Ruins>().ruinsInfo;
  if (!ruins.Loaded()) return;
  SetTextEx(layer, std::to_string(std::min(ruins->season().currstage(), kLastLayer)));
  const bool open = ruins->staticinfo().isopen();
  SetText(stateText, open ? "UIRuinsMap_Text_3" : "RuinsTimeout_Tips");
  enterButton->SetButtonState(open);
  timeDay->title = open ? "" : "dailychallenge_refresh_countdown";
  timeDay->SetCountDown(open ? SeasonEnd() : NextSeason());
}

void UIChallengeItemRuins::Update() {
  if (!Global<Ruins>().ruinsInfo.Loaded() || Utils::TimeHelp::CurTime() <= SeasonEnd()) return;
  if (Now().real < next_question_) return;
  next_question_ = Now().real + kBetweenQuestions;
  Spawn(Global<Ruins>().RpcRuinsInfo(false));
}

void UIChallengeItemRuins::OnEnter() {
  Ruins& ruins = Global<Ruins>();
  if (!ruins.ruinsInfo.Loaded()) {
    LogInfo("ruinsInfo数据没拉取到");
    Spawn(ruins.RpcRuinsInfo());
  } else if (!ruins.ruinsInfo->has_staticinfo()) {
    LogError("StaticInfo == null数据没拉取到");
  } else if (ruins.ruinsInfo->staticinfo().isopen()) {
    Utils::UI::Visit("UIRuinsMap");
  } else {
    Utils::UI::OpenUITips("RuinsTimeout", true);
  }
}

void UIChallengeItemRuins::OnClickHelp() {
  Utils::UI::OpenMsgBox({.content = "UIExplore_Tips_2", .language = true, .onlyOK = true});
}
