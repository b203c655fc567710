/*
 * Finds the scene's LevelEditor when it is first asked for and keeps the reference for later
 * calls.
 */
#include "tools/editor/panels/LevelEditorAutomator.h"

#include "engine/objects/World.h"
#include "tools/editor/LevelEditor.h"

namespace game {

ENGINE_COMPONENT(LevelEditorAutomator);

void LevelEditorAutomator::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_levelEditor", m_levelEditor);
}

LevelEditor* LevelEditorAutomator::Editor() {
  // A search that found nothing is repeated on the next call.
  if (!m_levelEditor) m_levelEditor = engine::FindFirst<LevelEditor>();
  return m_levelEditor.Get();
}

}  // namespace game
