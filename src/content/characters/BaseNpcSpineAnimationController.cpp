/*
 * Plays a character's skeleton clips in answer to the game. Reactions play once and queue the
 * first idle clip behind them, while clips with a callback go through PlayAndReport and
 * OnClipCompleted. Apart from that, OnIdleCompleted listens for the end of idle clips and draws
 * the next one by weight. All of it needs the view's player, which may come later than the
 * component, so methods check AnimationState or HasClip before they touch the view.
 */
#include "content/characters/BaseNpcSpineAnimationController.h"

#include <algorithm>

#include "engine/animation/SkeletonView.h"

namespace game {

namespace {

constexpr int kTrack = 0;

void WarnOfDrivingByCode() {
  LogIt::Warn("Use animator states, not code to change animations!");
}

}  // namespace

void IdleClip::Fields(engine::Fields& f) {
  f("name", name);
  f("weight", weight);
}

void SometimesClip::Fields(engine::Fields& f) {
  f("name", name);
  f("chance", chance);
}

void BaseNpcSpineAnimationController::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_idleClips", m_idleClips);
  f("m_hitClip", m_hitClip);
  f("m_missClip", m_missClip);
  f("m_superClipName", m_superClipName);
  f("m_winClipName", m_winClipName);
  f("m_loseClipName", m_loseClipName);
}

engine::SkeletonPlayer* BaseNpcSpineAnimationController::AnimationState() const {
  return View() ? View()->Player() : nullptr;
}

// Also false while there is no player, so a true answer lets the caller use View and
// AnimationState without further checks.
bool BaseNpcSpineAnimationController::HasClip(const std::string& animClipName) const {
  return AnimationState() && View()->Data()->FindAnimation(animClipName);
}

// --- idling ---

void BaseNpcSpineAnimationController::OnEnable() {
  StartRoutine(WatchIdling());
}

void BaseNpcSpineAnimationController::OnDisable() {
  if (auto* state = AnimationState())
    state->Completed.Remove(this, &BaseNpcSpineAnimationController::OnIdleCompleted);
}

// The player may not exist yet when the component is enabled, so this looks again each frame.
// AddIfNew keeps a second enabling from registering the handler twice.
engine::Routine BaseNpcSpineAnimationController::WatchIdling() {
  while (!AnimationState()) co_await engine::NextFrame();
  AnimationState()->Completed.AddIfNew(this, &BaseNpcSpineAnimationController::OnIdleCompleted);
}

void BaseNpcSpineAnimationController::OnIdleCompleted(const std::string& clip) {
  // With fewer than two idle clips there is nothing to draw. The event also reports reactions and
  // other clips, whose end must not start a draw.
  if (m_idleClips.size() < 2 || std::ranges::find(m_idleClips, clip, &IdleClip::name) == m_idleClips.end())
    return;
  // The raffle is filled afresh each time, so it follows the current list and weights.
  idleRaffle_.ClearAllWeights();
  for (const IdleClip& idle : m_idleClips) idleRaffle_.SetWeight(idle.name, idle.weight);
  const std::string winner = idleRaffle_.PickWinner();
  // If the clip that is playing wins again, it simply goes on and nothing is queued.
  if (AnimationState()->Playing(kTrack) != winner) View()->Queue(winner, true);
}

void BaseNpcSpineAnimationController::Idle() {
  WarnOfDrivingByCode();
  if (View() && !m_idleClips.empty()) View()->Play(m_idleClips.front().name, true);
}

// --- reactions ---

void BaseNpcSpineAnimationController::PlayThenIdle(const std::string& clip) {
  // Needs a view, which the callers have checked. Idling is queued only if the clip could be
  // played, so a missing clip leaves what is playing as it is.
  if (View()->Play(clip) && !m_idleClips.empty()) View()->Queue(m_idleClips.front().name, true);
}

