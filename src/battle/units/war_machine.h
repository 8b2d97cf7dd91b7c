#pragma once
// A war machine that the player has brought into the battle. Party creates one for each fielded machine.
#include "battle/actors/actor_base.h"

namespace proto::inventory {
class Mecha;
}  // namespace proto::inventory
struct DRWarMachine;

class WarMachine : public ActorBase {
 public:
  virtual void InitData(const proto::inventory::Mecha& record) = 0;
  virtual void BattleIn(bool in) = 0;  // enters or leaves the battle

  Row<DRWarMachine> WarMachineTable;
  int32_t UseCount = 0;  // how often it can still be sent in
  bool IsBattleIn = false;
  Event<float, float> OnCoolDownUpdate;  // in every step in the battle: its time there, and its full time
};
