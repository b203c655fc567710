#include "startup/title/Parallax.h"

#include "engine/canvas/Screen.h"
#include "engine/device/Input.h"
#include "engine/objects/Time.h"

namespace game {

using engine::Clamp01;
using engine::Input;
using engine::Time;
using engine::Vec2;

namespace {

constexpr float kDrift = 0.45f;  // The rest of the way belongs to the player.

// The share of the way that something covers in a frame if it halves the rest in so many seconds.
float Approach(float halving) {
  return 1 - std::exp2(-Time::Delta() / halving);
}

float Within(float value) {
  return Clamp01(value / 2 + 0.5f) * 2 - 1;
}

}  // namespace

ENGINE_COMPONENT(Parallax);

void Parallax::Layer::Fields(engine::Fields& f) {
  f("layer", layer);
  f("reach", reach);
}

void Parallax::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("layers", layers);
}

Vec2 Parallax::Aim() {
  auto time = static_cast<float>(Time::Now());
  Vec2 drift{std::sin(time * 0.29f), std::sin(time * 0.21f + 1) * 0.6f};
  Vec2 lean;
  if (Input::HasMouse() || !Input::Touches().empty()) {
    Vec2 pointer = Input::MousePosition(), screen = engine::Screen::Size();
    lean = {pointer.x / screen.x * 2 - 1, pointer.y / screen.y * 2 - 1};
  } else {
    // However the player holds the device: only what changes counts.
    Vec2 tilt = Input::Tilt();
    usualTilt_ += (tilt - usualTilt_) * Approach(4);
    lean = (tilt - usualTilt_) * 3;
  }
  return drift * kDrift + Vec2{Within(lean.x), Within(lean.y)} * (1 - kDrift);
}

void Parallax::OnUpdate() {
  view_ += (Aim() - view_) * Approach(0.25f);
  for (const Layer& layer : layers)
    if (layer.layer) layer.layer->SetDrawOffset(view_ * -layer.reach);
}

}  // namespace game
