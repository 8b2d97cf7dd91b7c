#include "battle/scene/level_effects.h"

#include "battle/level_kinds.h"
#include "data/challenges/trial_tower.h"
#include "data/levels/levels.h"
#include "data/player/functions.h"
#include "data/player/game_session.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "tables/level_tables.h"
#include "tables/trial_level_tables.h"

using Const::TableDefine::Function;
using Const::TableDefine::Level::EffectType;
using LevelType = Battle::LevelType;

namespace {

// The effects of one type that the player has earned in a level.
std::vector<const DRLevelEffect*> Earned(int32_t levelId, EffectType type) {
  std::vector<const DRLevelEffect*> earned;
  const auto level = Utils::Table::Load<DRLevel>(levelId);
  if (!level) return earned;
  for (const auto& [times, id] : level->PassTimeReward) {
    const auto effect = Utils::Table::Load<DRLevelEffect>(id);
    if (effect && EffectType(effect->Type) == type && Global<Levels>().HasReached(levelId, times))
      earned.push_back(effect.Get());
  }
  return earned;
}

float Sum(const std::vector<const DRLevelEffect*>& effects) {
  float sum = 0;
  for (const DRLevelEffect* effect : effects)
    if (!effect->Parameter.empty()) sum += engine::ParseOr0<float>(effect->Parameter.front());
  return sum;
}

}  // namespace

void LevelEffects::InitBattleLevelEffect() {
  const Battle& battle = TheBattle();
  if (battle.gameMode == GameMode::Trial) {
    const auto trial = Global<GameSession>().battleData->TrialTable;
    speed_earned_ = trial && Global<TrialTower>().IsPassTrialLevel(trial->Id);
    if (speed_earned_)
      LevEff_PickRange = Const::GetTableFloatConst(Const::TableDefine::ConstType::Trial_HerePickExpRange);
    return;
  }
  const int32_t level = battle.Level->Id;
  speed_earned_ = !Earned(level, EffectType::BattleSpeed).empty();
  LevEff_PickRange = Sum(Earned(level, EffectType::PickRange));
  LevEff_EnemyWeaken = Sum(Earned(level - 1, EffectType::WeakerEnemies));
}

bool LevelEffects::LevEff_SpdUp() const {
  const LevelType type = TheBattle().levelType;
  if (type == LevelType::Normal || type == LevelType::Trial) return speed_earned_;
  const Function function = KindOf(type).speed;
  return function != Function::None && Global<Functions>().FuncUnLock(function);
}
