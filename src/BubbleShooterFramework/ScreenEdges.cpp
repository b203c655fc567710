/*
 * Finds the world heights of the screen's top and bottom through the main camera; without one, the
 * edges lie endlessly far apart.
 */
#include "BubbleShooterFramework/ScreenEdges.h"

#include "engine/canvas/Screen.h"
#include "engine/render/Camera.h"

namespace shooter {

ScreenEdges ScreenEdges::Now() {
  const engine::Camera* camera = engine::Camera::Main();
  if (!camera) return {engine::kEndless, -engine::kEndless};
  return {camera->ScreenToWorld({0, engine::Screen::Size().y}).y, camera->ScreenToWorld({0, 0}).y};
}

}  // namespace shooter
