/*
 * Holds two popups for players who have run out of levels. The first checks on each update whether
 * a challenge is running and swaps its content to match, while its buttons call methods by the
 * names registered in Methods. The second just closes on its button.
 */
#include "level/popups/EndOfLevelsPopups.h"

#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"
#include "content/constants/GameConstants.h"
#include "engine/canvas/Button.h"
#include "engine/objects/Methods.h"
#include "events/challenges/ChallengeManager.h"
#include "ui/audio/AudioManager.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

namespace {

// Needs both time left and a highest playable level that has reached the configured maximum. With
// a maximum of 500 and 480 playable, the answer is no even while the challenge's clock runs.
bool IsChallengeRunning() {
  const auto left = ActiveChallengeData::timeRemaining();
  return left && left->TotalSeconds() > 0 &&
         MaxPlayableLevel::MaxLevelNumber() >= GameConstants::GetMaxLevel();
}

}  // namespace

ENGINE_COMPONENT(AllLevelsCompletedPopup);
ENGINE_COMPONENT(VuvavedComingSoonPopup);

void AllLevelsCompletedPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("noMoreLevelsContent", noMoreLevelsContent);
  f("updateContent", updateContent);
  f("nextLevelsTimerText", nextLevelsTimerText);
  f("m_popupOpenSFX", m_popupOpenSFX);
}

void AllLevelsCompletedPopup::Methods(engine::Methods& m) {
  ClosePopup::Methods(m);
  m("ShowBrunkoChallenge", &AllLevelsCompletedPopup::ShowBrunkoChallenge);
  m("GoToStore", &AllLevelsCompletedPopup::GoToStore);
}

void AllLevelsCompletedPopup::OnIntroEnd() {
  ClosePopup::OnIntroEnd();
  AudioManager::Instance().PlaySoundEffect(m_popupOpenSFX);
}

// The challenge may end while it is open.
void AllLevelsCompletedPopup::OnUpdate() {
  ClosePopup::OnUpdate();
  const bool isRunning = IsChallengeRunning();
  // The two contents exclude each other, and the timer goes with the challenge. Setting them on
  // each update makes the switch happen without reopening.
  SetShown(noMoreLevelsContent, isRunning);
  SetShown(nextLevelsTimerText, isRunning);
  SetShown(updateContent, !isRunning);
  SetLabel(nextLevelsTimerText, ActiveChallengeData::TimeRemainingText());
}

void VuvavedComingSoonPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_okButton", m_okButton);
}

void VuvavedComingSoonPopup::OnCreate() {
  ClosePopup::OnCreate();
  m_okButton->Clicked.Add(this, &VuvavedComingSoonPopup::DispatchCloseEvent);
}

}  // namespace game
