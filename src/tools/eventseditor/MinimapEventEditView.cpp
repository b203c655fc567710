/*
 * Shows one event in input fields, date pickers and a list of themes, and writes it back in two
 * ways. A chosen theme goes into the event at once through the themes component; the other entries
 * reach it together when Save hands them to the view-model. Handlers are attached only while the
 * form is switched on, so the view-model is set before that.
 */
#include "tools/eventseditor/MinimapEventEditView.h"

#include "engine/canvas/Button.h"
#include "engine/canvas/Dropdown.h"
#include "engine/canvas/InputField.h"
#include "engine/data/Format.h"
#include "events/minimap/MinimapEventData.h"
#include "tools/eventseditor/DatePickerHelper.h"
#include "tools/eventseditor/MinimapEventThemes.h"

namespace game {

ENGINE_COMPONENT(MinimapEventEditView);

void MinimapEventEditView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_minimapThemes", m_minimapThemes);
  f("m_closeButton", m_closeButton);
  f("m_saveButton", m_saveButton);
  f("m_eventIdInputField", m_eventIdInputField);
  f("m_minVersionInputField", m_minVersionInputField);
  f("m_requiredLevelInputField", m_requiredLevelInputField);
  f("m_hoursBeforeComingSoonInputField", m_hoursBeforeComingSoonInputField);
  f("m_startTime", m_startTime);
  f("m_endTime", m_endTime);
  f("m_themesDropdown", m_themesDropdown);
  f("art", art_);
  f("numberProblem", numberProblem_);
}

void MinimapEventEditView::Methods(engine::Methods& m) {
  m("ApplyShownTheme", &MinimapEventEditView::ApplyShownTheme);
}

void MinimapEventEditView::OnEnable() {
  m_closeButton->Clicked.Add(this, &MinimapEventEditView::CloseButtonAction);
  m_saveButton->Clicked.Add(this, &MinimapEventEditView::SaveButtonAction);
  m_themesDropdown->ValueChanged.Add(this, &MinimapEventEditView::HandleThemeValueChanged);
}

// The guards let this run when a button or the list is already gone.
void MinimapEventEditView::OnDisable() {
  if (m_closeButton) m_closeButton->Clicked.Clear();
  if (m_saveButton) m_saveButton->Clicked.Clear();
  if (m_themesDropdown) m_themesDropdown->ValueChanged.Clear();
}

void MinimapEventEditView::SetDisplay() {
  if (!ViewModel()) return;
  const MinimapEventData& event = ViewModel()->EventData();
  m_eventIdInputField->SetText(event.ID);
  m_minVersionInputField->SetText(event.minVersion);
  m_requiredLevelInputField->SetText(std::to_string(event.requiredLevel));
  m_hoursBeforeComingSoonInputField->SetText(std::to_string(event.hoursBeforeComingSoon));
  // A date that can't be read is shown as the default DateTime.
  m_startTime->UpdateDateTime(ReadEventDate(event.startDateTime).value_or(engine::DateTime()));
  m_endTime->UpdateDateTime(ReadEventDate(event.endDateTime).value_or(engine::DateTime()));
  numberProblem_->SetActive(false);

  const std::vector<std::string> names = m_minimapThemes->GetAllThemeNames();
  // The place among the names is the option's number: with themes A, B and C, an event with B's
  // files gives 1. Without a match the list keeps what SetOptions left, and the text from ShowArt
  // tells that there is no theme.
  const auto own = std::ranges::find(names, m_minimapThemes->GetThemeNameBasedOnEventData(event));
  m_themesDropdown->SetOptions(names);
  if (own != names.end()) m_themesDropdown->SetValue(static_cast<int>(own - names.begin()));
  ShowArt();
}

void MinimapEventEditView::ShowArt() {
  const MinimapEventData& event = ViewModel()->EventData();
  const std::string theme = m_minimapThemes->GetThemeNameBasedOnEventData(event);
  art_->SetText(engine::Format("Its map is {0}, and it has {1}.", engine::EnumName(event.type),
                               theme.empty() ? "no theme" : "the theme " + theme));
}

void MinimapEventEditView::HandleThemeValueChanged(int option) {
  const std::vector<std::string>& names = m_themesDropdown->Options();
  // A negative option becomes a huge number in the cast, so this one comparison turns away -1 as
  // well as a number past the end.
  if (!ViewModel() || static_cast<std::size_t>(option) >= names.size()) return;
  m_minimapThemes->ModifyEventDataBasedOnTheme(names[static_cast<std::size_t>(option)],
                                               ViewModel()->EventData());
  // Works the theme out from the event again, so the text tells what the event has even if the
  // choice left it unchanged.
  ShowArt();
}

void MinimapEventEditView::ApplyShownTheme() {
  HandleThemeValueChanged(m_themesDropdown->Value());
}

void MinimapEventEditView::SaveButtonAction() {
  if (!ViewModel()) return;
  // The order is that of Entries. All six are strings, so a swap would compile unnoticed.
  const bool isSaved = ViewModel()->ValidateAndSaveData(
      {m_eventIdInputField->GetText(), m_minVersionInputField->GetText(),
       m_requiredLevelInputField->GetText(), m_hoursBeforeComingSoonInputField->GetText(),
       m_startTime->DateText(), m_endTime->DateText()});
  // After a successful save the pane has closed this form and destroyed its view-model, so only
  // the view's own object is used here.
  numberProblem_->SetActive(!isSaved);
}

void MinimapEventEditView::CloseButtonAction() {
  if (ViewModel()) ViewModel()->HandleCloseButtonClicked();
}

}  // namespace game
