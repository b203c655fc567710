/*
 * Draws a streak event's popup from its view-model in two stages. Setting the model shows the
 * progress that the player saw last; the end of the intro then moves the meter to the current
 * progress and records that as seen. A first opening also adds a skeleton character and a sound.
 * Fixed updates refresh the countdown until no time is left. Optional widgets that aren't set are
 * skipped.
 */
#include "events/streak/StreakEventPopupView.h"

#include "engine/animation/SkeletonRenderer.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "ui/audio/AudioManager.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(StreakEventPopupView);

namespace {

constexpr float kFillSeconds = 1;

void PlayIfSet(const std::shared_ptr<engine::AudioClip>& clip) {
  if (clip) AudioManager::Instance().PlaySoundEffect(clip);
}

void ShowOnAll(const std::vector<engine::Ref<engine::ImageView>>& images,
               const std::shared_ptr<engine::Sprite>& sprite) {
  for (const auto& image : images)
    if (image && sprite) image->SetSprite(sprite);
}

}  // namespace

void StreakEventPopupView::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_bottomButton", m_bottomButton);
  f("m_bottomButtonText", m_bottomButtonText);
  f("m_timerText", m_timerText);
  f("m_fillMeterImage", m_fillMeterImage);
  f("m_kingQuilloSkeletonData", m_kingQuilloSkeletonData);
  f("m_kingQuilloParent", m_kingQuilloParent);
  f("m_streakFillingAnimator", m_streakFillingAnimator);
  f("m_streakMeterFillingSfx", m_streakMeterFillingSfx);
  f("m_streakMeterFilledSfx", m_streakMeterFilledSfx);
  f("m_streakEventIntroSfx", m_streakEventIntroSfx);
  f("m_firstBoosterImages", m_firstBoosterImages);
  f("m_secondBoosterImages", m_secondBoosterImages);
  f("m_thirdBoosterImages", m_thirdBoosterImages);
  f("m_crownHighlights", m_crownHighlights);
}

// Draws the state from before the change, so that OnIntroEnd has something to animate from. Null
// only detaches the old model and leaves the widgets as they were. The button is enabled before
// UpdateTimer runs, which may switch it off again for an event that is over.
void StreakEventPopupView::SetViewModel(IStreakEventPopupViewModel* viewModel) {
  m_viewModel = viewModel;
  if (!viewModel) return;
  if (m_bottomButton) m_bottomButton->SetInteractable(true);
  SetLabel(m_bottomButtonText, viewModel->BottomButtonText());
  ShowOnAll(m_firstBoosterImages, viewModel->FirstBoosterSprite());
  ShowOnAll(m_secondBoosterImages, viewModel->SecondBoosterSprite());
  ShowOnAll(m_thirdBoosterImages, viewModel->ThirdBoosterSprite());

  // A fill still running from an earlier model would go on writing its share over the new one.
  filling_.Stop();
  SetFilling(false);
  ShowFill(ShareOf(viewModel->UserViewedProgress()));
  SetCrownHighlights(viewModel->UserViewedProgress());
  UpdateTimer();
}

// --- coming and going ---

void StreakEventPopupView::SetIsOn(bool on) {
  ClosePopup::SetIsOn(on);
  // The exchange is reached only on a first time and sets the flag as it reads it, so a later call
  // can't add a second skeleton.
  if (m_viewModel && m_viewModel->IsFirstTime() && !std::exchange(m_kingQuilloInstanceCreated, true))
    IntroduceKingQuillo();
}

void StreakEventPopupView::IntroduceKingQuillo() {
  if (m_kingQuilloParent && m_kingQuilloSkeletonData) {
    auto& king = m_kingQuilloParent->Add<engine::SkeletonRenderer>();
    king.SetData(m_kingQuilloSkeletonData);
    king.Play("CrownToss");
    king.Queue("idle", true);
  }
  if (animator) animator->SetBool("FirstTime", true);
  PlayIfSet(m_streakEventIntroSfx);
}

