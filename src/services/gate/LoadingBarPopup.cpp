/*
 * Shows the manager's download ratio as a bar and ends each opening in Finish or Fail.
 * OnIntroStart resets the flags and timers, and OnLateUpdate does the work once the popup has
 * stopped moving. Either flag, m_areFilesDownloaded or m_hasInternetFailure, halts the updates
 * until the next opening.
 */
#include "services/gate/LoadingBarPopup.h"

#include "engine/canvas/Button.h"
#include "engine/canvas/Text.h"
#include "engine/device/Device.h"
#include "foundation/texts/Localization.h"
#include "services/analytics/Analytics.h"
#include "services/gate/EssentialCDNFilesManager.h"
#include "ui/meters/ImageFillMeter.h"

namespace game {
namespace {

// Goes to the meter as its transitionDuration, so a larger number means a slower bar.
constexpr float SLOW_FILL_SPEED = 60;
constexpr int kMostDots = 3;

}  // namespace

ENGINE_COMPONENT(LoadingBarPopup);

void LoadingBarPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_okButton", m_okButton);
  f("m_dismissButton", m_dismissButton);
  f("m_loadingBarMeter", m_loadingBarMeter);
  f("m_messageText", m_messageText);
  f("m_messageWaitTime", m_messageWaitTime);
  f("m_timeoutTimeValue", m_timeoutTimeValue);
}

void LoadingBarPopup::OnEnable() {
  ClosePopup::OnEnable();
  m_loadingBarMeter->transitionDuration = SLOW_FILL_SPEED;
  if (m_okButton) m_okButton->Clicked.Add(this, &LoadingBarPopup::OnCloseClicked);
}

void LoadingBarPopup::OnDisable() {
  if (m_okButton) m_okButton->Clicked.Remove(this, &LoadingBarPopup::OnCloseClicked);
  ClosePopup::OnDisable();
}

void LoadingBarPopup::OnIntroStart() {
  ClosePopup::OnIntroStart();
  if (m_okButton) m_okButton->Object().SetActive(false);
  if (m_dismissButton) m_dismissButton->SetActive(isDismissableBeforeFinishing);
  m_areFilesDownloaded = false;
  m_hasInternetFailure = false;
  m_timeoutTimer = m_timeoutTimeValue;
  arrivedRatio_ = EssentialCDNFilesManager::DownloadRatio();
  m_loadingBarMeter->SetInitialValue(arrivedRatio_);
  StepText();
  Analytics::Basic_Event("forcedDownloadPopupAppeared");
}

void LoadingBarPopup::OnCloseClicked() {
  if (m_areFilesDownloaded || isDismissableBeforeFinishing) ClosePopup::OnCloseClicked();
}

void LoadingBarPopup::OnLateUpdate() {
  ClosePopup::OnLateUpdate();
  if (!IsOn() || IsTransitioningIn() || IsTransitioningOut() || m_areFilesDownloaded || m_hasInternetFailure)
    return;
  ShowProgress();
  // Looked at before the connection, so that a player who goes offline once everything is there
  // still finishes.
  if (EssentialCDNFilesManager::AreAllFilesDownloaded()) return Finish();
  if (!engine::Device::Instance().isOnline()) {
    Analytics::Basic_Event("forcedDownloadPopupInternetFailure");
    return Fail();
  }
  m_messageTimer -= engine::Time::RealDelta();
  // The dots and the retries share one beat, 0.4 seconds by default.
  if (m_messageTimer <= 0) {
    StepText();
    EssentialCDNFilesManager::RetryFailedFiles();
  }
  // Runs from the opening of the popup; a file that arrives doesn't extend it.
  m_timeoutTimer -= engine::Time::RealDelta();
  if (m_timeoutTimer > 0) return;
  // Comes before Fail, so that whoever hears of the failure already finds a new count.
  EssentialCDNFilesManager::Reset();
  Fail();
}

// The bar jumps with each file that has come, and creeps towards the next.
void LoadingBarPopup::ShowProgress() {
  const float arrived = EssentialCDNFilesManager::DownloadRatio();
  // Takes over the new ratio while comparing the old one. With 1 of 4 files there, the bar is set
  // to 0.25 and then moves towards 0.5.
  if (std::exchange(arrivedRatio_, arrived) != arrived) m_loadingBarMeter->SetInitialValue(arrived);
  m_loadingBarMeter->SetFillAmount(EssentialCDNFilesManager::DownloadRatioModified());
}

void LoadingBarPopup::StepText() {
  m_messageTimer = m_messageWaitTime;
  m_messageText->SetText(Localization::GetText("Loading_text") + std::string(dotCounter, '.'));
  // Runs 1, 2, 3 and back to 1, since 3 % 3 + 1 is 1.
  dotCounter = dotCounter % kMostDots + 1;
}

void LoadingBarPopup::Finish() {
  Analytics::Basic_Event("forcedDownloadPopupOkayButtonAppeared");
  m_messageText->SetText("");
  // Has to be set before OnCloseClicked, which otherwise refuses to close a bar that isn't
  // dismissable.
  m_areFilesDownloaded = true;
  OnCloseClicked();
}

void LoadingBarPopup::Fail() {
  // Set before the event, so that a listener which opens the popup anew doesn't have its reset
  // undone.
  m_hasInternetFailure = true;
  InternetFailure();
}

}  // namespace game
