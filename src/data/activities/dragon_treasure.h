#pragma once
// The dragon treasure: a tower that the player climbs by drawing. Each turn wins one slot of the current
// floor, and a floor's big prize leads to the next. The top floor holds a prize that he has chosen; winning
// it completes a round. The operations return false or nullopt after a failure, which the player has been
// told.
#include <optional>

#include "data/activities/activities.h"
#include "data/player/milestone.h"

struct DRDragonTreasureData;
struct DRDragonTreasureOptional;
namespace proto::activity {
class DragonTreasureInfo;
}  // namespace proto::activity

inline constexpr int32_t kDragonTopFloor = 5;

// Rules that the embedded server shares. `content` is the activity's RelatId.
Row<DRDragonTreasureData> DragonFloor(int32_t content, int32_t floor);
std::vector<Milestone> DragonRounds(const proto::activity::DragonTreasureInfo& info, int32_t content);
std::vector<Milestone> DragonTasks(const proto::activity::DragonTreasureInfo& info);  // for draw items spent

// What this player would get for a top prize: keepsakes for a skin that he has.
IntMap TopPrizeOf(const DRDragonTreasureOptional& row);

class DragonTreasure : public Feature {
 public:
  Held<proto::activity::DragonTreasureInfo> DragonTreasureInfo;
  Event<> OnDragonOptionChange;  // the player has chosen a top prize

  OpenActivity Activity() const;  // see DrawActivityOf
  int32_t Content() const;        // its RelatId
  int32_t Round() const;          // both count from 1
  int32_t Floor() const;
  int32_t ChosenPrize() const;  // a DRDragonTreasureOptional id; below 1: none
  bool IsLayerReawardReceived(int32_t floor, int32_t slot) const;

  Task<bool> RpcDragonTreasureData();
  Task<std::optional<int32_t>> RpcDragonTreasureTurn();  // returns the slot won, on the floor before the turn
  Task<bool> RpcDragonTreasure0ptional(int32_t id);
  Task<bool> RpcDragonTreasureRoundReceive();  // both claim all that is due
  Task<bool> RpcDragonTreasureTaskReceived();
  Task<bool> RpcDragonTreasureShopBuy(int32_t id);
  Task<bool> RpcDragonTreasureGiftBuy(int32_t id);
};
