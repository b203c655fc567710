/*
 * Shakes objects with smooth noise whose strength follows an intensity that fades. Screenshake
 * reaches the active instances, and each adds to its intensity and enables itself. While enabled,
 * OnLateUpdate builds every frame's pose from the resting one in initial_; once the intensity is
 * used up it disables the component, and OnDisable puts the resting pose back. So initial_ is set
 * from the first shake until the component is disabled.
 */
#include "ui/screen/ScreenShake.h"

#include <algorithm>
#include <cstdint>

#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "engine/resources/Asset.h"
#include "foundation/logging/LogIt.h"

namespace game {

ENGINE_COMPONENT(ScreenShake);

namespace {

struct ScreenShakeConstants : engine::DataAsset {
  // Intensity lost in a second: at 0.5 a full shake of 1 lasts two seconds.
  float decayPerSecond = 0;
  float shakeSpeed = 0;      // Swings a second.
  float maxRotation = 0;     // Degrees.
  float maxOffset = 0;       // Units.
  float intensityPower = 1;  // A higher one keeps weak shakes weaker.
  float maxScreenPunch = 0;  // Degrees by which the view widens.

  static const ScreenShakeConstants* Instance() {
    static engine::KeptResource<std::shared_ptr<ScreenShakeConstants>> constants([] {
      auto loaded = engine::Load<ScreenShakeConstants>("ScreenShake Constants");
      if (!loaded) LogIt::Error("ScreenShake", "Nothing shakes without the asset ScreenShake Constants");
      return loaded;
    });
    return constants.Get().get();
  }
  void Fields(engine::Fields& f) override {
    f("decayPerSecond", decayPerSecond);
    f("shakeSpeed", shakeSpeed);
    f("maxRotation", maxRotation);
    f("maxOffset", maxOffset);
    f("intensityPower", intensityPower);
    f("maxScreenPunch", maxScreenPunch);
  }
};
ENGINE_DATA_ASSET(ScreenShakeConstants);

std::vector<engine::Ref<ScreenShake>> screenshakeInstances;

// The call must not create or remove instances, as that would change the list during the loop.
template <class Call>
void ForEachInstance(Call call) {
  for (const auto& instance : screenshakeInstances)
    if (instance && instance->Object().IsActive()) call(*instance);
}

// Between -1 and 1, without jumps; each row of numbers swings on its own.
float Noise(std::uint32_t row, float time) {
  auto at = [row](int step) {
    // Mixes step and row into a number that is the same on each call. The unsigned products wrap
    // around by design of the language, so overflow is harmless here.
    std::uint32_t mixed = (static_cast<std::uint32_t>(step) * 374761393u + row * 668265263u) * 2246822519u;
    mixed ^= mixed >> 15;
    // The shift leaves 24 bits, so the quotient runs from 0 to just under 2, and the result from
    // -1 to just under 1.
    return static_cast<float>(mixed * 3266489917u >> 8) / 8388608.0f - 1;
  };
  // Blends the values of two neighbouring whole steps. The weight is flat at both ends, which
  // avoids kinks where steps meet: a share of 0.25 weighs about 0.16, and 0.5 weighs 0.5.
  const float step = std::floor(time), share = time - step;
  return engine::Lerp(at(static_cast<int>(step)), at(static_cast<int>(step) + 1),
                      share * share * (3 - 2 * share));
}

}  // namespace

void ScreenShake::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("_shakeScaler", _shakeScaler);
}

void ScreenShake::OnCreate() {
  // Drops the entries of destroyed instances, so the list does not grow with each new scene.
  std::erase_if(screenshakeInstances, [](const auto& instance) { return !instance; });
  screenshakeInstances.emplace_back(this);
  SetEnabled(false);
}

void ScreenShake::Screenshake(float intensity, float delay) {
  if (intensity == 0) return;
  ForEachInstance([=](ScreenShake& instance) {
    if (delay > 0) {
      instance.StartRoutine(instance.AddLater(intensity, delay));
    } else {
      instance.AddScreenshake(intensity);
    }
  });
}

void ScreenShake::Stop() {
  // Disabling is enough, as OnDisable clears the intensity and restores the pose.
  ForEachInstance([](ScreenShake& instance) { instance.SetEnabled(false); });
}

void ScreenShake::dynamicCameraAdded() {
  const engine::Camera* camera = engine::Camera::Main();
  ScreenShake* instance = camera ? camera->Object().Get<ScreenShake>() : nullptr;
  // From now on FollowMoves takes a position set by others as the new place of rest.
  if (instance) instance->initialPositionChanging_ = true;
}

engine::Routine ScreenShake::AddLater(float intensity, float delay) {
  co_await engine::Seconds(delay);
  AddScreenshake(intensity);
}

void ScreenShake::AddScreenshake(float intensity) {
  // Shakes add up, but the next OnLateUpdate clamps the sum to 1.
  intensity_ += intensity;
  // Taken only when no shake is running; otherwise a shaken pose would become the resting one.
  if (!initial_) {
    initial_ = Present();
    shaken_ = initial_->position;
  }
  SetEnabled(true);
}

void ScreenShake::OnLateUpdate() {
  // While time stands still the pose is held and nothing fades.
  if (engine::Time::Scale() == 0) return;
  if (intensity_ == 0 || !ScreenShakeConstants::Instance()) return SetEnabled(false);
  FollowMoves();

  const ScreenShakeConstants& constants = *ScreenShakeConstants::Instance();
  intensity_ = engine::Clamp01(intensity_ - constants.decayPerSecond * engine::Time::Delta());
  const float time = static_cast<float>(engine::Time::Now()) * constants.shakeSpeed;
  // With a power of 2, half the intensity gives a quarter of the strength.
  const float strength = std::pow(intensity_, constants.intensityPower) * _shakeScaler;
  // Separate rows keep the two axes and the rotation from swinging in step.
  const engine::Vec2 offset{Noise(0, time), Noise(1, time)};
  // Starting from the resting pose each time keeps the offsets from piling up over the frames.
  Pose pose = *initial_;
  pose.position += engine::Vec3(offset * (strength * constants.maxOffset));
  pose.rotation += Noise(2, time) * strength * constants.maxRotation;
  // Follows the plain intensity, without the power or _shakeScaler.
  pose.fieldOfView += intensity_ * constants.maxScreenPunch;
  Apply(pose);
  shaken_ = pose.position;
}

void ScreenShake::OnDisable() {
  intensity_ = 0;
  if (!initial_) return;
  // Comes before the restoring, so that a move made since the last frame is not undone.
  FollowMoves();
  Apply(*initial_);
  initial_.reset();
}

// Needs initial_ to be set. A position other than the one last written here means that something
// else moved the object. Only the position is followed; rotation and field of view go back to what
// they were before the shake.
void ScreenShake::FollowMoves() {
  const engine::Vec3 now = GetTransform().LocalPosition();
  if (initialPositionChanging_ && now != shaken_) initial_->position = now;
}

ScreenShake::Pose ScreenShake::Present() const {
  const auto* camera = Object().Get<engine::Camera>();
  // The 0 without a camera has no effect, since Apply then skips the field of view.
  return {GetTransform().LocalPosition(), GetTransform().LocalRotation(), camera ? camera->fieldOfView : 0};
}

void ScreenShake::Apply(const Pose& pose) {
  GetTransform().SetLocalPosition(pose.position);
  GetTransform().SetLocalRotation(pose.rotation);
  if (auto* camera = Object().Get<engine::Camera>()) camera->fieldOfView = pose.fieldOfView;
}

}  // namespace game
