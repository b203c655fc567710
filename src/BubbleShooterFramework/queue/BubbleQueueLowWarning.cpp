/*
 * Switches a warning animation and its sound by two flags: whether the shots left are in the
 * warning range, and whether play is going on. The queue's count event drives the first flag and
 * the shooter's events the second. Both setters lead to Change, which joins the flags and acts
 * when the animator shows something else. OnEnable subscribes to the queue but not to a shooter,
 * so after OnDisable, which drops both, BindTo has to be called again.
 */
#include "BubbleShooterFramework/queue/BubbleQueueLowWarning.h"

#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "engine/animation/Animator.h"
#include "engine/objects/GameObject.h"
#include "engine/sound/AudioClip.h"
#include "ui/audio/AudioManager.h"

namespace shooter {

ENGINE_COMPONENT(BubbleQueueLowWarning);

void BubbleQueueLowWarning::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_bubbleQueue", m_bubbleQueue);
  f("m_animator", m_animator);
  f("m_animatorBoolName", m_animatorBoolName);
  f("m_sfx", m_sfx);
  f("m_sfxRepeatTime", m_sfxRepeatTime);
}

void BubbleQueueLowWarning::OnEnable() {
  SetIsWithinThreshold(false);
  SetIsGameActive(false);
  if (m_bubbleQueue)
    m_bubbleQueue->BubbleCountChangeEvent.Add(this, &BubbleQueueLowWarning::OnBubbleCountChanged);
}

void BubbleQueueLowWarning::OnDisable() {
  if (m_bubbleQueue)
    m_bubbleQueue->BubbleCountChangeEvent.Remove(this, &BubbleQueueLowWarning::OnBubbleCountChanged);
  UnbindFrom(shooter_.Get());
}

void BubbleQueueLowWarning::BindTo(BubbleShooter* shooter) {
  // Dropping the old binding first keeps the handlers from being added twice when the same shooter
  // is bound again. The new shooter must not be null, as it is used without a check.
  UnbindFrom(shooter_.Get());
  shooter_ = shooter;
  shooter->FirstActionEvent.Add(this, &BubbleQueueLowWarning::GameStart);
  shooter->SecondChanceEvent.Add(this, &BubbleQueueLowWarning::GameStart);
  shooter->WinEventStart.Add(this, &BubbleQueueLowWarning::GameEnd);
  shooter->GameOverEvent.Add(this, &BubbleQueueLowWarning::OnGameOver);
}

void BubbleQueueLowWarning::UnbindFrom(BubbleShooter* shooter) {
  if (!shooter) return;
  shooter->FirstActionEvent.Remove(this, &BubbleQueueLowWarning::GameStart);
  shooter->SecondChanceEvent.Remove(this, &BubbleQueueLowWarning::GameStart);
  shooter->WinEventStart.Remove(this, &BubbleQueueLowWarning::GameEnd);
  shooter->GameOverEvent.Remove(this, &BubbleQueueLowWarning::OnGameOver);
  // A shooter other than the bound one may be passed in, and then the binding stays.
  if (shooter_ == shooter) shooter_ = nullptr;
}

void BubbleQueueLowWarning::OnBubbleCountChanged(int newAmount, bool) {
  // A count of 5 or 1 warns, while 6 or 0 does not: with no shots left the warning ends.
  SetIsWithinThreshold(1 <= newAmount && newAmount <= kLowWarningCount);
}

void BubbleQueueLowWarning::SetIsWithinThreshold(bool isWithinThreshold) {
  // The new value is stored before Change reads the flags, and setting the same value again ends
  // here.
  if (std::exchange(isWithinThreshold_, isWithinThreshold) != isWithinThreshold) Change();
}

void BubbleQueueLowWarning::SetIsGameActive(bool isGameActive) {
  if (std::exchange(isGameActive_, isGameActive) != isGameActive) Change();
}

void BubbleQueueLowWarning::Change() {
  const bool isOn = isWithinThreshold_ && isGameActive_;
  // The animator's own bool remembers what is shown. If the count falls to 5 before play starts,
  // the result is still off, so nothing is set and no sound starts.
  if (!m_animator || m_animator->GetBool(m_animatorBoolName) == isOn) return;
  m_animator->SetBool(m_animatorBoolName, isOn);
  if (isOn) StartRoutine(PlaySound());
}

engine::Routine BubbleQueueLowWarning::PlaySound() {
  game::AudioManager::Instance().PlaySoundEffect(m_sfx);
  co_await engine::Seconds(m_sfxRepeatTime);
  game::AudioManager::Instance().PlaySoundEffect(m_sfx);
}

}  // namespace shooter
