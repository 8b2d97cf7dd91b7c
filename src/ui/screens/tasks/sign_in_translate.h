#pragma once
// The sign-in tab of the task screen: the seven days of the cycle, and the boxes for the total of days.
#include "ui/framework/screen.h"
#include "ui/screens/tasks/medals_info.h"
#include "ui/screens/tasks/sign_in_award.h"

class SignInTranslate : public GameComponent {
 public:
  void InitInfo();
  void ReceiveAward(Row<DRSignInAward> day);
  void ReceiveDueAward();  // nothing when today's is claimed

  Ref<MedalsInfo> info;
  Ref<SignInWeek> awardlist;
  Ref<Object> maskBtn;   // while today's reward waits
  Ref<Object> doneTips;  // afterwards
  DESCRIBE(info, awardlist, maskBtn, doneTips)
  ACTIONS(ReceiveDueAward)
};
