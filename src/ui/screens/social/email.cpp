// The mailbox: the list of mails, and the panel that shows one of them with its attachments.
#include "consts.pb.h"
#include "data/heroes/hero_values.h"
#include "data/player/red_dots.h"
#include "data/player/rewards.h"
#include "data/social/mailbox.h"
#include "engine/core/text.h"
#include "engine/ui/scroll.h"
#include "framework/constants.h"
#include "framework/loading/material_cache.h"
#include "mail.pb.h"
#include "platform/analytics.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "ui/widgets/item_look.h"
#include "util/collections.h"
#include "util/text.h"
#include "util/time_help.h"

struct EmailPrefabModel {
  Mailbox::Mail mail;
  Action<Mailbox::Mail> onclickBtn;
};

class EmaliPrefabItem : public OSAItem<EmailPrefabModel> {
 public:
  void UpdateViews() override;
  void OnClickEmailBtn() { data->onclickBtn(data->mail); }

  Ref<Label> title, sendtime, overdue;
  Ref<Image> icon;
  std::vector<Sprite> sprites;  // in the order of kPictureOrder
  Ref<Object> waiting;          // marks a mail that is unread or unclaimed
  DESCRIBE(title, sendtime, overdue, icon, sprites, waiting)
  ACTIONS(OnClickEmailBtn)
};
CELL(EmailPrefabModel, EmaliPrefabItem);

// An opened mail. Its one button claims the attachments, or else deletes the mail.
class EmailContentInfo : public ComponentBase {
 public:
  void SetData(Mailbox::Mail mail);
  Task<> OnClickBtn();
  void OnClickCloseBtn() { object().SetActive(false); }

  Ref<OSAGridAdapter> itemlist;
  Ref<Label> title, btntxt, content;
  Ref<Image> btnImg;
  Ref<Object> letter;  // what scrolls the text
  DESCRIBE(itemlist, title, btntxt, content, btnImg, letter)
  ACTIONS(OnClickBtn, OnClickCloseBtn)

 private:
  Mailbox::Mail curmail;
};
REGISTER(EmailContentInfo);

struct DataUIEmail {};
using ControllerUIEmail = EmptyController<DataUIEmail>;

class UIEmail : public UIDisplay<DataUIEmail> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickReadAll() { return Global<Mailbox>().RpcReceiveEmaikAwardAll(); }
  Task<> OnClickDelteAll() { return Global<Mailbox>().RpcDeleteEmail(); }

  Ref<OSAGridAdapter> emailList;
  Ref<EmailContentInfo> info;
  Ref<Object> tips;  // there is no mail
  Ref<Image> claimAll, deleteAll;
  DESCRIBE(emailList, info, tips, claimAll, deleteAll)
  ACTIONS(OnClickReadAll, OnClickDelteAll)

 private:
  void UpdateEmailList();
  Task<> OnClickEmailBtn(Mailbox::Mail mail);
};
SCREEN(UIEmail);

namespace {

constexpr int32_t kPictureOrder[] = {MailState::kUnclaimed, MailState::kClaimed, MailState::kUnread,
                                     MailState::kRead};
constexpr float kMargin = 16;  // above and below a letter's text

using Test = bool(const proto::mail::mail&);
bool IsUnclaimed(const proto::mail::mail& mail) { return mail.state() == MailState::kUnclaimed; }
bool IsDone(const proto::mail::mail& mail) { return mail.state() >= MailState::kRead; }
bool HasMail(Test* test) { return std::ranges::any_of(Global<Mailbox>().EmailInfo->mails(), test); }

// "Gold*500+Diamonds*20"
std::string Summary(const IntMap& attachments) {
  std::string text;
  for (const auto& [id, count] : attachments) {
    if (!text.empty()) text += "+";
    text += Utils::Text::GetLanguageText(LookOf(id).name) + "*" + std::to_string(count);
  }
  return text;
}

}  // namespace

