#pragma once

#include <memory>
#include <string>

#include "BubbleShooterFramework/effects/BubbleArtPoolable.h"
#include "engine/render/SortingLayer.h"

namespace engine {
class AudioClip;
class SkeletonRenderer;
}  // namespace engine

namespace game {

// The look of somebody who waits to be freed: a figure behind glass, which flies over the HUD in the end.
class RescueArt : public shooter::BubbleArtPoolable {
 public:
  void SetToUIForeground();
  void SetToBoardForeground();
  void OnDespawn() override;

 private:
  void SetLayers(int objectLayer, std::string_view sortingLayer);
};

class PombleBubbleArtPoolable : public RescueArt {
 public:
  void PlayFreeAnimation();
  void OnSpawn() override;
  void OnDespawn() override;
  void Fields(engine::Fields& f) override;

 private:
  void OnCompleted(const std::string& animation);

  engine::Ref<engine::SkeletonRenderer> m_animation;
  engine::Ref<engine::GameObject> glass;
  std::string m_defaultIdleAnimation = "idle1";
  std::string m_alternateIdleAnimation1 = "idle2";
  std::string m_alternateIdleAnimation2 = "idle3";
  std::string m_freeAnimation = "free";
  std::string m_freeAnimationLoop = "free";
  std::shared_ptr<engine::AudioClip> m_freeSfx;
  float m_freeSfxVolume = 1;
  bool isIdling_ = false;
};

// The art of all that sits in a big bubble. With a skeleton it idles, now and then in another way.
class RainbowChestBubbleArt : public RescueArt {
 public:
  void OnSpawn() override;
  void Fields(engine::Fields& f) override;

 private:
  void OnCompleted(const std::string& animation);

  engine::Ref<engine::SkeletonRenderer> m_rainbowChestAnimation;
  std::string m_defaultIdleAnimation = "idle1";
  std::string m_alternateIdleAnimation = "idle2";
};

// The HUD's icon of what is to be freed, which that flies to; null in a scene without one.
inline engine::Ref<engine::GameObject> objectiveIcon;

}  // namespace game
