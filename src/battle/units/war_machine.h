#pragma once
// A war machine that the player has brought into the battle. Party creates one for each fielded machine.
#include "battle/actors/actor_base.h"

namespace proto::inventory {
class Mecha;
}  // namespace proto::inventory

class WarMachine : public ActorBase {
 public:
  virtual void InitData(const proto::inventory::Mecha& record) = 0;
};
