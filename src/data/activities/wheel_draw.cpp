/*
 * Works out what the wheel's slots hold and what spins cost, and keeps the player's record
 * current. The free functions take the player's data as an argument and touch no shared state; the
 * WheelDraw methods apply them to the held HalloweenInfo. A spin or a choice of prize replaces
 * just the playerdata part of that record, so the activity id and end time in publicinfo stay as
 * the last full load left them.
 */
#include "data/activities/wheel_draw.h"

#include "activity.pb.h"
#include "data/core/ask_into.h"
#include "data/heroes/hero_values.h"
#include "tables/activity_tables.h"
#include "tables/wheel_draw_tables.h"
#include "util/contains.h"
#include "util/time_help.h"

using proto::activity::HalloweenPlayerData;
using Utils::Table::Load;

namespace {

// The order of the maps matters: a prize already won in this slot goes before the player's current
// choice. An item that is no longer in the slot's Award is passed over, and 0 means that neither
// map gave a valid one.
int32_t ChosenItem(const DRWheelDrawPool& slot, const HalloweenPlayerData& player) {
  for (const auto* items : {&player.moonrewared(), &player.fixedlotteryprize()})
    if (const int32_t* item = Find(*items, slot.Id); item && slot.Award.Has(*item)) return *item;
  return 0;
}

}  // namespace

const std::vector<const DRWheelDrawPool*>& WheelSlots(int32_t pool) {
  return Utils::Table::Group(&DRWheelDrawPool::Group, pool);
}

ItemCount PrizeOf(const DRWheelDrawPool& slot, const HalloweenPlayerData& player) {
  const auto type = WheelSlotType(slot.Type);
  const bool second = type == WheelSlotType::TwoForms && Contains(player.slotsidsneedaward2(), slot.Id);
  const IntMap& award = second ? slot.Award2 : slot.Award;
  // Last() and begin() below need at least one entry.
  if (award.empty()) return {};
  int32_t item = 0;
  // A Fixed slot takes the last entry of its award and a TwoForms slot the first. With an award of
  // {501: 3, 502: 1}, Fixed gives one of item 502 and TwoForms three of item 501.
  if (type == WheelSlotType::Fixed) item = award.Last().first;
  if (type == WheelSlotType::Chosen) item = ChosenItem(slot, player);
  if (type == WheelSlotType::TwoForms) item = award.begin()->first;
  return {item, award.Get(item)};
}

// An update may have taken a prize that was won from the candidates.
const DRWheelDrawPool* SlotAwaitingChoice(const DRWheelDraw& wheel, const HalloweenPlayerData& player) {
  for (const DRWheelDrawPool* slot : WheelSlots(wheel.HighPool))
    if (WheelSlotType(slot->Type) == WheelSlotType::Chosen && !player.moonrewared().contains(slot->Id) &&
        ChosenItem(*slot, player) == 0)
      return slot;
  return nullptr;
}

int32_t SpinsLeftInRound(const HalloweenPlayerData& player) {
  // With two star slots won, five spins are left.
  return kWheelSlots - player.starpoolrewarded_size();
}

IntMap SpinPrice(const DRWheelDraw& wheel, const HalloweenPlayerData& player, bool round) {
  // The price row is found by the number of moon prizes left. With three won, the row for 4
  // applies; if its Num is 10 and five star slots remain, one spin costs 10 and the round 50.
  const auto& rows =
      Utils::Table::Group(&DRWheelDrawItem::SurplusAward, kWheelSlots - player.moonrewared_size());
  if (rows.empty()) return {};
  return {{wheel.LowPoolItem, rows.front()->Num * (round ? SpinsLeftInRound(player) : 1)}};
}

// The server sends the activity id as text, and that activity's RelatId names the wheel. Either
// lookup may fail, and callers then get a null row.
Row<DRWheelDraw> WheelDraw::Wheel() const {
  const auto activity = Load<DRActivityList>(engine::ParseOr0(HalloweenInfo->publicinfo().activityid()));
  return activity ? Load<DRWheelDraw>(activity->RelatId) : Row<DRWheelDraw>();
}

Row<DRWheelDraw> WheelDraw::WheelOrReport() const {
  const auto wheel = Wheel();
  if (!wheel) LogError("halloween ActivityId id error:" + HalloweenInfo->publicinfo().activityid());
  return wheel;
}

const HalloweenPlayerData& WheelDraw::Player() const { return HalloweenInfo->playerdata(); }

bool WheelDraw::IsRunning() const {
  return Wheel() && Utils::TimeHelp::CurTime() < HalloweenInfo->publicinfo().endtime();
}

// A won moon slot shows the prize as it was. Other prizes go through ArrivingPrize, except item 0,
// which means that there is no prize to convert yet.
ItemCount WheelDraw::ShownPrize(const DRWheelDrawPool& slot) const {
  const ItemCount prize = PrizeOf(slot, Player());
  if (prize.Item == 0 || Player().moonrewared().contains(slot.Id)) return prize;
  return ArrivingPrize(prize);
}

Task<bool> WheelDraw::RpcHalloweenInfo() { return AskInto({"rpc_halloween_info", "", true}, HalloweenInfo); }

Task<WheelAnswer> WheelDraw::RpcHalloweenDraw(bool round) {
  proto::activity::ReqHalloweenDraw request;
  request.set_rounddraw(round);
  const WheelAnswer answer =
      co_await AskShared<proto::activity::RespHalloweenDraw>({"rpc_halloween_draw", request, true});
  // The record is updated before the caller resumes, so prices and slots read after the wait
  // already reflect the spin.
  if (answer) HalloweenInfo.Change([&](auto& info) { *info.mutable_playerdata() = answer->playerdata(); });
  co_return answer;
}

Task<bool> WheelDraw::RpcHalloweenFixMoonSlot(int32_t slotId, int32_t itemId) {
  proto::activity::ReqHalloweenFixMoonSlot request;
  request.set_slotid(slotId);
  request.set_itemid(itemId);
  const auto player = co_await Ask<HalloweenPlayerData>({"rpc_halloween_fix_moon_slot", request, true});
  if (player) HalloweenInfo.Change([&](auto& info) { *info.mutable_playerdata() = *player; });
  co_return player.has_value();
}
