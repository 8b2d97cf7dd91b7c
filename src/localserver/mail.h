#pragma once
// Sends the player a mail, such as the reward of a ranking that has ended:
//
//   SendMail(call, {.key = "Challenge_RankMail", .args = {"3"}, .attachments = row.Reward});
//
// Title and text are the dictionaries' KEY_Title and KEY, in whichever language he reads it. In both, {1},
// {2} … are the arguments; {0} in the text lists the attachments.
#include "localserver/call_context.h"

namespace localserver {

struct Letter {
  std::string key;
  std::vector<std::string> args{};
  IntMap attachments{};
  DESCRIBE(key, args, attachments)
};
void SendMail(CallContext& call, Letter letter);

// For whoever closes or resets rewards that the player has earned and not claimed: they come by mail. All
// that ends on one day lies in one mail.
void MailUnclaimed(CallContext& call, const IntMap& left);

// The text of a key in the language in which the player last read his mail, which he does at every login.
std::string TextFor(const CallContext& call, const std::string& key);

}  // namespace localserver
