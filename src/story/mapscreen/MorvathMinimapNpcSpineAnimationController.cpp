/*
 * Follows the ends of the skeleton's clips to choose the next one. When the start clip ends, the
 * idle clip loops, and if SetLose has been called by then the lose clip replaces it after a delay.
 * SetLose may come before or after that end.
 */
#include "story/mapscreen/MorvathMinimapNpcSpineAnimationController.h"

#include <stdexcept>

#include "engine/animation/SkeletonPlayer.h"
#include "engine/animation/SkeletonRenderer.h"

namespace game {

ENGINE_COMPONENT(MorvathMinimapNpcSpineAnimationController);

void MorvathMinimapNpcSpineAnimationController::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("skeleton", skeleton);
  f("m_idleClip", m_idleClip);
  f("m_loseClip", m_loseClip);
  f("m_startClip", m_startClip);
  f("m_dieDelay", m_dieDelay);
}

void MorvathMinimapNpcSpineAnimationController::Unsupported() {
  throw std::logic_error("Not implemented for the villain of the event map");
}

engine::Routine MorvathMinimapNpcSpineAnimationController::ListenToSkeleton() {
  // The player may not exist yet when the component is enabled.
  co_await engine::Until([this] { return skeleton && skeleton->Player(); });
  skeleton->Player()->Completed.AddIfNew(this, &Self::HandleComplete);
}

void MorvathMinimapNpcSpineAnimationController::OnDisable() {
  if (skeleton && skeleton->Player()) skeleton->Player()->Completed.Remove(this, &Self::HandleComplete);
}

void MorvathMinimapNpcSpineAnimationController::SetLose() {
  // While the start clip runs the flag is enough, since HandleComplete reads it at the end. If he
  // idles already, the start clip is played again to bring that end about.
  m_lose = true;
  // After a slow start the clip may be over already.
  if (skeleton && skeleton->Player() && skeleton->Player()->Playing(0) == m_idleClip)
    skeleton->Play(m_startClip);
}

void MorvathMinimapNpcSpineAnimationController::HandleComplete(const std::string& clip) {
  if (clip != m_startClip) return;
  if (!m_idleClip.empty()) Idle();
  if (!m_loseClip.empty() && m_lose) Win();
}

void MorvathMinimapNpcSpineAnimationController::Idle() {
  skeleton->Play(m_idleClip, true);
}

void MorvathMinimapNpcSpineAnimationController::Win() {
  StartRoutine(Die());
}

engine::Routine MorvathMinimapNpcSpineAnimationController::Die() {
  co_await engine::Seconds(m_dieDelay);
  skeleton->Play(m_loseClip);
}

}  // namespace game
