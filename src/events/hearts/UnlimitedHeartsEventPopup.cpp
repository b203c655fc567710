/*
 * Shows how long lives stay unlimited. The message is chosen once, as the intro starts, while the
 * countdown is rewritten in each update for as long as the popup is on.
 */
#include "events/hearts/UnlimitedHeartsEventPopup.h"

#include "events/hearts/UnlimitedHeartsEventManager.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "playerdata/lives/HeartService.h"
#include "ui/popups/HudPopups.h"
#include "ui/texts/UITextLocalizer.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(UnlimitedHeartsEventPopup);

void UnlimitedHeartsEventPopup::Fields(engine::Fields& f) {
  ConfirmPopup::Fields(f);
  f("m_timerText", m_timerText);
  f("m_descTextLocalizer", m_descTextLocalizer);
}

engine::Routine UnlimitedHeartsEventPopup::Tell() {
  auto* popup = GetPopup<UnlimitedHeartsEventPopup>("UnlimitedHeartsEventPopup");
  if (popup) co_await ShowUntil(popup, popup->ConfirmEvent);
}

void UnlimitedHeartsEventPopup::OnIntroStart() {
  ConfirmPopup::OnIntroStart();
  const auto event = UnlimitedHeartsEventManager::GetCurrentEvent();
  // A one-off hour that was handed out before isn't found again here, but the default is the very
  // message that it carries.
  m_descTextLocalizer->SetId(event ? event->m_messageLocalizationId : kDefaultMessageId);
}

void UnlimitedHeartsEventPopup::OnUpdate() {
  ConfirmPopup::OnUpdate();
  if (!IsOn()) return;
  UpdateCountdownText();
  if (!HeartService::Any().UnlimitedHeartsTimeLeft() && !IsUnderWay()) OnConfirmClicked();
}

void UnlimitedHeartsEventPopup::UpdateCountdownText() {
  const std::optional<engine::TimeSpan> left = HeartService::Any().UnlimitedHeartsTimeLeft();
  // No time left is shown as a zero span, because OnUpdate() writes the label before it tests for
  // the end.
  SetLabel(m_timerText, ToColonSeparatedString(left.value_or(engine::TimeSpan())));
}

}  // namespace game
