#pragma once
// The lucky draw: a wheel that turns for tickets or once a day for free, chests for the number of draws, an
// exchange shop and packs of tickets. The operations return false or nullopt after a failure, which the
// player has been told.
#include <optional>

#include "data/activities/activities.h"
#include "data/player/milestone.h"

struct DRLuckyDrawData;
namespace proto::activity {
class LuckyDrawInfo;
}  // namespace proto::activity

// The chests of the activity whose RelatId is `content`. The embedded server shares this.
std::vector<Milestone> LuckyChests(const proto::activity::LuckyDrawInfo& info, int32_t content);

class LuckyDraw : public Feature {
 public:
  Held<proto::activity::LuckyDrawInfo> LuckyDrawInfo;
  Event<> OnLuckyDrawCostItemChange;  // the player may have bought tickets

  OpenActivity Activity() const;         // see DrawActivityOf
  const DRLuckyDrawData& Wheel() const;  // the table's first row until the server names one
  std::vector<Milestone> Chests() const;
  bool HasFreeDraw() const;

  Task<bool> RpcLuckyDrawData();
  Task<std::optional<int32_t>> RpcLuckyDrawTurn(int32_t count, bool free);  // returns the cell to stop on
  Task<bool> RpcLuckyDrawBoxReceived(int32_t id);
  Task<bool> RpcLuckyDrawShopBuy(int32_t id);
  Task<bool> RpcLuckyDrawGiftBuy(int32_t id);
};
