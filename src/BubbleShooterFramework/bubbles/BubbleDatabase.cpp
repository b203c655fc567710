#include "BubbleShooterFramework/bubbles/BubbleDatabase.h"

#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"

namespace shooter {

ENGINE_DATA_ASSET(BubbleDatabase);

BubbleDatabase::BubbleDatabase() {
  for (const auto& [name, number] : EnumTableOf(BubbleType{}).Entries()) {
    const std::string path = "Bubbles/" + std::string(name);
    auto& found = templates_[static_cast<BubbleType>(number)] = engine::Load<engine::Template>(path);
    if (!found) game::LogIt::Error("BubbleDatabase", "There is no template " + path);
  }
}

std::shared_ptr<engine::Template> BubbleDatabase::GetBubblePrefab(BubbleType bubbleType) const {
  const auto found = templates_.find(bubbleType);
  return found == templates_.end() ? nullptr : found->second;
}

}  // namespace shooter
