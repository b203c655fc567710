/*
 * Works out what is covered and where there is room, afresh from the mat's placements at each
 * call. Covered gathers the footprints in the mat's present location; Taken and Built differ only
 * in which placements they let through. The other methods test footprints against such a set.
 * Nothing is cached, so a changed placement counts from the next call on.
 */
#include "village/placemat/MatGround.h"

#include "content/placeables/WumpleDatabase.h"
#include "village/placemat/PlacematViewModel.h"
#include "village/placemat/Water.h"

namespace game {
namespace {

const WumpleDatabase& AllThings() {
  return *WumpleDatabase::Instance();
}

template <class Wanted>
TileSet Covered(const PlacematViewModel& mat, Wanted isWanted) {
  TileSet tiles;
  const std::string location = mat.LocationId();
  // A placement whose id the database doesn't know covers nothing.
  for (const NpcPlacematData& placed : mat.Placements())
    if (placed.location == location && isWanted(placed))
      if (const BasePlaceableData* data = AllThings().TryGetBasePlaceableData(placed.npcId))
        tiles.Add({placed.tilePosition, data->tileSize});
  return tiles;
}

}  // namespace

TileSet MatGround::Taken(const std::string& except) const {
  return Covered(mat_, [&](const NpcPlacematData& placed) { return placed.uniqueNpcId != except; });
}

TileSet MatGround::Built(const std::string& except) const {
  return Covered(mat_, [&](const NpcPlacematData& placed) {
    return placed.uniqueNpcId != except && !AllThings().HasWumpleData(placed.npcId);
  });
}

bool MatGround::IsVacant(int2 tile, int2 size, const std::string& except) const {
  return !Taken(except).Overlaps({tile, size});
}

std::vector<int2> MatGround::VisibleTiles(int2 size) const {
  // Parts of the screen, turned into local positions. They are compared with the centre of the
  // footprint, so its edges may stick out of this area.
  const engine::Vec2 least = mat_.Window().PlaceAt({0.2f, 0.2f}), most = mat_.Window().PlaceAt({0.9f, 0.8f});
  const TileSet taken = Taken();
  std::vector<int2> tiles;
  // The last tile is still included: something 2 wide on 40 tiles can stand at x 38.
  for (int x = 0; x <= mat_.GridSize().x - size.x; ++x)
    for (int y = 0; y <= mat_.GridSize().y - size.y; ++y) {
      const engine::Vec2 place = mat_.GetLocalCenterPositionFromTilePosition({x, y}, size);
      const bool isInView = least.x < place.x && place.x < most.x && least.y < place.y && place.y < most.y;
      if (isInView && !taken.Overlaps({{x, y}, size})) tiles.emplace_back(x, y);
    }
  return tiles;
}

// What reached over the edge would be drawn further in, on what stands there.
std::optional<int2> MatGround::FindVacantTile(int2 nearTile, int2 size, const TileSet& taken) const {
  // The search only keeps the anchor inside, so it gets a smaller grid. For a width of 3 on 40
  // tiles that is 38, the last anchor is 37, and the item ends exactly at the edge.
  return BasePlacematGrid::GetNearestVacantTilePosition(nearTile, size, mat_.GridSize() - size + 1, taken);
}

std::optional<int2> MatGround::FindLandingTile(int2 size, int2 ownPlace) const {
  if (mat_.GetNpcsCountOnGrid() >= PlacematViewModel::kMaxItems) return std::nullopt;
  TileSet taken = Taken();
  // Water is added only for landing; IsVacant and VisibleTiles don't take it into account.
  taken.Add(WaterOf(mat_.LocationId()));
  const int2 middle = mat_.Window().TileAt({0.5f, 0.5f}, size);
  // Tile (0, 0) stands for having no place of its own, so an item that really belongs there also
  // starts from the middle.
  return FindVacantTile(ownPlace == int2::zero ? middle : ownPlace, size, taken);
}

}  // namespace game
