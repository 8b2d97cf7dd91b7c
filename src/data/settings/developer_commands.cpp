/*
 * Sends the console's commands and returns whether they went through. AddOne handles single items,
 * while lists go out as one record. Where a push does not bring the result, a second request
 * fetches the new state.
 */
#include "data/settings/developer_commands.h"

#include "data/challenges/ruins.h"
#include "data/core/ask_into.h"
#include "data/equipment/equipment.h"
#include "data/handbook/handbooks.h"
#include "data/levels/levels.h"
#include "data/offers/limited_gifts.h"
#include "data/player/wallet.h"
#include "inventory.pb.h"
#include "user.pb.h"
#include "util/debugger.h"

namespace {

Task<bool> AddOne(std::string call, int32_t id, int32_t count) {
  // Only zeros are stopped; a negative count is sent as it is.
  if (id == 0 || count == 0) {
    Utils::Debugger::Log("id or count is 0!");
    co_return false;
  }
  // Set ahead of the request, so that the purse bar shows the change as soon as the push is taken.
  Global<Wallet>().ReceiveInfo->Immediately = true;
  co_return co_await AskDone({call, engine::WriteRecord(IntMap{{id, count}}), true});
}

}  // namespace

Task<bool> GM_AddItem(int32_t id, int32_t count) { return AddOne("rpc_add_money", id, count); }
Task<bool> GM_AddRuins(int32_t id, int32_t count) {
  if (!co_await AddOne("rpc_ruins_add", id, count)) co_return false;
  co_return co_await Global<Ruins>().RpcRuinsInfo();  // its goods are not in the wallet, so nothing is pushed
}
Task<bool> GM_AddAllItem(IntMap items) {
  return AskDone({"rpc_add_money", engine::WriteRecord(items), true});
}
Task<bool> GM_AddAllEquipment(IntMap pieces) {
  return AskDone({"rpc_add_equip", engine::WriteRecord(pieces), true});
}
Task<bool> GM_LevelPass() {
  return AskDone({"rpc_level_cheating", Global<Levels>().LevelRevive->seed(), true});
}
Task<bool> GM_UnLockHandBook() {
  return AskInto({"rpc_unlock_all_hb", "", true}, Global<Handbooks>().HandbookInfo);
}

Task<bool> GM_AddLimitGiftBag(int32_t id) {
  if (!co_await AskDone({"rpc_gift_show", id, true})) co_return false;
  // The result is that of this second request, so false can also mean that only the refresh
  // failed.
  co_return co_await Global<LimitedGifts>().PrcCreateLimitedGift();
}

Task<bool> GM_DelAllEquip() {
  if (!co_await AskDone({"rpc_del_equip", "", true})) co_return false;
  // Reloads the equipment, which otherwise would still list the deleted pieces.
  co_await Global<Equipment>().InitInventoryEquip();
  co_return true;
}
