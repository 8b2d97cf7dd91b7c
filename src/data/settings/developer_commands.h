#pragma once
// The developer console's calls to the server, which obeys them only with the GM switch. Their effects arrive
// as the usual pushes. Each returns whether the server accepted it.
#include "framework/base.h"

Task<bool> GM_AddItem(int32_t id, int32_t count);   // sends nothing when either is 0
Task<bool> GM_AddRuins(int32_t id, int32_t count);  // the same, for the running ruins run
Task<bool> GM_AddAllItem(IntMap items);
Task<bool> GM_AddAllEquipment(IntMap pieces);
inline Task<bool> GM_AddEquipment(int32_t id, int32_t count) { return GM_AddAllEquipment({{id, count}}); }
Task<bool> GM_LevelPass();  // announces that the running level is won by a cheat
Task<bool> GM_AddLimitGiftBag(int32_t id);
Task<bool> GM_DelAllEquip();
Task<bool> GM_UnLockHandBook();
