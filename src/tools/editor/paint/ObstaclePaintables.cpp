/*
 * Paints items, cauldrons, blast bubbles and duplicators, and gives them the settings stored in
 * the tool. The cauldron and the two blast tools call FindOrPlace and then apply their settings to
 * the bubble it returns, whether that was found or new. The item tool instead fills in a fresh
 * bubble and discards it if the same item is already there. The duplicator tool changes only how
 * its bubble is put into the cell.
 */
#include "tools/editor/paint/ObstaclePaintables.h"

#include "engine/base/Log.h"
#include "engine/canvas/ImageView.h"
#include "engine/objects/GameObject.h"
#include "engine/render/Sprite.h"
#include "rules/blasts/PrimeExplodeBubble.h"
#include "rules/blasts/ThreeWayBlastBubble.h"
#include "rules/bubbles/VuvavedMagicCauldronBubble.h"
#include "rules/rescues/ItemBubble.h"
#include "tools/editor/LevelEditor.h"

namespace game {

using engine::Log;
using shooter::IBubble;
using shooter::VectorHex;

ENGINE_COMPONENT(ItemBubblePaintable);
ENGINE_COMPONENT(MagicCauldronBubblePaintable);
ENGINE_COMPONENT(PrimeExplodeBubblePaintable);
ENGINE_COMPONENT(ThreeWayBlastBubblePaintable);
ENGINE_COMPONENT(VuvavedDuplicatorBubblePaintable);

namespace {

// Looks at layer 0 only, and an empty cell counts as not holding the type.
bool Holds(const LevelEditor& levelEditor, VectorHex cell, shooter::BubbleType type) {
  const IBubble* bubble = levelEditor.Board().GetCell(cell, 0);
  return bubble && bubble->GetBubbleType() == type;
}

// Tells apart two causes of a failed cast: a bubble on the board with the right type but another
// class, or a tool that supplies the wrong class.
void ReportWrongClass(bool wasThere, const std::string& expected) {
  Log::Error((wasThere ? "How did we get a matching bubble but it's not a "
                       : "How are we trying to put down something that is not a ") +
             expected + "?");
}

}  // namespace

void ItemBubblePaintable::Fields(engine::Fields& f) {
  BubblePaintable::Fields(f);
  f("itemId", itemId);
}

// A tool without an item keeps its name and picture.
void ItemBubblePaintable::OnCreate() {
  BubblePaintable::OnCreate();
  if (itemId.empty()) return;
  Object().SetName("ItemBubblePaintable-" + itemId);
  // The search also covers the button's own object, so an image there is skipped. The first image
  // on a child gets the sprite and ends the method, which means the warning is reached only when
  // there is none.
  for (engine::ImageView* image : Object().GetAllInChildren<engine::ImageView>())
    if (&image->Object() != &Object())
      return image->SetSprite(engine::Load<engine::Sprite>("MissionItemSprites/" + itemId));
  Log::Warning("ItemBubblePaintable could not find a child Image.");
}

void ItemBubblePaintable::OnClick(LevelEditor& levelEditor, VectorHex gridPosition) {
  auto* bubble = GetBubbleAs<ItemBubble>(levelEditor);
  if (!bubble) return Log::Error("null itemBubble. Cannot add to the board.");
  bubble->item = itemId;
  // The fresh bubble is needed before this lookup, since it tells which layer to search.
  const auto* there = dynamic_cast<ItemBubble*>(levelEditor.Board().GetCell(gridPosition, bubble->Layer()));
  // A different item is replaced, but for the same one the board stays as it is and the unused
  // bubble is given back.
  if (there && there->item == itemId) return Discard(bubble);
  SetCell(levelEditor.Board(), gridPosition, *bubble);
}

void MagicCauldronBubblePaintable::Fields(engine::Fields& f) {
  BubblePaintable::Fields(f);
  f("m_cauldronRadius", m_cauldronRadius);
  f("m_isActive", m_isActive);
}

void MagicCauldronBubblePaintable::OnClick(LevelEditor& levelEditor, VectorHex gridPosition) {
  // A null result or one of another class ends the click without applying the settings.
  if (auto* cauldron = dynamic_cast<VuvavedMagicCauldronBubble*>(FindOrPlace(levelEditor, gridPosition)))
    cauldron->UpdateAttributes(m_cauldronRadius, m_isActive);
}

void PrimeExplodeBubblePaintable::Fields(engine::Fields& f) {
  BubblePaintable::Fields(f);
  f("primed", primed);
}

void PrimeExplodeBubblePaintable::OnClick(LevelEditor& levelEditor, VectorHex gridPosition) {
  // Has to be read before FindOrPlace, after which a found bubble and a new one can't be told
  // apart. It only selects the wording of the error.
  const bool wasThere = Holds(levelEditor, gridPosition, bubbleType);
  auto* bubble = dynamic_cast<PrimeExplodeBubble*>(FindOrPlace(levelEditor, gridPosition));
  if (!bubble) return ReportWrongClass(wasThere, "PrimeExplodeBubble");
  bubble->SetPrimed(primed);
}

void ThreeWayBlastBubblePaintable::Fields(engine::Fields& f) {
  BubblePaintable::Fields(f);
  f("m_blastIndex", m_blastIndex);
  f("m_rotationDirection", m_rotationDirection);
}

void ThreeWayBlastBubblePaintable::OnClick(LevelEditor& levelEditor, VectorHex gridPosition) {
  // Taken before the placement for the same reason as in the primed tool.
  const bool wasThere = Holds(levelEditor, gridPosition, bubbleType);
  auto* bubble = dynamic_cast<ThreeWayBlastBubble*>(FindOrPlace(levelEditor, gridPosition));
  if (!bubble) return ReportWrongClass(wasThere, "ThreeWayBlastBubble");
  bubble->SetRotationDirection(m_rotationDirection);
  bubble->SetBlastIndex(m_blastIndex);
}

// Empties the cell on its own account, then passes layer 1 to the board explicitly instead of the
// bubble's own layer. The class overrides nothing else, so the rest of a click is the base tool's.
void VuvavedDuplicatorBubblePaintable::SetCell(shooter::IBoard& board, VectorHex gridPosition,
                                               IBubble& bubble) {
  RemoveBubbles(board, gridPosition);
  Log::Info("Setting VuvavedDuplicatorBubble to layer " + std::to_string(bubble.Layer()));
  board.SetCell(gridPosition, &bubble, 1);
}

}  // namespace game
