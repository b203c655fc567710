/*
 * Turns a type and saved data into a pooled bubble that knows its board, and takes such bubbles
 * back.
 */
#include "BubbleShooterFramework/bubbles/BubbleFactory.h"

#include "engine/objects/GameObject.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "foundation/pool/PoolManager.h"

namespace shooter {

IBubble* MakeBubble(const IBubbleDatabase& bubbleDatabase, BubbleType bubbleType, const SaveData& saveData,
                    IBoard* board) {
  std::shared_ptr<engine::Template> prefab = bubbleDatabase.GetBubblePrefab(bubbleType);
  if (!prefab) {
    game::LogIt::Warn("BubbleFactory", "There is no bubble of type " + engine::EnumName(bubbleType));
    // The type changes along with the template, so the bubble reports Unsupported and not the type
    // asked for.
    bubbleType = BubbleType::Unsupported;
    prefab = bubbleDatabase.GetBubblePrefab(bubbleType);
  }
  engine::GameObject* object = PoolManager::GetInstance(prefab);
  auto* bubble = object ? object->Get<IBubble>() : nullptr;
  if (!bubble) return nullptr;
  // Board and type are set first, so both are in place while Load reads the saved values.
  bubble->SetBoard(board);
  bubble->SetBubbleType(bubbleType);
  bubble->Load(saveData);
  return bubble;
}

void ReturnToPool(IBubble* bubble) {
  PoolManager::PoolObject(&bubble->GetGameObject());
}

}  // namespace shooter
