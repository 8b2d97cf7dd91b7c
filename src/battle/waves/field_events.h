#pragma once
// What a level puts on the field besides enemies: its starting boxes and gems, and each wave's timed drops,
// level events and parkour events. The spawner advances it.
#include <deque>

#include "battle/battle.h"
#include "battle/drops/drop_type.h"
#include "util/table.h"

class ActorEntity;
struct DRLevelEvent;
struct DRParkourDrops;
struct DRWaves;

// What the pool hands out for a row of LevelEvent implements this.
class ILevelEvent {
 public:
  virtual bool Unused() const = 0;                // it has not taken effect yet
  virtual float ActiveTime() const { return 0; }  // seconds for which it still acts
  virtual void Activate(float /*seconds*/) {}
  virtual void InitShow(Vec2 position) = 0;
  virtual void SetData(Row<DRLevelEvent> row, BattleDropType type) = 0;

 protected:
  ~ILevelEvent() = default;
};

enum class ParkourItemType { Invalid = -1, Weapon, Buff };

// What the pool hands out for a row of ParkourDrops implements this.
class IParkourEvent {
 public:
  virtual void InitData(int32_t id, ParkourItemType type) = 0;

 protected:
  ~IParkourEvent() = default;
};

class FieldEvents : public LastingFeature<FieldEvents> {
 public:
  float ParkourSpd = 1;

  void InitLevelBox(const IntList& items);
  void InitLevelExpGem(const IntList& gems);  // item, count, nearest, farthest
  void ReadWave(const DRWaves& wave);
  void Update(float seconds);

  // A drop or an event of origin AutoSpawnNature has left the field: its sources may make another.
  void SubNatureItemAmount() { drops_.shared = std::max(0, drops_.shared - 1); }
  void SubEventAmount() { events_.shared = std::max(0, events_.shared - 1); }

 private:
  // Something that waits for its place on the field.
  struct Order {
    float nearest = 0, farthest = 0;
    Vec2 position{};      // zero: a random one
    int32_t id = 0;       // row of Drop or LevelEvent
    int32_t item = 0;     // without an id: the item itself
    bool shared = false;  // counts against the shared cap while it is on the field
    float active = 0;     // seconds left of an event that the save found at work
    DESCRIBE(nearest, farthest, position, id, item, shared, active)
  };
  struct Source {
    Order order;
    float interval;
    int32_t cap;  // 0: none
    float time = 0;
    int32_t made = 0;
    DESCRIBE(time, made)  // all that lasts: the rest is the wave's
  };
  struct Channel {
    std::vector<Source> sources;
    std::deque<Order> waiting;
    int32_t shared = 0;
    void Read(const DRWaves& wave, StringList DRWaves::* column, const IntList& disabled);
    void Advance(float seconds);
    DESCRIBE(sources, waiting, shared)
  };
  struct Placed {
    Order order;  // with the place where it stands
    LifeRef<ActorEntity> event;
  };
  void Gather() override;
  void Restored() override;
  Vec2 PlaceOf(const Order& order) const;
  void PlaceDrop(const Order& order);
  void PlaceEvent(const Order& order);
  void PlaceParkourEvents();
  void PlaceParkourEvent(const DRParkourDrops& row, bool left);

  Channel drops_, events_;
  std::vector<Placed> placed_;    // level events
  std::vector<Order> unused_;     // for the save: those of them that have not taken effect, or still act
  std::vector<IntList> parkour_;  // for each side, the rows of which one is drawn
  LASTS(drops_, events_, unused_)
};
