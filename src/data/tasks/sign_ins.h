#pragma once
// Rewards for coming back: one for each day of a seven-day cycle, and boxes for the total of days.
#include "data/core/held.h"
#include "data/player/milestone.h"
#include "util/table.h"

struct DRSignInAward;
struct DRSignInCumulative;
namespace proto::user {
class SignInAward;
}  // namespace proto::user

class SignIns : public Feature {
 public:
  Held<proto::user::SignInAward> SignInAward;

  // These return false after a failure. The server pushes no award pop-up for them.
  Task<bool> PrcSignInSeven();  // claims today's reward
  Task<bool> PrcSignInAward();  // claims the next box

  // The whole claim of a day cell: call, analytics, award pop-up and red dot. Any day but the due one does
  // nothing. It goes on when the screen closes.
  Task<bool> ClaimSignIn(Row<DRSignInAward> day);
  Task<bool> ClaimDueSignIn() { return ClaimSignIn(DueDay()); }

  static std::vector<Row<DRSignInAward>> Days();    // of the cycle
  Row<DRSignInAward> DueDay() const;                // null once today's reward is claimed
  bool IsReceived(const DRSignInAward& day) const;  // in the present cycle
  bool IsSignIn() const;                            // a day or a box can be claimed

  std::vector<const DRSignInCumulative*> GetCumulativeGroup() const;  // the group that holds the next box
  std::vector<Milestone> CumulativeLadder() const;                    // that group in the current cycle
};

// Rules shared with the server. The boxes lie two days apart, and their track repeats.
inline constexpr int32_t kSignInGroup = 1, kSignInBoxDays = 2;
Row<DRSignInAward> NextSignInDay(int32_t claimed);        // after the last day, the first
Row<DRSignInCumulative> NextSignInBox(int32_t awardDay);  // null when the table has no such row
