/*
 * Draws the sign-in tab from SignIns and sends both ways of claiming through Claim; it does not
 * redraw after a claim, so its owner calls InitInfo again when the data changes.
 */
#include "ui/screens/tasks/sign_in_translate.h"

#include "data/player/functions.h"
#include "data/social/notifications.h"
#include "data/tasks/sign_ins.h"

REGISTER(SignInTranslate);

namespace {

// Not a member, so that it goes on when the screen closes.
Task<> Claim(Row<DRSignInAward> day) {
  const bool claimed = co_await Global<SignIns>().ClaimSignIn(day);
  if (claimed) Global<Notifications>().CheckSystenNotice();
}

}  // namespace

void SignInTranslate::InitInfo() {
  awardlist->Show(SignIns::Days(), {this, &SignInTranslate::ReceiveAward});
  if (info) info->UpdateSignIn();
  const bool due =
      Global<Functions>().FuncUnLock(Functions::Function::DailySignIn) && Global<SignIns>().DueDay();
  // Exactly one of the two is active, so a sign-in that is still locked shows doneTips too.
  SetObjActive(maskBtn, due);
  SetObjActive(doneTips, !due);
}

void SignInTranslate::ReceiveAward(Row<DRSignInAward> day) { Spawn(Claim(day)); }

void SignInTranslate::ReceiveDueAward() { ReceiveAward(Global<SignIns>().DueDay()); }
