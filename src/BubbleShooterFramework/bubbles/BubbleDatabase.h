#pragma once

#include <map>

#include "BubbleShooterFramework/board/IBoard.h"
#include "engine/resources/Asset.h"

namespace shooter {

// The templates of all kinds of bubbles: Bubbles/<the kind's name>.
class BubbleDatabase : public engine::DataAsset, public IBubbleDatabase {
 public:
  BubbleDatabase();
  std::shared_ptr<engine::Template> GetBubblePrefab(BubbleType bubbleType) const override;
  void Fields(engine::Fields&) override {}

 private:
  std::map<BubbleType, std::shared_ptr<engine::Template>> templates_;
};

}  // namespace shooter
