#pragma once
// Who has entered the player's invitation code. Once he has one, a newcomer joins him every other day; their
// progress follows from the date, so nothing runs in the background.
#include "localserver/call_context.h"
#include "user.pb.h"

namespace localserver {

// What the server keeps about the player's part in recruiting.
struct RecruitState {
  int64_t code_time = 0;  // when he got his code; 0: not yet
  std::string code;
  std::string superior;  // the code of who recruited him
  bool invited = false;  // a neighbour has sent him a code
  IntList rewards;       // rows of RewardSet that were paid
  IntList growth_claimed, recruit_claimed;
  DESCRIBE(code_time, code, superior, invited, rewards, growth_claimed, recruit_claimed)
};

std::vector<proto::user::UseBaseInfo> RecruitsOf(CallContext& call);  // oldest first

// Friends play on devices of their own, whose servers know nothing of each other. So the last letters of a
// code follow from the others and prove that the game has made it.
std::string NewInvitationCode(engine::Random& random);
bool IsInvitationCode(const std::string& code);

}  // namespace localserver
