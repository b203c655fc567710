/*
 * Evens out the zones of a finished drawing. Loose cells go first, then crumbs join a neighbour,
 * and large patches are halved in up to three passes. Halving can leave new crumbs, so the joining
 * runs once more at the end.
 */
#include "tools/generator/recipes/Patches.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "tools/generator/recipes/Strokes.h"

namespace game::generator {
namespace {

using Patch = std::vector<Place>;

constexpr std::size_t kSmallestPatch = 2;
constexpr std::size_t kLargestPatch = 12;
constexpr int kMostHalvings = 3;

std::vector<Patch> PatchesOf(const Sketch& sketch) {
  std::vector<Patch> patches;
  // Cells already collected are erased from this copy, so each patch is listed once while PatchAt
  // still reads the whole sketch.
  Sketch left = sketch;
  for (const Place place : sketch.Places()) {
    if (!left.IsFilled(place)) continue;
    for (const Place taken : patches.emplace_back(PatchAt(sketch, place))) Dot(left, taken, kEraser);
  }
  return patches;
}

// The lower or the outer part of a patch, whichever is nearer to a half.
Patch FarHalf(const Patch& patch) {
  // Zero for an exact half, and the full size for nothing or everything. Since `best` starts empty
  // and only a smaller value replaces it, a cut that splits nothing never wins.
  const auto unevenness = [&](const Patch& part) {
    return std::abs(2 * static_cast<int>(part.size()) - static_cast<int>(patch.size()));
  };
  Patch best;
  const auto consider = [&](float (*reach)(Place), float limit) {
    Patch part = patch;
    std::erase_if(part, [&](Place place) { return reach(place) < limit; });
    if (unevenness(part) < unevenness(best)) best = std::move(part);
  };
  for (int row = 1; row < 14; ++row)
    consider([](Place place) { return static_cast<float>(place.Row()); }, static_cast<float>(row));
  for (float x = 0.5f; x <= 5; x += 0.5f) consider([](Place place) { return std::abs(Sketch::X(place)); }, x);
  return best;
}

void HalveLargePatches(Sketch& sketch) {
  // One above the highest zone. If that is 4, the far half of a patch in zone 2 moves to zone 7,
  // which no cell had before.
  int zones = 0;
  for (const Place place : sketch.Places())
    if (sketch.IsFilled(place)) zones = std::max(zones, sketch[place].zone + 1);
  for (const Patch& patch : PatchesOf(sketch))
    if (patch.size() > kLargestPatch)
      for (const Place place : FarHalf(patch)) sketch[place].zone += zones;
}

// That of the smallest patch beside the crumb which is no crumb itself.
std::optional<int> HostZone(const Sketch& sketch, const Patch& crumb) {
  // Pairs compare by size first, so the lower zone number settles a tie.
  std::optional<std::pair<std::size_t, int>> best;
  for (const Place place : crumb)
    for (const Place next : place.GetNeighbors()) {
      const std::size_t size = PatchAt(sketch, next).size();
      if (size < kSmallestPatch) continue;
      const std::pair host{size, sketch[next].zone};
      if (!best || host < *best) best = host;
    }
  return best ? std::optional(best->second) : std::nullopt;
}

void JoinCrumbs(Sketch& sketch) {
  // Hosts are chosen from this unchanged copy, so the order in which crumbs are visited does not
  // matter.
  const Sketch before = sketch;
  for (const Patch& patch : PatchesOf(before)) {
    const auto isAccent = [&](Place p) {
      return before[p].role == Role::heart || before[p].role == Role::link;
    };
    if (patch.size() >= kSmallestPatch || std::all_of(patch.begin(), patch.end(), isAccent)) continue;
    if (const std::optional<int> zone = HostZone(before, patch))
      for (const Place place : patch) sketch[place].zone = *zone;
  }
}

}  // namespace

Sketch WithEvenPatches(Sketch sketch) {
  DropLoose(sketch);
  JoinCrumbs(sketch);
  for (int i = 0; i < kMostHalvings; ++i) HalveLargePatches(sketch);
  JoinCrumbs(sketch);
  return sketch;
}

}  // namespace game::generator
