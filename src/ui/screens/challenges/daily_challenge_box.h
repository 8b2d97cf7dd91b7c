#pragma once
// A chest of the daily challenge, and the panel in which the player takes its contents once, or twice for a
// video.
#include "data/challenges/challenge_chests.h"
#include "framework/objects/component_base.h"
#include "ui/framework/screen.h"
#include "util/table.h"

struct DRLevelSpecialTime;

class DailyChallengeDouble : public Component {
 public:
  void SetData(const IntMap& dic, Action<bool> callBack);  // the callback hears whether it was doubled
  void OnClickReceiveBnt() { Choose(false); }
  Task<> OnClickAdReceiveBnt();
  void CloseDouble() { object().SetActive(false); }

  Ref<OSAGridAdapter> itemlist;
  DESCRIBE(itemlist)
  ACTIONS(OnClickReceiveBnt, OnClickAdReceiveBnt, CloseDouble)

 private:
  void Choose(bool doubled);
  Action<bool> btnCallBack;
};

class DailyChallengeBox : public GameComponent {
 public:
  void SetData(int32_t place, const DRLevelSpecialTime& timeLevel);
  void OnClickBox();
  void ViewBox();
  Task<> OpenBox(bool isad);

  Ref<Object> lockObj, normalObj, openObj;
  Ref<Label> tipLabel;
  Ref<DailyChallengeDouble> dailyDouble;  // may be absent
  bool isOpenDouble = false;
  DESCRIBE(lockObj, normalObj, openObj, tipLabel, isOpenDouble)
  ACTIONS(OnClickBox)

 private:
  Row<DRLevel> levelTable;
  int32_t index = 0;
  ChestState curState = ChestState::Lock;
};
