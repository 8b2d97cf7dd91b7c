// The entry of the season pass: its level and progress, or the time until the next season.
#include "activity.pb.h"
#include "data/offers/passes.h"
#include "data/offers/season_rewards.h"
#include "data/player/functions.h"
#include "tables/season_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/screen.h"
#include "ui/framework/visit.h"
#include "ui/screens/common/tips.h"
#include "util/text.h"

using Utils::TimeHelp::CurTime;

class SeasonBaseInfo : public GameComponent {
 public:
  void OpenSeason();

  Ref<Label> seasonName, level, progress;
  Ref<Slider> slider;
  Ref<CountdownCommon> countdown;
  Ref<Object> normalObj, nextObj, reddot;
  DESCRIBE(seasonName, level, progress, slider, countdown, normalObj, nextObj, reddot)
  ACTIONS(OpenSeason)

 private:
  void CpnAwake() override;
  void InitInfo();
  void ShowProgress(int32_t passLevel, int32_t exp);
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
  const bool begun = CurTime() >= season.start_time();
  SetObjActive(normalObj, begun);
  SetObjActive(nextObj, !begun);
  if (!begun) countdown->SetCountDown(season.start_time(), {this, &SeasonBaseInfo::InitInfo});
  if (const auto row = Utils::Table::Load<DRSeasonSchedule>(season.season())) SetText(seasonName, row->Name);
  ShowProgress(pass->level(), pass->exp());
  SetObjActive(reddot, !GetSeasonReceiveList().empty());
}

void SeasonBaseInfo::ShowProgress(int32_t passLevel, int32_t exp) {
  SetTextEx(level, std::to_string(passLevel));
  const auto& rows = Utils::Table::LoadAll<DRSeasonReward>();
  if (rows.empty()) return;
  const int32_t needed = rows[size_t(std::clamp(passLevel, 1, int32_t(rows.size())) - 1)].Exp;
  slider->SetValue(float(exp) / float(std::max(needed, 1)));
  SetTextEx(progress, Utils::String::Fraction(exp, needed));
}

void SeasonBaseInfo::OpenSeason() {
  const auto& season = Global<Passes>().SeasonInfo->season();
  if (CurTime() < season.start_time())
    Utils::UI::OpenUITips("Season_CloseTips", true);
  else if (CurTime() < season.end_time())
    Utils::UI::Visit("UISeason");
}
