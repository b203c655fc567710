/*
 * Turns pinches, double taps and two keys into one target scale, and eases the object's local
 * scale towards it frame by frame. Every gesture goes through Zoom, which alone changes the target
 * and keeps it between minZoom and maxZoom, while OnUpdate alone writes to the object.
 */
#include <algorithm>
#include <optional>

#include "engine/canvas/Pointers.h"
#include "engine/device/Input.h"
#include "engine/objects/GameObject.h"
#include "engine/objects/Time.h"

namespace game {
namespace {

using engine::Input;
using engine::PointerEvent;
using engine::Time;

// Zooms an object by two fingers, by a double tap, or by the keys I and U.
class TestPinch : public engine::Component, public engine::PointerClickHandler {
 protected:
  static constexpr float kKeyDistance = 100, kDoubleTapDistance = 200;

  void Fields(engine::Fields& f) override {
    f("scalableObject", scalableObject);
    f("minZoom", minZoom);
    f("maxZoom", maxZoom);
    f("zoomSpeed", zoomSpeed);
    f("zoomLerpSpeed", zoomLerpSpeed);
    f("maxTimeBetweenTapsForDoubleTap", maxTimeBetweenTapsForDoubleTap);
  }

  void OnCreate() override { Input::SetMultiTouch(true); }

  void OnUpdate() override {
    if (!scalableObject) return;
    FollowFingers();
    if (Input::WasPressed(engine::Key::I))
      Zoom(kKeyDistance);
    else if (Input::WasPressed(engine::Key::U))
      Zoom(-kKeyDistance);
    const float scale = scalableObject->transform.LocalScale().x;
    // Each frame covers a share of the way that is left, so the scale slows down near the target.
    // At a zoomLerpSpeed of 2, a frame of 0.1 s covers a fifth of it; the cap of 1 keeps a long
    // frame from overshooting.
    scalableObject->transform.SetLocalScale(scale + (_targetScale - scale) *
                                                        std::min(1.0f, Time::Delta() * zoomLerpSpeed));
  }

  void FollowFingers() {
    const auto& touches = Input::Touches();
    // Forgotten unless there are exactly two fingers, so that a new pinch isn't compared with the
    // end of the last one.
    if (touches.size() != 2) return _lastDistance.reset();
    const float distance = engine::Distance(touches[0].position, touches[1].position);
    if (_lastDistance && distance != *_lastDistance) Zoom(distance > *_lastDistance ? distance : -distance);
    _lastDistance = distance;
  }

  void OnPointerClick(const PointerEvent&) override {
    if (!_lastTapTime || Time::Real() - *_lastTapTime >= maxTimeBetweenTapsForDoubleTap) {
      _lastTapTime = Time::Real();
      return;
    }
    // Tells what the last double tap did; pinches and keys leave it alone.
    Zoom(isZoomingIn ? -kDoubleTapDistance : kDoubleTapDistance);
    isZoomingIn = !isZoomingIn;
    // A third quick tap thus begins a new pair.
    _lastTapTime.reset();
  }

  // In by a distance in pixels, or out by a negative one.
  void Zoom(float distance) {
    _targetScale = std::clamp(_targetScale + zoomSpeed * distance, minZoom, maxZoom);
  }

  engine::Ref<engine::GameObject> scalableObject;
  float minZoom = 1, maxZoom = 2, zoomSpeed = 0.05f, zoomLerpSpeed = 2;
  double maxTimeBetweenTapsForDoubleTap = 0.5;
  float _targetScale = 1;
  std::optional<float> _lastDistance;
  std::optional<double> _lastTapTime;
  bool isZoomingIn = false;
};
ENGINE_COMPONENT(TestPinch);

}  // namespace
}  // namespace game
