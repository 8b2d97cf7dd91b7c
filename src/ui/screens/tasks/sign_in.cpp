// The daily sign-in as a screen of its own; the task screen shows the same cycle on one of its tabs.
#include "data/tasks/sign_ins.h"
#include "platform/analytics.h"
#include "ui/framework/screen.h"
#include "ui/screens/tasks/medals_info.h"
#include "ui/screens/tasks/sign_in_award.h"

struct DataUISignIn {};
using ControllerUISignIn = EmptyController<DataUISignIn>;

class UISignIn : public UIDisplay<DataUISignIn> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickCloseBtn();  // claims today's reward on the way out

  Ref<MedalsInfo> info;  // may be absent
  Ref<SignInWeek> week;
  DESCRIBE(info, week)
  ACTIONS(OnClickCloseBtn)

 private:
  void InitInfo();
  void ReceiveAward(Row<DRSignInAward> row) { Spawn(Global<SignIns>().ClaimSignIn(row)); }
};
SCREEN(UISignIn);

void UISignIn::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("1-17");
  Global<SignIns>().SignInAward.Changed.Add(this, &UISignIn::InitInfo);
  InitInfo();
}

void UISignIn::InitInfo() {
  week->Show(Global<SignIns>().Days(), {this, &UISignIn::ReceiveAward});
  if (info) info->UpdateSignIn();
}

void UISignIn::OnClickCloseBtn() {
  Spawn(Global<SignIns>().ClaimDueSignIn());
  CloseSelf();
}
