/*
 * Keeps the held mail list in step with the server. Headers from the login or a push pass through
 * Put, which leaves the entry without text and attachments; opening or claiming a mail then
 * replaces the entry with the full mail from the answer. Deleting asks the server first and
 * removes mails from the list only after it has answered.
 */
#include "data/social/mailbox.h"

#include "data/core/ask_into.h"
#include "data/player/analytics_events.h"
#include "data/player/red_dots.h"
#include "data/social/mail_language.h"
#include "engine/core/text.h"
#include "mail.pb.h"
#include "util/contains.h"

using proto::mail::mail;
using MailList = proto::mail::RspGetMailAwardsList;

namespace {

TextMap Request(const std::string& uid) {
  return {{"id", uid}, {"lang", std::to_string(GetLangTypeForServer())}};
}

// The list may have overtaken the notice of a new mail, and hold it already; or more goods have been added to
// an old one, and it must be fetched again.
void Put(MailList& list, const proto::mail::RetMail& header) {
  mail& entry = FindOrAdd(*list.mutable_mails(), header.uid(), &mail::uid);
  // Drops what was fetched for an earlier state of the mail. It clears the uid as well, which is
  // why that is set again.
  entry.Clear();
  entry.set_uid(header.uid());
  entry.set_title(header.title());
  entry.set_mail_id(header.mail_id());
  entry.set_state(header.state());
  entry.set_send_time(header.send_time());
}

}  // namespace

IntMap AttachmentsOf(const mail& mail) {
  IntMap goods;
  for (const auto& [id, count] : InOrder(mail.attachs())) goods[engine::ParseOr0(id)] = count;
  return goods;
}

void Mailbox::StoreHeaders(const std::string& json) {
  const auto headers = FromJson<proto::mail::RetMails>(json);
  // Built aside and stored in one step, so mails that the answer lacks disappear. Put folds a
  // repeated uid into one entry.
  MailList list;
  for (const auto& header : headers.mails()) Put(list, header);
  EmailInfo.Store(list);
}

void Mailbox::UpdateEmailInfo(const std::string& json) {
  EmailInfo.Change([&](MailList& list) { Put(list, FromJson<proto::mail::RetMail>(json)); });
  UpdateRedHot(RedDotType::Email);
}

Task<Mailbox::Mail> Mailbox::RpcCheckEmailContent(std::string uid) {
  const Mail opened = co_await AskShared<mail>({"rpc_look_mail", Request(uid), true});
  if (opened) Replace(*opened);
  co_return opened;
}

Task<Mailbox::Mail> Mailbox::RpcReceiveEmaikAward(std::string uid) {
  const auto answer = co_await Ask<MailList>({"rpc_get_mail_award", Request(uid), true});
  // An answer without mails counts as a failure, since mails(0) needs at least one.
  if (!answer || answer->mails().empty()) co_return nullptr;
  const auto claimed = std::make_shared<const mail>(answer->mails(0));
  Replace(*claimed);
  MDEvent_Mail(*claimed);
  UpdateRedHot(RedDotType::Email);
  co_return claimed;
}

Task<> Mailbox::RpcReceiveEmaikAwardAll() {
  const auto answer = co_await Ask<MailList>({"rpc_get_mail_award", Request(kAllMails), true});
  if (!answer) co_return;
  for (const mail& claimed : answer->mails()) Replace(claimed);
  UpdateRedHot(RedDotType::Email);
}

Task<Mailbox::Mail> Mailbox::RpcDeleteEmail(std::string uid) {
  const auto answer = co_await AskText({"rpc_del_mail", uid, true});
  co_return answer ? Remove(uid) : nullptr;
}

Task<> Mailbox::RpcDeleteEmail() {
  const auto uids = co_await AskText({"rpc_del_mail", kAllMails, true});
  if (!uids) co_return;
  // The server answers with the uids it deleted: "12,15" removes those two and leaves the others.
  for (const std::string_view uid : engine::Split(*uids, ',')) Remove(uid);
  UpdateRedHot(RedDotType::Email);
}

void Mailbox::Replace(const mail& mail) {
  EmailInfo.Change([&](MailList& list) {
    // Only a mail that is still listed is replaced, so a late answer does not bring back one
    // deleted meanwhile.
    if (auto* held = FindIn(*list.mutable_mails(), mail.uid(), &mail::uid)) *held = mail;
  });
}

Mailbox::Mail Mailbox::Remove(std::string_view uid) {
  Mail removed;
  EmailInfo.Change([&](MailList& list) {
    const auto found = std::ranges::find(list.mails(), uid, &mail::uid);
    if (found == list.mails().end()) return;
    // Copied before the erase, after which the found element is gone.
    removed = std::make_shared<const mail>(*found);
    list.mutable_mails()->erase(found);
  });
  return removed;
}
