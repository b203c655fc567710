/*
 * Holds an icon key as a component field and hands it out.
 */
#include "tools/editor/panels/NeedLevelEditorIcon.h"

namespace game {

ENGINE_COMPONENT(NeedLevelEditorIcon);

void NeedLevelEditorIcon::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_iconKey", m_iconKey);
}

}  // namespace game