// Compares the meter with the current progress: 1 seen and 2 reached of 3 gives 0.33 against 0.67,
// so FillMeter runs. An equal share, or no meter image, goes straight to the highlights.
void StreakEventPopupView::OnIntroEnd() {
  ClosePopup::OnIntroEnd();
  if (!m_viewModel) return;
  const int progress = m_viewModel->CurrentStreakProgress();
  if (m_fillMeterImage && m_fillMeterImage->FillAmount() < ShareOf(progress))
    FillMeter(progress);
  else
    SetCrownHighlights(progress);
  // Recorded as the fill begins, so closing the popup halfway doesn't replay it at the next
  // opening.
  m_viewModel->UpdateUserViewedProgress(progress);
}

void StreakEventPopupView::OnOutroStart() {
  ClosePopup::OnOutroStart();
  if (animator) animator->SetBool("FirstTime", false);
}

void StreakEventPopupView::OnEnable() {
  ClosePopup::OnEnable();
  if (m_bottomButton) m_bottomButton->Clicked.Add(this, &StreakEventPopupView::HandleBottomButtonClick);
}

void StreakEventPopupView::OnDisable() {
  if (m_bottomButton) m_bottomButton->Clicked.Remove(this, &StreakEventPopupView::HandleBottomButtonClick);
  ClosePopup::OnDisable();
}

void StreakEventPopupView::HandleBottomButtonClick() {
  if (m_viewModel) m_viewModel->HandleBottomButtonClick();
}

// --- the meter ---

float StreakEventPopupView::ShareOf(int progress) const {
  // Needs a view-model, which the callers check. The casts keep 2 of 3 from becoming 0 by integer
  // division, and a progress above the maximum stays at 1.
  return engine::Clamp01(static_cast<float>(progress) / static_cast<float>(m_viewModel->MaxStreakCount()));
}

// Relies on OnIntroEnd having checked the meter image. The crown highlight waits for the end of
// the fill, and until then the one for the progress seen before stays.
void StreakEventPopupView::FillMeter(int progress) {
  SetFilling(true);
  PlayIfSet(m_streakMeterFillingSfx);
  filling_ = engine::TweenValue(*this, m_fillMeterImage->FillAmount(), ShareOf(progress), kFillSeconds,
                                [this](float share) { ShowFill(share); });
  filling_.With(engine::Ease::InOutCubic).OnEnd([this, progress] {
    SetFilling(false);
    PlayIfSet(m_streakMeterFilledSfx);
    SetCrownHighlights(progress);
  });
}

void StreakEventPopupView::ShowFill(float share) {
  if (m_fillMeterImage) m_fillMeterImage->SetFillAmount(share);
  if (m_streakFillingAnimator) m_streakFillingAnimator->SetFloat("FillAmount", share);
}

void StreakEventPopupView::SetFilling(bool isFilling) {
  if (m_streakFillingAnimator) m_streakFillingAnimator->SetBool("Filling", isFilling);
}

// Lights just the highlight of the step reached: progress 2 shows the second, 0 shows none, and 5
// is cut to 3 and shows the third.
void StreakEventPopupView::SetCrownHighlights(int progress) {
  int step = 0;
  for (const auto& highlight : m_crownHighlights)
    SetShown(highlight, ++step == std::min(progress, StreakEventData::MaxStreakCount));
}

// --- the time ---

void StreakEventPopupView::OnFixedUpdate() {
  if (m_runTimer && m_viewModel && IsOn()) UpdateTimer();
}

// The run that finds no time left still writes the text, then clears m_runTimer, which ends the
// calls from OnFixedUpdate until a model is set again.
void StreakEventPopupView::UpdateTimer() {
  SetLabel(m_timerText, m_viewModel->TimeRemainingText());
  m_runTimer = m_viewModel->TimeRemaining() > engine::TimeSpan();
  // In a level the button is the way on, and stays.
  if (!m_runTimer && m_viewModel->IsLoadedFromCollectionScene() && m_bottomButton)
    m_bottomButton->SetInteractable(false);
}

}  // namespace game
