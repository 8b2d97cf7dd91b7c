#include "battle/scene/targets.h"

#include <array>

#include "battle/drops/drop_base.h"
#include "battle/enemies/enemy.h"
#include "battle/scene/scene_camera.h"
#include "battle/units/hero.h"
#include "framework/enumerations/battle.h"
#include "util/collections.h"
#include "util/contains.h"
#include "util/random.h"

namespace MoveLayer = Const::TableDefine::MoveLayer;

namespace {

constexpr float kNoLimit = 9999;
constexpr int kRandomDraws = 3;  // for an enemy of the wanted layer
constexpr size_t kMaxColliders = 512;
constexpr Vec2 kReachCentre{1, 1};  // from where GetCircleAtkRangeFarthestEnemy measures

bool Fits(const IAtkable& target, int32_t layer) {
  return target.Alive() && (layer == MoveLayer::FloorAndInAir || target.moveLayer == layer);
}
float DistanceSquared(const IAtkable& target, Vec2 pos) {
  return (target.ActorPosCache - pos).LengthSquared();
}
float Square(float value) { return value * value; }

IAtkable* Reserve(IAtkable* target, int64_t dmg) {
  Targets::ComputeEnemyExpectHp(target, dmg);
  return target;
}

// The living target of the layer with the smallest key below `limit`; of equal ones the first.
template <class Key>
IAtkable* Lowest(const TargetList& list, int32_t layer, const IAtkable* without, float limit, Key key) {
  IAtkable* best = nullptr;
  for (IAtkable* target : list) {
    if (target == without || !Fits(*target, layer)) continue;
    if (const float value = key(*target); value < limit) {
      limit = value;
      best = target;
    }
  }
  return best;
}
float Height(const IAtkable& target) { return target.ActorPosCache.y; }

// The first of a boss or elite list that can be hit: one who leaps cannot.
Enemy* Leader(const std::vector<LifeRef<Enemy>>& list) {
  for (const LifeRef<Enemy>& enemy : list)
    if (enemy && enemy->Alive() && enemy->Height <= 0) return enemy.Get();
  return nullptr;
}

void Enlist(std::vector<LifeRef<Enemy>>& list, Enemy* enemy) {
  if (enemy) Utils::Collections::ListAdd(list, enemy);
}
void Delist(std::vector<LifeRef<Enemy>>& list, Enemy* enemy) {
  std::erase_if(list, [&](const LifeRef<Enemy>& other) { return !other || other.Get() == enemy; });
}

}  // namespace

// ---- Who is on the field

void Targets::AddVisibleEnemy(IAtkable* target) {
  if (!target || Contains(visible_, target, &Visible::target)) return;
  Object& object = target->GetTF();
  visible_.push_back({target, target->AsEnemy(), &object, LifeOf(object)});
  std::erase(withdrawn_, target);
}

void Targets::RemoveVisibleEnemy(IAtkable* target) {
  const auto found = std::ranges::find(visible_, target, &Visible::target);
  if (found == visible_.end()) return;
  visible_.erase(found);
  withdrawn_.push_back(target);
}

void Targets::RebuildLists() {
  std::erase_if(visible_, [](const Visible& entry) { return !entry.life; });
  visibleObjectList.clear();
  visibleEnemyList.clear();
  breakableList.clear();
  withdrawn_.clear();
  for (const Visible& entry : visible_) {
    if (!entry.object->ActiveInTree()) continue;
    visibleObjectList.push_back(entry.target);
    if (!entry.enemy) breakableList.push_back(entry.target);
    const bool leaps = entry.enemy && entry.enemy->Height > 0;  // nothing reaches it before it lands
    if (entry.enemy && !leaps && IsEnemyCanSearch(entry.target)) visibleEnemyList.push_back(entry.target);
  }
}

void Targets::DropWithdrawn() {
  for (IAtkable* target : withdrawn_) {
    std::erase(visibleObjectList, target);
    std::erase(visibleEnemyList, target);
    std::erase(breakableList, target);
  }
  withdrawn_.clear();
}

void Targets::Clear() {
  visible_.clear();
  RebuildLists();
}

std::vector<Enemy*> Targets::LivingEnemies() const {
  std::vector<Enemy*> living;
  for (const Visible& entry : visible_)
    if (entry.life && entry.enemy && entry.enemy->Alive()) living.push_back(entry.enemy);
  return living;
}

void Targets::AddBoss(Enemy* boss) { Enlist(BossEnemys, boss); }
void Targets::DeleteBoss(Enemy* boss) { Delist(BossEnemys, boss); }
void Targets::AddElite(Enemy* elite) { Enlist(EliteList, elite); }
void Targets::DeleteElite(Enemy* elite) { Delist(EliteList, elite); }
void Targets::RemoveCreateBoss(int32_t id) { Utils::Collections::ListRemove(CreateBossId, id); }

