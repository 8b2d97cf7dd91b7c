// The pop-up that switches the game's push messages on or off.
#include "data/player/local_save.h"
#include "data/social/notifications.h"
#include "framework/tips.h"
#include "ui/framework/screen.h"
#include "util/time_help.h"

struct DataUIMsgSubscription {};
using ControllerUIMsgSubscription = EmptyController<DataUIMsgSubscription>;

class UIMsgSubscription : public UIDisplay<DataUIMsgSubscription> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickSubscription() { return Change(false); }
  Task<> OnClickUnSubscription() { return Change(true); }

  Ref<Object> SubscriptionBtn, UnSubscriptionBtn;
  DESCRIBE(SubscriptionBtn, UnSubscriptionBtn)
  ACTIONS(OnClickSubscription, OnClickUnSubscription)

 private:
  void ShowButton();
  Task<> Change(bool unsubscribe);
};
SCREEN(UIMsgSubscription);

// The time is stored on opening, whether or not the player then changes anything.
void UIMsgSubscription::OnInitDisplay() {
  Global<LocalSave>().Set(&SaveData::FirebaseSubscribeTime, Utils::TimeHelp::CurTime());
  Global<Notifications>().topicData.Changed.Add(this, &UIMsgSubscription::ShowButton);
  ShowButton();
}

// Exactly one button is active, the one that leads out of the present state. It runs on opening
// and again whenever topicData changes.
void UIMsgSubscription::ShowButton() {
  const bool subscribed = Global<Notifications>().HasFBSubscribe();
  SetObjActive(SubscriptionBtn, !subscribed);
  SetObjActive(UnSubscriptionBtn, subscribed);
}

// The flag has the sense of the request: true leaves the topic, so the subscribing button passes
// false. Only a true answer brings the tip and closes the pop-up; otherwise it stays open with its
// buttons for another try.
Task<> UIMsgSubscription::Change(bool unsubscribe) {
  const bool changed = co_await Global<Notifications>().RpcSubTopic(unsubscribe);
  if (!changed) co_return;
  Utils::UI::OpenUITips(unsubscribe ? "Subscribe_cancelSuccess" : "Subscribe_success", true);
  CloseSelf();
}
