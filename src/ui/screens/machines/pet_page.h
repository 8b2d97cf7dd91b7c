#pragma once
// Base of the pages of a war machine's screen. The screen draws the open page again whenever the machine, a
// chip or the bag has changed.
#include "data/machines/war_machines.h"
#include "ui/framework/screen.h"
#include "ui/widgets/growth_button.h"

class PetPage : public GameComponent {
 public:
  void UpdateData(int32_t machineId) {
    group = machineId;
    Redraw(*Global<WarMachines>().GetPetData(group));
  }
  DESCRIBE()

 protected:
  virtual void Redraw(const proto::inventory::Mecha& machine) = 0;
  int32_t group = 0;
};

// A step of a machine's level, star or skill, with the sound and the texts that they share.
Growth MachineGrowth(std::optional<Price> price, std::function<Task<WarMachines::MechaPtr>()> send,
                     Action<> done);