void Targets::ComputeEnemyExpectHp(IAtkable* target, int64_t dmg) {
  if (target) target->ExpectHp -= dmg;
}
bool Targets::IsEnemyCanSearch(IAtkable* target) { return !target || target->ExpectHp >= 1; }

TargetList Targets::RemoveExpectHpZeroEnems() const {
  TargetList left = visibleEnemyList;
  std::erase_if(left, [](IAtkable* target) { return !target->Alive() || !IsEnemyCanSearch(target); });
  return left;
}

// ---- The view

Rect Targets::Field() const {
  constexpr float kBeside = 0.6f;
  const Battle& battle = TheBattle();
  const Vec2 view_low = cameraWorldRect.Min(), view_high = cameraWorldRect.Max();
  const Vec2 low{std::max(view_low.x, battle.enemy_x_range.x - kBeside),
                 std::max(view_low.y, battle.enemy_min_y)};
  const Vec2 high{std::min(view_high.x, battle.enemy_x_range.y + kBeside), view_high.y};
  return {(low + high) / 2, high - low};
}

// Without the shakes: they are only shown, and must not decide what a blast reaches.
void Targets::UpdateCamearRect() { cameraWorldRect = Battle::LogicCamera()->SteadyView(); }

float Targets::ViewPortDistance(Vec2 pos) const {
  const Vec2 below = cameraWorldRect.Min() - pos;
  const Vec2 above = pos - cameraWorldRect.Max();
  const float outside = std::max({below.x, below.y, above.x, above.y});
  return outside > 0 ? outside : -1;
}

// ---- One target

IAtkable* Targets::GetWeightTarget(float min_y) {
  const Battle& battle = TheBattle();
  const int32_t draw = Utils::RandomInt(0, battle.attack_boss_weight + battle.attack_normal_weight);
  if (draw < battle.attack_normal_weight) return nullptr;
  if (min_y <= 0) min_y = battle.attack_boss_y;
  for (Enemy* leader : {Leader(BossEnemys), Leader(EliteList)})
    if (leader && Height(*leader) < min_y) return leader;
  return nullptr;
}

IAtkable* Targets::GetRandomEnemy(int32_t moveLayer, int64_t dmg, float boss_y) {
  const TargetList& all = Choice();
  if (all.empty()) return nullptr;
  if (IAtkable* preferred = GetWeightTarget(boss_y)) return Reserve(preferred, dmg);
  IAtkable* target = Utils::RandomList(all);
  for (int draws = 1; draws < kRandomDraws && !Fits(*target, moveLayer); ++draws)
    target = Utils::RandomList(all);
  if (target->IsDead) target = Lowest(all, moveLayer, nullptr, kNoLimit, Height);
  return Reserve(target, dmg);
}

IAtkable* Targets::GetNearestEnemy(Vec2 pos, int32_t moveLayer, float distance, const IAtkable* without,
                                   int64_t dmg) {
  const float limit = Square(distance == 0 ? kNoLimit : std::max(distance, 0.0f));
  if (IAtkable* preferred = GetWeightTarget(0)) return Reserve(preferred, dmg);
  const auto from_pos = [pos](const IAtkable& target) { return DistanceSquared(target, pos); };
  return Reserve(Lowest(Choice(), moveLayer, without, limit, from_pos), dmg);
}

IAtkable* Targets::GetNearestEnemy(int32_t moveLayer, int64_t dmg, float boss_y) {
  IAtkable* preferred = GetWeightTarget(boss_y);
  return Reserve(preferred ? preferred : Lowest(Choice(), moveLayer, nullptr, kNoLimit, Height), dmg);
}

// What can be shot open lies nearer to the wall than the enemies. A war machine that is called once a battle
// must not spend itself on that.
IAtkable* Targets::GetNearestEnemyIgnoreState(int32_t moveLayer, int64_t dmg, float boss_y) {
  constexpr float kBehindAllEnemies = 1000;
  const auto enemies_first = [](IAtkable& target) {
    const Enemy* enemy = target.AsEnemy();
    if (enemy && enemy->Height > 0) return kNoLimit;  // it leaps
    return Height(target) + (enemy ? 0 : kBehindAllEnemies);
  };
  IAtkable* preferred = GetWeightTarget(boss_y);
  return Reserve(
      preferred ? preferred : Lowest(visibleObjectList, moveLayer, nullptr, kNoLimit, enemies_first), dmg);
}

