/*
 * Looks up the table row by the machine's id and star, keeping the previous row when none is
 * found.
 */
#include "data/machines/war_machine_model.h"

#include "data/machines/machine_rules.h"
#include "inventory.pb.h"

void WarMachineModel::UpdateData(const proto::inventory::Mecha* mecha) {
  if (!mecha) return;
  if (const auto row = GetPetRow(mecha->id(), mecha->star())) WarMachineTable = row;
}

void WarMachineModel::ClearData() {
  WarMachineTable = {};
  ResetData();
}
