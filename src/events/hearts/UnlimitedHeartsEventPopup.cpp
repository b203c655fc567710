#include "events/hearts/UnlimitedHeartsEventPopup.h"

#include "foundation/texts/TimeSpanExtensions.h"
#include "playerdata/lives/HeartService.h"
#include "ui/texts/UITextLocalizer.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(UnlimitedHeartsEventPopup);

void UnlimitedHeartsEventPopup::Fields(engine::Fields& f) {
  ConfirmPopup::Fields(f);
  f("m_timerText", m_timerText);
  f("m_descTextLocalizer", m_descTextLocalizer);
}

void UnlimitedHeartsEventPopup::Init(HeartService* heartService, std::string messageLocalizationId) {
  m_heartService = heartService;
  m_messageLocalizationId = std::move(messageLocalizationId);
}

void UnlimitedHeartsEventPopup::OnIntroStart() {
  ConfirmPopup::OnIntroStart();
  m_descTextLocalizer->SetId(m_messageLocalizationId);
}

void UnlimitedHeartsEventPopup::OnUpdate() {
  ConfirmPopup::OnUpdate();
  if (!IsOn() || !m_heartService) return;
  UpdateCountdownText();
  if (!m_heartService->UnlimitedHeartsTimeLeft() && !IsUnderWay()) OnConfirmClicked();
}

void UnlimitedHeartsEventPopup::UpdateCountdownText() {
  SetLabel(m_timerText, TimeLeftText(m_heartService->UnlimitedHeartsTimeLeft().value_or(engine::TimeSpan())));
}

}  // namespace game
