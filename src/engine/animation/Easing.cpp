#include "engine/animation/Easing.h"

#include "engine/base/Math.h"

namespace engine {
namespace {

enum class Family { Sine, Quad, Cubic, Quart, Expo, Circ, Back, Elastic, Bounce };

float BounceOut(float t) {
  constexpr float kSteep = 7.5625f;
  if (t < 1 / 2.75f) return kSteep * t * t;
  // Each further hop is centred on its own moment and starts from a lower height.
  auto [middle, floor] = t < 2 / 2.75f      ? std::pair{1.5f, 0.75f}
                         : t < 2.5f / 2.75f ? std::pair{2.25f, 0.9375f}
                                            : std::pair{2.625f, 0.984375f};
  t -= middle / 2.75f;
  return kSteep * t * t + floor;
}

float EaseIn(Family family, float t, float overshoot, float period) {
  switch (family) {
    case Family::Sine:
      return 1 - std::cos(t * kPi / 2);
    case Family::Quad:
      return t * t;
    case Family::Cubic:
      return t * t * t;
    case Family::Quart:
      return t * t * t * t;
    case Family::Expo:
      return std::exp2(10 * (t - 1));
    case Family::Circ:
      return 1 - std::sqrt(1 - t * t);
    case Family::Back:
      return t * t * ((overshoot + 1) * t - overshoot);
    case Family::Elastic:
      // Starts a quarter swing back, so that it ends at its full height.
      return -std::exp2(10 * (t - 1)) * std::sin(((t - 1) / period - 0.25f) * 2 * kPi);
    case Family::Bounce:
      return 1 - BounceOut(1 - t);
  }
  return t;
}

}  // namespace

float Eased(Ease ease, float t, float overshoot, float period) {
  if (!(t > 0)) return 0;
  if (t >= 1) return 1;
  if (ease == Ease::Linear) return t;
  int index = static_cast<int>(ease) - 1;
  auto family = static_cast<Family>(index / 3);
  if (index % 3 == 0) return EaseIn(family, t, overshoot, period);
  if (index % 3 == 1) return 1 - EaseIn(family, 1 - t, overshoot, period);
  // Half the way would show half the swing.
  if (family == Family::Back) overshoot *= 1.525f;
  return t < 0.5f ? EaseIn(family, 2 * t, overshoot, period) / 2
                  : 1 - EaseIn(family, 2 - 2 * t, overshoot, period) / 2;
}

}  // namespace engine
