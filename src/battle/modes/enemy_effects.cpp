#include "battle/modes/enemy_effects.h"

#include "battle/scene/fight_save.h"
#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "tables/level_tables.h"
#include "tables/tower_tables.h"
#include "util/random.h"

namespace {

using EffectRow = DRChallengeMonsterEffect;

constexpr int32_t kTopQuality = 3;
constexpr int32_t kFirstDifficultyWithEffects = 2;

Row<EffectRow> EffectOf(int32_t type, int32_t quality) {
  for (const EffectRow* effect : Utils::Table::Group(&EffectRow::Type, type))
    if (effect->Quality == quality) return effect;
  return {};
}

}  // namespace

void EnemyEffects::SetTowerFury(bool on) {
  IsTriggerTowerFury = on;
  if (!on) furyWait = 0;
}

IntList EnemyEffects::GetTowerEffectWeapons() const {
  IntList weapons;
  for (const auto& effect : RandomEnemyEffects)
    weapons.insert(weapons.end(), effect->TriggerSkill.begin(), effect->TriggerSkill.end());
  return weapons;
}

IntList EnemyEffects::FuryWeapons() const {
  return IsTriggerTowerFury ? RandomEnemyEffects.at(0)->TriggerSkill : IntList();
}

void EnemyEffects::GetRandomEnemyEffectTable(const DRChallengeData& floor, bool first_floor) {
  if (LoadTowerEnemyEffects()) return;
  if (first_floor) Draw(floor.BuffLevel, true);
  Upgrade(floor.BuffLevel);
  SaveTowerEnemyEffects();
}

void EnemyEffects::RuinsRandomEnemyEffects(const IntList& qualities) {
  if (LoadTowerEnemyEffects()) return;
  Draw(qualities, false);
  SaveTowerEnemyEffects();
}

void EnemyEffects::Draw(const IntList& qualities, bool with_fury) {
  RandomEnemyEffects.clear();
  const auto fury = EffectOf(int32_t(ClimbTowerSkillType::EnemyFury), kTopQuality);
  if (fury && with_fury) RandomEnemyEffects.push_back(fury);
  for (const int32_t quality : qualities) {
    std::vector<const EffectRow*> candidates = Utils::Table::Group(&EffectRow::Quality, quality);
    std::erase(candidates, fury.Get());
    for (const auto& drawn : RandomEnemyEffects)  // of two of one type, only one would work
      std::erase_if(candidates, [&](const EffectRow* row) { return row->Type == drawn->Type; });
    if (candidates.empty()) continue;
    RandomEnemyEffects.push_back(candidates[Utils::RandomInt(0, int32_t(candidates.size()))]);
  }
}

// An effect of the top quality also holds back those behind it, so the floors raise the last one first.
void EnemyEffects::Upgrade(const IntList& qualities) {
  size_t position = 1;
  for (const int32_t quality : qualities) {
    if (position >= RandomEnemyEffects.size() || RandomEnemyEffects[position]->Quality >= kTopQuality) return;
    if (const auto raised = EffectOf(RandomEnemyEffects[position]->Type, quality))
      RandomEnemyEffects[position] = raised;
    ++position;
  }
}

void EnemyEffects::AddGoldModeBuffEffect() {
  const BattleData& data = *Global<GameSession>().battleData;
  if (LoadTowerEnemyEffects()) return;
  if (data.Difficulty >= kFirstDifficultyWithEffects && data.GoldModeSpecialTable)
    SetEffects(data.GoldModeSpecialTable->EnemyBuffs);
}

bool EnemyEffects::LoadTowerEnemyEffects() {
  if (!Global<GameSession>().battleData->IsContinueFight) return false;
  SetEffects(InBattle<FightSave>().Saved().TowerEnemyEffects);
  return true;
}

void EnemyEffects::SetEffects(const IntList& ids) {
  RandomEnemyEffects.clear();
  for (const int32_t id : ids)
    if (const auto effect = Utils::Table::Load<EffectRow>(id)) RandomEnemyEffects.push_back(effect);
  SaveTowerEnemyEffects();
}

void EnemyEffects::SaveTowerEnemyEffects() const {
  IntList ids;
  for (const auto& effect : RandomEnemyEffects) ids.push_back(effect->Id);
  Global<LocalSave>().ChangeFight([&](SaveFightData& fight) { fight.TowerEnemyEffects = ids; });
}
