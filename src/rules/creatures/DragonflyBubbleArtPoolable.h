#pragma once

#include <string_view>

#include "BubbleShooterFramework/bubbles/BubbleColorMask.h"
#include "BubbleShooterFramework/effects/BubbleArtPoolable.h"

namespace engine {
class SimpleAnimation;
class SkeletonRenderer;
}  // namespace engine

namespace game {

// A dragonfly that sits, flies or makes off. One in the air is authored with its head to the left.
class DragonflyBubbleArtPoolable : public shooter::BubbleArtPoolable {
 public:
  static constexpr const char* kFlying = "DragonFly_North";
  static constexpr const char* kHopping = "DragonFly_Hop";

  void SetColor(shooter::BubbleColorMask color);
  void ChangePose(std::string_view animationName);
  // Answers the direction from the target to the art.
  engine::Vec2 FaceTarget(engine::Vec2 worldTarget);
  void SetRotationViaNormal(engine::Vec2 direction);
  // Over when it is out of sight.
  engine::Routine PlayFlyAnim();

  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<engine::SkeletonRenderer> m_skeleton;
  engine::Ref<engine::SimpleAnimation> m_animation;
};

}  // namespace game
