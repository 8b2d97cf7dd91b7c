// The way from a spawn group to an enemy on the field: groups fire, orders wait in queues, the pool delivers.
#include <ranges>

#include "battle/battle.h"
#include "battle/core/battle_entity_pool.h"
#include "battle/enemies/enemy.h"
#include "battle/scene/boss_fence.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/level_buffs.h"
#include "battle/scene/scene_camera.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/waves/enemies_spawn.h"
#include "framework/enumerations/sounds.h"
#include "tables/enemy_tables.h"
#include "tables/level_tables.h"
#include "tables/wave_tables.h"
#include "util/random.h"

namespace {

constexpr int kCreationsPerFrame = 5;        // from each queue
constexpr float kTowerBatchSeconds = 0.25f;  // between two batches of creations
constexpr float kArrivalShakeFrequency = 5;
constexpr float kFenceRepelDistance = 2;
constexpr float kGoldModeHalfWidth = 3.5f;
constexpr float kGoldModeAboveWall = 0.5f;
constexpr float kBetweenBosses = 3;

// What formations face.
Vec2 FormationGoal() {
  const Battle& battle = TheBattle();
  Vec2 goal = battle.wall ? battle.wall->object().Position() : battle.bornPosition();
  // In this mode the wall gives just the height; the formation faces the x of the born position.
  if (battle.gameMode == GameMode::Parkour) goal.x = battle.bornPosition().x;
  return goal;
}

// Bosses who come together stand side by side.
void SpreadBosses(std::vector<SpawnInfo>& arrivals) {
  const auto is_boss = [](const SpawnInfo& info) { return info.type == ActorType::EnemyBoss; };
  // Three bosses get -3, 0 and 3, two get -1.5 and 1.5, and a single one gets 0.
  float place = -kBetweenBosses * float(std::ranges::count_if(arrivals, is_boss) - 1) / 2;
  for (SpawnInfo& boss : arrivals | std::views::filter(is_boss))
    boss.beside = std::exchange(place, place + kBetweenBosses);
}

}  // namespace

void EnemiesSpawn::CreateEnemies(float seconds) {
  FireOnce(eliteGroup_);
  FireOnce(bossGroup_);
  // Runs after the elites and bosses have fired, so that their orders hold it back, and before the
  // normal groups, so that a hurried group fires in this same frame.
  HurryLastGroups();
  AdvanceNormalGroups(seconds);
  // Without a valid hero the groups still fire, and their orders wait in the queues.
  if (!TheBattle().CheckHeroVaild()) return;
  TakeNormalQueue(seconds);
  TakeBossQueue();
}

void EnemiesSpawn::AdvanceNormalGroups(float seconds) {
  // A group that has used up its batches stays in the list, because the save knows groups by their position.
  for (SpawnGroup& group : normalGroup_) {
    // What comes once more only takes the places of the fallen, or closing the game would crowd the field.
    const bool again = group.Repeats > 0;
    // A new endless batch fills up to EnemyMax: with a limit of 40 and 37 enemies, 3 of 5 come. A
    // repeated one fills up to the saved crowd, but at least to its own Amount.
    const int32_t room = (again ? std::max(crowd_, group.Amount) : WavesTable->EnemyMax) - EnemyCount;
    // A full field also stops the timer of an endless group. During repeats the timer runs on, and
    // a batch may be used up with nobody in it.
    if (group.Exhausted() || (group.Endless() && !again && room <= 0)) continue;
    group.curTime += seconds;
    if (group.Wait() <= 0) Fire(group, group.Endless() ? std::clamp(room, 0, group.Amount) : group.Amount);
  }
}

