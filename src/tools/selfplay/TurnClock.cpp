/*
 * Times the pause between the end of a shot's flight and the moment input is enabled again, and
 * splits it by what was going on. Note has to run every frame, as it charges the time since its
 * last call to what is busy now. State and bubbles overlap, so the parts can add up to more than
 * the whole.
 */
#include "tools/selfplay/TurnClock.h"

#include <cstdio>
#include <set>
#include <utility>

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "engine/graphs/StateGraph.h"
#include "engine/objects/Time.h"

namespace game {

namespace {

std::set<std::string> BusyKinds(const shooter::BubbleShooter& level) {
  // A set, so that several locks of one kind count a frame once. The kind is the key up to its
  // first dash, or all of it.
  std::set<std::string> kinds;
  for (const auto* locks : {&level.Board->TurnLocks, &level.Board->FallLocks})
    for (const std::string& key : *locks) kinds.insert(key.substr(0, key.find('-')));
  for (const shooter::IBubble* bubble : shooter::BoardSnapshot(*level.Board))
    if (bubble->IsScheduledToPop()) kinds.insert(engine::EnumName(bubble->GetBubbleType()) + " bursts");
  return kinds;
}

}  // namespace

std::string Wait::Reasons() const {
  constexpr double kWorthTelling = 0.2;
  std::string text;
  for (const auto& [what, spent] : spentOn) {
    if (spent < kWorthTelling) continue;
    char rounded[16];
    std::snprintf(rounded, sizeof rounded, " %.1f", spent);
    text += ", " + what + rounded;
  }
  return text;
}

void TurnClock::Note(const shooter::BubbleShooter& level) {
  const double now = engine::Time::Real(), passed = now - std::exchange(last_, now);
  const bool isFlying = level.GetBubbleLauncher()->IsShooting();
  if (!isWaiting_) {
    // A wait begins on the frame where a flight is first seen to have ended.
    isWaiting_ = std::exchange(wasFlying_, isFlying) && !isFlying;
    begin_ = now;
    current_ = {};
    return;
  }
  current_.spentOn[level.Object().Get<engine::StateGraph>()->CurrentState()] += passed;
  for (const std::string& kind : BusyKinds(level)) current_.spentOn[kind] += passed;
  // A wait still open when the calls stop is never stored.
  if (!level.InputEnabled()) return;
  isWaiting_ = false;
  current_.seconds = now - begin_;
  waits_.push_back(std::move(current_));
}

}  // namespace game