IAtkable* Targets::GetPriorityTarget() {
  for (Enemy* leader : {Leader(BossEnemys), Leader(EliteList)})
    if (leader) return leader;
  return Utils::RandomList(Choice());
}

IAtkable* Targets::GetNewNearestEnemy(const IAtkable* current, int32_t moveLayer, float distance,
                                      int64_t dmg) {
  return Reserve(Lowest(visibleEnemyList, moveLayer, current, distance, Height), dmg);
}

template <class Wanted>
IAtkable* Targets::RandomWithin(float range, Vec2 pos, Wanted wanted) {
  candidates_.clear();
  for (IAtkable* target : visibleEnemyList)
    if (target->Alive() && wanted(target) &&
        (target->GetTF().LocalPosition() - pos).LengthSquared() <= Square(range))
      candidates_.push_back(target);
  return Utils::RandomList(candidates_);
}
IAtkable* Targets::GetNearRandomTarget(Vec2 pos, float searchDis, int32_t moveLayer, int64_t dmg) {
  constexpr int32_t kDraws = 10;
  candidates_ = Choice();
  for (IAtkable* target : DrawDistinct(kDraws))
    if (Fits(*target, moveLayer) && DistanceSquared(*target, pos) <= Square(searchDis))
      return Reserve(target, dmg);
  return nullptr;
}
IAtkable* Targets::GetNewTarget(float range, Vec2 pos, const IAtkable* current) {
  return RandomWithin(range, pos, [&](IAtkable* target) { return target != current; });
}
IAtkable* Targets::GetNewTarget(float range, Vec2 pos, std::span<IAtkable* const> excluded) {
  return RandomWithin(range, pos, [&](IAtkable* target) { return !Contains(excluded, target); });
}

IAtkable* Targets::OverlapCircleOne(Vec2 pos, float range) const {
  for (IAtkable* target : visibleObjectList)
    if (target->AsEnemy() && target->Alive() &&
        DistanceSquared(*target, pos) < Square(target->Radius + range))
      return target;
  return nullptr;
}

IAtkable* Targets::GetCircleAtkRangeFarthestEnemy(float range, int32_t moveLayer) {
  if (visibleEnemyList.empty()) return nullptr;
  Overlap(kReachCentre, range, candidates_);
  return Lowest(candidates_, moveLayer, nullptr, kNoLimit, [](const IAtkable& t) { return -Height(t); });
}

IAtkable* Targets::GetBoxAtkRangeFarthestEnemy(float range, int32_t moveLayer) {
  return Lowest(visibleEnemyList, moveLayer, nullptr, kNoLimit,
                [range](const IAtkable& t) { return Height(t) <= range ? -Height(t) : kNoLimit; });
}

IAtkable* Targets::GetHpHighestEnemy() {
  std::ranges::sort(visibleEnemyList, std::greater(), &IAtkable::GetHp);
  return visibleEnemyList.empty() ? nullptr : visibleEnemyList.front();
}
IAtkable* Targets::GetHpLowestEnemy() {
  std::ranges::sort(visibleEnemyList, std::less(), &IAtkable::GetHp);
  return visibleEnemyList.empty() ? nullptr : visibleEnemyList.front();
}

// ---- Lists of targets

// Appends the `count` living enemies of the layer with the smallest keys, equal ones in list order.
template <class Key>
void Targets::AppendLowest(int32_t count, int32_t moveLayer, Key key) {
  ranked_.clear();
  for (IAtkable* target : Choice())
    if (Fits(*target, moveLayer)) ranked_.push_back({key(*target), uint32_t(ranked_.size()), target});
  const auto end = ranked_.begin() + std::clamp(count, 0, int32_t(ranked_.size()));
  std::partial_sort(ranked_.begin(), end, ranked_.end(), [](const Ranked& a, const Ranked& b) {
    return a.key != b.key ? a.key < b.key : a.position < b.position;
  });
  for (auto it = ranked_.begin(); it != end; ++it) found_.push_back(it->target);
}

// Draws different ones of `candidates_`.
const TargetList& Targets::DrawDistinct(int32_t count) {
  found_.clear();
  while (int32_t(found_.size()) < count && !candidates_.empty()) {
    IAtkable*& drawn = candidates_[Utils::RandomInt(0, int32_t(candidates_.size()))];
    found_.push_back(std::exchange(drawn, candidates_.back()));
    candidates_.pop_back();
  }
  return found_;
}

const TargetList& Targets::GetNearestEnemyList(int32_t count, int32_t moveLayer, int64_t dmg) {
  found_.clear();
  if (count < 1) return found_;
  if (IAtkable* preferred = GetWeightTarget(0)) found_.push_back(preferred);
  AppendLowest(count - int32_t(found_.size()), moveLayer, Height);
  for (IAtkable* target : found_) Reserve(target, dmg);
  return found_;
}

