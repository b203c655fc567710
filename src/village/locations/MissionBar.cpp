/*
 * Pushes a progress count and its total into a fill meter, a text and an animator flag, and times
 * two sounds to the meter's movement. Callers set a number, and UpdateMissionBar then redraws
 * everything, the meter first through RunBar. On the last step RunBar subscribes to the meter's
 * TransitionDoneEvent, so that the filling sound ends and the completion sound plays when the
 * movement is done. Both handlers unsubscribe themselves, and disabling the component also stops
 * the filling sound.
 */
#include "village/locations/MissionBar.h"

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Text.h"
#include "engine/objects/Methods.h"
#include "foundation/logging/LogIt.h"
#include "ui/audio/AudioManager.h"
#include "ui/meters/ImageFillMeter.h"

namespace game {

ENGINE_COMPONENT(MissionBar);

void MissionBar::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_imageFill", m_imageFill);
  f("m_objectiveImage", m_objectiveImage);
  f("m_progressText", m_progressText);
  f("m_completedObject", m_completedObject);
  f("m_missionBarAnimator", m_missionBarAnimator);
  f("m_sfxFilling", m_sfxFilling);
  f("m_missionBarCanvasGroup", m_missionBarCanvasGroup);
  f("m_sfxFillCompleted", m_sfxFillCompleted);
  f("m_total", m_total);
  f("m_progress", m_progress);
}

void MissionBar::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("FillTo", &MissionBar::FillTo);
}

engine::RectTransform* MissionBar::iconTransform() const {
  return m_objectiveImage ? &engine::RectTransform::Of(m_objectiveImage->Object()) : nullptr;
}

std::shared_ptr<engine::Sprite> MissionBar::icon() const {
  return m_objectiveImage ? m_objectiveImage->GetSprite() : nullptr;
}

void MissionBar::SetIcon(std::shared_ptr<engine::Sprite> icon) {
  if (m_objectiveImage) m_objectiveImage->SetSprite(std::move(icon));
}

void MissionBar::SetTotal(int total) {
  m_total = total;
  UpdateMissionBar(false);
}

// Takes a share of the whole, not a count, and leaves m_progress, m_total and the text as they
// were. The completed object is switched only here, so later progress doesn't change it.
void MissionBar::SetInitialValue(float proportion) {
  if (!m_imageFill) return LogIt::Error(this, "SnapTo has a null m_imageFill");
  m_imageFill->SetInitialValue(proportion);
  if (m_completedObject) m_completedObject->SetActive(proportion >= 1);
}

void MissionBar::UpdateProgress(int amount, bool first, bool last) {
  m_progress = amount;
  if (first && m_sfxFilling) {
    // A sound still running from an earlier series is stopped first: emplace would overwrite its
    // id, and nothing could stop it afterwards.
    StopFillingSfx(0);
    AudioManager::Instance().PlaySoundEffect(m_sfxFilling, m_sfxFillingId.emplace());
  }
  UpdateMissionBar(last);
}

void MissionBar::UpdateMissionBar(bool last) {
  RunBar(last);
  // This class only raises the flag; a lower progress or a higher total later on doesn't clear it.
  if (m_progress >= m_total && m_missionBarAnimator) m_missionBarAnimator->SetBool("Complete", true);
  if (!m_progressText) return LogIt::Error(this, "null m_progressText");
  m_progressText->SetText(std::to_string(m_progress) + " / " + std::to_string(m_total));
}

void MissionBar::RunBar(bool last) {
  if (!m_imageFill) return LogIt::Error(this, "UpdateMissionBar has a null m_imageFill");
  // The division is done in float, so 3 of 4 gives 0.75 and not 0. The divisor is at least 1,
  // which keeps a total of 0 from dividing by zero. Progress beyond the total isn't capped here: 5
  // of 4 passes on 1.25.
  m_imageFill->SetFillAmount(m_progress < 1 ? 0 : float(m_progress) / float(std::max(m_total, 1)));
  if (!last) return;
  m_imageFill->TransitionDoneEvent.AddIfNew(this, &MissionBar::StopFillingSfx);
  if (m_progress >= m_total) m_imageFill->TransitionDoneEvent.AddIfNew(this, &MissionBar::PlayCompleteSfx);
}

void MissionBar::StopFillingSfx(float) {
  if (m_imageFill) m_imageFill->TransitionDoneEvent.Remove(this, &MissionBar::StopFillingSfx);
  // The id is emptied as it is read, so a second call, such as OnDisable after the bar has
  // arrived, finds none and stops nothing.
  if (const auto id = std::exchange(m_sfxFillingId, {})) AudioManager::Instance().StopSoundEffect(*id);
}

void MissionBar::PlayCompleteSfx(float) {
  m_imageFill->TransitionDoneEvent.Remove(this, &MissionBar::PlayCompleteSfx);
  AudioManager::Instance().PlaySoundEffect(m_sfxFillCompleted);
}

}  // namespace game
