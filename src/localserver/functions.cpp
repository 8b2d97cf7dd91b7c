/*
 * Decides from the player's records whether a function has opened, and whether its materials are
 * still of use there. HasOpened looks up the table row and hands the opening rule to Opens,
 * together with the records it may test. TakesMaterials asks HasOpened first and then looks for an
 * end of growth, which only talents and the wall have here.
 */
#include "localserver/functions.h"

#include "data/player/function_rules.h"
#include "data/walls/wall_rules.h"
#include "inventory.pb.h"
#include "localserver/wallet.h"
#include "tables/accessory_tables.h"
#include "tables/function_unlock_tables.h"
#include "tables/wall_tables.h"
#include "user.pb.h"
#include "util/table.h"
#include "wall.pb.h"

using Const::TableDefine::Function;

namespace localserver {
namespace {

bool HasAllTalents(const proto::user::EvolveData& learned) {
  return std::ranges::none_of(Utils::Table::LoadAll<DREvolved>(), [&](const DREvolved& step) {
    // Learned steps are noted as the highest id reached, so a larger id is still open. A key step
    // has to be covered by both marks.
    return step.Id > learned.commons() || (step.KeyEVO > 0 && step.Id > learned.special());
  });
}

bool IsTopWall(const proto::wall::WallData& wall) {
  return !WallLevelUpPrice(wall.level()) &&
         std::ranges::none_of(WallSkillsAt(wall.level()), [&](const auto& entry) {
           const int32_t* level = Find(wall.skills(), entry.first);
           const auto skill = Utils::Table::Load<DRWallSkill>(entry.first);
           // A skill never raised counts as level 1, as in the wall's own upgrade. One without a
           // table row does not keep the wall from being at its top.
           return skill && WallSkillUpPrice(*skill, level ? *level : 1);
         });
}

}  // namespace

bool HasOpened(CallContext& call, const DRFunctionCfg& function) {
  const auto& levels = call.player.Get<proto::user::LevelInfo>();
  const auto mayBeMet = [&](const OpeningRule& rule) {
    // Challenge rules are tested against the player's level record; the other kinds passed here
    // count as met.
    return rule.kind != Const::TableDefine::OpenFuncCondition::Challenge || levels.level_now() >= rule.value;
  };
  return Opens(OpeningRuleOf(function, call.player.Get<proto::user::FunctionList>()),
               {call.player.Get<proto::user::UserInfo>(), levels,
                call.player.Get<proto::inventory::RoleList>(), PlayerLevel(call), mayBeMet});
}

bool HasOpened(CallContext& call, Function function) {
  const auto row = Utils::Table::Load<DRFunctionCfg>(int32_t(function));
  return row && HasOpened(call, *row);
}

bool TakesMaterials(CallContext& call, Function function) {
  if (!HasOpened(call, function)) return false;
  if (function == Function::Talent) return !HasAllTalents(call.player.Get<proto::user::EvolveData>());
  if (function == Function::Wall) return !IsTopWall(call.player.Get<proto::wall::WallData>());
  return true;
}

}  // namespace localserver
