#pragma once
// The table row and attributes of the first war machine in the lineup.
#include "data/heroes/base_model.h"
#include "tables/saturate.h"
#include "util/table.h"

struct DRWarMachine;
namespace proto::inventory {
class Mecha;
}

class WarMachineModel : public BaseModel {
 public:
  Row<DRWarMachine> WarMachineTable;  // null until a machine is fielded

  int32_t Atk() const { return Saturate(RatedAtk()); }
  int32_t Hp() const { return Saturate(RatedHp()); }

  void UpdateData(const proto::inventory::Mecha* mecha);  // null, or a machine without a row, changes nothing
  void ClearData();
};
