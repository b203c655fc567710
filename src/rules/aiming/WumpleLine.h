#pragma once

#include <memory>
#include <span>
#include <vector>

#include "BubbleShooterFramework/aiming/LineSegment.h"
#include "engine/animation/Gradient.h"
#include "engine/objects/Component.h"

namespace engine {
class LineRenderer;
class Material;
class Template;
}  // namespace engine

namespace game {

// The aim line as it is drawn: a glowing piece for each segment, a spark at each bounce, dots along the first
// segment and a glow on the launcher. The pieces keep their colours until the number of segments changes.
class WumpleLine : public engine::Component {
 public:
  engine::Color color;
  engine::Gradient gradientColor;
  engine::Gradient endGradientColor;  // Of the last piece.

  const std::vector<engine::Vec2>& Points() const { return points_; }
  // Fewer than two are none.
  void SetPoints(std::span<const engine::Vec2> points);
  const std::vector<shooter::LineSegment>& LineSegments() const { return lineSegments_; }
  float Length() const { return shooter::LengthOf(lineSegments_); }
  bool IsOn() const { return m_isOn; }
  // Off, it forgets its path.
  void SetIsOn(bool isOn);
  // Of the last piece; null until there has been one.
  engine::Material* SharedBeamMaterial() const { return sharedBeamMaterial_.get(); }

  void Fields(engine::Fields& f) override;

 protected:
  void OnLateUpdate() override;

 private:
  using Prefab = std::shared_ptr<engine::Template>;

  engine::GameObject& Take(const Prefab& prefab);
  void MakePieces();
  void PlacePieces();
  void RemovePieces();
  void SetGlowShown(bool isShown);

  Prefab linePrefab;
  Prefab endLinePrefab;
  Prefab sparkPrefab;
  Prefab dotsPrefab;
  engine::Ref<engine::GameObject> m_rotationEffectLauncher;
  bool m_isOn = true;

  std::vector<engine::Vec2> points_;
  std::vector<shooter::LineSegment> lineSegments_;
  // All below the line's own object, so that they last as long as it does.
  std::vector<engine::Ref<engine::LineRenderer>> pieces_;
  std::vector<engine::Ref<engine::GameObject>> sparks_;
  engine::Ref<engine::GameObject> dots_;
  std::shared_ptr<engine::Material> sharedBeamMaterial_;
};

}  // namespace game
