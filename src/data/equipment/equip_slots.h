#pragma once
// What belongs to the six body parts rather than to the pieces worn there: a slot level that adds attack, and
// three sets of gem sockets. Gems are inlaid through gems.h.
#include <array>
#include <map>

#include "data/core/global.h"
#include "engine/core/ordered_map.h"
#include "framework/enumerations/items.h"

inline constexpr int32_t kGemSets = 3, kGemSockets = 5;

struct PartStruct {
  int32_t islv = 0;                         // slot level
  std::array<IntList, kGemSets> gemSet0_2;  // a gem's item id per socket; 0: empty
};

class EquipSlots : public Feature {
 public:
  using EquipPart = Const::TableDefine::EquipPart;

  // All six parts once loaded; empty before.
  const std::map<EquipPart, PartStruct>& slotData() const { return *parts_; }
  Event<> Changed;

  int32_t GetSlotLevel(EquipPart part) const;
  int32_t GetIntensifyValue(EquipPart part, int32_t NextLevel = 0) const;  // attack, so many levels ahead
  int32_t GetTotalIntensifyValue() const;

  // Both return false after a failure.
  Task<bool> RpcPartEquipData();
  Task<bool> Rpcrpc_intensify_equip(int32_t part, bool isAuto);  // isAuto: all parts, as far as affordable
  void TakePartData(const std::string& json);

 private:
  PartStruct* FindPart(int32_t part);

  PerLogin<std::map<EquipPart, PartStruct>> parts_;
};
