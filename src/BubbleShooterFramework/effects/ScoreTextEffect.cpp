/*
 * Shows a score, plays its sound and animation, and reports the end through AnimationEndEvent.
 * Without an animator the end is reported right after the sound starts.
 */
#include "BubbleShooterFramework/effects/ScoreTextEffect.h"

#include "engine/animation/Animator.h"
#include "engine/render/TextMesh.h"
#include "engine/sound/AudioClip.h"
#include "ui/audio/AudioManager.h"

namespace shooter {

ENGINE_COMPONENT(ScoreTextEffect);

void ScoreTextEffect::Fields(engine::Fields& f) {
  BasePoolable::Fields(f);
  f("playParameter", playParameter);
  f("sfx", sfx);
}

void ScoreTextEffect::OnCreate() {
  animator_ = Object().GetInChildren<engine::Animator>(engine::Inactive::Include);
  textMesh_ = Object().GetInChildren<engine::TextMesh>(engine::Inactive::Include);
}

void ScoreTextEffect::SetScore(int score) {
  m_score = score;
  if (textMesh_) textMesh_->text = std::to_string(score);
}

engine::Routine ScoreTextEffect::PlaySequence() {
  game::AudioManager::Instance().PlaySoundEffect(sfx);
  if (animator_) {
    animator_->SetTrigger(playParameter);
    // Makes the trigger take effect now; otherwise the loop could read the time of a state that
    // has already finished and stop at once.
    animator_->UpdateNow();
    while (animator_ && animator_->NormalizedTime() < 1) co_await engine::NextFrame();
  }
  AnimationEndEvent(this);
}

void ScoreTextEffect::OnDespawn() {
  // The next user from the pool must not inherit these handlers, nor a sequence that is still
  // running.
  AnimationEndEvent.Clear();
  StopAllRoutines();
}

}  // namespace shooter