void BaseNpcSpineAnimationController::PlaySometimes(const SometimesClip& clip) {
  // Not from the shared source: how a character feels must not change the colours that are dealt.
  static engine::Random random;
  // A chance of 1 always plays, since the draw lies between 0 and 1; 0.25 plays about one time in
  // four. A missing clip is passed over without a draw or a message.
  if (HasClip(clip.name) && random.Float(0, 1) <= clip.chance) PlayThenIdle(clip.name);
}

void BaseNpcSpineAnimationController::Hit() {
  WarnOfDrivingByCode();
  PlaySometimes(m_hitClip);
}

void BaseNpcSpineAnimationController::Miss() {
  PlaySometimes(m_missClip);
}

void BaseNpcSpineAnimationController::Super() {
  WarnOfDrivingByCode();
  if (!AnimationState() || m_superClipName.empty())
    return LogIt::Error("NpcAnimationController", "Null m_skeletonAnimation or missing m_superClipName");
  PlayThenIdle(m_superClipName);
}

void BaseNpcSpineAnimationController::Win() {
  WarnOfDrivingByCode();
  if (!HasClip(m_winClipName))
    return LogIt::Error("NpcAnimationController", "Null m_winClipName or missing m_winClipName");
  View()->Clear();
  PlayThenIdle(m_winClipName);
}

void BaseNpcSpineAnimationController::Lose(Callback finishedCallback) {
  // The callback must come in either case, or whoever waits for the end of the clip would wait
  // forever.
  if (HasClip(m_loseClipName)) return PlayAndReport(m_loseClipName, std::move(finishedCallback));
  LogIt::Error("NpcAnimationController", "Null m_loseClipName or missing m_loseClipName");
  if (finishedCallback) finishedCallback();
}

void BaseNpcSpineAnimationController::LoopSuperWumpleAnim(const std::string& animClipName) {
  WarnOfDrivingByCode();
  if (AnimationState() && !View()->Play(animClipName, true))
    LogIt::Error("WumpleBoard", "Unable to find " + animClipName);
}

void BaseNpcSpineAnimationController::PlaySuperWumpleAnim(const std::string& animClipName,
                                                          Callback finishedCallback) {
  WarnOfDrivingByCode();
  if (HasClip(animClipName)) {
    View()->Clear();
    return PlayAndReport(animClipName, std::move(finishedCallback));
  }
  // Drops the callback of an earlier clip, so its end reports to nobody once this call has
  // replaced it.
  animFinishedCallback_ = nullptr;
  // Read before the callback, which may change the view. Without a player the callback comes
  // without an error; the message is for a player that lacks the clip.
  const bool lacksClip = AnimationState() != nullptr;
  if (finishedCallback) finishedCallback();
  if (lacksClip)
    LogIt::Error("BaseNpcSpineAnimationController",
                 "PlaySuperWumpleAnim(" + animClipName + ", Action) cannot find clip " + animClipName);
}

void BaseNpcSpineAnimationController::PlayAndReport(const std::string& clip, Callback finishedCallback) {
  // Name and callback are set before the clip plays, so OnClipCompleted finds them however early
  // the end comes. Another call overwrites both, and AddIfNew keeps the handler registered once.
  playingAnimClipName_ = clip;
  animFinishedCallback_ = std::move(finishedCallback);
  AnimationState()->Completed.AddIfNew(this, &BaseNpcSpineAnimationController::OnClipCompleted);
  View()->Play(clip);
}

void BaseNpcSpineAnimationController::OnClipCompleted(const std::string& clip) {
  // Other clips may end while this one is awaited; the handler stays registered for the right one.
  if (clip != playingAnimClipName_) return LogIt::Log("Got the end of " + clip);
  AnimationState()->Completed.Remove(this, &BaseNpcSpineAnimationController::OnClipCompleted);
  // The handler is removed and the member emptied before the callback runs, so the callback may
  // itself start another clip through PlayAndReport without losing the new registration.
  if (const Callback finished = std::exchange(animFinishedCallback_, nullptr)) finished();
}

}  // namespace game
