/*
 * Turns the moves of a boss into animator parameters and sounds. On creation the figure is
 * switched off twice, its animator's object and its renderer; Intro undoes both, the renderer a
 * little later. The sound id that Intro stores is shared state: PlaySFX checks it before it starts
 * another clip.
 */
#include "rules/bosses/BossAnimationController.h"

#include "engine/animation/Animator.h"
#include "engine/objects/World.h"
#include "engine/render/Renderer.h"
#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"
#include "ui/audio/AudioManager.h"

namespace game {

ENGINE_COMPONENT(BossAnimationController);

namespace {

// The frames tell whether the figure was shown before its first pose.
void LogStep(const std::string& step) {
  LogIt::Log(std::to_string(engine::Time::Frame()) + " The boss " + step);
}

}  // namespace

void BossAnimationController::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_bossAnimator", m_bossAnimator);
  f("m_renderer", m_renderer);
  f("m_bossHitSFX", m_bossHitSFX);
  f("m_bossIntroSFX", m_bossIntroSFX);
  f("m_bossCastSFX", m_bossCastSFX);
  f("m_bossRaiseBubblesSFX", m_bossRaiseBubblesSFX);
}

void BossAnimationController::OnCreate() {
  LogStep("is there, hidden");
  m_renderer->SetEnabled(false);
  m_bossAnimator->Object().SetActive(false);
}

void BossAnimationController::Intro() {
  LogStep("enters");
  StartRoutine(PlayCastSfxAfter(2.6f));
  introSfxId_ = PlaySFX(m_bossIntroSFX);
  m_bossAnimator->Object().SetActive(true);
  // The animator's object is active by now, but the renderer waits for the end of the frame, so
  // the figure isn't drawn before it has a pose.
  StartRoutine(ShowOncePosed());
}

void BossAnimationController::GetHit() {
  PlaySFX(m_bossHitSFX);
  // A hit during the hit animation may still sound, but it sets no new trigger.
  if (!m_bossAnimator->IsInState("Get Hit")) m_bossAnimator->SetTrigger("GetHitState");
}

void BossAnimationController::Cast() {
  StartRoutine(PlayCastSfxAfter(1.1f));
  m_bossAnimator->SetTrigger("CastState");
}

void BossAnimationController::Die() {
  m_bossAnimator->SetTrigger("DeathState");
  // Behind those who come to celebrate.
  m_renderer->SetSortingLayer("Background");
}

void BossAnimationController::LowHealth() {
  m_bossAnimator->SetInt("WhichIdle", 1);
}

void BossAnimationController::RaiseBubbles() {
  PlaySFX(m_bossRaiseBubblesSFX.audio());
  m_bossAnimator->SetTrigger("RaiseBubblesState");
}

// At 0.55 of the clip a figure in "Get Hit" is free again, as 0.5 has passed, while one in another
// move is busy until 0.65. Before the intro the object is inactive, which counts as not busy.
bool BossAnimationController::IsBusy() const {
  // Of its clip, after which the next move may follow.
  const float seen = m_bossAnimator->IsInState("Get Hit") ? 0.5f : 0.65f;
  const bool isIdle = m_bossAnimator->IsInState("Idle") || m_bossAnimator->IsInState("Low");
  return m_bossAnimator->Object().IsActive() && !isIdle && m_bossAnimator->NormalizedTime() < seen;
}

std::optional<int> BossAnimationController::PlaySFX(const Clip& clip) {
  AudioManager& audio = AudioManager::Instance();
  if (!clip || (introSfxId_ && audio.IsSoundEffectPlaying(*introSfxId_))) return std::nullopt;
  int id = 0;
  if (!audio.PlaySoundEffect(clip, id)) return std::nullopt;
  return id;
}

engine::Routine BossAnimationController::PlayCastSfxAfter(float seconds) {
  co_await engine::Seconds(seconds);
  // This goes past PlaySFX on purpose of timing: Intro asks for it 2.6 seconds in, and PlaySFX
  // would drop it if the intro's clip were still playing.
  if (Clip clip = m_bossCastSFX.audio()) AudioManager::Instance().PlaySFXOnceWithinOneSecond(clip);
}

engine::Routine BossAnimationController::ShowOncePosed() {
  co_await engine::EndOfFrame();
  LogStep("is shown");
  m_renderer->SetEnabled(true);
}

}  // namespace game
