#include "village/placemat/StrollGround.h"

#include "village/placemat/PlacematViewModel.h"
#include "village/placemat/Water.h"

namespace game {
namespace {

// The part of the screen where no button hides a villager's face.
constexpr engine::Vec2 kLeast{0.2f, 0.3f}, kMost{0.8f, 0.8f};

// Rows of tiles, from which on something hides who stands right behind it.
constexpr int kHouse = 4;

}  // namespace

void StrollGround::LookAround() {
  MarkTaken();
  inSight_.clear();
  const engine::Vec2 least = mat_.Window().PlaceAt(kLeast), most = mat_.Window().PlaceAt(kMost);
  const int2 grid = mat_.GridSize();
  for (int x = 0; x < grid.x; ++x)
    for (int y = 0; y < grid.y; ++y) {
      if (taken_[x * grid.y + y]) continue;
      const engine::Vec2 place = mat_.GetLocalCenterPositionFromTilePosition({x, y}, kVillager);
      if (least.x < place.x && place.x < most.x && least.y < place.y && place.y < most.y)
        inSight_.emplace_back(x, y);
    }
}

// Each item takes the anchors from which a villager would touch it; that spares a search for each tile.
void StrollGround::MarkTaken() {
  const int2 grid = mat_.GridSize();
  taken_.assign(grid.area(), false);
  const auto take = [&](int2 from, int2 to) {
    for (int x = std::max(from.x, 0); x < std::min(to.x, grid.x); ++x)
      for (int y = std::max(from.y, 0); y < std::min(to.y, grid.y); ++y) taken_[x * grid.y + y] = true;
  };
  take({grid.x - kVillager.x + 1, 0}, grid);
  take({0, grid.y - kVillager.y + 1}, grid);
  TileSet ground = mat_.Ground().Taken();
  ground.Add(Water::Of(mat_.LocationId()).Tiles());
  for (const Footprint& item : ground.Footprints())
    take(item.anchor - kVillager + 1, item.anchor + item.size + int2{0, item.size.y >= kHouse ? 1 : 0});
}

bool StrollGround::CanStayAt(int2 tile) const {
  const int2 grid = mat_.GridSize();
  return Footprint{int2::zero, grid}.Overlaps({tile}) && !taken_[tile.x * grid.y + tile.y];
}

}  // namespace game
