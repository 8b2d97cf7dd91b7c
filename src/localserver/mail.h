#pragma once
// Sends the player a mail, such as the reward of a ranking that has ended:
//
//   SendMail(call, {.key = "Activity_DrawRankMail", .args = {"3"}, .attachments = row.Reward});
//
// Title and text are the dictionaries' KEY_Title and KEY, in whichever language he reads it. In both, {1},
// {2} … are the arguments; {0} in the text lists the attachments.
#include <optional>

#include "localserver/call_context.h"

namespace localserver {

struct Letter {
  std::string key;
  std::vector<std::string> args{};
  IntMap attachments{};
  DESCRIBE(key, args, attachments)
};
void SendMail(CallContext& call, Letter letter);

// What a player has reached in a list and not claimed comes by mail when the list ends. Its group says so in
// its `ends` hook, with the handlers of its own claims:
//
//   void Ends(CallContext& call) {
//     const int64_t end = NoviceSignEnd(call.player.Get<NoviceSign>().begin_time());
//     MailInstead(call, end, {{ClaimDay, IdsOf(Utils::Table::LoadAll<DRNewbieReward>())}});
//   }
//
// If the list has ended since the player's last visit, they run as if he had called in its last second. What
// they refuse was not reached, or is claimed. A refusal takes nothing back here, so check before you change.
struct Claims {
  std::string (*handler)(CallContext&);
  std::optional<IntList> ids{};  // what the request can name; null: it is empty
  std::string member{};  // of the request, that holds the id; without a name the id is the whole request
  TextMap others{};      // the request's other members
};
void MailInstead(CallContext& call, int64_t end, const std::vector<Claims>& claims);

// Of table rows, or pointers to them.
template <class Rows>
IntList IdsOf(const Rows& rows) {
  IntList ids;
  for (const auto& row : rows) {
    if constexpr (requires { row->Id; })
      ids.push_back(row->Id);
    else
      ids.push_back(row.Id);
  }
  return ids;
}

// For rewards without a claim that MailInstead could call. All that ends on one day lies in one mail.
void MailUnclaimed(CallContext& call, const IntMap& left);

// The text of a key in the language in which the player last read his mail, which he does at every login.
std::string TextFor(const CallContext& call, const std::string& key);

// How the player reads the name of a made-up player or guild. Records keep the Nick of its row, and so follow
// when he changes the language. Names that somebody has typed come back as they are.
std::string NameFor(const CallContext& call, const std::string& nick);

}  // namespace localserver
