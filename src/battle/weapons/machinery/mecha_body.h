#pragma once
// A mecha in one of its three phases, each of which has a template of its own. Its body hurts whoever it
// touches in all of them.
#include "battle/weapons/machinery/mecha_effect.h"

enum class MechaState {
  show = 1,  // flies in, strafes and drops
  down = 2,  // stands for a second
  go = 3     // sprints up and across the field
};

class MechaBody : public MechaEffect {
 public:
  static constexpr float kEdgeX = 6;  // where mechas enter and leave

  // Parts of the template; all are optional.
  Ref<Object> Facing;  // drawn facing right, and mirrored
  Ref<Object> Saw, MissilePod, Gun;

  void InitMecha(MechaWeapon& called_by, MechaState phase);

 private:
  void Flying(float seconds) override;
  Task<> Hover();
  Task<> Stand();
  void Sprint();
  void HitEvent(IAtkable& victim) override;

  MechaState state = MechaState::show;
  std::optional<Vec2> sprint_start_;  // until it has thrown its saws
  bool IsFirstHit = false;            // it has had the first hit of this phase, which drops mines
  DESCRIBE_MORE(MechaEffect, Facing, Saw, MissilePod, Gun)
};
