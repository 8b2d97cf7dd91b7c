#pragma once
// The walls that the player owns, which the screens present as skins. One is in use and defends in battle;
// `wallModel` describes it. Prices are in wall_rules.h.
#include "data/core/held.h"
#include "data/walls/wall_model.h"

namespace proto::wall {
class RpcAllWall;
}

class Walls : public Feature {
 public:
  Held<proto::wall::RpcAllWall> WallData;
  PerLogin<WallModel> wallModel;

  // The hit points with which the wall begins a battle: the health that all screens show. What gives flat hit
  // points to heroes strengthens it, since he who wears it stands behind it.
  int32_t FullHp();
  int32_t FullHp(float bonus);  // with that much of WallHpUp

  bool CanUnlock(const DRWall& wall) const;                // he has its price and not yet the wall
  static bool CanRaise(int32_t skill);                     // he has the price of its next level
  bool IsWallActive(int32_t id) const;                     // is it owned?
  Shared<const proto::wall::WallInfo> getUseWall() const;  // may be null

  // These return false after a failure.
  Task<bool> RpcAllWallData();
  Task<bool> RpcWallUpGrade(int32_t id);
  Task<bool> RpcWallUse(int32_t id);  // unlocks the wall first if it is not owned
  Task<bool> RpcWallSkillLevelUp(int32_t skillId);

  void UpdateWallData(const proto::wall::WallInfo& wall);  // replaces or appends one wall

  void Start() override;
};

namespace Utils::Game {

int32_t GetWallSkillLevel(int32_t WallSkillID);  // 1 for a skill that was never raised

}  // namespace Utils::Game
