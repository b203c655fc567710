/*
 * Draws a path with pooled objects. SetPoints only stores the path and its segments; the work
 * waits for OnLateUpdate, which makes the pieces anew when their number no longer fits the
 * segments, and otherwise just moves them. For n segments there are n pieces, n - 1 sparks and one
 * set of dots, and PlacePieces relies on these counts.
 */
#include "rules/aiming/WumpleLine.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/ParticleSystem.h"
#include "engine/objects/GameObject.h"
#include "engine/render/LineRenderer.h"
#include "engine/resources/Template.h"
#include "foundation/pool/PoolManager.h"

namespace game {

using engine::GameObject;
using shooter::LineSegment;
using shooter::PoolManager;

ENGINE_COMPONENT(WumpleLine);

namespace {

// Gives each particle system below the effect the colour before it starts, so that its first
// particles have it too.
void Kindle(GameObject& effect, engine::Color color) {
  for (auto* particles : effect.GetAllInChildren<engine::ParticleSystem>()) {
    particles->SetStartColor(color);
    particles->Play(false);
  }
}

}  // namespace

void WumpleLine::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("linePrefab", linePrefab);
  f("endLinePrefab", endLinePrefab);
  f("sparkPrefab", sparkPrefab);
  f("dotsPrefab", dotsPrefab);
  f("m_rotationEffectLauncher", m_rotationEffectLauncher);
  f("m_isOn", m_isOn);
}

void WumpleLine::SetPoints(std::span<const engine::Vec2> points) {
  if (points.size() < 2) points = {};
  // The same path may come in every frame; the segments are then left alone.
  if (std::ranges::equal(points, points_)) return;
  points_.assign(points.begin(), points.end());
  shooter::MakeSegments(points_, lineSegments_);
}

void WumpleLine::SetIsOn(bool isOn) {
  // Only the change from on to off has work to do. Once on again, OnLateUpdate makes the pieces.
  if (std::exchange(m_isOn, isOn) == isOn || isOn) return;
  SetPoints({});
  RemovePieces();
  SetGlowShown(false);
}

void WumpleLine::OnLateUpdate() {
  // One missing prefab is enough to draw nothing.
  if (!m_isOn || !linePrefab || !endLinePrefab || !sparkPrefab || !dotsPrefab) return;
  if (pieces_.size() != lineSegments_.size()) {
    RemovePieces();
    MakePieces();
  }
  PlacePieces();
  SetGlowShown(!points_.empty());
}

GameObject& WumpleLine::Take(const Prefab& prefab) {
  GameObject& object = *PoolManager::GetInstance(prefab);
  object.SetParent(&Object(), false);
  Kindle(object, color);
  return object;
}

void WumpleLine::MakePieces() {
  if (lineSegments_.empty()) return;
  dots_ = &Take(dotsPrefab);
  // Two segments give one plain piece with its spark, then the end piece, which has no spark since
  // nothing bounces there.
  while (pieces_.size() + 1 < lineSegments_.size()) {
    pieces_.emplace_back(Take(linePrefab).Get<engine::LineRenderer>())->gradient = gradientColor;
    sparks_.emplace_back(&Take(sparkPrefab));
  }
  const auto& last = pieces_.emplace_back(Take(endLinePrefab).Get<engine::LineRenderer>());
  last->gradient = endGradientColor;
  // Shared ownership keeps the material for later callers when the piece has gone back to the
  // pool.
  sharedBeamMaterial_ = last->SharedMaterial();
}

void WumpleLine::PlacePieces() {
  if (lineSegments_.empty()) return;
  for (std::size_t i = 0; i < pieces_.size(); ++i)
    pieces_[i]->points = {lineSegments_[i].startPoint, lineSegments_[i].endPoint};

  const LineSegment& first = lineSegments_.front();
  dots_->transform.SetPosition(first.startPoint);
  // The angle is counted from straight up: a direction of (0, 1) gives 90 - 90 = 0, and (1, 0)
  // gives -90. The segment's length then stretches the dots along their own y.
  dots_->transform.SetRotation(
      std::atan2(first.normalizedDirection.y, first.normalizedDirection.x) / engine::kDegrees - 90);
  dots_->transform.SetLocalScale({1, first.length});

  const float middle =
      (m_rotationEffectLauncher ? *m_rotationEffectLauncher : Object()).transform.Position().x;
  for (std::size_t i = 0; i < sparks_.size(); ++i) {
    const engine::Vec2 bounce = lineSegments_[i].endPoint;
    sparks_[i]->transform.SetPosition(bounce);
    // Sparks left of the middle are mirrored.
    sparks_[i]->transform.SetLocalScale({bounce.x < middle ? -1.f : 1.f, 1});
  }
}

void WumpleLine::RemovePieces() {
  // The lists are emptied as they are read, so none still holds an object that is back in the
  // pool.
  for (const auto& piece : std::exchange(pieces_, {})) PoolManager::PoolObject(&piece->Object());
  for (const auto& spark : std::exchange(sparks_, {})) PoolManager::PoolObject(spark.Get());
  if (const auto dots = std::exchange(dots_, nullptr)) PoolManager::PoolObject(dots.Get());
}

void WumpleLine::SetGlowShown(bool isShown) {
  // Returns when nothing changes, or the particles would start again every frame.
  if (!m_rotationEffectLauncher || m_rotationEffectLauncher->IsActiveSelf() == isShown) return;
  m_rotationEffectLauncher->SetActive(isShown);
  if (isShown) Kindle(*m_rotationEffectLauncher, color);
}

}  // namespace game
