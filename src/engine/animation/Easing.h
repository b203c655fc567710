#pragma once

#include "engine/base/Enum.h"

namespace engine {

// How a change spreads over its time. Three of each family, in this order: In starts slowly, Out ends slowly,
// InOut does both.
enum class Ease {
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InQuart,
  OutQuart,
  InOutQuart,
  InExpo,
  OutExpo,
  InOutExpo,
  InCirc,
  OutCirc,
  InOutCirc,
  InBack,
  OutBack,
  InOutBack,
  InElastic,
  OutElastic,
  InOutElastic,
  InBounce,
  OutBounce,
  InOutBounce,
};
ENGINE_ENUM(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic,
            InOutCubic, InQuart, OutQuart, InOutQuart, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc,
            InBack, OutBack, InOutBack, InElastic, OutElastic, InOutElastic, InBounce, OutBounce, InOutBounce)

// What a movement takes when nothing else is said.
inline constexpr Ease kDefaultEase = Ease::OutQuad;
// How far Back swings past its ends; the usual value passes them by a tenth.
inline constexpr float kOvershoot = 1.70158f;

// The share of the way that is done at the share t of the time; exactly 0 and 1 at the ends. The overshoot
// shapes Back, the period (how long one swing takes, above 0) Elastic.
float Eased(Ease ease, float t, float overshoot = kOvershoot, float period = 0.3f);

}  // namespace engine
