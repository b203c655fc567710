/*
 * Thaws ice and spreads the colour from neighbour to neighbour. OnBubblePopped chooses a colour,
 * ScheduleReveal keeps the earliest due time, RevealWhenDue waits for it, and Reveal colours the
 * bubble and schedules the ice around it. The spread ends because a revealed bubble turns down
 * further requests.
 */
#include "rules/bubbles/VuvavedIceBubble.h"

#include "BubbleShooterFramework/board/BoardSorting.h"
#include "BubbleShooterFramework/board/IBoard.h"
#include "BubbleShooterFramework/board/TurnLock.h"
#include "engine/data/Random.h"
#include "engine/objects/Time.h"
#include "engine/resources/Template.h"
#include "engine/sound/AudioClip.h"
#include "ui/audio/AudioManager.h"

namespace game {

using shooter::BubbleColorMask;
using shooter::IBubble;

ENGINE_COMPONENT(VuvavedIceBubble);

void VuvavedIceBubble::Fields(engine::Fields& f) {
  BaseBubble::Fields(f);
  f("m_revealEffectPrefab", m_revealEffectPrefab);
  f("m_revealSFX", m_revealSFX);
  f("m_revealDelay", m_revealDelay);
  f("m_revealInterval", m_revealInterval);
}

void VuvavedIceBubble::OnSpawn() {
  BaseBubble::OnSpawn();
  isRevealed = false;
  m_lastThrownColor = BubbleColorMask::colorless;
  SetBubbleColorMask(BubbleColorMask::colorless);
}

void VuvavedIceBubble::SetBubbleColorMask(BubbleColorMask mask) {
  // The same colour needs no new art, unless the bubble has none yet.
  if (BubbleArt() && mask == GetBubbleColorMask()) return;
  BaseBubble::SetBubbleColorMask(mask);
  SetArt(ArtOf(mask), ArtPlacement());
}

void VuvavedIceBubble::OnBubblePopped(IBubble* bubble) {
  if (isRevealed || !IsPoppable() || !IsMatchBeside(*bubble)) return;
  const BubbleColorMask color = ChooseColor(bubble->GetBubbleColorMask());
  if (HasColor(color)) ScheduleReveal(color, m_revealDelay);
}

BubbleColorMask VuvavedIceBubble::ChooseColor(BubbleColorMask popped) const {
  // A single popped colour wins, then a single thrown one; if both are mixed, one that they share
  // is drawn. Red with blue popped by a blue shot gives blue.
  if (!HasMultipleColors(popped)) return popped;
  if (!HasMultipleColors(m_lastThrownColor)) return m_lastThrownColor;
  const std::vector<BubbleColorMask> shared = Split(popped & m_lastThrownColor);
  if (shared.empty()) return BubbleColorMask::colorless;
  return shared[engine::Random::Shared().Int(0, static_cast<int>(shared.size()))];
}

void VuvavedIceBubble::ScheduleReveal(BubbleColorMask color, float delay) {
  const double time = engine::Time::Now() + delay;
  // With a thaw due at 5.0, a request for 5.1 is dropped, while one for 4.9 replaces both time and
  // colour.
  if (isRevealed || !IsOnBoard() || (thaw_ && time > thawTime_)) return;
  thawTime_ = time;
  thaw_.Stop();
  thaw_ = StartRoutine(RevealWhenDue(color));
}

engine::Routine VuvavedIceBubble::RevealWhenDue(BubbleColorMask color) {
  // Held across the wait and the reveal, as it lives as long as the routine.
  const shooter::TurnLock lock(*this);
  do co_await engine::NextFrame();
  while (engine::Time::Now() < thawTime_);
  if (IsOnBoard()) Reveal(color);
}

void VuvavedIceBubble::Reveal(BubbleColorMask color) {
  isRevealed = true;
  SetBubbleColorMask(color);
  SortArtOnBoard(*this);
  PlayFX();
  // With an interval of 0.1, ice three cells away thaws about 0.3 s after the first.
  for (shooter::VectorHex cell : Position().GetNeighbors())
    if (auto* ice = dynamic_cast<VuvavedIceBubble*>(Board()->GetCell(cell, 0)))
      ice->ScheduleReveal(color, m_revealInterval);
}

void VuvavedIceBubble::PlayFX() {
  if (m_revealEffectPrefab) StartRoutine(PlayEffect(m_revealEffectPrefab));
  if (m_revealSFX) AudioManager::Instance().PlaySoundEffect(m_revealSFX);
}

}  // namespace game
