#pragma once
// Shows, beside a rewarded-video button, how many videos are left and the cooldown until the next one.
#include "engine/ui/graphic.h"
#include "framework/enumerations/shop.h"
#include "framework/objects/component_base.h"
#include "ui/framework/countdown_common.h"

class AdWatchLimit : public ComponentBase {
 public:
  Const::TableDefine::AdControlType curtype = Const::TableDefine::AdControlType::ChapterBox;
  Ref<engine::Image> btn;          // the button's picture: grey while there is none to watch
  Ref<engine::Label> remainTimes;  // of the day
  Ref<CountdownCommon> countdown;  // the wait, else how many may follow one another
  bool isShow = true;              // the button stays when all of the day are used up
  bool earned = true;              // else the button stays grey: there is nothing to double yet

  std::function<void(bool used_up)> CallBackEvent;  // only for buttons that hide when used up
  void InitInfo();                                  // refreshes after a video

 private:
  void CpnAwake() override;
  void CpnEnable() override { InitInfo(); }
  DESCRIBE(curtype, btn, remainTimes, countdown, isShow)
};
