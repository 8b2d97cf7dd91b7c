#pragma once
// The player's mails.
#include "data/core/held.h"

namespace proto::mail {
class RetMails;
}  // namespace proto::mail

class Mailbox : public Feature {
 public:
  Held<proto::mail::RetMails> EmailInfo;
};
