/*
 * Keeps one record per body part, holding a slot level and the gem sockets of each plan, and turns
 * the levels into attack. A full answer from the server rebuilds the whole map, while a level-up
 * answer overwrites only the levels it names. Both end by raising Changed, and the full one first
 * has the gem attack recomputed, since that is summed from the sockets just written.
 */
#include "data/equipment/equip_slots.h"

#include "data/core/ask_into.h"
#include "data/equipment/equip_rules.h"
#include "data/equipment/gems.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "inventory.pb.h"

using proto::inventory::ResEquipPartData;

int32_t EquipSlots::GetSlotLevel(EquipPart part) const {
  const PartStruct* slot = Find(*parts_, part);
  return slot ? slot->islv : 0;
}

int32_t EquipSlots::GetIntensifyValue(EquipPart part, int32_t NextLevel) const {
  // NextLevel counts from the present level: at level 4, a NextLevel of 1 gives the value of level
  // 5. A part that is not loaded gives 0 whatever NextLevel is.
  return parts_->contains(part) ? IntensifyValue(GetSlotLevel(part) + NextLevel) : 0;
}

int32_t EquipSlots::GetTotalIntensifyValue() const {
  int32_t total = 0;
  for (const auto& [part, slot] : *parts_) total += IntensifyValue(slot.islv);
  return total;
}

PartStruct* EquipSlots::FindPart(int32_t part) {
  PartStruct* slot = Find(*parts_, EquipPart(part));
  if (!slot) LogError("the server names the unknown equipment part " + std::to_string(part));
  return slot;
}

void EquipSlots::TakePartData(const std::string& json) {
  const auto answer = FromJson<ResEquipPartData>(json);
  PartStruct blank;
  blank.gemSet0_2.fill(IntList(kGemSockets));
  // The answer is laid over blank parts, so a part or plan that it leaves out is reset instead of
  // keeping its old state.
  for (int32_t part = 1; part <= Const::MaxEquipAmount; ++part) (*parts_)[EquipPart(part)] = blank;

  for (const auto& [part, state] : answer.parts())
    if (PartStruct* slot = FindPart(part)) slot->islv = state.islv();
  for (const auto& plan : answer.gemsplans()) {
    if (plan.id() < 1 || plan.id() > kGemSets) {
      LogError("the server names the unknown gem plan " + std::to_string(plan.id()));
      continue;
    }
    for (const auto& [part, sockets] : plan.slots()) {
      PartStruct* slot = FindPart(part);
      if (!slot) continue;
      // Plan ids count from 1 and sets from 0, so plan 3 fills gemSet0_2[2].
      IntList& gems = slot->gemSet0_2[size_t(plan.id()) - 1];
      gems.clear();
      for (const std::string& gem : sockets.gemidlist()) gems.push_back(engine::ParseOr0(gem));
    }
  }
  Global<Gems>().SetGemAtk();
  Changed.Raise();
}

Task<bool> EquipSlots::RpcPartEquipData() {
  return AskDone({"rpc_equip_part_data", "", true}, [this](const std::string& json) { TakePartData(json); });
}

Task<bool> EquipSlots::Rpcrpc_intensify_equip(int32_t part, bool isAuto) {
  proto::inventory::RpcIntensifyEquip request;
  request.set_auto_(isAuto);
  if (isAuto)
    for (int32_t each = 1; each <= Const::MaxEquipAmount; ++each) request.add_parts(each);
  else
    request.add_parts(part);
  const auto answer = co_await Ask<ResEquipPartData>({"rpc_intensify_equip", request, true});
  if (!answer) co_return false;
  // Without parts FindPart could place none of the answered levels, so everything is read instead.
  // The result is true even if that read fails, because the level-up itself was answered.
  if (parts_->empty()) {  // the login's load was lost
    co_await RpcPartEquipData();
    co_return true;
  }
  for (const auto& [raised, state] : answer->parts())
    if (PartStruct* slot = FindPart(raised)) slot->islv = state.islv();
  Changed.Raise();
  co_return true;
}