// In the last wave an empty field waits for nobody: the next group comes at once, and those after it are that
// much earlier.
void EnemiesSpawn::HurryLastGroups() {
  // EnemyCount rises when an enemy is ordered, so one that the pool still owes also keeps the
  // groups from hurrying.
  if (!allWaveClear_ || EnemyCount > 0 || !normal_queue_.empty() || !boss_queue_.empty()) return;
  if (InBattle<FightSave>().Restoring()) return;  // the saved enemies are not back yet
  std::optional<float> wait;
  for (const SpawnGroup& group : normalGroup_)
    if (!group.Exhausted()) wait = std::min(wait.value_or(group.Wait()), group.Wait());
  // The shortest wait is added to all groups alike, so with waits of 4 and 9 the first fires now
  // and the other keeps 5.
  for (SpawnGroup& group : normalGroup_) group.curTime += wait.value_or(0);
}

void EnemiesSpawn::FireOnce(std::vector<SpawnGroup>& groups) {
  for (SpawnGroup& group : groups) Fire(group, group.Amount);
  // Clearing the list is what makes these groups fire once; Save and AllCreateOver take an empty
  // list to mean that nobody is left in it.
  groups.clear();
}

SpawnInfo EnemiesSpawn::OrderOf(const SpawnGroup& group) {
  SpawnInfo info = group.enemy;
  info.startDir = SpawnDirection::Up;
  info.targetDir = SpawnDirection::Down;
  // Save builds its orders here too, so saved enemies have the same forbidden drops removed.
  for (int32_t disabled : TheBattle().Level->DisableDropItem) std::erase(info.Drops, disabled);
  if (info.queueModel == QueueMode::Surround) info.CircleCenterPosition = kFormationStart;
  return info;
}

void EnemiesSpawn::Fire(SpawnGroup& group, int32_t count) {
  group.curTime = 0;
  SpawnInfo info = OrderOf(group);
  // CurCount does not move during repeats, because it already includes these batches. After a save
  // at 4, four batches come without rewards, and the next one brings them again and raises the
  // count to 5.
  if (group.Repeats > 0) {  // what they bring was there to be had before the game was closed
    --group.Repeats;
    info.exp = 0;
    info.Drops.clear();
  } else {
    ++group.CurCount;
  }
  const Vec2 goal = FormationGoal();
  // Drawn once per batch, so that all its enemies stand in the same column.
  const float column = info.queueModel == QueueMode::Vertical ? Utils::Fight().Range(-1.0f, 1.0f) : 0;
  for (int32_t i = 0; i < count; ++i) {
    info.QueuePosition = FormationPosition(group, i, count, goal, column);
    (info.type == ActorType::EnemyNormal ? normal_queue_ : boss_queue_).push_back(info);
  }
}

void EnemiesSpawn::TakeNormalQueue(float seconds) {
  // Decides whether a batch may start, and is not checked again within it, so EnemyCount can pass
  // the limit by up to five.
  if (EnemyCount > std::min(WavesTable->EnemyMax, maxEnemyNumScreen)) return;
  if (TheBattle().IsTowerMode()) {
    tower_interval_ += seconds;
    if (tower_interval_ < kTowerBatchSeconds) return;
    tower_interval_ = 0;
  }
  // Nobody is waiting, so the next batch may use the whole width again.
  if (normal_queue_.empty()) places_.Clear();
  for (int i = 0; i < kCreationsPerFrame && !normal_queue_.empty(); ++i) {
    const SpawnInfo info = std::move(normal_queue_.front());
    normal_queue_.pop_front();
    if (normalEnemySpawnLog)
      LogInfo("wave " + std::to_string(info.waveId) + ": enemy " +
              std::to_string(++created_by_wave_[info.waveId]) + " of " + std::to_string(info.wave_count));
    if (info.ID >= 1) SpawnEnemy(info);
  }
}

