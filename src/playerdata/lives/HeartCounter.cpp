/*
 * Reads the service every frame and redraws the count, the timer, the icon and the plus button
 * from it, so it needs no event to stay current. Time left of unlimited lives takes precedence
 * over the wait for the next life. A click on the plus button is passed on as PlusClickEvent, and
 * what follows is up to the listeners.
 */
#include "playerdata/lives/HeartCounter.h"

#include "engine/canvas/Button.h"
#include "engine/canvas/Text.h"
#include "engine/objects/GameObject.h"
#include "foundation/texts/Localization.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "playerdata/lives/HeartService.h"

namespace game {

ENGINE_COMPONENT(HeartCounter);

void HeartCounter::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_countText", m_countText);
  f("m_timerText", m_timerText);
  f("m_heartService", m_heartService);
  f("m_plusButton", m_plusButton);
  f("m_unlimitedIcon", m_unlimitedIcon);
  f("m_regularColor1", m_regularColor1);
  f("m_regularColor2", m_regularColor2);
  f("m_regularOutlineColor", m_regularOutlineColor);
  f("m_eventColor1", m_eventColor1);
  f("m_eventColor2", m_eventColor2);
  f("m_eventOutlineColor", m_eventOutlineColor);
}

void HeartCounter::OnEnable() {
  m_plusButton->Clicked.Add(this, &HeartCounter::HandlePlusClick);
}

void HeartCounter::OnDisable() {
  // The button may already be gone by the time this is disabled.
  if (m_plusButton) m_plusButton->Clicked.Remove(this, &HeartCounter::HandlePlusClick);
}

void HeartCounter::OnUpdate() {
  if (!m_heartService) return;
  const std::optional<engine::TimeSpan> unlimited = m_heartService->UnlimitedHeartsTimeLeft();
  const std::optional<engine::TimeSpan> time = unlimited ? unlimited : m_heartService->TimeUntilNextHeart();
  const int total = m_heartService->HeartsRemaining();
  // A life that is due may be added later in this frame.
  m_timerText->SetText(time ? ToColonSeparatedString(*time) : Localization::GetText("Full"));
  SetColors(unlimited.has_value());
  m_unlimitedIcon->SetActive(unlimited.has_value());
  m_countText->SetText(unlimited ? "" : std::to_string(total));
  // With a limit of 5, the button shows at 4 lives and hides at 5 or more, but unlimited lives
  // show it at any count.
  m_plusButton->Object().SetActive(unlimited || total < m_heartService->MaxHearts());
}

void HeartCounter::HandlePlusClick() {
  if (m_heartService) PlusClickEvent();
}

void HeartCounter::SetColors(bool isUnlimited) {
  // The flag starts empty and so equals neither value, which makes the first call set the colours.
  // After that they are set only when the mode changes.
  if (m_unlimitedHeartsFlag == isUnlimited) return;
  m_unlimitedHeartsFlag = isUnlimited;
  m_timerText->SetColor(isUnlimited ? m_eventColor1 : m_regularColor1);
  m_timerText->SetLowerColor(isUnlimited ? m_eventColor2 : m_regularColor2);
  m_timerText->SetOutlineColor(isUnlimited ? m_eventOutlineColor : m_regularOutlineColor);
}

}  // namespace game
