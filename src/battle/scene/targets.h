#pragma once
// Answers "whom do I hit?" for weapons, projectiles and skills, and "is this on the screen?".
//
// The queries walk two lists that are rebuilt once a frame. The pointers they return are valid for the
// current frame; keep a LifeRef to remember a target. A returned list is reused: it is valid until the next
// query that returns a list of the same name (see each group below), so copy it before dealing damage that
// may start other queries.
//
// `moveLayer` is a Const::TableDefine::MoveLayer; FloorAndInAir accepts every target. `dmg` is reserved on
// the target that is found, so that other weapons skip an enemy that is as good as dead.
#include <span>

#include "battle/battle.h"
#include "framework/constants.h"

class DropBase;
class Enemy;
class IAtkable;

using TargetList = std::vector<IAtkable*>;

class Targets {
 public:
  // Enemies from spawn to death, and breakable drops while they are on the screen.
  void AddVisibleEnemy(IAtkable* target);
  void RemoveVisibleEnemy(IAtkable* target);
  TargetList visibleObjectList;               // all of them that are not parked in the pool
  TargetList visibleEnemyList;                // the enemies among those that can be aimed at
  TargetList breakableList;                   // what can be shot open
  std::vector<Enemy*> LivingEnemies() const;  // as of now, searchable or not

  std::vector<LifeRef<Enemy>> BossEnemys;  // in the order of arrival
  std::vector<LifeRef<Enemy>> EliteList;
  IntList CreateBossId;  // bosses that the spawner has ordered and that are not on the field yet
  void AddBoss(Enemy* boss);
  void DeleteBoss(Enemy* boss);
  void AddElite(Enemy* elite);
  void DeleteElite(Enemy* elite);
  void AddCreateBoss(int32_t id) { CreateBossId.push_back(id); }
  void RemoveCreateBoss(int32_t id);

  static void ComputeEnemyExpectHp(IAtkable* target, int64_t dmg);  // reserves damage; null is ignored
  static bool IsEnemyCanSearch(IAtkable* target);                   // it has unreserved hit points

  Rect cameraWorldRect;
  float ViewPortDistance(Vec2 pos) const;  // how far outside the view; -1 inside
  bool PointInView(Vec2 pos) const { return ViewPortDistance(pos) <= 0; }
  Rect Field() const;  // the part of the view where enemies walk, with a little room beside them

  // One target, or null. Those with `boss_y` or marked "weighted" try GetWeightTarget first; a `boss_y` of 0
  // means Battle::attack_boss_y.
  // By chance the first boss or elite, if it is below the line.
  IAtkable* GetWeightTarget(float min_y);
  IAtkable* GetRandomEnemy(int32_t moveLayer, int64_t dmg = 0, float boss_y = 0);
  // Nearest to a point, weighted. A `distance` of 0 is no limit.
  IAtkable* GetNearestEnemy(Vec2 pos, int32_t moveLayer, float distance = 0,
                            const IAtkable* without = nullptr, int64_t dmg = 0);
  IAtkable* GetNearestEnemy(int32_t moveLayer, int64_t dmg = 0, float boss_y = 0);  // nearest to the wall
  // The same for war machines: also enemies whose hit points are all reserved, and chests only if there are
  // no enemies.
  IAtkable* GetNearestEnemyIgnoreState(int32_t moveLayer, int64_t dmg = 0, float boss_y = 0);
  // The first of ten random enemies that is within `searchDis`.
  IAtkable* GetNearRandomTarget(Vec2 pos, float searchDis, int32_t moveLayer, int64_t dmg = 0);
  IAtkable* GetPriorityTarget();  // a boss, else an elite, else a random enemy
  // Nearest to the wall and below the line y = `distance`, except the current target.
  IAtkable* GetNewNearestEnemy(const IAtkable* current, int32_t moveLayer, float distance, int64_t dmg = 0);
  // A random other enemy within range.
  IAtkable* GetNewTarget(float range, Vec2 pos, const IAtkable* current);
  IAtkable* GetNewTarget(float range, Vec2 pos, std::span<IAtkable* const> excluded);
  IAtkable* OverlapCircleOne(Vec2 pos, float range) const;                   // any living enemy in the circle
  IAtkable* GetCircleAtkRangeFarthestEnemy(float range, int32_t moveLayer);  // the highest in reach
  IAtkable* GetBoxAtkRangeFarthestEnemy(float range, int32_t moveLayer);     // the highest below y = `range`

