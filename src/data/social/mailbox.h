#pragma once
// The player's mails. The login loads their headers; text and attachments are fetched when one is opened.
#include "data/core/held.h"

namespace proto::mail {
class mail;
class RspGetMailAwardsList;
}  // namespace proto::mail

namespace MailState {
enum : int32_t { kUnclaimed = 1, kUnread = 2, kRead = 3, kClaimed = 4 };
}
inline constexpr int32_t kMailListsAttachments = 1;  // the mail type whose text names them in place of {0}
inline constexpr char kAllMails[] = "0";             // in place of a uid

class Mailbox : public Feature {
 public:
  using Mail = Shared<const proto::mail::mail>;  // null after a failure

  Held<proto::mail::RspGetMailAwardsList> EmailInfo;  // `content` is empty until a mail has been opened

  Task<Mail> RpcCheckEmailContent(std::string uid);
  Task<Mail> RpcReceiveEmaikAward(std::string uid);
  Task<> RpcReceiveEmaikAwardAll();
  Task<Mail> RpcDeleteEmail(std::string uid);  // also null when the list had no such mail
  Task<> RpcDeleteEmail();                     // all that are read or claimed

  void StoreHeaders(const std::string& json);     // the login's answer replaces the list
  void UpdateEmailInfo(const std::string& json);  // a pushed header is appended

 private:
  void Replace(const proto::mail::mail& mail);
  Mail Remove(std::string_view uid);
};

IntMap AttachmentsOf(const proto::mail::mail& mail);  // item id → count
