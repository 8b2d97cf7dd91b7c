// Three small dialogs about the account: binding it, resetting it, and agreeing to the terms.
#include "consts.pb.h"
#include "data/levels/levels.h"
#include "data/player/wallet.h"
#include "data/settings/account_operations.h"
#include "framework/constants.h"
#include "framework/loading/scene_change.h"
#include "platform/analytics.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "util/setting.h"

struct DataUIGoogleLogin {};
using ControllerUIGoogleLogin = EmptyController<DataUIGoogleLogin>;

// The dialog closes by itself only when BindAccount reports success. After a failure it stays
// open, and the player can try again.
class UIGoogleLogin : public UIDisplay<DataUIGoogleLogin> {
 public:
  void OnClickBackGround() override { CloseSelf(); }
  void OnRefreshView(const std::any&) override;
  Task<> OnClickBindBtn();
  Ref<ItemCommonPrefab> reward;
  DESCRIBE(reward)
  ACTIONS(OnClickBindBtn)
};
SCREEN(UIGoogleLogin);

void UIGoogleLogin::OnRefreshView(const std::any&) {
  // Both analytics channels hear of the page at each refresh of the view, not just once per
  // session.
  ChannelLogic::GoogleEvent("google_bind_page_pop");
  ChannelLogic::SendShuShuEvent("google_bind_page_pop");
  reward->RefreshData(Const::DiamondID, Const::GetTableConst(proto::consts::BindAccountRewardDiamond));
}

Task<> UIGoogleLogin::OnClickBindBtn() {
  if (co_await Global<AccountOperations>().BindAccount()) CloseSelf();
}

struct DataUIAccountDeletionMsg {};
using ControllerUIAccountDeletionMsg = EmptyController<DataUIAccountDeletionMsg>;

class UIAccountDeletionMsg : public UIDisplay<DataUIAccountDeletionMsg> {
 public:
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickDelete();
  DESCRIBE()
  ACTIONS(OnClickDelete)
};
SCREEN(UIAccountDeletionMsg);

Task<> UIAccountDeletionMsg::OnClickDelete() {
  // Sent before the request, so it carries the level and account level from before the reset, and
  // it is also sent when the reset then fails.
  ChannelLogic::SendShuShuEvent("reset_account",
                                {{"level_id", std::to_string(Global<Levels>().LastPassLevelID())},
                                 {"account_lv", std::to_string(Global<Wallet>()->level)}});
  // The restart waits for a successful answer. Otherwise the dialog stays and the game goes on as
  // it was.
  if (co_await Global<AccountOperations>().RpcRecreateAccount()) Utils::Game::RestartGame();
}

struct DataUITermsService {};
using ControllerUITermsService = EmptyController<DataUITermsService>;

class UITermsService : public UIDisplay<DataUITermsService> {
 public:
  // A tap outside writes no answer, so UserPrivacy keeps the value it had.
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickAgree();
  void OnClickReject();
  DESCRIBE()
  ACTIONS(OnClickAgree, OnClickReject)
};
SCREEN(UITermsService);

void UITermsService::OnClickAgree() {
  Utils::Setting::Set(Const::LocalSettingKey::UserPrivacy, true);
  CloseSelf();
}

void UITermsService::OnClickReject() {
  // The refusal is stored before quitting, because nothing after QuitGame can be relied on to run.
  Utils::Setting::Set(Const::LocalSettingKey::UserPrivacy, false);
  Utils::Game::QuitGame();
}
