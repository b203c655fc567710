#include "village/placemat/Water.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/base/Math.h"
#include "village/placemat/LineOverlapCheck.h"

namespace game {
namespace {

constexpr int2 kMat{40, 28};
constexpr int kBridge = 15;  // The row of those who walk over it.

// The grounds are drawn in units of which a tile has so many, from the mat's first column on. A villager's
// feet are at the lower edge of the upper row that it takes.
constexpr float kTile = 25, kLeft = 100, kFront = 705;
constexpr float kShore = 24;  // From the feet to the water, as bodies are broad.
constexpr engine::Vec2 kPond{370, 462}, kPondSize{114, 48};

}  // namespace

// As the ground is drawn: the stream's middle, how far and how often it swings, and half its width at the
// horizon.
struct Water::Course {
  float x, sway, length, half;

  float Middle(float y) const {
    return x + sway * std::sin(y / length + 0.6f) + sway / 3 * std::sin(y / length * 2.3f);
  }
  float Half(float y) const { return half + y * 0.03f; }
};

const Water& Water::Of(const std::string& location) {
  static const Water kNone;
  // The runners' lanes of the meadow are dry.
  static const std::map<std::string, Water> kWaters{
      {"villageLocation", Water({648, 26, 84, 17})}, {"winterLocation", Water({622, 18, 130, 34})},
      {"beachLocation", Water({540, 20, 120, 100})}, {"jungleLocation", Water({628, 28, 110, 33})},
      {"theatreLocation", Water({640, 0, 90, 27})},  {"desertLocation", Water({652, 30, 64, 12})},
      {"moonLocation", Water({648, 16, 34, 12})},    {"forestLocation", Water({652, 32, 66, 15})}};
  const auto found = kWaters.find(location);
  return found != kWaters.end() ? found->second : kNone;
}

Water::Water(const Course& course) {
  const auto column = [](float x) { return (x - kLeft) / kTile; };
  const auto across = [&](int row, float middle, float half) {
    const int from = static_cast<int>(std::ceil(column(middle - half - kShore)));
    const int to = static_cast<int>(std::floor(column(middle + half + kShore)));
    return Footprint{{from, row}, {to - from, 1}};
  };
  for (int row = 0; row < kMat.y; ++row) {
    const float y = kFront - static_cast<float>(row) * kTile;
    const bool isUnderBridge = row == kBridge || row == kBridge + 1;
    if (!isUnderBridge) tiles_.Add(across(row, course.Middle(y), course.Half(y)));
    const float up = (y - kPond.y) / kPondSize.y;
    if (std::abs(up) < 1) tiles_.Add(across(row, kPond.x, kPondSize.x * std::sqrt(1 - up * up)));
  }
  reached_.resize(kMat.area());
  for (int x = 0; x < kMat.x; ++x)
    for (int y = 0; y < kMat.y; ++y) reached_[x * kMat.y + y] = tiles_.Overlaps({{x, y}, kVillager});
}

bool Water::Reaches(int2 villager) const {
  return !reached_.empty() && Footprint{{}, kMat}.Overlaps({villager}) &&
         reached_[villager.x * kMat.y + villager.y];
}

bool Water::IsDryLine(int2 start, int2 goal) const {
  return std::ranges::none_of(LineOverlapCheck::GetSquaresInPath(start, goal),
                              [this](int2 tile) { return Reaches(tile); });
}

int2 Water::NextStop(int2 start, int2 goal) const {
  const Footprint mat{{}, kMat};
  if (Reaches(start) || !mat.Overlaps({start}) || !mat.Overlaps({goal}) || IsDryLine(start, goal))
    return goal;
  // From the goal on, each tile knows the next one on the way to it.
  constexpr int2 kUnknown{-1, -1};
  std::vector<int2> next(kMat.area(), kUnknown), found{goal};
  const auto after = [&](int2 tile) -> int2& { return next[tile.x * kMat.y + tile.y]; };
  after(goal) = goal;
  for (std::size_t i = 0; i < found.size() && after(start) == kUnknown; ++i)
    for (const int2 step : {int2{1, 0}, int2{-1, 0}, int2{0, 1}, int2{0, -1}}) {
      const int2 from = found[i], tile = from + step;
      if (!mat.Overlaps({tile}) || Reaches(tile) || after(tile) != kUnknown) continue;
      after(tile) = from;
      found.push_back(tile);
    }
  if (after(start) == kUnknown) return goal;
  int2 stop = start;
  for (int2 tile = start; tile != goal; tile = after(tile))
    if (IsDryLine(start, after(tile))) stop = after(tile);
  return stop == start ? goal : stop;  // Which is in the water itself.
}

}  // namespace game
