#pragma once
// Funds that pay back by player level. Each step has a free reward and one for each of two paid tiers.
#include "data/core/held.h"
#include "data/player/milestone.h"

struct Call;
struct DRFund;
namespace proto::user {
class UserFrunds;
}  // namespace proto::user

// Rules that the embedded server shares. A gear is a tier's number, as of a pass (pass_rules.h).
int32_t FundShopId(const DRFund& step, int32_t gear);
bool OwnsFundGear(const proto::user::UserFrunds& funds, const DRFund& step, int32_t gear);
ClaimState FundState(const proto::user::UserFrunds& funds, const DRFund& step, int32_t gear, int32_t level);

class Funds : public Feature {
 public:
  Held<proto::user::UserFrunds> UserFrundsInfo;

  bool GetFundResult(const DRFund& step) const;  // some reward of the step can be claimed
  bool OpenFrunds() const;                       // some paid tier is bought

  Task<bool> RpcReceiveUserFrunds(int32_t step, int32_t shop);  // one reward
  Task<bool> RpcNewReceiveUserFrunds(int32_t type);             // all that a fund holds ready
  Task<bool> PrcBuyUserFrunds(int32_t shop);  // for developers: a paid tier without the store

  void Start() override;

 private:
  Task<bool> AskTier(Call call, int32_t shop);
  void CheckUserFrundsEvent();  // tells analytics
};
