#pragma once

#include "BubbleShooterFramework/bubbles/BubbleColorMask.h"
#include "BubbleShooterFramework/effects/BubbleArtPoolable.h"
#include "engine/base/Math.h"

namespace engine {
class ParticleSystem;
}

namespace game {

// The art of a bubble that drains the super meter: its particles take the colour of the bubble beneath.
class PopEffectNegativeBubbleArt : public shooter::BubbleArtPoolable {
 public:
  void SetParticleColor(shooter::BubbleColorMask colorMask);
  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<engine::ParticleSystem> m_particleSystem;
  engine::Color m_greenStart, m_greenEnd, m_purpleStart, m_purpleEnd, m_redStart, m_redEnd;
  engine::Color m_tealStart, m_tealEnd, m_yellowStart, m_yellowEnd, m_blueStart, m_blueEnd;
  engine::Color m_neutralStart, m_neutralEnd;
};

}  // namespace game
