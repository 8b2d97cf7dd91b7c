#pragma once
// Gems are bag items that the player inlays into the sockets of the six body parts (equip_slots.h). Each
// gives a skill; most raise the hero's attack. Only the gems of the active set count. Data that has not been
// loaded reads as no gems.
#include <functional>
#include <map>

#include "data/core/held.h"
#include "engine/core/ordered_map.h"
#include "framework/enumerations/items.h"
#include "util/table.h"

struct DRItem;
namespace proto::inventory {
class InventoryGemInfo;
}

class Gems : public Feature {
 public:
  Held<proto::inventory::InventoryGemInfo> gemExtData;  // which kinds are locked or inlaid

  static int32_t ActiveSet();      // 0 to 2
  void SetActiveSet(int32_t set);  // also updates the hero's attack

  bool GemIsLock(int32_t tableId) const;
  // The socket that holds the gem, or -1. Searches all sets when setIdx is -1; otherwise only that set
  // (eqSetIdx) or only the others.
  int32_t GetGemSlotUse0_4(const DRItem& item, int32_t setIdx, bool eqSetIdx) const;
  std::map<Const::TableDefine::EquipPart, IntList> GetAllPartGem() const;
  IntList GetSockets(int32_t part) const;  // of the active set: kGemSockets gem ids, 0 for an empty one
  Row<DRItem> GetInlaidOfSameKind(const DRItem& gem) const;  // in the active set of its part; may be null
  IntList GetAllGemSkills() const;                           // DRSkillValue ids
  IntList GetSkillsOfHero(int32_t role) const;               // those of gems that are made for him
  float GetGemAddAtk() const;
  IntMap GetMergeMaterials() const;             // the gems that rpc_gems_merge would use up
  int64_t GetFreeCount(int32_t tableId) const;  // copies that may be used up

  void SetGemAtk();  // hands GetGemAddAtk to the hero model
  void UpdateGemAtk(int32_t GemID, bool isRemomve);

  // The operations return false or 0 after a failure.
  Task<bool> RpcGemExtData();
  Task<int32_t> rpc_gems_refine(int32_t tid);  // returns the gem that it became
  Task<bool> rpc_gems_merge();
  Task<bool> rpc_gems_lock(int32_t tid, bool isLock);
  // Inlays `tid`, in place of `unuseGemUid` unless that is 0; or, with isRemomve, only takes that one out.
  Task<bool> rpc_gems_use(int32_t planId1_3, int32_t tid, int32_t unuseGemUid, bool isRemomve);

 private:
  IntList SkillsOf(const std::function<bool(const DRItem& gem)>& counts) const;
  Task<bool> Reload();
};
