/*
 * Shows the icons of the editor's two active tools in two image slots, once at the start and again
 * whenever the editor reports a change.
 */
#include "tools/editor/panels/InkSlots.h"

#include "engine/canvas/ImageView.h"
#include "engine/objects/World.h"
#include "tools/editor/LevelEditor.h"
#include "tools/editor/paint/IPaintable.h"
#include "tools/editor/panels/LevelEditorIconDatabase.h"

namespace game {

ENGINE_COMPONENT(InkSlots);

void InkSlots::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("levelEditor", levelEditor);
  f("slot1Image", slot1Image);
  f("slot2Image", slot2Image);
}

void InkSlots::OnStart() {
  if (!levelEditor) levelEditor = engine::FindFirst<LevelEditor>();
  // Without an editor there is nothing to follow, and the slots keep the look they have.
  if (!levelEditor) return;
  levelEditor->ActivePaint1Changed.Add(this, [this](IPaintable* tool) { Show(tool, *slot1Image); });
  levelEditor->ActivePaint2Changed.Add(this, [this](IPaintable* tool) { Show(tool, *slot2Image); });
  // The events cover later changes only, so tools that are already active are shown here.
  Show(levelEditor->ActivePaint1(), *slot1Image);
  Show(levelEditor->ActivePaint2(), *slot2Image);
}

void InkSlots::Show(IPaintable* tool, engine::ImageView& slot) const {
  slot.SetSprite(tool ? levelEditor->iconDatabase->GetIcon(tool->IconKey()) : nullptr);
  // With no tool, or if the lookup yields null, the image is switched off rather than left on
  // without a sprite.
  slot.SetEnabled(slot.GetSprite() != nullptr);
}

}  // namespace game
