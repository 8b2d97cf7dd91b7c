// The entry of the season pass: its name, level and progress, or the time until the next season.
#include "activity.pb.h"
#include "data/offers/pass_rules.h"
#include "data/offers/passes.h"
#include "data/offers/season_rewards.h"
#include "data/player/functions.h"
#include "framework/tips.h"
#include "tables/season_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/screen.h"
#include "util/text.h"

using Utils::TimeHelp::CurTime;

class SeasonBaseInfo : public GameComponent {
 public:
  void OpenSeason();
  bool IsEnableUpdate1S() override { return true; }
  void OnUpdate1S(float) override;

  Ref<Label> seasonName, level, progress;
  Ref<Slider> slider;
  Ref<CountdownCommon> countdown;
  Ref<Object> normalObj, nextObj, reddot;
  DESCRIBE(seasonName, level, progress, slider, countdown, normalObj, nextObj, reddot)
  ACTIONS(OpenSeason)

 private:
  void CpnAwake() override;
  void InitInfo();
  void ShowProgress(const proto::activity::SeasonPassList& pass);

  int64_t reloaded_after_ = 0;
};
REGISTER(SeasonBaseInfo);

void SeasonBaseInfo::CpnAwake() {
  Global<Passes>().SeasonInfo.Changed.Add(Owner(*this), [this](auto&) { InitInfo(); });
  Global<Functions>().OnFuncUnLockEvent.Add(this, &SeasonBaseInfo::InitInfo);
  InitInfo();
}

void SeasonBaseInfo::InitInfo() {
  const auto pass = Global<Passes>().SeasonInfo.Get();
  const auto& season = pass->season();
  if (!Global<Functions>().FuncUnLock(Functions::Function::Season) || season.season() < 1 ||
      pass->level() == 0 || !pass->has_list() || CurTime() >= season.end_time())
    return Hide();
  Show();
  if (const auto row = ScheduleOf(season.season())) SetText(seasonName, row->Name);
  const bool begun = CurTime() >= season.start_time();
  SetObjActive(normalObj, begun);
  SetObjActive(nextObj, !begun);
  if (!begun) countdown->SetCountDown(season.start_time(), {this, &SeasonBaseInfo::InitInfo});
  ShowProgress(*pass);
  SetObjActive(reddot, !GetSeasonReceiveList().empty());
}

void SeasonBaseInfo::ShowProgress(const proto::activity::SeasonPassList& pass) {
  SetTextEx(level, std::to_string(pass.level()));
  slider->SetValue(Between(0, float(SeasonLevelExp(pass)), float(pass.exp())));
  SetTextEx(progress, Utils::String::Fraction(pass.exp(), SeasonLevelExp(pass)));
}

// Once for each season that ends while the game is running.
void SeasonBaseInfo::OnUpdate1S(float) {
  const int64_t end = Global<Passes>().SeasonInfo->season().end_time();
  if (end == 0 || CurTime() <= end || std::exchange(reloaded_after_, end) == end) return;
  Spawn(Global<Passes>().InitSeasonInfo());
}

void SeasonBaseInfo::OpenSeason() {
  const auto& season = Global<Passes>().SeasonInfo->season();
  if (CurTime() < season.start_time())
    Utils::UI::OpenUITips("Season_CloseTips", true);
  else if (CurTime() < season.end_time())
    Utils::UI::OpenUI("UISeason");
}