const TargetList& Targets::GetNoRepeatRandomTarget(int32_t amount) {
  if (amount != 1) {
    candidates_ = visibleEnemyList;
    return DrawDistinct(amount);
  }
  found_.clear();
  if (IAtkable* target = GetRandomEnemy(MoveLayer::Floor)) found_.push_back(target);
  return found_;
}

void Targets::Around(Vec2 pos, const IAtkable* without, float radius, int32_t moveLayer,
                     TargetList& to) const {
  Overlap(pos, radius, to);
  std::erase_if(to, [&](IAtkable* target) { return target == without || !Fits(*target, moveLayer); });
}

const TargetList& Targets::GetTargetAroundActor(IAtkable* actor, int32_t count, float radius,
                                                int32_t moveLayer) {
  candidates_.clear();
  if (actor) Around(actor->GetTF().Position(), actor, radius, moveLayer, candidates_);
  return DrawDistinct(count);
}

const TargetList& Targets::FirstAround(Vec2 pos, const IAtkable* without, int32_t count, float radius,
                                       int32_t moveLayer) {
  Around(pos, without, radius, moveLayer, found_);
  found_.resize(std::clamp(count, 0, int32_t(found_.size())));
  return found_;
}
const TargetList& Targets::GetPosAroundTargets(IAtkable* actor, int32_t count, float radius,
                                               int32_t moveLayer) {
  if (actor) return FirstAround(actor->GetTF().Position(), actor, count, radius, moveLayer);
  found_.clear();
  return found_;
}
const TargetList& Targets::GetPosAroundTargets(Vec2 pos, int32_t count, float radius, int32_t moveLayer) {
  return FirstAround(pos, nullptr, count, radius, moveLayer);
}

const TargetList& Targets::GetNearestEnemys(Vec2 pos, int32_t count, int32_t moveLayer) {
  found_.clear();
  if (IAtkable* preferred = count <= 1 ? GetWeightTarget(0) : nullptr)
    found_.push_back(preferred);
  else
    AppendLowest(count, moveLayer, [pos](const IAtkable& target) { return DistanceSquared(target, pos); });
  return found_;
}

const TargetList& Targets::GetFarthestEnemys(Vec2 pos, int32_t count, int32_t moveLayer) {
  found_.clear();
  AppendLowest(count, moveLayer, [pos](const IAtkable& target) { return -DistanceSquared(target, pos); });
  return found_;
}

void Targets::Overlap(Vec2 pos, float range, TargetList& to) const {
  to.clear();
  if (ViewPortDistance(pos) >= range) return;
  for (IAtkable* target : visibleObjectList)
    if (DistanceSquared(*target, pos) <= Square(target->Radius + range)) to.push_back(target);
}

const TargetList& Targets::OverlapCircleAll(Vec2 pos, float range, uint32_t layerMask) {
  if (layerMask != Const::Layer::EnemyLayerMask)
    LogError("只能处理EnemyLayerMask " + std::to_string(layerMask));
  Overlap(pos, range, overlapping_);
  return overlapping_;
}

const std::vector<DropBase*>& Targets::OverlapCircleAllDrop(Vec2 pos, float range, uint32_t layerMask) {
  drops_.clear();
  if (ViewPortDistance(pos) >= range) return drops_;
  std::array<engine::Collider*, kMaxColliders> colliders;
  const size_t count = App::State<engine::Physics>().InCircle(pos, range, layerMask, colliders);
  for (engine::Collider* collider : std::span(colliders).first(count))
    if (auto* drop = collider->object().Find<DropBase>()) drops_.push_back(drop);
  return drops_;
}

std::vector<std::pair<IAtkable*, float>> Targets::GetAllEnemysDistance(Vec2 pos, int32_t moveLayer) const {
  std::vector<std::pair<IAtkable*, float>> distances;
  for (IAtkable* target : visibleEnemyList)
    if (Fits(*target, moveLayer)) distances.emplace_back(target, (target->ActorPosCache - pos).Length());
  return distances;
}

// ---- Points

Vec2 Targets::GetEnemysCenterPos(std::span<IAtkable* const> targets) {
  Vec2 sum;
  for (const IAtkable* target : targets) sum += target->ActorPosCache;
  return targets.empty() ? sum : sum / float(targets.size());
}

Vec2 Targets::RandomPosAroundHero(float radius) {
  const Hero* hero = TheBattle().controlHero.Get();
  return hero ? Utils::RandomCirclePos(radius, hero->object().Position()) : Vec2{};
}
