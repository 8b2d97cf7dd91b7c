#include "battle/scene/world_scrolling.h"

#include "framework/constants.h"

REGISTER(WorldScrolling);
REGISTER(TerrainTile);
REGISTER(CameraTarget);

namespace {

constexpr int kFramesBetweenChecks = 10;

int32_t CellAt(float position, float tile_size) { return int32_t(position / tile_size) - (position < 0); }

}  // namespace

int32_t WorldScrolling::CalculatePositionOnAxis(int32_t value, bool horizontal) const {
  const int32_t count = std::max(1, horizontal ? terrainTileHorizontalCount : terrainTileVerticalCount);
  return (value % count + count) % count;
}

void WorldScrolling::Update() {
  if (Now().frame % kFramesBetweenChecks != 0 || !playerTransfrom) return;
  const Vec2 player = playerTransfrom->Position();
  const Cell cell{CellAt(player.x, tileSizeX), CellAt(player.y, tileSizeY)};
  if (std::exchange(currentTilePosition_, cell) != cell) PlaceTiles();
}

void WorldScrolling::PlaceTiles() {
  const auto [player_x, player_y] = currentTilePosition_;
  const int32_t half_width = fieldOfVisionWidth / 2;
  const int32_t half_height = fieldOfVisionHeight / 2;
  for (int32_t x = player_x - half_width; x < player_x + std::max(half_width, 1); ++x) {
    for (int32_t y = player_y - half_height; y < player_y + std::max(half_height, 1); ++y) {
      const Ref<Object>& tile = tiles_[{CalculatePositionOnAxis(x, true), CalculatePositionOnAxis(y, false)}];
      if (!tile) continue;
      tile->SetPosition(CalculatTilePosition(CurWorldType == WorldType::Vertical ? 0 : x,
                                             CurWorldType == WorldType::Horizontal ? 0 : y));
    }
  }
}

void TerrainTile::CpnStart() {
  if (auto* world = object().FindAbove<WorldScrolling>())
    world->Add(object(), {int32_t(tilePosition.x), int32_t(tilePosition.y)});
}

void CameraTarget::CpnStart() {
  survivorGroup = App::State<engine::Scene>().FindObject(Const::SurvivorGroup);
}
