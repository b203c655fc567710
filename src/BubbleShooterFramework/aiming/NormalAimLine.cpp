/*
 * Lays pooled dots along a path of straight segments and lets them flow from its start to its end.
 * SetPoints stores the path and its length; in each late update the row of dots is first trimmed
 * and refilled, then moved, with GetPoint turning distances into places. The row stays sorted by
 * distance, which lets both ends be handled without a search.
 */
#include "BubbleShooterFramework/aiming/NormalAimLine.h"

#include <algorithm>

#include "engine/data/Random.h"
#include "engine/objects/World.h"
#include "engine/render/Material.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "foundation/pool/PoolManager.h"

namespace shooter {

using engine::Vec2;
using game::LogIt;

ENGINE_COMPONENT(AimLineCircle);
ENGINE_COMPONENT(NormalAimLine);

void AimLineCircle::Fields(engine::Fields& f) {
  BasePoolable::Fields(f);
  f("spriteRenderer", spriteRenderer);
}

void NormalAimLine::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("circlePrefab", circlePrefab);
  f("circleMaterial", circleMaterial);
  f("m_minScale", m_minScale);
  f("m_maxScale", m_maxScale);
  f("m_isOn", m_isOn);
  f("distanceBetweenCircles", distanceBetweenCircles);
}

engine::Material& NormalAimLine::CircleMaterial() {
  // Copied on first use, so that recolouring the dots leaves the authored material alone.
  if (!circleMaterialInstance_)
    circleMaterialInstance_ = circleMaterial ? std::make_shared<engine::Material>(*circleMaterial)
                                             : std::make_shared<engine::Material>();
  return *circleMaterialInstance_;
}

// --- the path ---

void NormalAimLine::SetPoints(std::span<const Vec2> points) {
  if (points.size() < 2) points = {};
  // Aiming may send the same path again and again; the segments are then kept.
  if (std::ranges::equal(points, points_)) return;
  points_.assign(points.begin(), points.end());
  MakeSegments(points_, lineSegments_);
  length_ = LengthOf(lineSegments_);
}

void NormalAimLine::SetIsOn(bool isOn) {
  // Only the change from on to off does anything here. Once on again, the line stays empty until
  // it gets new points.
  if (std::exchange(m_isOn, isOn) == isOn || isOn) return;
  SetPoints({});
  RemoveCircles();
}

Vec2 NormalAimLine::GetPoint(float distanceFromOrigin) const {
  if (lineSegments_.empty()) {
    LogIt::Error(this, "no points");
    return {};
  }
  if (distanceFromOrigin < 0) {
    LogIt::Error(this, "(distanceFromOrigin < 0f)");
    distanceFromOrigin = -distanceFromOrigin;
  }
  // With segments 2 and 3 long, a distance of 2.5 falls into the second, 0.5 from its start.
  auto segment = std::ranges::find_if(lineSegments_, [=](const LineSegment& each) {
    return distanceFromOrigin <= each.startDistance + each.length;
  });
  // Past the end the last segment is used, and its direction carries the point beyond it.
  if (segment == lineSegments_.end()) --segment;
  return segment->startPoint + segment->normalizedDirection * (distanceFromOrigin - segment->startDistance);
}

// --- the dots ---

void NormalAimLine::OnLateUpdate() {
  if (!m_isOn) return;
  AddRemoveCircles();
  MoveCircles();
}

engine::Ref<AimLineCircle> NormalAimLine::GetCircle(float distanceFromOrigin) {
  engine::GameObject* object = PoolManager::GetInstance(circlePrefab);
  auto* circle = object ? object->Get<AimLineCircle>() : nullptr;
  if (!circle) return nullptr;
  // Below the line, so that they come and go with it.
  object->SetParent(&Object());
  auto& random = engine::Random::Shared();
  circle->scale = random.Float(m_minScale, m_maxScale);
  object->transform.SetLocalRotation(random.Float(0, 360));
  CircleMaterial();
  if (circle->spriteRenderer) circle->spriteRenderer->SetSharedMaterial(circleMaterialInstance_);
  circle->distanceFromOrigin = distanceFromOrigin;
  return circle;
}

void NormalAimLine::AddRemoveCircles() {
  // Destroyed dots go first, since the steps below read the distance of whatever is in the row.
  std::erase_if(aimLineCircles_, [](const auto& circle) { return !circle; });
  if (points_.empty()) return RemoveCircles();
  while (!aimLineCircles_.empty() && aimLineCircles_.back()->distanceFromOrigin > length_) {
    PoolManager::PoolObject(aimLineCircles_.back().Get());
    aimLineCircles_.pop_back();
  }
  if (aimLineCircles_.empty()) {
    auto first = GetCircle(0);
    if (!first) return;
    aimLineCircles_.push_back(first);
  }
  const auto distanceOf = [](const auto& circle) { return circle->distanceFromOrigin; };
  while (distanceOf(aimLineCircles_.back()) + distanceBetweenCircles <= length_)
    aimLineCircles_.push_back(GetCircle(distanceOf(aimLineCircles_.back()) + distanceBetweenCircles));
  while (distanceOf(aimLineCircles_.front()) >= distanceBetweenCircles)
    aimLineCircles_.push_front(GetCircle(distanceOf(aimLineCircles_.front()) - distanceBetweenCircles));
}

void NormalAimLine::MoveCircles() {
  // They grow at the start of the line and shrink at its end, so that none jumps into view.
  constexpr float kEnds = 0.25f;
  for (const auto& circle : aimLineCircles_) {
    float& distance = circle->distanceFromOrigin;
    distance += circleSpeed * engine::Time::Delta();
    engine::Transform& place = circle->GetTransform();
    place.SetPosition(GetPoint(distance));
    // A dot 0.1 from either end has 0.4 of its size, and from 0.25 on all of it. Past the end the
    // clamp gives zero, which hides it until it is pooled.
    place.SetLocalScale(circle->scale * engine::Clamp01(std::min(distance, length_ - distance) / kEnds));
  }
}

void NormalAimLine::RemoveCircles() {
  for (const auto& circle : std::exchange(aimLineCircles_, {}))
    if (circle) PoolManager::PoolObject(circle.Get());
}

}  // namespace shooter
