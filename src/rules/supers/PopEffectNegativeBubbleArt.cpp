/*
 * Gives a particle effect the pair of start colours that belongs to a bubble's colour, with a
 * neutral pair for the rest. The pairs are fields of the component, and SetParticleColor() picks
 * one each time it is called.
 */
#include "rules/supers/PopEffectNegativeBubbleArt.h"

#include "engine/animation/ParticleSystem.h"

namespace game {

ENGINE_COMPONENT(PopEffectNegativeBubbleArt);

void PopEffectNegativeBubbleArt::Fields(engine::Fields& f) {
  BubbleArtPoolable::Fields(f);
  f("m_particleSystem", m_particleSystem);
  f("m_greenStart", m_greenStart);
  f("m_greenEnd", m_greenEnd);
  f("m_purpleStart", m_purpleStart);
  f("m_purpleEnd", m_purpleEnd);
  f("m_redStart", m_redStart);
  f("m_redEnd", m_redEnd);
  f("m_tealStart", m_tealStart);
  f("m_tealEnd", m_tealEnd);
  f("m_yellowStart", m_yellowStart);
  f("m_yellowEnd", m_yellowEnd);
  f("m_blueStart", m_blueStart);
  f("m_blueEnd", m_blueEnd);
  f("m_neutralStart", m_neutralStart);
  f("m_neutralEnd", m_neutralEnd);
}

void PopEffectNegativeBubbleArt::SetParticleColor(shooter::BubbleColorMask colorMask) {
  using enum shooter::BubbleColorMask;
  // Without a particle system there is nothing to colour, and the call has no effect.
  if (!m_particleSystem) return;
  // The tests run in a fixed order and the first match returns, so a mask that passed both the
  // green and the blue test would get green.
  if (IsColor(colorMask, green)) return m_particleSystem->SetStartColor(m_greenStart, m_greenEnd);
  if (IsColor(colorMask, purple)) return m_particleSystem->SetStartColor(m_purpleStart, m_purpleEnd);
  if (IsColor(colorMask, red)) return m_particleSystem->SetStartColor(m_redStart, m_redEnd);
  if (IsColor(colorMask, teal)) return m_particleSystem->SetStartColor(m_tealStart, m_tealEnd);
  if (IsColor(colorMask, yellow)) return m_particleSystem->SetStartColor(m_yellowStart, m_yellowEnd);
  if (IsColor(colorMask, blue)) return m_particleSystem->SetStartColor(m_blueStart, m_blueEnd);
  // Reached only when none of the six colours matches.
  m_particleSystem->SetStartColor(m_neutralStart, m_neutralEnd);
}

}  // namespace game
