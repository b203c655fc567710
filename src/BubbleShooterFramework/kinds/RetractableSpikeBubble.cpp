/*
 * Switches the spikes at the end of each turn and keeps the lock, the animator and the sound in
 * step with them. SetIsOn is where the lock changes, for level data as well as for turns. While
 * the spikes are out, a plain coloured bubble that touches them is popped.
 */
#include "BubbleShooterFramework/kinds/RetractableSpikeBubble.h"

#include <typeinfo>

#include "engine/animation/Animator.h"
#include "engine/objects/GameObject.h"
#include "engine/sound/AudioClip.h"
#include "ui/audio/AudioManager.h"

namespace shooter {

ENGINE_COMPONENT(RetractableSpikeBubble);

void RetractableSpikeBubble::Fields(engine::Fields& f) {
  ColoredBubble::Fields(f);
  f("spikesOutSfx", spikesOutSfx);
  f("spikesInSfx", spikesInSfx);
}

void RetractableSpikeBubble::KeyAndPropertyNameMapping(BubbleProperties& p) {
  ColoredBubble::KeyAndPropertyNameMapping(p);
  p("isOn", *this, &RetractableSpikeBubble::IsOn, &RetractableSpikeBubble::SetIsOn);
}

void RetractableSpikeBubble::OnSpawn() {
  ColoredBubble::OnSpawn();
  m_isOn = false;
}

void RetractableSpikeBubble::SetIsOn(bool isOn) {
  // Locks only on a real change, so that setting the same value twice doesn't add a second lock
  // that one removal would leave behind.
  if (isOn != m_isOn) isOn ? AddLock() : RemoveLock();
  m_isOn = isOn;
  ShowSpikes();
}

void RetractableSpikeBubble::SetArt(const Prefab& prefab, engine::GameObject* placement) {
  // New art has an animator that hasn't been told of the spikes.
  ColoredBubble::SetArt(prefab, placement);
  ShowSpikes();
}

void RetractableSpikeBubble::ShowSpikes() const {
  auto* animator = BubbleArt() ? BubbleArt()->GetInChildren<engine::Animator>() : nullptr;
  if (animator) animator->SetBool("On", m_isOn);
}

void RetractableSpikeBubble::OnTurnEnd() {
  if (IsLeaving()) return;
  SetIsOn(!m_isOn);
  if (IsOnScreen()) game::AudioManager::Instance().PlaySoundEffect(m_isOn ? spikesOutSfx : spikesInSfx);
}

void RetractableSpikeBubble::OnBubbleTouchAfterActivation(IBubble* bubble) {
  // Compares the exact type, so classes derived from ColoredBubble, such as this one, don't count
  // as plain.
  const bool isPlain = typeid(*bubble) == typeid(ColoredBubble);
  if (m_isOn && isPlain && !bubble->IsPopped() && !bubble->IsScheduledToPop()) bubble->Pop();
}

}  // namespace shooter
