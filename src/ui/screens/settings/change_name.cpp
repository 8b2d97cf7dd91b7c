// Renames the player, for diamonds and at most once per cooldown.
#include "consts.pb.h"
#include "data/player/player_account.h"
#include "data/player/wallet.h"
#include "data/settings/account_operations.h"
#include "engine/ui/input_field.h"
#include "framework/constants.h"
#include "framework/tips.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/screen.h"
#include "ui/framework/ui_logic_button.h"
#include "user.pb.h"
#include "util/time_help.h"

struct DataUIChangeName {};
using ControllerUIChangeName = EmptyController<DataUIChangeName>;

// Two checks guard a rename. UpdateTimeData sets the button by the cooldown and the empty field,
// while the price and the name itself are judged at the tap, where a toast can give the reason.
class UIChangeName : public UIDisplay<DataUIChangeName> {
 public:
  void OnClickBackGround() override { CloseSelf(); }
  void OnInitDisplay() override;
  // The button's state depends on whether the field is empty, so each edit runs the update again.
  void OnTyped() { UpdateTimeData(); }
  Task<> OnClickChangeName();

  Ref<engine::InputField> input;
  Ref<UILogicButton> btn;
  Ref<CountdownCommon> timeLabel;
  Ref<Label> costLabel;
  Ref<Object> costObj;
  DESCRIBE(input, btn, timeLabel, costLabel, costObj)
  ACTIONS(OnTyped, OnClickChangeName)

 private:
  void UpdateTimeData();
};
SCREEN(UIChangeName);

namespace {

int32_t Cost() { return Const::GetTableConst(proto::consts::RenamingConsumesDiamonds); }

// Returns the key of the toast that refuses the name, or null.
const char* Objection(const std::string& name) {
  // The order decides which single toast appears: first too few diamonds, then a fault in the
  // name, then a name equal to the present one.
  if (Global<Wallet>()->gem < Cost()) return "DiamondNotEnough_Title";
  if (const char* fault = AccountOperations::NameFault(name)) return fault;
  return name == Global<PlayerAccount>().User->UserName ? "Tips_DuplicateName" : nullptr;
}

}  // namespace

void UIChangeName::OnInitDisplay() {
  SetTextEx(costLabel, std::to_string(Cost()));
  UpdateTimeData();
}

void UIChangeName::UpdateTimeData() {
  const int64_t allowed_from = Global<PlayerAccount>().UserInfo->rename_time();
  // rename_time is the moment from which renaming is allowed, not that of the last rename. At
  // exactly that second it is allowed.
  const bool allowed = allowed_from <= Utils::TimeHelp::CurTime();
  btn->enabled = allowed;
  btn->SetButtonState(allowed && !input->Text().empty());
  costObj->SetActive(allowed);
  SetObjActive(timeLabel, !allowed);
  // The countdown calls this method again at its end, which brings back the button and the price
  // while the dialog stays open.
  if (!allowed) timeLabel->SetCountDown(allowed_from, {this, &UIChangeName::UpdateTimeData});
}

Task<> UIChangeName::OnClickChangeName() {
  // A copy, so the name that was checked is the one that is sent, even if the field is edited
  // meanwhile.
  const std::string name = input->Text();
  if (name.empty()) co_return;
  if (const char* objection = Objection(name)) co_return Utils::UI::OpenUITips(objection, true);
  co_await Global<AccountOperations>().ChangeUserName(name);
  CloseSelf();
}
