/*
 * Plays the count after a won level. PopulateData has to come before the intro, which shows the
 * old progress; the end of the intro starts a routine that moves number and meter to the new one,
 * animates the reward icon if the goal is reached, waits a moment and closes the popup. The outro
 * stops that routine.
 */
#include "events/seasonal/SeasonalEventVictoryFlowPopup.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/animation/AnimationClip.h"
#include "engine/animation/SimpleAnimation.h"
#include "engine/device/Input.h"
#include "engine/objects/Time.h"
#include "services/analytics/Analytics.h"
#include "ui/audio/AudioManager.h"
#include "ui/meters/ImageFillMeter.h"

namespace game {
namespace {

constexpr float kCountSeconds = 0.5f;
constexpr float kSecondsToLook = 0.78f;

// With a goal of 50, 53 becomes 50 and -2 becomes 0. Without a current definition it is 0, so the
// definition has to be current when PopulateData is called.
int WithinGoal(int progress) {
  const SeasonalEventData* event = ActiveSeasonalEvent::Definition();
  return event ? std::max(0, std::min(progress, event->amount)) : 0;
}

float ShareOfGoal(int progress) {
  const SeasonalEventData* event = ActiveSeasonalEvent::Definition();
  return event ? event->ShareOfGoal(progress) : 0;
}

}  // namespace

ENGINE_COMPONENT(SeasonalEventVictoryFlowPopup);

void SeasonalEventVictoryFlowPopup::Fields(engine::Fields& f) {
  SeasonalGoalPopup::Fields(f);
  f("m_rewardIconAnimation", m_rewardIconAnimation);
  f("m_rewardIconIdleAnimationClip", m_rewardIconIdleAnimationClip);
  f("m_rewardIconReachedAnimationClip", m_rewardIconReachedAnimationClip);
  f("m_meterFillingSFX", m_meterFillingSFX);
}

void SeasonalEventVictoryFlowPopup::PopulateData(const ActiveSeasonalEvent& currentSeasonalEvent,
                                                 int questProgressBeforeLevel,
                                                 bool seasonalQuestAlreadyCompleted) {
  m_currentSeasonalEvent = currentSeasonalEvent;
  m_qProgressBeforeLevel = WithinGoal(questProgressBeforeLevel);
  m_questAlreadyCompleted = seasonalQuestAlreadyCompleted;
}

void SeasonalEventVictoryFlowPopup::OnIntroStart() {
  SeasonalGoalPopup::OnIntroStart();
  ShowCount(m_qProgressBeforeLevel);
  m_progressMeter->SetInitialValue(ShareOfGoal(m_qProgressBeforeLevel));
  m_rewardIconAnimation->Play(m_rewardIconIdleAnimationClip);
}

void SeasonalEventVictoryFlowPopup::OnIntroEnd() {
  SeasonalGoalPopup::OnIntroEnd();
  // The intro can end more than once, and two routines must not count at the same time.
  count_.Stop();
  count_ = StartRoutine(CountAndClose());
}

// One that is covered counts anew when it is back.
void SeasonalEventVictoryFlowPopup::OnOutroStart() {
  SeasonalGoalPopup::OnOutroStart();
  count_.Stop();
}

engine::Routine SeasonalEventVictoryFlowPopup::CountAndClose() {
  const int from = m_qProgressBeforeLevel, to = WithinGoal(m_currentSeasonalEvent.progress);
  if (to > from && m_meterFillingSFX) AudioManager::Instance().PlaySoundEffect(m_meterFillingSFX);
  engine::TweenValue(*this, 0.0f, 1.0f, kCountSeconds, [this, from, to](float share) {
    // From 37 to 41, a share of 0.5 gives 39. The meter follows the rounded count, so it always
    // agrees with the number.
    const int counter = from + static_cast<int>(std::lround(share * static_cast<float>(to - from)));
    m_progressMeter->SetFillAmount(ShareOfGoal(counter));
    ShowCount(counter);
  });
  // The tween runs on its own; waiting for the same time lets it finish first.
  co_await engine::Seconds(kCountSeconds);

  if (ShareOfGoal(to) >= 1) {
    // The flag is set as it is read, so a count that runs again does not report the win twice. A
    // goal completed before this level is not reported at all.
    if (!std::exchange(m_questAlreadyCompleted, true))
      Analytics::LevelsChallenge_Event(QuestEffector::WIN, m_currentSeasonalEvent.seasonalEventId);
    co_await engine::Seconds(m_rewardIconReachedAnimationClip->Length());
    m_rewardIconAnimation->Play(m_rewardIconReachedAnimationClip);
  }
  // A press cuts the wait short.
  for (const double end = engine::Time::Now() + kSecondsToLook;
       engine::Time::Now() < end && !engine::Input::WasPressed();)
    co_await engine::NextFrame();
  OnCloseClicked();
}

}  // namespace game
