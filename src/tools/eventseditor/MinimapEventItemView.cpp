/*
 * Shows an event's id in a row of the list and ties the row's two buttons straight to its
 * view-model, which therefore has to live as long as they can be clicked.
 */
#include "tools/eventseditor/MinimapEventItemView.h"

#include "engine/canvas/Button.h"
#include "engine/canvas/Text.h"
#include "events/minimap/MinimapEventData.h"

namespace game {

ENGINE_COMPONENT(MinimapEventItemView);

void MinimapEventItemView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_eventId", m_eventId);
  f("m_editButton", m_editButton);
  f("m_deleteButton", m_deleteButton);
}

void MinimapEventItemView::RefreshView() {
  IMinimapEventItemViewModel* model = ViewModel();
  const bool isEditable = model && model->IsEditable();
  m_eventId->SetText(model ? model->EventData().ID : "");
  // Cleared before each wiring, or a second refresh would make one click act twice.
  for (engine::Button* button : {m_editButton.Get(), m_deleteButton.Get()}) {
    button->Clicked.Clear();
    button->Object().SetActive(isEditable);
  }
  if (!isEditable) return;
  m_editButton->Clicked.Add(model, &IMinimapEventItemViewModel::HandleEditButtonClick);
  m_deleteButton->Clicked.Add(model, &IMinimapEventItemViewModel::HandleDeleteButtonClick);
}

}  // namespace game
