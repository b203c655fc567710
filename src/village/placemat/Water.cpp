#include "village/placemat/Water.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/base/Math.h"

namespace game {
namespace {

constexpr int kRows = 28;
constexpr int kBridge = 15;  // The row of those who walk over it.

// The grounds are drawn in units of which a tile has so many, from the mat's first column on. A villager's
// feet are at the lower edge of the upper row that it takes.
constexpr float kTile = 25, kLeft = 100, kFront = 705;
constexpr float kShore = 24;  // From the feet to the water, as bodies are broad.
constexpr engine::Vec2 kPond{370, 462}, kPondSize{114, 48};

// As the ground is drawn: the stream's middle, how far and how often it swings, and half its width at the
// horizon.
struct Course {
  float x, sway, length, half;

  float Middle(float y) const {
    return x + sway * std::sin(y / length + 0.6f) + sway / 3 * std::sin(y / length * 2.3f);
  }
  float Half(float y) const { return half + y * 0.03f; }
};

TileSet TilesOf(const Course& course) {
  const auto column = [](float x) { return (x - kLeft) / kTile; };
  const auto across = [&](int row, float middle, float half) {
    const int from = static_cast<int>(std::ceil(column(middle - half - kShore)));
    const int to = static_cast<int>(std::floor(column(middle + half + kShore)));
    return Footprint{{from, row}, {to - from, 1}};
  };
  TileSet tiles;
  for (int row = 0; row < kRows; ++row) {
    const float y = kFront - static_cast<float>(row) * kTile;
    const bool isUnderBridge = row == kBridge || row == kBridge + 1;
    if (!isUnderBridge) tiles.Add(across(row, course.Middle(y), course.Half(y)));
    const float up = (y - kPond.y) / kPondSize.y;
    if (std::abs(up) < 1) tiles.Add(across(row, kPond.x, kPondSize.x * std::sqrt(1 - up * up)));
  }
  return tiles;
}

}  // namespace

const TileSet& WaterOf(const std::string& location) {
  static const TileSet kNone;
  // The runners' lanes of the meadow are dry.
  static const std::map<std::string, TileSet> kWaters{
      {"villageLocation", TilesOf({648, 26, 84, 17})}, {"winterLocation", TilesOf({622, 18, 130, 34})},
      {"beachLocation", TilesOf({540, 20, 120, 100})}, {"jungleLocation", TilesOf({628, 28, 110, 33})},
      {"theatreLocation", TilesOf({640, 0, 90, 27})},  {"desertLocation", TilesOf({652, 30, 64, 12})},
      {"moonLocation", TilesOf({648, 16, 34, 12})},    {"forestLocation", TilesOf({652, 32, 66, 15})}};
  const auto found = kWaters.find(location);
  return found != kWaters.end() ? found->second : kNone;
}

}  // namespace game
