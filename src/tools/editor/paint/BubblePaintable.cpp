/*
 * Paints a bubble by making it first and deciding afterwards. GetBubble takes an instance from the
 * pool and binds it to the board, and FindOrPlace compares it with what lies on its layer. The
 * instance is then either placed through SetCell or discarded, so none is left over.
 */
#include "tools/editor/paint/BubblePaintable.h"

#include "BubbleShooterFramework/bubbles/ColoredBubble.h"
#include "engine/base/Log.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/pool/PoolManager.h"
#include "tools/editor/LevelEditor.h"

namespace game {

using shooter::BubbleType;
using shooter::IBoard;
using shooter::IBubble;
using shooter::VectorHex;

ENGINE_COMPONENT(BubblePaintable);

void BubblePaintable::Fields(engine::Fields& f) {
  BasePaintable::Fields(f);
  f("bubbleType", bubbleType);
}

void BubblePaintable::OnClick(LevelEditor& levelEditor, VectorHex gridPosition) {
  FindOrPlace(levelEditor, gridPosition);
}

IBubble* BubblePaintable::FindOrPlace(LevelEditor& levelEditor, VectorHex gridPosition) {
  // Only a bubble knows the layer of its kind.
  IBubble* bubble = GetBubble(levelEditor);
  if (!bubble) return nullptr;
  IBubble* there = levelEditor.Board().GetCell(gridPosition, bubble->Layer());
  if (there && there->GetBubbleType() == bubble->GetBubbleType()) {
    // The new bubble served only to tell its layer, and would stay in the world without a cell.
    Discard(bubble);
    return there;
  }
  SetCell(levelEditor.Board(), gridPosition, *bubble);
  return bubble;
}

shooter::ColoredBubble* BubblePaintable::ColoredBubbleAt(const LevelEditor& levelEditor,
                                                         VectorHex gridPosition) {
  // An empty cell gives null here, just like a bubble of another class.
  return dynamic_cast<shooter::ColoredBubble*>(levelEditor.Board().GetCell(gridPosition, 0));
}

void BubblePaintable::SetCell(IBoard& board, VectorHex gridPosition, IBubble& bubble) {
  // For a plain coloured bubble this is skipped, so what lies on the other layers of the cell
  // survives.
  if (bubble.GetBubbleType() != BubbleType::NormalColored) RemoveBubbles(board, gridPosition);
  ReplaceOnLayer(board, gridPosition, bubble);
}

IBubble* BubblePaintable::GetBubble(LevelEditor& levelEditor, BubbleType type) {
  const auto prefab = levelEditor.BubbleDatabase().GetBubblePrefab(type);
  engine::GameObject* object = prefab ? shooter::PoolManager::GetInstance(prefab) : nullptr;
  IBubble* bubble = object ? object->Get<IBubble>() : nullptr;
  if (!bubble) {
    engine::Log::Error("Unable to get bubble type " + std::to_string(static_cast<int>(type)));
    return nullptr;
  }
  bubble->SetBoard(&levelEditor.Board());
  // FindOrPlace compares types, so the bubble must carry the type asked for, whatever its template
  // says.
  bubble->SetBubbleType(type);
  return bubble;
}

void BubblePaintable::Discard(IBubble* bubble) {
  // Null is accepted, so GetBubbleAs can pass on the result of a failed GetBubble.
  if (bubble) engine::DestroyNow(&bubble->GetGameObject());
}

}  // namespace game
