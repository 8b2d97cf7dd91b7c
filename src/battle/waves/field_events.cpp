/*
 * Turns a level's lists and a wave's table columns into orders, and the orders into things on the
 * field. Each channel, one for drops and one for events, holds timed sources that push orders onto
 * its waiting queue; Update advances the timers and takes at most one order per channel from the
 * front. Orders pile up while the battle is not ready. A shared count rises when an order is
 * queued and falls when the thing leaves the field. Gather and Restored carry events through a
 * save as orders with a fixed position.
 */
#include "battle/waves/field_events.h"

#include "battle/core/battle_entity_pool.h"
#include "battle/drops/drop_base.h"
#include "battle/drops/drops.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "data/player/drop_tables.h"
#include "tables/level_tables.h"
#include "tables/wave_tables.h"
#include "util/contains.h"

namespace {

constexpr float kHalfWidth = 3;  // of the field before the wall
constexpr float kEdgeDepth = 4;  // of the band in which things lie on vertical and rectangular maps
constexpr float kBoxesAboveBornPoint = 2;
constexpr float kApart = 1;               // chests and events, so that none covers another
constexpr int kPlacesToTry = 10;          // for that
constexpr Vec2 kParkourOffset{1.5f, 12};  // from the middle of the track, and ahead of the hero

// Heroes do not leave their wall, so things lie before it, in view and within reach of their weapons.
Vec2 RandomPlace(float nearest, float farthest) {
  // On a normal map the two numbers bound the distance above the wall. On the other two they are
  // half extents, nearest across and farthest upwards, and the place lies in a band just inside an
  // edge: with farthest 8 and an inset of 1.5 it is 6.5 above or below the centre.
  const Battle& battle = TheBattle();
  engine::Random& random = Utils::Fight();
  // Read on all map types, so a controlled hero must exist before anything is placed at random.
  const Vec2 hero = battle.controlHero->object().Position();
  const Vec2 born = battle.bornPosition();
  if (battle.mapType == MapType::Normal)
    return {random.Range(-kHalfWidth, kHalfWidth),
            battle.wall->WallPos().y + random.Range(nearest, farthest)};
  const float side = random.Chance(0.5f) ? 1 : -1;
  const float inset = random.Range(0.0f, kEdgeDepth);
  if (battle.mapType == MapType::Vertical)
    return {born.x + random.Range(-nearest, nearest), hero.y + side * (farthest - inset)};
  if (battle.mapType != MapType::Rect) return {};
  if (random.Chance(0.5f)) return born + Vec2{random.Range(-nearest, nearest), side * (farthest - inset)};
  return born + Vec2{side * (nearest - inset), random.Range(-farthest, farthest)};
}

BattleDropType Origin(bool shared) {
  return shared ? BattleDropType::AutoSpawnNature : BattleDropType::AutoSpawn;
}

template <class T>
T PopFront(std::deque<T>& queue) {
  T front = queue.front();
  queue.pop_front();
  return front;
}

}  // namespace

void FieldEvents::InitLevelBox(const IntList& items) {
  // Centres the row on the born position: three boxes start at x -1 from it and go on to 0 and 1,
  // four start at -1.5.
  Vec2 position = TheBattle().bornPosition() + Vec2{(1 - float(items.size())) / 2, kBoxesAboveBornPoint};
  for (int32_t item : items) {
    drops_.waiting.push_back({.position = position, .item = item});
    position.x += 1;
  }
}

void FieldEvents::InitLevelExpGem(const IntList& gems) {
  if (gems.empty()) return;
  if (gems.size() < 4) return LogError(std::to_string(gems.size()) + "  参数错误!");
  const Order gem{.nearest = float(gems[2]), .farthest = float(gems[3]), .item = gems[0]};
  // A negative count would turn into a huge size, hence the max. The copies have no position, so
  // each gets a random place of its own.
  drops_.waiting.insert(drops_.waiting.end(), std::max(gems[1], 0), gem);
}

void FieldEvents::ReadWave(const DRWaves& wave) {
  const DRLevel& level = *TheBattle().Level;
  drops_.Read(wave, &DRWaves::NatureDrops, level.DisableDropItem);
  events_.Read(wave, &DRWaves::EventDrops, level.DisableEvent);
  parkour_ = ReadParts<IntList>(wave, &DRWaves::ParkourDrops, {.brackets = true});
  if (!parkour_.empty()) ParkourSpd = wave.ParkourSpeed;
}

void FieldEvents::Channel::Read(const DRWaves& wave, StringList DRWaves::* column, const IntList& disabled) {
  // Orders still waiting and the shared count outlast the wave; `made` starts again from 0 with
  // the new sources.
  sources.clear();
  for (const FieldDrop& entry : ReadParts<FieldDrop>(wave, column)) {
    if (Contains(disabled, entry.Id)) continue;
    const Order order{
        .nearest = entry.Nearest, .farthest = entry.Farthest, .id = entry.Id, .shared = entry.Shared != 0};
    sources.push_back({.order = order, .interval = entry.Interval / 1000.0f, .cap = entry.Most});
  }
}

