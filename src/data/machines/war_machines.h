#pragma once
// The player's war machines, which the screens call pets. Those in the lineup fight beside the hero; all of
// them add to the hero's attack. A list that has not been loaded reads as empty. Table look-ups and prices
// are in machine_rules.h, chips in mecha_chips.h.
#include "data/core/held.h"
#include "data/machines/machine_rules.h"
#include "data/machines/war_machine_model.h"

struct Call;
namespace proto::inventory {
class MechaList;
}

class WarMachines : public Feature {
 public:
  using MechaPtr = Shared<const proto::inventory::Mecha>;

  Held<proto::inventory::MechaList> PetData;
  PerLogin<WarMachineModel> warMachineModel;  // of the first in the lineup; unused: nothing reads it

  MechaPtr GetPetData(int32_t group) const;  // null while it is locked
  std::vector<MechaPtr> GetAllBattlePet() const;
  int32_t GetCurrMaxBattlePetCount() const;
  float GetAllPetAttack() const;

  // These return false, or null instead of the changed machine, after a failure.
  Task<bool> RpcAllMechaData(bool overlay = true);
  Task<bool> ReqUnlockMecha(int32_t group);
  Task<bool> ReqBattleMecha(IntList groups);  // the whole new lineup
  Task<MechaPtr> ReqUpgradeMecha(int32_t group);
  Task<MechaPtr> ReqStarUpMecha(int32_t group);
  Task<MechaPtr> ReqSkillUpMecha(int32_t group, int32_t skillGroup);

  void TakeList(const std::string& json);
  void UpdatePetData(proto::inventory::Mecha machine);  // replaces or appends one machine

  void Start() override;

 private:
  Task<bool> AskForList(Call call);
  Task<MechaPtr> AskForMachine(Call call);
};
