#pragma once
// The festival wheel. Each spin wins one of seven star slots; the spin that wins the last of them also wins a
// moon slot and begins a new round. Spins cost more the fewer moon prizes are left.
#include "data/core/held.h"
#include "tables/parts.h"
#include "util/table.h"

struct DRWheelDraw;
struct DRWheelDrawPool;
namespace proto::activity {
class HalloweenInfo;
class HalloweenPlayerData;
class RespHalloweenDraw;
}  // namespace proto::activity

inline constexpr int32_t kWheelSlots = 7;  // of each pool

// DRWheelDrawPool::Type.
enum class WheelSlotType { Fixed = 1, Chosen = 2, TwoForms = 3 };

// Rules that the embedded server shares.
const std::vector<const DRWheelDrawPool*>& WheelSlots(int32_t pool);
// What a slot holds, or held when it was won. Item 0: the player has yet to choose.
ItemCount PrizeOf(const DRWheelDrawPool& slot, const proto::activity::HalloweenPlayerData& player);
// A moon slot whose prize must be chosen before the next spin; null when there is none.
const DRWheelDrawPool* SlotAwaitingChoice(const DRWheelDraw& wheel,
                                          const proto::activity::HalloweenPlayerData& player);
int32_t SpinsLeftInRound(const proto::activity::HalloweenPlayerData& player);
// The price of one spin, or of all that the round has left. Empty when the table has no price.
IntMap SpinPrice(const DRWheelDraw& wheel, const proto::activity::HalloweenPlayerData& player, bool round);

using WheelAnswer = Shared<const proto::activity::RespHalloweenDraw>;

class WheelDraw : public Feature {
 public:
  Held<proto::activity::HalloweenInfo> HalloweenInfo;

  Row<DRWheelDraw> Wheel() const;          // null when the server names no known activity
  Row<DRWheelDraw> WheelOrReport() const;  // the same, and logs that
  const proto::activity::HalloweenPlayerData& Player() const;
  bool IsRunning() const;
  // What a slot held when it was won, else what this player would get: keepsakes for a skin that he has.
  ItemCount ShownPrize(const DRWheelDrawPool& slot) const;

  // These return false or null after a failure, which the player has been told.
  Task<bool> RpcHalloweenInfo();
  Task<WheelAnswer> RpcHalloweenDraw(bool round);
  Task<bool> RpcHalloweenFixMoonSlot(int32_t slotId, int32_t itemId);  // item 0 takes the choice back
};