void EnemiesSpawn::TakeBossQueue() {
  // Collected before any is spawned, because SpreadBosses must know how many bosses come together.
  std::vector<SpawnInfo> arrivals;
  for (int i = 0; i < kCreationsPerFrame && !boss_queue_.empty(); ++i) {
    const SpawnInfo info = std::move(boss_queue_.front());
    boss_queue_.pop_front();
    if (info.ID < 1) continue;
    const bool boss = info.type == ActorType::EnemyBoss;
    if (boss && TheBattle().IsTowerMode() && (EnemyCount > 0 || !arrivals.empty())) {
      // He goes to the back, so that elites behind him are not held up, and the loop ends before
      // it could pick him again.
      boss_queue_.push_back(info);  // a tower boss enters an empty field
      break;
    }
    // The second copy is made here rather than in the queue, so in the tower both bosses enter the
    // empty field together.
    arrivals.insert(arrivals.end(), boss && InBattle<LevelBuffs>().DoubleBoss ? 2 : 1, info);
  }
  SpreadBosses(arrivals);
  for (const SpawnInfo& info : arrivals) SpawnEnemy(info);
}

void EnemiesSpawn::SpawnEnemy(const SpawnInfo& info) {
  const auto row = Utils::Table::Load<DREnemy>(info.ID);
  // An unknown enemy is turned away before anything is counted or announced, so nothing has to be
  // undone.
  if (!row) return LogError("there is no enemy " + std::to_string(info.ID));
  if (info.type == ActorType::EnemyBoss) AnnounceBoss(info, *row);
  if (info.type == ActorType::EnemyNormal) ++TotleNormalEnemyCount;
  Order(info, row);
}

void EnemiesSpawn::SpawnEnemy(int32_t id) {
  const auto row = Utils::Table::Load<DREnemy>(id);
  if (!row) return LogError("there is no enemy " + std::to_string(id));
  // Goes straight to the pool: a boss created this way is not announced, and a normal enemy does
  // not raise TotleNormalEnemyCount.
  Order({.type = ActorType(row->EnemyCategory), .ID = id}, row);
}

void EnemiesSpawn::GM_AddEnemy(int32_t id, int32_t count) {
  for (int32_t i = 0; i < count; ++i) SpawnEnemy(id);
}

void EnemiesSpawn::AnnounceBoss(const SpawnInfo& info, const DREnemy& row) {
  // In the tower they come one after another.
  if (!std::exchange(boss_seen_, true) || !BossFighting) {
    BossFighting = true;
    InBassWave = true;
    if (!std::exchange(boss_music_, true)) TheBattle().PlayBgm(int32_t(AudioIDType::BossBgm));
    if (info.RandomIndex >= 0) BossIndex = info.RandomIndex;
  }
  Hero* hero = TheBattle().controlHero.Get();
  if (hero && row.RepelledAxis.size() >= 2 && row.RepelledTime > 0) {
    Vec2 offset{float(row.RepelledAxis[0]), float(row.RepelledAxis[1])};
    // An axis of (0, 0) stands for a push straight away from the fence, 2 units long.
    if (offset == Vec2{})
      offset =
          (hero->object().Position() - InBattle<BossFence>().FencePos).Normalized() * kFenceRepelDistance;
    hero->ActorRepel(offset, row.RepelledTime);
  }
  if (row.ShakeTime > 0)
    Battle::LogicCamera()->CameraShake(ShakeRange, row.ShakeTime, kArrivalShakeFrequency);
}

void EnemiesSpawn::Order(const SpawnInfo& info, Row<DREnemy> row) {
  // The count and the entry in ordered_ are made before the pool is asked, so that Arrive finds
  // them however early it is called.
  ++EnemyCount;
  if (info.type == ActorType::EnemyBoss) InBattle<Targets>().AddCreateBoss(info.ID);
  // Enemies may be delivered in another order than they were asked for; the ticket leads each one
  // back to its own order.
  const uint32_t ticket = ++last_ticket_;
  ordered_.push_back({ticket, info});
  BattleEntityPool::Get<Enemy>(
      row->Model, EntityType::Enemy, *this, [this, ticket](Enemy& enemy) { Arrive(ticket, &enemy); },
      [this, ticket] { Arrive(ticket, nullptr); });
}