void FieldEvents::Channel::Advance(float seconds) {
  for (Source& source : sources) {
    // Shared sources add to one count: with caps of 3 and 5, the first stops at a total of 3 while
    // the second goes on to 5. A source's own count does not fall, so its cap is a total for the
    // wave.
    int32_t& count = source.order.shared ? shared : source.made;
    if (source.cap > 0 && count >= source.cap) continue;
    source.time += seconds;
    if (source.interval <= 0 || source.time < source.interval) continue;
    // The surplus is dropped, so a long frame yields one order, not several.
    source.time = 0;
    ++count;
    waiting.push_back(source.order);
  }
}

void FieldEvents::Update(float seconds) {
  const Battle& battle = TheBattle();
  const bool can_place = battle.UIReadyOK && battle.CheckHeroVaild();
  drops_.Advance(seconds);
  if (can_place && !drops_.waiting.empty()) PlaceDrop(PopFront(drops_.waiting));
  events_.Advance(seconds);
  if (can_place && !events_.waiting.empty()) PlaceEvent(PopFront(events_.waiting));
  PlaceParkourEvents();
}

Vec2 FieldEvents::PlaceOf(const Order& order) const {
  if (order.position != Vec2{}) return order.position;
  Vec2 place;
  const auto covered = [&place](const auto& thing) {
    return thing && (thing->object().Position() - place).Length() < kApart;
  };
  for (int tries = 0; tries < kPlacesToTry; ++tries) {
    place = RandomPlace(order.nearest, order.farthest);
    if (std::ranges::none_of(InBattle<Drops>().brokenItems, covered) &&
        std::ranges::none_of(placed_, covered, &Placed::event))
      break;
  }
  return place;
}

void FieldEvents::PlaceDrop(const Order& order) {
  const Vec2 position = PlaceOf(order);
  auto& drops = InBattle<Drops>();
  if (order.id < 1) return drops.DropItem(order.item, position, Origin(order.shared));
  const int32_t pieces = drops.DropItem(ProcessDropData(order.id), position, Origin(order.shared));
  // The order was counted once, but each of its pieces lowers the count when it leaves the field.
  if (order.shared) drops_.shared += pieces - 1;
}

void FieldEvents::PlaceEvent(const Order& order) {
  const auto row = Utils::Table::Load<DRLevelEvent>(order.id);
  Order placed = order;
  // Fixed before the pool is asked and kept in the order, so that a save can bring the event back
  // to the same spot.
  placed.position = PlaceOf(order);
  const auto place = [this, row, placed](ActorEntity* entity) {
    auto* event = dynamic_cast<ILevelEvent*>(entity);
    if (!event) {
      BattleEntityPool::Release(entity);
      if (placed.shared) SubEventAmount();
      return;
    }
    placed_.push_back({placed, entity});
    event->InitShow(placed.position);
    event->SetData(row, Origin(placed.shared));
    if (placed.active > 0) event->Activate(placed.active);
  };
  // A null entity fails the cast above, so a missing row also gives a shared order's count back.
  if (!row) return place(nullptr);
  BattleEntityPool::GetReal(row->Prefab, EntityType::LevelEvent, *this, place);
}

void FieldEvents::Gather() {
  std::erase_if(placed_, [](const Placed& one) { return !one.event; });
  unused_.clear();
  for (auto& [order, entity] : placed_) {
    const auto* event = dynamic_cast<const ILevelEvent*>(entity.Get());
    // Seconds left now, so that PlaceEvent can activate a restored event for the rest of its time.
    order.active = event ? event->ActiveTime() : 0;
    if (event && (event->Unused() || order.active > 0)) unused_.push_back(order);
  }
}

void FieldEvents::Restored() {
  // In front, so that they are placed before newer orders. The saved shared count already includes
  // them, and placing does not raise it.
  events_.waiting.insert(events_.waiting.begin(), unused_.begin(), unused_.end());
}

void FieldEvents::PlaceParkourEvents() {
  if (parkour_.empty()) return;
  const auto draw = [](const IntList& ids) {
    return Utils::Table::Load<DRParkourDrops>(Utils::RandomList(ids));
  };
  // With two lists, the first goes left and the second right; a single one takes a side by chance.
  const bool both_sides = parkour_.size() > 1;
  const auto first = draw(parkour_[0]);
  const auto second = both_sides ? draw(parkour_[1]) : first;
  if (!first || !second) return;  // drawn again in the next frame
  PlaceParkourEvent(*first, both_sides || Utils::Probability(50, 100));
  if (both_sides) PlaceParkourEvent(*second, false);
  parkour_.clear();
}

void FieldEvents::PlaceParkourEvent(const DRParkourDrops& row, bool left) {
  const Battle& battle = TheBattle();
  if (!battle.controlHero) return;
  const Vec2 position{battle.bornPosition().x + (left ? -kParkourOffset.x : kParkourOffset.x),
                      battle.controlHero->object().Position().y + kParkourOffset.y};
  const int32_t content = Utils::RandomList(row.WeaponID);
  const auto place = [position, content, type = ParkourItemType(row.Type)](ActorEntity* entity) {
    auto* event = dynamic_cast<IParkourEvent*>(entity);
    if (!event) return BattleEntityPool::Release(entity);
    entity->object().SetPosition(position);
    event->InitData(content, type);
  };
  BattleEntityPool::GetReal(row.Prefab, EntityType::ParkourEvent, *this, place);
}
