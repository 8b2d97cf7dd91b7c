/*
 * Turns a cast into enemies in stages, so that a large summon is spread over several frames. Shoot
 * only adds to a backlog, UpdateAlways takes a few from it each frame, and SummonEnemy opens a
 * portal effect that later creates the enemy. The enemy is counted as soon as its portal is
 * requested, so each later failure has to go through Uncount or the count would stay too high.
 */
#include "battle/enemy_skills/enemy_summon_weapon.h"

#include "battle/effects/effect.h"
#include "battle/effects/play_through.h"
#include "battle/enemies/enemy.h"
#include "battle/enemies/enemy_bounds.h"
#include "battle/scene/boss_fence.h"
#include "battle/scene/targets.h"
#include "battle/waves/enemies_spawn.h"
#include "framework/enumerations/battle.h"
#include "tables/enemy_tables.h"
#include "tables/wave_tables.h"
#include "util/random.h"

REGISTER(EnemySummonData);
REGISTER(EnemySummonWeapon);

namespace {

constexpr int kSummonsPerFrame = 2;
constexpr Vec2 kTowardsWall{0, -1};

// Takes back the count made in SummonEnemy by reporting a death for an enemy that never arrived.
void Uncount() { TheBattle().enemiesSpawn->EnemyDead(); }

void CreateSummoned(Row<DREnemy> row, Row<DRWaves> wave, Vec2 at) {
  const auto arrived = [=](Enemy& enemy) {
    enemy.object().SetParent(&TheBattle().enemiesSpawn->object(), false);
    enemy.SetPosition(at);
    enemy.SetStationData(false, kTowardsWall);
    // The record is what a saved fight brings it back from.
    const SpawnInfo info{.waveId = wave->Id, .type = ActorType::EnemySummon, .ID = row->Id};
    // An enemy whose set-up fails is uncounted and never becomes a target.
    if (!enemy.SetData(row, wave, info.type, {}, info)) return Uncount();
    InBattle<Targets>().AddVisibleEnemy(&enemy);
  };
  BattleEntityPool::Get<Enemy>(row->Model, EntityType::Enemy, TheBattle(), arrived, Uncount);
}

void OpenPortal(Row<DREnemy> row, Row<DRWaves> wave, Vec2 at, std::string_view effect) {
  const auto announce = [=](Effect& portal) {
    portal.SimpleSetPos(at, false);
    // Captures rows and position by value and nothing of the summoner, which may be gone by then.
    PlayThrough(portal, [=] { CreateSummoned(row, wave, at); });
  };
  BattleEntityPool::Get<Effect>(effect, EntityType::Effect, TheBattle(), announce, Uncount);
}

}  // namespace

void SummonEnemy(Row<DREnemy> row, Row<DRWaves> wave, Vec2 at, std::string_view effect) {
  if (!row || !wave || effect.empty()) return;
  // Counted after the checks, so a refused call changes nothing, and before the request, whose
  // failure subtracts one again.
  ++TheBattle().enemiesSpawn->EnemyCount;
  OpenPortal(row, wave, at, effect);
}

void EnemySummonWeapon::Shoot(float skillTime) {
  if (!CanEmitter()) return;
  SyncDamage();
  EnemyBaseWeapon::Shoot(skillTime);
  OwnerPos = owner()->WPosition() - Vec2{0, enemy() ? enemy()->Height : 0};  // in a leap, from below him
  // Casts add up if the backlog is not empty yet. A backlog of 5 takes three frames: 2, 2 and 1. A
  // negative amount counts as 0 and cannot cancel waiting summons.
  waitCreator += std::max(data->SummonAmount, 0);
}

void EnemySummonWeapon::UpdateAlways() {
  EnemyBaseWeapon::UpdateAlways();
  for (int i = 0; i < kSummonsPerFrame && waitCreator > 0; ++i) SummonOne();
}

void EnemySummonWeapon::SummonOne() {
  // Taken off first, so a summon that finds no position is dropped instead of being tried again
  // each frame.
  --waitCreator;
  if (!enemy()) return LogError(OwnerName() + " 类型错误!");
  if (const std::optional<Vec2> at = ChoosePosition())
    SummonEnemy(Utils::Table::Load<DREnemy>(data->SummonID), enemy()->wavesTable, InsideEnemyBounds(*at),
                tableData->WeaponRes);
}

std::optional<Vec2> EnemySummonWeapon::ChoosePosition() const {
  if (data->FixeSummon)
    return Utils::RandomRectPos(data->MinRange, data->MaxRange, OwnerPos + data->FixedPos);
  const Vec2 centre = data->useSelfPos ? OwnerPos : InBattle<BossFence>().FencePos;
  // A fence position at the origin counts as no fence, which leaves no centre to summon around.
  if (!data->useSelfPos && centre == Vec2()) return std::nullopt;
  return centre + Utils::RandomPosInRange(data->MaxRange, data->MinRange);
}
