/*
 * Drives the Play button: its level number, one of two faces, the streak crown and whether it
 * takes taps. Others set the state through the setters and hear taps through
 * PlayGameplayRequested. A second component waits for a static event and passes it to an animator
 * as a trigger, so whoever asks for a pulse needs no reference to the button.
 */
#include "village/hud/PlayButtonHud.h"

#include "content/tables/IconDatabase.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "foundation/objects/Listen.h"
#include "ui/widgets/OptionalParts.h"
#include "village/hud/CollectionHudManager.h"

namespace game {

ENGINE_COMPONENT(PlayButtonHud);
ENGINE_COMPONENT(PulsePlayButton);

void PlayButtonHud::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_levelText", m_levelText);
  f("m_levelTextMorvath", m_levelTextMorvath);
  f("m_playButton", m_playButton);
  f("m_streakCrownImage", m_streakCrownImage);
  f("m_iconDb", m_iconDb);
  f("m_playButtonObject", m_playButtonObject);
  f("m_playButtonMorvathObject", m_playButtonMorvathObject);
}

// The crown stays hidden after each enabling until UpdateStreakLevel is called again.
void PlayButtonHud::OnEnable() {
  SetShown(m_streakCrownImage, false);
  Listen(true, m_playButton->Clicked, this, &PlayButtonHud::HandleClick);
}

// While it drops taps, it looks like it.
void PlayButtonHud::OnUpdate() {
  const CollectionHudManager* hub = CollectionHudManager::Instance();
  m_playButton->SetInteractable(isEnabled_ && (!hub || hub->CanPlay()));
}

void PlayButtonHud::OnDisable() {
  if (m_playButton) Listen(false, m_playButton->Clicked, this, &PlayButtonHud::HandleClick);
}

// Levels 0 and 1 both read "1" and 2 reads "2", while Level() still returns the number as given.
// Both faces get the label, so they can be swapped without another call.
void PlayButtonHud::SetLevel(int level) {
  m_level = level;
  // Two levels are the first to the player: the second begins the count.
  const std::string number = std::to_string(std::max(level, 1));
  SetLabel(m_levelText, number);
  SetLabel(m_levelTextMorvath, number);
}

// Needs morvathLevel set beforehand. The button's graphic moves to a picture of the visible face;
// if there is none, the former graphic stays.
void PlayButtonHud::SetButtonArt() {
  SetShown(m_playButtonObject, !morvathLevel);
  SetShown(m_playButtonMorvathObject, morvathLevel);
  const auto& face = morvathLevel ? m_playButtonMorvathObject : m_playButtonObject;
  if (auto* plate = face ? face->GetInChildren<engine::ImageView>() : nullptr)
    m_playButton->SetGraphic(*plate);
}

void PlayButtonHud::UpdateStreakLevel(int streakLevel) {
  SetShown(m_streakCrownImage, streakLevel >= 1);
  if (m_streakCrownImage && streakLevel >= 1)
    m_streakCrownImage->SetSprite(m_iconDb->GetIconForStreak(streakLevel));
}

void PulsePlayButton::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_pulseAnimation", m_pulseAnimation);
  f("m_animationOnName", m_animationOnName);
  f("m_animationOffName", m_animationOffName);
}

void PulsePlayButton::OnEnable() {
  PulseEvent.Add(this, &PulsePlayButton::StartPulsing);
}

void PulsePlayButton::OnDisable() {
  PulseEvent.Remove(this, &PulsePlayButton::StartPulsing);
  Trigger(m_animationOffName);
}

// A trigger for an inactive animator is dropped, not kept for later.
void PulsePlayButton::Trigger(const std::string& name) {
  if (m_pulseAnimation && m_pulseAnimation->IsActiveAndEnabled()) m_pulseAnimation->SetTrigger(name);
}

}  // namespace game
