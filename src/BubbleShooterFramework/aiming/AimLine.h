#pragma once

#include <span>
#include <vector>

#include "BubbleShooterFramework/bubbles/IBubble.h"
#include "engine/base/Math.h"
#include "engine/objects/Component.h"

namespace shooter {

class NormalAimLine;

// The colour of the aim line for a colour of the active bubble.
struct ColorEngineColorPair {
  BubbleColorMask m_colorMask = BubbleColorMask::colorless;
  engine::Color m_engineColor{0, 0, 0, 1};

  void Fields(engine::Fields& f);
};

// Shows where the shot will go. The launcher, which stands above it in the scene, tells it late in each
// frame; so it draws afterwards what was aimed in the same frame.
class AimLine : public engine::Component {
 public:
  engine::Ref<IBubble> bubbleBeingHit;

  // Whether the launcher shows the usual short way.
  virtual bool IsNormal() const { return isNormal_; }
  virtual void SetIsNormal(bool isNormal) { isNormal_ = isNormal; }
  // A shot along a disabled line isn't made.
  virtual bool IsDisabled() const { return isDisabled_; }
  virtual void SetIsDisabled(bool isDisabled) { isDisabled_ = isDisabled; }
  virtual void SetColorMask(BubbleColorMask targetColor) { currentBubbleColorMask_ = targetColor; }
  virtual void SetWorldSpacePoints(std::span<const engine::Vec2> points) {
    points_.assign(points.begin(), points.end());
  }
  virtual void Clear() { points_.clear(); }
  // For a line that shows what this kind of bubble would do there.
  virtual void SetImpactAimLineBubbleIndex(int) {}

  void Fields(engine::Fields& f) override;

 protected:
  void OnLateUpdate() override;

  const std::vector<engine::Vec2>& Points() const { return points_; }
  BubbleColorMask CurrentBubbleColorMask() const { return currentBubbleColorMask_; }
  // Null for a mask that isn't in the table.
  const engine::Color* ColorOf(BubbleColorMask mask) const;

 private:
  std::vector<ColorEngineColorPair> m_colorPairsArray;
  engine::Ref<NormalAimLine> normalAimLine;
  float normalAimLineSpeed = 3;

  std::vector<engine::Vec2> points_;
  BubbleColorMask currentBubbleColorMask_ = BubbleColorMask::colorless;
  bool isNormal_ = true;
  bool isDisabled_ = false;
};

}  // namespace shooter