  // These share one result list.
  const TargetList& GetNearestEnemyList(int32_t count, int32_t moveLayer, int64_t dmg = 0);  // weighted
  // The first living targets around an actor (without it) or a point.
  const TargetList& GetPosAroundTargets(IAtkable* actor, int32_t count, float radius, int32_t moveLayer);
  const TargetList& GetPosAroundTargets(Vec2 pos, int32_t count, float radius, int32_t moveLayer);
  const TargetList& GetNearestEnemys(Vec2 pos, int32_t count, int32_t moveLayer);  // weighted for one
  const TargetList& GetFarthestEnemys(Vec2 pos, int32_t count, int32_t moveLayer);

  // Every visible object that touches the circle, dead ones and chests included. It has a list of its own.
  const TargetList& OverlapCircleAll(Vec2 pos, float range,
                                     uint32_t layerMask = Const::Layer::EnemyLayerMask);
  const std::vector<DropBase*>& OverlapCircleAllDrop(Vec2 pos, float range,
                                                     uint32_t layerMask = Const::Layer::ItemLayerMask);

  static Vec2 GetEnemysCenterPos(std::span<IAtkable* const> targets);

  // Steps of the battle's frame.
  void UpdateCamearRect();
  void RebuildLists();
  void DropWithdrawn();  // at the end of the frame, so that the lists never point to a destroyed object
  void Clear();

  // ---- Unused: nothing in the game calls these
  TargetList RemoveExpectHpZeroEnems() const;
  IAtkable* GetHpHighestEnemy();  // both sort visibleEnemyList
  IAtkable* GetHpLowestEnemy();
  const TargetList& GetNoRepeatRandomTarget(int32_t amount);
  // Random living targets around an actor, without the actor.
  const TargetList& GetTargetAroundActor(IAtkable* actor, int32_t count, float radius, int32_t moveLayer);
  std::vector<std::pair<IAtkable*, float>> GetAllEnemysDistance(Vec2 pos, int32_t moveLayer) const;
  static Vec2 RandomPosAroundHero(float radius);

 private:
  struct Visible {
    IAtkable* target;
    Enemy* enemy;  // null for a chest
    const Object* object;
    Owner life;  // ends when the object is parked or destroyed
  };
  struct Ranked {
    float key;
    uint32_t position;
    IAtkable* target;
  };
  template <class Key>
  void AppendLowest(int32_t count, int32_t moveLayer, Key key);
  const TargetList& FirstAround(Vec2 pos, const IAtkable* without, int32_t count, float radius,
                                int32_t moveLayer);
  const TargetList& DrawDistinct(int32_t count);
  // Whom weapons choose from: the enemies, or what can be shot open while there are none.
  const TargetList& Choice() const { return visibleEnemyList.empty() ? breakableList : visibleEnemyList; }
  template <class Wanted>
  IAtkable* RandomWithin(float range, Vec2 pos, Wanted wanted);
  void Overlap(Vec2 pos, float range, TargetList& to) const;
  void Around(Vec2 pos, const IAtkable* without, float radius, int32_t moveLayer, TargetList& to) const;

  std::vector<Visible> visible_;  // in the order of arrival
  TargetList withdrawn_;          // in this frame
  TargetList found_, overlapping_, candidates_;
  std::vector<Ranked> ranked_;
  std::vector<DropBase*> drops_;
};
