/*
 * Turns screen pixels into world heights through the main camera; pixel heights count upward from
 * 0 at the bottom edge.
 */
#include "BubbleShooterFramework/board/ScreenEdges.h"

#include "engine/canvas/Screen.h"
#include "engine/render/Camera.h"

namespace shooter {

ScreenEdges ScreenEdges::Now() {
  const engine::Camera* camera = engine::Camera::Main();
  // With these, Show is true at any finite height.
  if (!camera) return {engine::kEndless, -engine::kEndless, engine::kEndless};
  auto heightOf = [camera](float pixels) { return camera->ScreenToWorld({0, pixels}).y; };
  return {heightOf(engine::Screen::Size().y), heightOf(0), heightOf(engine::Screen::SafeArea().Max().y)};
}

}  // namespace shooter
