#pragma once

#include "BubbleShooterFramework/board/IBoard.h"
#include "engine/resources/Template.h"

namespace shooter {

// The templates of all kinds of bubbles.
class BubbleDatabase : public engine::DataAsset, public IBubbleDatabase {
 public:
  std::shared_ptr<engine::Template> GetBubblePrefab(BubbleType bubbleType) const override {
    const auto* prefab = m_bubblePrefabs.Find(bubbleType);
    return prefab ? *prefab : nullptr;
  }
  void Fields(engine::Fields& fields) override { fields("m_bubblePrefabs", m_bubblePrefabs); }

 private:
  engine::OrderedMap<BubbleType, std::shared_ptr<engine::Template>> m_bubblePrefabs;
};

}  // namespace shooter
