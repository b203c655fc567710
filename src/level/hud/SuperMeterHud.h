#pragma once

#include <array>
#include <memory>
#include <string>

#include "BubbleShooterFramework/bubbles/BubbleColorMask.h"
#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "engine/objects/Component.h"

namespace engine {
class Animator;
class Button;
class ImageView;
class ParticleSystem;
struct Sprite;
}  // namespace engine

namespace game {

class ImageFillMeter;

// Shows how full the super meter is, and is its button. The particles of popped bubbles fly to its orb.
class SuperMeterHud : public engine::Component {
 public:
  engine::Event<> Clicked;
  int requiredLevelToBeatToUnlock = 0;
  bool isForSale = true;  // While it isn't full.

  void Begin();
  void Finish();
  void Click();
  void ActivateExtraSuperFill();

  float superValue() const { return m_superValue; }
  void SetSuperValue(float value);
  shooter::BubbleColorMask color() const { return m_color; }
  // Anything but a single colour is ignored.
  void SetColor(shooter::BubbleColorMask color);
  // Shows which of the supers the meter is for.
  void SetSuperType(const std::string& superType);
  static bool IsValidSuperColor(shooter::BubbleColorMask color);
  bool isLocked() const { return m_isLocked; }
  void SetIsLocked(bool isLocked);

  // A place in the world, like the bubbles'.
  engine::GameObject* MeterOrbLocationTransform() const;
  engine::GameObject* SuperButtonTransform() const;
  engine::Vec2 TooltipPosition() const;

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnCreate() override { Empty(); }

 private:
  void Empty();

  engine::Ref<ImageFillMeter> m_fillMeter;
  engine::Ref<engine::ParticleSystem> m_fullEffect;
  engine::Ref<engine::Button> m_superActivateButton;
  engine::Ref<engine::ImageView> m_meterOrbImage, m_meterIconImage, superPicture_;
  engine::OrderedMap<std::string, std::shared_ptr<engine::Sprite>> superPictures_;  // By the type's name.
  std::array<std::shared_ptr<engine::Sprite>, 6> orbs_, icons_;                     // By the colour's bit.
  engine::Ref<engine::GameObject> m_meterOrb, m_lockedArt, m_unlockedArt, m_plusIcon, m_tooltipPosition;
  engine::Ref<engine::Animator> m_extraSuperAnimator;

  bool m_isLocked = false;
  shooter::BubbleColorMask m_color = shooter::BubbleColorMask::colorless;
  float m_superValue = 0;
};

}  // namespace game
