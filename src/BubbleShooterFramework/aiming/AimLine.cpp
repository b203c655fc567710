/*
 * Hands the aimed path to the drawn line late in each frame, with its speed and the colour for the
 * active bubble. The setters only store values, so nothing shows before OnLateUpdate; without a
 * main camera or a line it passes nothing on.
 */
#include "BubbleShooterFramework/aiming/AimLine.h"

#include <algorithm>

#include "BubbleShooterFramework/aiming/NormalAimLine.h"
#include "engine/objects/GameObject.h"
#include "engine/render/Camera.h"

namespace shooter {

ENGINE_COMPONENT(AimLine);

void ColorEngineColorPair::Fields(engine::Fields& f) {
  f("m_colorMask", m_colorMask);
  f("m_engineColor", m_engineColor);
}

void AimLine::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_colorPairsArray", m_colorPairsArray);
  f("normalAimLine", normalAimLine);
  f("normalAimLineSpeed", normalAimLineSpeed);
}

const engine::Color* AimLine::ColorOf(BubbleColorMask mask) const {
  auto pair = std::ranges::find(m_colorPairsArray, mask, &ColorEngineColorPair::m_colorMask);
  return pair == m_colorPairsArray.end() ? nullptr : &pair->m_engineColor;
}

void AimLine::OnLateUpdate() {
  if (!engine::Camera::Main() || !normalAimLine) return;
  normalAimLine->circleSpeed = normalAimLineSpeed;
  // A mask missing from the table leaves the line in its last colour.
  if (const engine::Color* color = ColorOf(currentBubbleColorMask_)) normalAimLine->SetColor(*color);
  normalAimLine->SetPoints(points_);
}

}  // namespace shooter
