#pragma once
// The wall in use: Global<Walls>().wallModel->Hp(). Until the server has answered it is level 1 of the first
// wall in the table.
#include "data/heroes/base_model.h"
#include "engine/core/ordered_map.h"
#include "tables/saturate.h"
#include "util/shared.h"
#include "util/table.h"

struct DRWall;
struct DRWallLevel;
namespace proto::wall {
class WallInfo;
}

class WallModel : public BaseModel {
 public:
  WallModel() { UpdateWallModel(nullptr); }

  Shared<const proto::wall::WallInfo> WallInfo;  // never null
  Row<DRWall> WallTable;
  Row<DRWallLevel> WallLevelTable;
  IntMap UseWallUnLockSkills;  // skill → the number of levels reached that name it
  int32_t Dmg = 0;

  int32_t Hp() const { return Saturate(GetData(ActorAttribute::MaxHp)); }

  void UpdateWallModel(Shared<const proto::wall::WallInfo> wallInfo);

  // The battle calls these two before it reads Dmg and Hp.
  void InitDmg();    // the wall hits with the hero's attack
  void SetWallHp();  // adds the level's hit points, once the wall's functions are open
};