void EmaliPrefabItem::UpdateViews() {
  using namespace Utils::TimeHelp;
  const proto::mail::mail& mail = *data->mail;
  const int64_t end = mail.send_time() + Const::GetTableConst(proto::consts::MailDurationDays) * day;
  SetTextEx(title, mail.title());
  SetText(overdue, "Mail_RemainTime", (end - CurTime()) / day);
  SetTextEx(sendtime, TimeToUTCFullString(mail.send_time(), true));
  const auto* picture = std::ranges::find(kPictureOrder, mail.state());
  if (picture != std::end(kPictureOrder)) SetPicture(*icon, sprites, int32_t(picture - kPictureOrder));
  SetObjActive(waiting, !IsDone(mail));
}

void EmailContentInfo::SetData(Mailbox::Mail mail) {
  curmail = mail;
  object().SetActive(true);
  const bool claims = mail->state() == MailState::kUnclaimed;
  IntMap attachments = AttachmentsOf(*mail);
  if (claims) attachments = ArrivingGoods(attachments);
  const std::string summary = mail->mail_type() == kMailListsAttachments ? Summary(attachments) : "";
  SetTextEx(title, mail->title());
  SetTextEx(content, engine::Format(mail->content(), {summary}));

  SetText(btntxt, claims ? "Btn_Task_Take" : "Mail_Confirm_Text_Delete");
  SetPicture(*btnImg, SharedPictures().CommonButton, claims ? kMainButton : kOtherButton);

  SetObjActive(itemlist, !attachments.empty());
  itemlist->SetItems(ItemModels(attachments, mail->state() == MailState::kClaimed));
  itemlist->ScrollTo(0);
  const float gifts = attachments.empty() ? 0 : itemlist->object().Size().y + kMargin;
  engine::SetLength(*letter, false, letter->parent()->Size().y - 2 * kMargin - gifts);
  letter->Get<engine::ScrollArea>().SetPlace({0, 1});
}

Task<> EmailContentInfo::OnClickBtn() {
  const Mailbox::Mail mail = curmail;
  if (!mail) co_return;
  if (mail->state() == MailState::kUnclaimed) {
    auto rewards = Global<Rewards>().Hold();
    const Mailbox::Mail claimed = co_await Global<Mailbox>().RpcReceiveEmaikAward(mail->uid());
    if (claimed) Global<Rewards>().ShowUIAward(rewards.Take(AttachmentsOf(*mail)));
  } else {
    co_await Global<Mailbox>().RpcDeleteEmail(mail->uid());
  }
  OnClickCloseBtn();
}

void UIEmail::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("1-11");
  SetObjActive(info, false);
  Global<Mailbox>().EmailInfo.Changed.Add(this, &UIEmail::UpdateEmailList);
  UpdateEmailList();
}

// Waiting mails come first, and within each group the newest.
void UIEmail::UpdateEmailList() {
  const auto& held = Global<Mailbox>().EmailInfo;
  std::vector<EmailPrefabModel> models;
  for (const auto& mail : held->mails())
    models.push_back({held.Part(&mail), {this, &UIEmail::OnClickEmailBtn}});
  Utils::Collections::StableSort(models, [](const EmailPrefabModel& model) {
    return std::pair(IsDone(*model.mail), -model.mail->send_time());
  });
  tips->SetActive(models.empty());
  claimAll->grey = !HasMail(IsUnclaimed);
  deleteAll->grey = !HasMail(IsDone);
  emailList->SetItems(std::move(models));
}

Task<> UIEmail::OnClickEmailBtn(Mailbox::Mail mail) {
  ChannelLogic::SendShuShuEvent("click_email",
                                {{"email_title", mail->title()}, {"email_content", mail->mail_id()}});
  if (mail->content().empty()) {
    mail = co_await Global<Mailbox>().RpcCheckEmailContent(mail->uid());
    if (!mail) co_return;
    UpdateRedHot(RedDotType::Email);
  }
  info->SetData(mail);
}
