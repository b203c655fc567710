/*
 * Turns the table into rows, with one view-model and one instantiated object per event, and opens
 * one form at a time. Rows and form call back into the pane, and a deletion or a save ends in
 * RefreshView, which builds the whole list anew. It may therefore run inside a click of the very
 * row or form that it destroys.
 */
#include "tools/eventseditor/MinimapEventsPaneView.h"

#include "engine/canvas/Button.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "events/minimap/MinimapEventDatabase.h"
#include "foundation/logging/LogIt.h"
#include "tools/eventseditor/CDNEventsEditorTool.h"
#include "tools/eventseditor/MinimapEventEditView.h"
#include "tools/eventseditor/MinimapEventItemView.h"

namespace game {

ENGINE_COMPONENT(MinimapEventsPaneView);

void MinimapEventsPaneView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("rowTemplate", rowTemplate_);
  f("m_scrollContentParent", m_scrollContentParent);
  f("m_minimapEventEditView", m_minimapEventEditView);
  f("m_publishButton", m_publishButton);
}

void MinimapEventsPaneView::OnEnable() {
  m_publishButton->Clicked.Add(this, &MinimapEventsPaneView::Publish);
  m_publishButton->SetInteractable(ViewModel());
}

void MinimapEventsPaneView::OnDisable() {
  if (m_publishButton) m_publishButton->Clicked.Remove(this, &MinimapEventsPaneView::Publish);
}

void MinimapEventsPaneView::Publish() {
  if (ViewModel()) ViewModel()->HandlePublishButtonClicked();
}

void MinimapEventsPaneView::RefreshView() {
  // Form and rows hold references to events, so both go before the sort moves those events about.
  HandleCloseEditEventAction();
  RemoveRows();
  m_publishButton->SetInteractable(ViewModel());
  if (!ViewModel()) return;
  MinimapEventDatabase& database = ViewModel()->CurrentEventDatabase();
  const bool isEditable = ViewModel()->CDNTool().CurrentCdnEnvironment() != CDNEnvironment::Production;
  // A saved form may have changed a start date, so the order is made anew.
  SortNewestFirst(database);
  for (MinimapEventCohort& cohort : database.EditCohorts())
    for (MinimapEventData& event : cohort.minimapEvents) AddRow(event, isEditable);
}

void MinimapEventsPaneView::RemoveRows() {
  // The loop walks a copy, so changes to the list of children can't disturb it.
  for (engine::GameObject* row : std::vector(m_scrollContentParent->Children())) {
    // It lasts until the end of the frame, and would take room meanwhile.
    row->SetActive(false);
    engine::Destroy(row);
  }
  rows_.clear();
}

void MinimapEventsPaneView::AddRow(MinimapEventData& event, bool isEditable) {
  LogIt::Dromik("Found minimap event :" + event.ID);
  // Held by pointer, so the model keeps its address while rows_ grows; the row's view refers to
  // it.
  auto& model = *rows_.emplace_back(std::make_unique<MinimapEventItemViewModel>(event, isEditable));
  model.EditButtonAction = std::bind_front(&MinimapEventsPaneView::EditButtonAction, this);
  model.DeleteButtonAction = std::bind_front(&MinimapEventsPaneView::DeleteButtonAction, this);
  engine::GameObject& row = engine::Instantiate(rowTemplate_, m_scrollContentParent.Get());
  row.SetName(event.ID);
  row.Get<MinimapEventItemView>()->SetViewModel(&model);
}

void MinimapEventsPaneView::DeleteButtonAction(const std::string& minimapId) {
  if (ViewModel()) ViewModel()->RemoveEventFromDatabase(minimapId);
}

void MinimapEventsPaneView::EditButtonAction(MinimapEventData& event) {
  HandleCloseEditEventAction();
  form_ = std::make_unique<MinimapEventEditViewModel>(event);
  form_->SaveDataAction = std::bind_front(&MinimapEventsPaneView::HandleSaveDataAction, this);
  form_->CloseButtonAction = std::bind_front(&MinimapEventsPaneView::HandleCloseEditEventAction, this);
  // Set while the form is off, so filling the list of themes sets off no handler that would write
  // a theme into the event.
  m_minimapEventEditView->SetViewModel(form_.get());
  m_minimapEventEditView->Object().SetActive(true);
}

// RefreshView calls this with no form open too, and reset then does nothing.
void MinimapEventsPaneView::HandleCloseEditEventAction() {
  m_minimapEventEditView->Object().SetActive(false);
  form_.reset();
}

}  // namespace game
