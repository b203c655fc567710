#include "tools/generator/Keystones.h"

#include <algorithm>
#include <cmath>
#include <tuple>
#include <vector>

#include "tools/generator/GroupModel.h"
#include "tools/generator/Stacking.h"

namespace game::generator {
namespace {

using Place = Sketch::Place;

void RecolorOuterHalf(Sketch& sketch, const std::vector<Place>& group) {
  // From the middle outwards, so that mirror images are split alike; a post is cut across.
  constexpr float kPostWidth = 1;
  std::vector<float> distances;
  for (Place place : group) distances.push_back(std::abs(Sketch::X(place)));
  auto [least, most] = std::ranges::minmax(distances);
  if (most - least < kPostWidth) {
    std::ranges::transform(group, distances.begin(), [](Place place) { return -place.Row(); });
    std::tie(least, most) = std::pair(std::ranges::min(distances), std::ranges::max(distances));
  }
  const int zone = FreeZone(sketch);
  for (std::size_t i = 0; i < group.size(); ++i)
    if (distances[i] > (least + most) / 2) sketch[group[i]].zone = zone;
}

}  // namespace

void SplitKeystones(Sketch& sketch, int colorCount) {
  constexpr int kMostSplits = 10;
  for (int i = 0; i < kMostSplits; ++i) {
    const std::vector<Place> keystone = GroupModel(sketch, ColorZones(sketch, colorCount)).FindKeystone();
    if (keystone.size() < 2) return;
    RecolorOuterHalf(sketch, keystone);
  }
}

}  // namespace game::generator
