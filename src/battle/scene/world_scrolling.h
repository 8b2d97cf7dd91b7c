#pragma once
// Unused: no template of the game has it, and no code calls it.
// Endless ground: a grid of tiles that is rearranged around the player as he walks.
#include <map>

#include "framework/objects/component_base.h"

ENUM(WorldType, Both, Vertical, Horizontal);

class WorldScrolling : public ComponentBase {
 public:
  using Cell = std::pair<int32_t, int32_t>;

  WorldType CurWorldType = WorldType::Both;
  float tileSizeX = 20, tileSizeY = 20;
  int32_t terrainTileHorizontalCount = 1, terrainTileVerticalCount = 1;
  int32_t fieldOfVisionWidth = 4, fieldOfVisionHeight = 4;  // tiles
  Ref<Object> playerTransfrom;

  void Add(Object& tile, Cell cell) { tiles_[cell] = tile; }
  void SetPlayer(Object* player) { playerTransfrom = player; }
  int32_t CalculatePositionOnAxis(int32_t value, bool horizontal) const;  // wraps a cell into the grid
  Vec2 CalculatTilePosition(int32_t x, int32_t y) const { return {tileSizeX * x, tileSizeY * y}; }
  DESCRIBE(CurWorldType, tileSizeX, tileSizeY, terrainTileHorizontalCount, terrainTileVerticalCount,
           fieldOfVisionWidth, fieldOfVisionHeight, playerTransfrom)

 private:
  void Update() override;
  void PlaceTiles();

  std::map<Cell, Ref<Object>> tiles_;
  Cell currentTilePosition_;
};

// One tile; it registers with the WorldScrolling above it.
class TerrainTile : public ComponentBase {
 public:
  Vec2 tilePosition;  // its cell in the grid
  DESCRIBE(tilePosition)

 private:
  void CpnStart() override;
};

// Finds the group of figures that a scene's camera may look at.
class CameraTarget : public ComponentBase {
 public:
  Ref<Object> survivorGroup;
  DESCRIBE()

 private:
  void CpnStart() override;
};
