#include "village/placemat/MatGround.h"

#include <algorithm>

#include "content/placeables/WumpleDatabase.h"
#include "village/placemat/PlacematViewModel.h"
#include "village/placemat/Water.h"

namespace game {
namespace {

// Those farther out stay behind the hub's buttons however the mat is scrolled.
constexpr int kFirstColumn = 3, kLastColumn = 37;

// Where the grounds of the locations have no room: the avenue, the way across, the stream and the pond.
constexpr Footprint kPaths[] = {{{30, 0}, {3, 28}}, {{0, 12}, {12, 3}}, {{12, 13}, {15, 3}},
                                {{36, 12}, {4, 4}}, {{20, 0}, {4, 28}}, {{6, 6}, {10, 5}}};

const WumpleDatabase& AllThings() {
  return *WumpleDatabase::Instance();
}

template <class Wanted>
TileSet Covered(const PlacematViewModel& mat, Wanted isWanted) {
  TileSet tiles;
  const std::string location = mat.LocationId();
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

std::optional<int2> MatGround::FindVacantTile(int2 nearTile, int2 size, const std::string& except) const {
  return FindRoom(nearTile, size, Taken(except));
}

std::optional<int2> MatGround::FindDryTile(int2 nearTile, const std::string& villager,
                                           const Footprint& spared) const {
  TileSet blocked = Taken(villager);
  blocked.Add(spared);
  blocked.Add(WaterOf(mat_.LocationId()));
  return FindRoom(nearTile, kVillager, blocked);
}

// What reached over the edge would be drawn further in, on what stands there.
std::optional<int2> MatGround::FindRoom(int2 nearTile, int2 size, const TileSet& blocked) const {
  return BasePlacematGrid::GetNearestVacantTilePosition(nearTile, size, mat_.GridSize() - size + 1, blocked);
}

std::optional<int2> MatGround::FindLandingTile(int2 size, int2 nearTile, bool isVillager) const {
  if (mat_.GetNpcsCountOnGrid() >= PlacematViewModel::kMaxItems) return std::nullopt;
  const bool hasPlace = nearTile != int2::zero;
  if (hasPlace && !Built().Overlaps({nearTile, size})) return nearTile;
  const int2 middle = mat_.Window().TileAt({0.5f, 0.5f}, size);
  const std::optional<int2> open = FindOpenGround(middle, size, isVillager);
  return open ? open : FindVacantTile(hasPlace ? nearTile : middle, size, {});
}

// Off the paths and in sight, while there is such a place; with a tile of air all around it, as pictures are
// larger than what they stand on; and not where something else is to stand once it is bought.
std::optional<int2> MatGround::FindOpenGround(int2 nearTile, int2 size, bool isVillager) const {
  TileSet blocked = isVillager ? Taken() : Built(), kept;
  if (isVillager) {
    blocked.Add(WaterOf(mat_.LocationId()));
  } else {
    for (const Footprint& path : kPaths) blocked.Add(path);
    kept = PlacesOfWhatIsMissing();
  }
  int2 least = mat_.Window().TileAt(MatWindow::kLeast, int2::one);
  int2 most = mat_.Window().TileAt(MatWindow::kMost, int2::one) + 1 - size;
  const auto distance = [&](int2 tile) {
    return engine::Distance(engine::Vec2(tile), engine::Vec2(nearTile));
  };
  std::optional<int2> nearest;
  const auto search = [&](int air, const TileSet& spared) {
    // A house hides what is right behind it.
    const int2 before{air, isVillager ? air : 2};
    for (int x = least.x; x <= most.x; ++x)
      for (int y = least.y; y <= most.y; ++y) {
        const int2 tile{x, y};
        if (nearest && distance(tile) >= distance(*nearest)) continue;
        if (!blocked.Overlaps({tile - before, size + before + air}) && !spared.Overlaps({tile, size}))
          nearest = tile;
      }
    return nearest.has_value();
  };
  if (search(1, kept) || search(0, kept) || search(1, {}) || search(0, {})) return nearest;
  // The view is full: farther to the sides, as far as it can follow.
  least.x = kFirstColumn;
  most.x = kLastColumn + 1 - size.x;
  search(0, kept);
  return nearest;
}

TileSet MatGround::PlacesOfWhatIsMissing() const {
  TileSet places;
  const std::string location = mat_.LocationId();
  for (const DecorationData& it : AllThings().GetAllDecorations()) {
    const bool belongsHere = it.npcUnlockLocation == location && it.defaultTilePosition != int2::zero;
    const auto isIt = [&](const NpcPlacematData& placed) {
      return placed.npcId == it.id && placed.location == location;
    };
    if (belongsHere && std::ranges::none_of(mat_.Placements(), isIt))
      places.Add({it.defaultTilePosition, it.tileSize});
  }
  return places;
}

}  // namespace game