void EnemiesSpawn::Arrive(uint32_t ticket, Enemy* enemy) {
  // The entry must exist: a ticket may be answered once, by a delivery or by a failure, because
  // the result is used without a check.
  const auto ordered = std::ranges::find(ordered_, ticket, &Ordered::ticket);
  const SpawnInfo info = std::move(ordered->info);
  ordered_.erase(ordered);
  if (enemy && SetUp(*enemy, info)) return TheBattle().OnEnemyAmountUpdateEvent.Raise(EnemyCount);

  // It must not count as alive, or the field could never be cleared.
  LogError("enemy " + std::to_string(info.ID) + " could not be created");
  BattleEntityPool::Release(enemy);
  if (info.type == ActorType::EnemyBoss) InBattle<Targets>().RemoveCreateBoss(info.ID);
  // Takes back the count that Order added and tells the listeners.
  EnemyDead();
}

bool EnemiesSpawn::SetUp(Enemy& enemy, const SpawnInfo& info) {
  // An enemy can be ordered before the first wave is set up, and then there is no strength to give
  // him.
  if (!WavesTable) return false;
  Object& body = enemy.object();
  body.SetActive(true);
  body.SetParent(&object());
  enemy.SetPosition(BirthPosition(info));
  enemy.exp = info.exp;
  enemy.turn_table = info.turn_table;
  enemy.SetStationData(false, TheBattle().GetEnemyMoveDir());
  // A saved enemy keeps the strength of the wave that brought him; a weaker one would cap his hit points.
  const auto ownWave = info.respawn ? Utils::Table::Load<DRWaves>(info.waveId) : Row<DRWaves>();
  const Row<DRWaves> wave = ownWave ? ownWave : WavesTable;
  if (!enemy.SetData(Utils::Table::Load<DREnemy>(info.ID), wave, info.type, info.Drops, info)) return false;
  if (info.respawn && info.hp > 0) {
    enemy.Hp = info.hp;
    // Read back from the enemy rather than from the save, so both values agree if his hit points
    // were capped.
    enemy.ExpectHp = enemy.Hp;
    // Passes the difference, not the total: with 50 saved and 20 already there, it is 30.
    enemy.SetShildValue(info.shield - enemy.ShieldAmount);
    enemy.UpdateHeadBar();
  }
  // Comes last, so an enemy whose data was refused never gets among the visible ones.
  InBattle<Targets>().AddVisibleEnemy(&enemy);
  return true;
}

Vec2 EnemiesSpawn::BirthPosition(const SpawnInfo& info) {
  const Battle& battle = TheBattle();
  // The order of these checks matters: a saved position beats the formation, which beats gold
  // mode, then the enemy's own offset, and last a random free spot.
  if (info.respawn) return info.pos;
  if (info.queueModel != QueueMode::None) return info.QueuePosition;
  if (battle.IsGoldMode())
    return {Utils::Fight().Range(-kGoldModeHalfWidth, kGoldModeHalfWidth),
            battle.wall ? battle.wall->HeadPos().y + kGoldModeAboveWall : 0};
  const FloatList& offset = Utils::Table::Load<DREnemy>(info.ID)->BirthOffset;
  // The one case that uses the spacing between bosses: an offset of (1, 2) with beside = -1.5
  // gives (-0.5, 16).
  if (offset.size() >= 2) return kFormationStart + Vec2{offset[0] + info.beside, offset[1]};
  return places_.Take(battle.enemy_x_range.y, minSize);
}

void EnemiesSpawn::EnemyDead() {
  // Stops at zero, so an enemy that was never counted in cannot make the number negative; the
  // event is raised even then.
  EnemyCount = std::max(0, EnemyCount - 1);
  TheBattle().OnEnemyAmountUpdateEvent.Raise(EnemyCount);
}
