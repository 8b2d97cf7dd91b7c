/*
 * Connects badges to RedDotManage: each registers at its start and shows what Check answers for
 * its types, while two helper components ask for a re-check on leaving a screen or at intervals.
 */
#include "ui/reddot/red_dot_item.h"

#include "util/scene_objects.h"

REGISTER(RedDotItem);
REGISTER(QuitRefreshRedDot);
REGISTER(RedItemUpdate);

void RedDotItem::OnStart() { Global<RedDotManage>().RegisterRedDot(curType, *this); }

// The badge's own argument wins from 0 up; a negative one lets the caller's through.
void RedDotItem::Recheck(int32_t callerArgument) {
  SetData(Global<RedDotManage>().Check(curType, specialPara >= 0 ? specialPara : callerArgument));
}

void RedDotItem::SetData(bool shown) { Utils::SetObjActive(reddotObj, shown); }

void RedDotItem::SetCurType(RedDotType type) {
  curType = {type};
  RedUpdate();
}

void QuitRefreshRedDot::OnDisable() {
  for (RedDotType type : list) UpdateRedHot(type);
}

void RedItemUpdate::LateUpdate() {
  curTime += float(Now().real_step);
  if (curTime < IntervalTime) return;
  // Subtracting keeps the overshoot: 10.3 seconds at an interval of 10 leave 0.3 for the next
  // round.
  curTime -= IntervalTime;
  redItem->RedUpdate();
}
