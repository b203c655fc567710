#pragma once

#include <deque>
#include <memory>
#include <span>
#include <vector>

#include "BubbleShooterFramework/aiming/AimLineCircle.h"
#include "BubbleShooterFramework/aiming/LineSegment.h"
#include "engine/base/Math.h"

namespace engine {
class Material;
class Template;
}  // namespace engine

namespace shooter {

// A line of dots that flow along a path, a steady distance apart.
class NormalAimLine : public engine::Component {
 public:
  float circleSpeed = 1;

  // Of all dots at once.
  engine::Color Color() { return CircleMaterial().color; }
  void SetColor(engine::Color color) { CircleMaterial().color = color; }

  const std::vector<engine::Vec2>& Points() const { return points_; }
  // Fewer than two are none. The dots that are there keep their distances.
  void SetPoints(std::span<const engine::Vec2> points);
  bool IsOn() const { return m_isOn; }
  // Off, it forgets its path.
  void SetIsOn(bool isOn);

  float Length() const { return length_; }
  const std::vector<LineSegment>& LineSegments() const { return lineSegments_; }
  // In the order of their distances.
  const std::deque<engine::Ref<AimLineCircle>>& AimLineCircles() const { return aimLineCircles_; }
  // Beyond its end the line goes straight on.
  engine::Vec2 GetPoint(float distanceFromOrigin) const;

  void Fields(engine::Fields& f) override;

 protected:
  void OnLateUpdate() override;

 private:
  engine::Material& CircleMaterial();
  engine::Ref<AimLineCircle> GetCircle(float distanceFromOrigin);
  void AddRemoveCircles();
  void MoveCircles();
  void RemoveCircles();

  std::shared_ptr<engine::Template> circlePrefab;
  std::shared_ptr<engine::Material> circleMaterial;
  float m_minScale = 0.85f;
  float m_maxScale = 1.15f;
  bool m_isOn = true;
  float distanceBetweenCircles = 0.5f;

  std::shared_ptr<engine::Material> circleMaterialInstance_;
  std::vector<engine::Vec2> points_;
  std::vector<LineSegment> lineSegments_;
  std::deque<engine::Ref<AimLineCircle>> aimLineCircles_;
  float length_ = 0;
};

}  // namespace shooter
