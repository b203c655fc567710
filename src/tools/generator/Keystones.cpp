#include "tools/generator/Keystones.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "tools/generator/GroupModel.h"
#include "tools/generator/Stacking.h"

namespace game::generator {
namespace {

using Place = Sketch::Place;

float Outwards(Place place) {
  return std::abs(Sketch::X(place));
}

float Upwards(Place place) {
  return static_cast<float>(-place.Row());
}

// Its half farther from the board's middle or its upper half, so that mirror images are split alike; of two
// bubbles side by side in the middle the right one.
void RecolorHalf(Sketch& sketch, const std::vector<Place>& group, bool isUpperFirst) {
  constexpr float kPostWidth = 1;
  const int zone = FreeZone(sketch);
  const auto first = isUpperFirst ? &Upwards : &Outwards, second = isUpperFirst ? &Outwards : &Upwards;
  for (const auto distanceOf : {first, second, &Sketch::X}) {
    const auto [nearest, farthest] = std::ranges::minmax_element(group, {}, distanceOf);
    const float from = distanceOf(*nearest), to = distanceOf(*farthest);
    if (to - from < kPostWidth) continue;
    for (Place place : group)
      if (distanceOf(place) > (from + to) / 2) sketch[place].zone = zone;
    return;
  }
}

}  // namespace

void SplitKeystones(Sketch& sketch, int colorCount) {
  constexpr int kMostSplits = 20;
  for (int i = 0; i < kMostSplits; ++i) {
    const std::vector<Place> keystone = GroupModel(sketch, ColorZones(sketch, colorCount)).FindKeystone();
    if (keystone.empty()) return;
    // By turns, for a half that all colours border on can get its old one back.
    RecolorHalf(sketch, keystone, i % 2 == 1);
  }
}

}  // namespace game::generator
