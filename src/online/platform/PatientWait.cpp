#include "online/platform/PatientWait.h"

#include <algorithm>

#include "engine/device/Input.h"
#include "engine/objects/Time.h"

namespace online {

engine::Routine AwaitAnswer(std::function<bool()> hasAnswered, float longestSilence) {
  // The long frame after an absence was no silence.
  constexpr float kLongestFrame = 0.25f;
  for (float silence = 0; silence < longestSilence && !hasAnswered(); co_await engine::NextFrame())
    silence =
        engine::Input::IsAllTaken() ? 0 : silence + std::min<float>(engine::Time::RealDelta(), kLongestFrame);
}

}  // namespace online
