/*
 * Shakes cameras by moving and turning them around a rest pose with smooth noise. Screenshake
 * reaches the active instances, at once or after a delay, and AddScreenshake adds to the intensity
 * and enables the component. OnLateUpdate lowers the intensity each frame, derives the pose from
 * it, and disables the component when it has run out.
 */
#include "ui/ScreenShake.h"

#include <algorithm>
#include <cstdint>

#include "engine/objects/World.h"
#include "engine/resources/Asset.h"

namespace game {

ENGINE_COMPONENT(ScreenShake);

namespace {

struct ScreenShakeConstants : engine::DataAsset {
  float decayPerSecond = 0;
  float shakeSpeed = 0;      // Swings a second.
  float maxRotation = 0;     // Degrees.
  float maxOffset = 0;       // Units.
  float intensityPower = 1;  // A higher one keeps weak shakes weaker.

  static const ScreenShakeConstants& Instance() {
    static const auto constants = engine::Load<ScreenShakeConstants>("ScreenShake Constants");
    return *constants;
  }
  void Fields(engine::Fields& f) override {
    f("decayPerSecond", decayPerSecond);
    f("shakeSpeed", shakeSpeed);
    f("maxRotation", maxRotation);
    f("maxOffset", maxOffset);
    f("intensityPower", intensityPower);
  }
};
ENGINE_DATA_ASSET(ScreenShakeConstants);

std::vector<engine::Ref<ScreenShake>> instances;

// Between -1 and 1, without jumps; each row of numbers swings on its own.
float Noise(std::uint32_t row, float time) {
  auto at = [row](int step) {
    // Unsigned numbers wrap on overflow, which mixes the bits of step and row. The same pair gives
    // the same number each time.
    std::uint32_t mixed = (static_cast<std::uint32_t>(step) * 374761393u + row * 668265263u) * 2246822519u;
    mixed ^= mixed >> 15;
    // The shift leaves 24 bits, which a float holds exactly. Divided by 2^23 they run from 0 to
    // just under 2, and less 1 from -1 to just under 1.
    return static_cast<float>(mixed * 3266489917u >> 8) / 8388608.0f - 1;
  };
  const float step = std::floor(time), share = time - step;
  // The weight is flat at both ends, so the swing has no kink at a whole step: a share of 0.25
  // weighs 0.156, one of 0.5 weighs 0.5.
  return engine::Lerp(at(static_cast<int>(step)), at(static_cast<int>(step) + 1),
                      share * share * (3 - 2 * share));
}

}  // namespace

void ScreenShake::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("shakeScaler", shakeScaler);
}

void ScreenShake::OnCreate() {
  instances.emplace_back(this);
  // Off until the first shake, since AddScreenshake takes the rest pose only when it finds the
  // component disabled.
  SetEnabled(false);
}

void ScreenShake::Screenshake(float intensity, float delay) {
  if (intensity == 0) return;
  // Cameras that were destroyed, as with their scene, leave empty references behind.
  std::erase_if(instances, [](const auto& instance) { return !instance; });
  for (const auto& instance : instances) {
    if (!instance->Object().IsActive()) continue;
    if (delay > 0) {
      instance->StartRoutine(instance->AddLater(intensity, delay));
    } else {
      instance->AddScreenshake(intensity);
    }
  }
}

engine::Routine ScreenShake::AddLater(float intensity, float delay) {
  co_await engine::Seconds(delay);
  AddScreenshake(intensity);
}

void ScreenShake::AddScreenshake(float intensity) {
  intensity_ += intensity;
  // During a shake the transform is already displaced; taking it as the rest pose would leave the
  // camera askew.
  if (IsEnabled()) return;
  initialPos_ = GetTransform().LocalPosition();
  initialRotation_ = GetTransform().LocalRotation();
  SetEnabled(true);
}

void ScreenShake::OnLateUpdate() {
  if (engine::Time::Scale() == 0) return;
  // Tested before the decay, so the frame that reaches 0 still puts the camera back to its rest
  // pose, given a power above 0. The next one disables the component.
  if (intensity_ == 0) return SetEnabled(false);
  const ScreenShakeConstants& constants = ScreenShakeConstants::Instance();
  // This also caps the sum: two shakes of 0.8 make 1.6 and are cut to 1.
  intensity_ = engine::Clamp01(intensity_ - constants.decayPerSecond * engine::Time::Delta());
  const float time = static_cast<float>(engine::Time::Now()) * constants.shakeSpeed;
  // With a power of 2, an intensity of 0.5 shakes at a quarter of the full strength.
  const float strength = std::pow(intensity_, constants.intensityPower) * shakeScaler;
  const engine::Vec2 offset{Noise(0, time), Noise(1, time)};
  // Set from the rest pose, so offsets don't pile up. Other moves of this transform are
  // overwritten during a shake.
  GetTransform().SetLocalPosition(initialPos_ + engine::Vec3(offset * (strength * constants.maxOffset)));
  GetTransform().SetLocalRotation(initialRotation_ + Noise(2, time) * strength * constants.maxRotation);
}

}  // namespace game
