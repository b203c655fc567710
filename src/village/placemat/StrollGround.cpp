/*
 * Works out where villagers can rest and how they get there. LookAround takes a snapshot of the
 * mat: a number for the obstacle on each tile, and the free resting places, split by whether they
 * are in sight. WaysFrom then searches outwards from one villager's tile over those obstacles and
 * remembers the tile before each one it reaches. LookAround must run before a WaysFrom is made,
 * and again when the mat has changed.
 */
#include "village/placemat/StrollGround.h"

#include <algorithm>
#include <iterator>

#include "village/placemat/LineOverlapCheck.h"
#include "village/placemat/PlacematViewModel.h"
#include "village/placemat/Water.h"

namespace game {
namespace {

// The part of the screen where no button hides a villager's face.
constexpr engine::Vec2 kLeast{0.2f, 0.3f}, kMost{0.8f, 0.8f};

// What is at least so many tiles deep hides who stands right behind it.
constexpr int kHouse = 4;

// Open ground is 0, and built items are numbered from 2 up.
constexpr int kWater = 1;
constexpr int2 kUnknown{-1, -1};

// In a grid of that size, column by column, as far as it lies in it.
template <class T>
void Fill(std::vector<T>& tiles, int2 size, int2 from, int2 to, T value) {
  // The end is exclusive, and the index is the same as that of StrollGround::IndexOf.
  for (int x = std::max(from.x, 0); x < std::min(to.x, size.x); ++x)
    for (int y = std::max(from.y, 0); y < std::min(to.y, size.y); ++y) tiles[x * size.y + y] = value;
}

}  // namespace

void StrollGround::LookAround() {
  size_ = mat_.GridSize();
  MarkObstacles();

  // Each item takes the anchors from which a villager would touch it; that spares a search for each tile.
  std::vector<char> taken(size_.area(), false);
  const auto take = [&](int2 from, int2 to) { Fill<char>(taken, size_, from, to, true); };
  // A villager is two tiles wide and high, so one anchored in the last column or the top row would
  // stick out of the grid.
  take({size_.x - kVillager.x + 1, 0}, size_);
  take({0, size_.y - kVillager.y + 1}, size_);
  TileSet ground = mat_.Ground().Taken();
  ground.Add(WaterOf(mat_.LocationId()));
  // Where somebody is heading is taken as well, so that no two choose the same place.
  for (const PlacematNpcViewModel* npc : mat_.NpcViewModels())
    if (npc->IsWalking()) ground.Add({npc->TargetTilePosition(), kVillager});
  // A villager anchored one tile to the left of or below an item touches it already. A house of 4
  // by 4 at (5, 5) takes the anchors from (4, 4) to (8, 9), of which row 9 is the one hidden
  // behind it.
  for (const Footprint& item : ground.Footprints())
    take(item.anchor - kVillager + 1, item.anchor + item.size + int2{0, item.size.y >= kHouse ? 1 : 0});

  inSight_.clear();
  outOfSight_.clear();
  const engine::Vec2 least = mat_.Window().PlaceAt(kLeast), most = mat_.Window().PlaceAt(kMost);
  for (int x = 0; x < size_.x; ++x)
    for (int y = 0; y < size_.y; ++y) {
      if (taken[IndexOf({x, y})]) continue;
      const engine::Vec2 place = mat_.GetLocalCenterPositionFromTilePosition({x, y}, kVillager);
      const bool isInSight = least.x < place.x && place.x < most.x && least.y < place.y && place.y < most.y;
      (isInSight ? inSight_ : outOfSight_).emplace_back(x, y);
    }
}

void StrollGround::MarkObstacles() {
  obstacles_.assign(size_.area(), 0);
  // Water is widened to the anchors from which a villager would touch it, while built items below
  // block just their own tiles. They are marked later and so replace the water's number where both
  // meet.
  for (const Footprint& wet : WaterOf(mat_.LocationId()).Footprints())
    Fill(obstacles_, size_, wet.anchor - kVillager + 1, wet.anchor + wet.size, kWater);
  int number = kWater;
  const TileSet built = mat_.Ground().Built();
  for (const Footprint& item : built.Footprints())
    Fill(obstacles_, size_, item.anchor, item.anchor + item.size, ++number);
}

// Drops the resting places where a villager would overlap one at this place: for (5, 5), those
// from (4, 4) to (6, 6). Obstacles stay as they are, so ways may still lead across. It holds until
// the next LookAround.
void StrollGround::Reserve(int2 place) {
  const Footprint ground{place, kVillager};
  for (std::vector<int2>* places : {&inSight_, &outOfSight_})
    std::erase_if(*places, [&](int2 other) { return ground.Overlaps({other, kVillager}); });
}

std::vector<int2> StrollGround::PlacesReachedBy(const WaysFrom& ways) const {
  std::vector<int2> ends;
  for (const std::vector<int2>* places : {&inSight_, &outOfSight_})
    if (ends.empty())
      std::ranges::copy_if(*places, std::back_inserter(ends), [&](int2 it) { return ways.LeadTo(it); });
  return ends;
}

// --- ways ---

WaysFrom::WaysFrom(const StrollGround& ground, int2 start)
    : ground_(ground), start_(start), before_(ground.Size().area(), kUnknown) {
  // From a start outside the ground nothing is reached, so LeadTo is false for all goals.
  if (!ground.Has(start)) return;
  // The start comes before itself, which marks it as found.
  Before(start) = start;
  std::vector<int2> found{start};
  // The list grows while it is walked, first found first served, so each tile is reached in the
  // fewest steps.
  for (std::size_t i = 0; i < found.size(); ++i)
    for (const int2 step : {int2{1, 0}, int2{-1, 0}, int2{0, 1}, int2{0, -1}}) {
      const int2 from = found[i], tile = from + step;
      if (!IsOpen(from, tile) || Before(tile) != kUnknown) continue;
      Before(tile) = from;
      found.push_back(tile);
    }
}

bool WaysFrom::IsOpen(int2 from, int2 to) const {
  if (!ground_.Has(to)) return false;
  const int obstacle = ground_.ObstacleAt(to);
  // One may leave an obstacle or move within it, but not enter: from 3 to 3 or to 0 is open, from
  // 0 to 3 or from 3 to 4 is not.
  return obstacle == 0 || obstacle == ground_.ObstacleAt(from);
}

bool WaysFrom::IsOpenLine(int2 goal) const {
  int2 from = start_;
  // Each tile is tested against the one before it on the line, so the squares must be taken in
  // order.
  return std::ranges::all_of(LineOverlapCheck::GetSquaresInPath(start_, goal),
                             [&](int2 tile) { return IsOpen(std::exchange(from, tile), tile); });
}

bool WaysFrom::LeadTo(int2 goal) const {
  // The bounds come first, since Before doesn't check its index.
  return ground_.Has(goal) && Before(goal) != kUnknown;
}

int2 WaysFrom::NextStop(int2 goal) const {
  // Without a way Before would give kUnknown, which is no valid index for the walk back.
  if (!LeadTo(goal)) return goal;
  int2 stop = goal;
  while (!IsOpenLine(stop)) stop = Before(stop);
  // The walk back from the goal ends at the first tile in a straight open line from the start, at
  // the latest at the start itself.
  return stop;
}

}  // namespace game
