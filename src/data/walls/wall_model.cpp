/*
 * Derives the model from one WallInfo: table rows, base hit points and unlocked skills.
 * UpdateWallModel does this whenever the wall changes, while InitDmg and SetWallHp add what
 * depends on the hero and on opened functions.
 */
#include "data/walls/wall_model.h"

#include "data/heroes/heroes.h"
#include "data/player/functions.h"
#include "data/walls/wall_rules.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "tables/wall_tables.h"
#include "wall.pb.h"

using Const::TableDefine::ConstType;
using Const::TableDefine::Function;

namespace {

Shared<const proto::wall::WallInfo> FirstWall() {
  const auto rows = Utils::Table::LoadAll<DRWall>();
  auto wall = std::make_shared<proto::wall::WallInfo>();
  wall->set_id(rows.empty() ? 0 : rows.front().Id);
  wall->set_level(1);
  wall->set_isuse(true);
  return wall;
}

}  // namespace

void WallModel::UpdateWallModel(Shared<const proto::wall::WallInfo> wallInfo) {
  WallInfo = wallInfo ? wallInfo : FirstWall();
  WallTable = Utils::Table::Load<DRWall>(WallInfo->id());
  // Silent for FirstWall, whose id is 0 when the table has no rows.
  if (wallInfo && !WallTable) LogError("_dRWall_1 null " + std::to_string(WallInfo->id()));
  WallLevelTable = WallLevelRow(WallInfo->level());
  SetData(ActorAttribute::MaxHp, Origin::Base, float(Const::GetTableConst(ConstType::HeroHp)));
  UseWallUnLockSkills = WallSkillsAt(WallInfo->level());
}

void WallModel::InitDmg() {
  Dmg = Global<Heroes>().heroModel->Atk();
  if (Dmg < 1) Dmg = Const::GetTableConst(ConstType::HeroAtk);
}

// UpdateWallModel does not touch the Wall origin, so the hit points of a new level count only
// after this has run again.
void WallModel::SetWallHp() {
  const auto& functions = Global<Functions>();
  if (WallLevelTable && functions.FuncUnLock(Function::Wall) && functions.FuncUnLock(Function::BiNaSuo))
    SetData(ActorAttribute::MaxHp, Origin::Wall, float(WallLevelTable->Hp));
}
