#include "level/popups/QuitWarningPopups.h"

#include "engine/canvas/Button.h"
#include "foundation/texts/Localization.h"
#include "foundation/texts/Strings.h"
#include "ui/texts/UITextLocalizer.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(LoseHeartWarningPopup);
ENGINE_COMPONENT(MinimapLoseProgressWarningPopup);

void LoseHeartWarningPopup::Fields(engine::Fields& f) {
  ConfirmCancelPopup::Fields(f);
  f("m_unlimitedHeartsObject", m_unlimitedHeartsObject);
  f("m_normalHeartsObject", m_normalHeartsObject);
  f("m_topBodyText", m_topBodyText);
  f("m_goBackButton", m_goBackButton);
}

void LoseHeartWarningPopup::UpdateData(bool isUnlimitedHeartsActive, bool isStreakActive) {
  m_isUnlimitedHeartsActive = isUnlimitedHeartsActive;
  m_isStreakActive = isStreakActive;
}

void LoseHeartWarningPopup::OnEnable() {
  ConfirmCancelPopup::OnEnable();
  if (m_goBackButton) m_goBackButton->Clicked.Add(this, &LoseHeartWarningPopup::GoBack);
}

void LoseHeartWarningPopup::OnDisable() {
  if (m_goBackButton) m_goBackButton->Clicked.Remove(this, &LoseHeartWarningPopup::GoBack);
  ConfirmCancelPopup::OnDisable();
}

void LoseHeartWarningPopup::OnIntroStart() {
  ConfirmCancelPopup::OnIntroStart();
  SetShown(m_normalHeartsObject, !m_isUnlimitedHeartsActive);
  SetShown(m_unlimitedHeartsObject, m_isUnlimitedHeartsActive);
  const bool costsNothing = m_isUnlimitedHeartsActive && !m_isStreakActive;
  const char* id = m_isUnlimitedHeartsActive ? "QuitWarning_Streak"
                   : m_isStreakActive        ? LOSE_STREAK_TEXT_KEY
                                             : LOSE_LIFE_TEXT_KEY;
  SetLabel(m_topBodyText, costsNothing ? "" : Localization::GetText(id));
}

void MinimapLoseProgressWarningPopup::Fields(engine::Fields& f) {
  ConfirmCancelPopup::Fields(f);
  f("m_messageTextLocalizer", m_messageTextLocalizer);
}

void MinimapLoseProgressWarningPopup::OnIntroStart() {
  ConfirmCancelPopup::OnIntroStart();
  m_messageTextLocalizer->RefreshText();
  if (engine::Text* message = m_messageTextLocalizer->text())
    message->SetText(Replace(message->GetText(), "[x]", std::to_string(m_levelsToGo)));
}

}  // namespace game
