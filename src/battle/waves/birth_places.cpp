/*
 * Works out where new enemies enter the field. FormationPosition calculates a place from the index
 * within a batch and keeps no state. BirthPlaces::Take draws random spots and remembers them, so
 * old spots go on blocking new ones until Clear is called.
 */
#include "battle/waves/birth_places.h"

#include "util/geometry.h"
#include "util/random.h"

using engine::Vec2;

namespace {

constexpr float kBirthY = 13.5f;
constexpr float kScatter = 0.5f;
constexpr float kMinDistance = 0.5f;
constexpr int kTries = 12;

// The position in a block of `columns` columns whose front row is centred on the start and faces the goal.
Vec2 InBlock(int32_t index, int32_t columns, float spacing, Vec2 goal) {
  const Vec2 back = (kFormationStart - goal).Normalized();
  const Vec2 across{-back.y, back.x};
  // With the goal straight below, 5 columns at spacing 1 run from x = 2 to x = -2, and index 7
  // stands in the second row at (0, 15).
  const Vec2 corner = kFormationStart - across * std::floor((columns - 1) * spacing * 0.5f);
  return corner + across * (spacing * (index % columns)) + back * (spacing * (index / columns));
}

Vec2 CellOf(Vec2 point, float size) { return {std::floor(point.x / size), std::floor(point.y / size)}; }

}  // namespace

Vec2 FormationPosition(const SpawnGroup& group, int32_t index, int32_t count, Vec2 goal, float column) {
  const float first = group.QueueParam1;
  const float second = group.QueueParam2;
  switch (group.enemy.queueModel) {
    case QueueMode::None:
      return {};
    case QueueMode::LongStrip: {
      // Neighbours share a rank on opposite sides: with 1 and 0.5 as parameters, indices 4 and 5
      // stand at (2, 15) and (-2, 15).
      const float rank = float(index / 2);
      const float side = index % 2 ? -1.0f : 1.0f;
      const bool wedge = first > 0;
      return kFormationStart +
             (wedge ? Vec2{side * rank * first, rank * second} : Vec2{side * rank * second, 0});
    }
    case QueueMode::Rectangle:
      return InBlock(index, std::max(1, int32_t(first)), second, goal);
    case QueueMode::Surround:
      return kFormationStart + Utils::EvenGetCirclePos(index, count, first);
    case QueueMode::Vertical:
      return {column, kFormationStart.y + index * second};
  }
  return InBlock(index, count, second, goal);  // any other number in the table: one line
}

Vec2 BirthPlaces::Take(float half_width, float cell_size) {
  engine::Random& random = Utils::Fight();
  Vec2 in_the_way;
  for (int i = 0; i < kTries; ++i) {
    const Vec2 spot{random.Range(-half_width, half_width), kBirthY + random.Range(-kScatter, kScatter)};
    const auto blocker = std::ranges::find_if(taken_, [&](Vec2 taken) {
      // Spots closer than this are still accepted when a cell border lies between them.
      return (taken - spot).LengthSquared() < kMinDistance * kMinDistance &&
             CellOf(taken, cell_size) == CellOf(spot, cell_size);
    });
    if (blocker == taken_.end()) return taken_.emplace_back(spot);
    in_the_way = *blocker;
  }
  // After twelve blocked tries the enemy goes 1 to 2 above the last blocker, without another
  // check.
  const Vec2 behind{random.Range(-kScatter, kScatter), random.Range(1.0f, 2.0f)};
  return taken_.emplace_back(in_the_way + behind);
}
