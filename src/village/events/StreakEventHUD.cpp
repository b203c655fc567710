/*
 * Puts a streak event on its village button and passes the clicks on. Init takes the event, from
 * OnStart the active one, and turns the object on or off by it. From then on OnFixedUpdate
 * compares the time left with what was last written and renews the label where they differ.
 */
#include "village/events/StreakEventHUD.h"

#include "engine/canvas/Button.h"
#include "events/streak/StreakEventsManager.h"
#include "foundation/texts/Localization.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/widgets/OptionalParts.h"
#include "village/hud/PlayButtonHud.h"

namespace game {

ENGINE_COMPONENT(StreakEventHUD);

void StreakEventHUD::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_timerText", m_timerText);
  f("m_hudButton", m_hudButton);
  f("m_mainPlayButtonHud", m_mainPlayButtonHud);
}

// It has its place from the start, and pushes no other button aside later.
void StreakEventHUD::OnStart() {
  Init(StreakEventsManager::GetActiveEvent());
}

void StreakEventHUD::Init(const std::optional<StreakEventData>& event) {
  m_streakEventData = event;
  // Who takes no part counts as step 0, so the Play button gets a level even without an event.
  const int step = StreakEventsManager::TakesPart() ? VuvavedSaveService::Record()->currentStreakProgress : 0;
  if (m_mainPlayButtonHud) m_mainPlayButtonHud->UpdateStreakLevel(step);
  Object().SetActive(event.has_value());
  if (event) ShowTimeLeft();
}

void StreakEventHUD::OnEnable() {
  if (m_hudButton) m_hudButton->Clicked.Add(this, &StreakEventHUD::HandleClick);
}

void StreakEventHUD::OnDisable() {
  if (m_hudButton) m_hudButton->Clicked.Remove(this, &StreakEventHUD::HandleClick);
}

void StreakEventHUD::HandleClick() {
  if (m_streakEventData) ClickEvent();
}

// When the time is up, shownTime_ stays empty and the label is written at each step.
void StreakEventHUD::OnFixedUpdate() {
  // The word for an ended event follows the language.
  if (m_streakEventData && (!shownTime_ || m_streakEventData->TimeRemaining() != shownTime_)) ShowTimeLeft();
}

// Needs an event in m_streakEventData; both callers look first.
void StreakEventHUD::ShowTimeLeft() {
  shownTime_ = m_streakEventData->TimeRemaining();
  SetLabel(m_timerText,
           shownTime_ ? m_streakEventData->TimeRemainingText() : Localization::GetText("Expired"));
}

}  // namespace game
