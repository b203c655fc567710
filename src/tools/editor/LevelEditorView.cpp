/*
 * Hands its view-model on to the tools panel and the board view whenever it is refreshed, so that
 * they work on the same state, and sends the history keys to it on each update.
 */
#include "tools/editor/LevelEditorView.h"

#include "tools/editor/InputHelper.h"

namespace game {

ENGINE_COMPONENT(LevelEditorView);

void LevelEditorView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_rightToolsPanelView", m_rightToolsPanelView);
  f("m_boardView", m_boardView);
}

void LevelEditorView::OnUpdate() {
  if (!ViewModel() || !InputHelper::WasPressed(engine::Key::Z)) return;
  if (InputHelper::Shift())
    ViewModel()->Redo();
  else
    ViewModel()->Undo();
}

void LevelEditorView::RefreshView() {
  if (m_rightToolsPanelView) m_rightToolsPanelView->SetViewModel(ViewModel());
  if (m_boardView) m_boardView->SetViewModel(ViewModel());
}

}  // namespace game
