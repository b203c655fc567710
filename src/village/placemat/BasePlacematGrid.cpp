/*
 * Converts between tiles, local positions and world positions, and searches for a free tile. Both
 * directions start from GetBorder, so a tile turned into its centre and back gives the same tile
 * as long as the footprint fits the grid there. The world variants only add the transform of the
 * items' parent. The search is static and works on the grid size and blocked tiles that it is
 * given.
 */
#include "village/placemat/BasePlacematGrid.h"

#include <algorithm>

#include "engine/objects/GameObject.h"

namespace game {
namespace {

int2 AtMost(int2 tile, int2 most) {
  return {std::min(tile.x, most.x), std::min(tile.y, most.y)};
}

// The lower limit is applied last, so a negative maximum still gives 0.
int2 Within(int2 tile, int2 most) {
  const int2 capped = AtMost(tile, most);
  return {std::max(capped.x, 0), std::max(capped.y, 0)};
}

}  // namespace

void BasePlacematGrid::Fields(engine::Fields& f) {
  MonoViewModel::Fields(f);
  f("m_gridSize", m_gridSize);
  f("m_gridUnitSize", m_gridUnitSize);
  f("m_gridOffset", m_gridOffset);
  f("m_npcsParent", m_npcsParent);
}

engine::Transform& BasePlacematGrid::NpcParentTransform() const {
  return NpcParent().transform;
}

// --- places ---

engine::Vec2 BasePlacematGrid::GetBorder(int2 tileSize) const {
  // The grid is centred on its offset. With 40 by 28 tiles of 0.5, no offset and a footprint of 2
  // by 2, the room is 38 by 26 and the result is (-9.5, -6.5).
  const int2 room = m_gridSize - tileSize;
  return m_gridOffset - engine::Vec2{m_gridUnitSize.x * room.x, m_gridUnitSize.y * room.y} / 2;
}

engine::Vec2 BasePlacematGrid::GetLocalCenterPositionFromTilePosition(int2 tilePosition,
                                                                      int2 tileSize) const {
  // Only the upper side is capped here; a negative tile goes through and lands outside the grid.
  const int2 tile = AtMost(tilePosition, m_gridSize - tileSize);
  return GetBorder(tileSize) + engine::Vec2{m_gridUnitSize.x * tile.x, m_gridUnitSize.y * tile.y};
}

engine::Vec2 BasePlacematGrid::GetWorldCenterPosition(int2 tilePos, int2 tileSize) const {
  return NpcParentTransform().ToWorld(GetLocalCenterPositionFromTilePosition(tilePos, tileSize));
}

int2 BasePlacematGrid::GetTilePositionFromLocalPosition(engine::Vec2 localPosition, int2 size) const {
  // A tile's own centre lies on the edge of its share, and must not fall off it by rounding.
  constexpr float kSlack = 0.001f;
  const engine::Vec2 way = localPosition - GetBorder(size);
  const auto tiles = [](float length, float unit, int most) {
    return std::clamp(length / unit + kSlack, 0.0f, static_cast<float>(std::max(most, 0)));
  };
  // With the same numbers, local x -9 is 0.5 from the border, which makes 1.001 tiles and so tile
  // 1. Clamping before the floor keeps positions beyond either edge on the outermost tile that
  // fits, and a footprint larger than the grid gets tile 0.
  const int2 most = m_gridSize - size;
  return FloorToInt2({tiles(way.x, m_gridUnitSize.x, most.x), tiles(way.y, m_gridUnitSize.y, most.y)});
}

int2 BasePlacematGrid::GetTilePosition(engine::Vec2 worldPosition, int2 tileSize) const {
  return GetTilePositionFromLocalPosition(NpcParentTransform().ToLocal(worldPosition), tileSize);
}

// --- free tiles ---

std::optional<int2> BasePlacematGrid::GetNearestVacantTilePosition(int2 testPosition, int2 tileSize,
                                                                   int2 gridSize,
                                                                   const TileSet& blockedPositions) {
  const int2 start = Within(testPosition, gridSize - 1);
  // The distance to the farthest edge, which sets how many steps are tried. From (20, 14) in a
  // grid of 40 by 28 it is 20, so 400 steps.
  const int reach = std::max({gridSize.x - start.x, start.x, gridSize.y - start.y, start.y});
  for (int step = 0; step < reach * reach; ++step) {
    const int2 tile = start.GetSpiralIndex(step);
    // The spiral may leave the grid near an edge. Such tiles are passed over but still use up
    // steps.
    const bool isInside = tile.x >= 0 && tile.y >= 0 && tile.x < gridSize.x && tile.y < gridSize.y;
    if (isInside && !blockedPositions.Overlaps({tile, tileSize})) return tile;
  }
  return std::nullopt;
}

}  // namespace game
