#pragma once
// A text that counts down once a second: to a moment, when it calls back once, or to the end of each day,
// week or month.
//   offer->SetCountDown(gift.endtime(), {this, &UIGiftBag::Refresh});
#include "engine/ui/graphic.h"
#include "framework/action.h"
#include "framework/objects/component_base.h"
#include "util/time_help.h"

class CountdownCommon : public ComponentBase {
 public:
  ENUM(Mode, Off, Moment, Day, Week, Month);

  void SetCountDown(int64_t endTime, Action<> callBack = {});
  void Stop() { mode = Mode::Off; }  // the text stays
  engine::Label* Text();             // the label it writes to; may be null
  bool Running() const { return mode != Mode::Off; }

  Mode mode = Mode::Off;
  Ref<engine::Label> countdown;  // null: the label on the same object
  std::string title;             // text key that wraps the time; empty: the time alone
  std::string over;              // text key for the time after the moment; empty: a time of zero
  int64_t endTime = 0;           // Unix time, for Mode::Moment

  bool IsEnableUpdate1S() override { return true; }
  void OnUpdate1S(float) override;
  void CpnEnable() override { Write(); }
  DESCRIBE(mode, countdown, title, over)

 private:
  void Write();
  Action<> callBack_;
};

// "2d 4h", "3h 20m" or "4m 9s"; never below zero.
std::string DurationText(int64_t seconds);
