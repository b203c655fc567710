/*
 * Switches between the main pane and the minimap pane by hiding both and then activating the one
 * asked for.
 */
#include "tools/eventseditor/EventsEditorToolManager.h"

#include "engine/canvas/Button.h"
#include "tools/eventseditor/MinimapEventsPaneManager.h"

namespace game {

ENGINE_COMPONENT(EventsEditorToolManager);

void EventsEditorToolManager::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_mainPane", m_mainPane);
  f("m_minimapPaneManager", m_minimapPaneManager);
  f("m_minimapPaneButton", m_minimapPaneButton);
  f("m_minimapPaneCloseButton", m_minimapPaneCloseButton);
}

void EventsEditorToolManager::Initialize() {
  OpenPanel(PaneType::MainPane);
  // Either button may be missing; the panes can still be switched through OpenPanel.
  if (m_minimapPaneButton)
    m_minimapPaneButton->Clicked.Add(this, [this] { OpenPanel(PaneType::MinimapEventsPane); });
  if (m_minimapPaneCloseButton)
    m_minimapPaneCloseButton->Clicked.Add(this, [this] { OpenPanel(PaneType::MainPane); });
}

void EventsEditorToolManager::HideAllPanes() {
  m_mainPane->SetActive(false);
  m_minimapPaneManager->Object().SetActive(false);
}

void EventsEditorToolManager::OpenPanel(PaneType pane) {
  HideAllPanes();
  if (pane == PaneType::MainPane) return m_mainPane->SetActive(true);
  m_minimapPaneManager->Object().SetActive(true);
  // Runs at every opening and not just the first, after the pane has been activated, so the pane
  // starts from freshly initialized data each time.
  m_minimapPaneManager->InitializeData();
}

}  // namespace game
