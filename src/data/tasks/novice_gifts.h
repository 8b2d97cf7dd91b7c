#pragma once
// A new player's sign-in: one gift for each of his first days. A day that he misses can be claimed later.
#include "data/core/held.h"

struct DRNewbieReward;
namespace proto::user {
class NoviceSign;
}  // namespace proto::user

class NoviceGifts : public Feature {
 public:
  Held<proto::user::NoviceSign> NewbieInfo;  // `begin_time` is 0 until the function has opened

  Task<bool> RpcReceiveNewbieSignInAward(int32_t cid);  // false after a failure
  bool IsClaimed(const DRNewbieReward& row) const;
  bool AllClaimed() const;
  int64_t Today() const;  // 1 on the first day; 0 before it has begun
};

int64_t NoviceSignEnd(int64_t begin);  // the midnight at which it closes
