/*
 * Loads a template for each named bubble type when constructed and hands them out by type. Loading
 * also checks each template, and mistakes are logged but stop nothing, so callers must be ready
 * for null.
 */
#include "BubbleShooterFramework/bubbles/BubbleDatabase.h"

#include <algorithm>

#include "BubbleShooterFramework/bubbles/IBubble.h"
#include "engine/objects/Component.h"
#include "engine/objects/GameObject.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"

namespace shooter {

ENGINE_DATA_ASSET(BubbleDatabase);

namespace {
bool IsBubble(const engine::Component* component) {
  return dynamic_cast<const IBubble*>(component);
}
}  // namespace

BubbleDatabase::BubbleDatabase() {
  for (const auto& [name, number] : EnumTableOf(BubbleType{}).Entries()) {
    const std::string path = "Bubbles/" + std::string(name);
    // Stored even when the load fails, so a type without a template gives null from
    // GetBubblePrefab, just as an unlisted number does. NormalColored, for example, is looked up
    // as Bubbles/NormalColored.
    auto& found = templates_[static_cast<BubbleType>(number)] = engine::Load<engine::Template>(path);
    if (!found) {
      game::LogIt::Error("BubbleDatabase", "There is no template " + path);
    } else if (const auto count = std::ranges::count_if(found->Root().Components(), IsBubble); count != 1) {
      game::LogIt::Error("BubbleDatabase", path + " holds " + std::to_string(count) +
                                               " bubbles. A class of its own \"replaces\" BaseBubble");
    }
  }
}

std::shared_ptr<engine::Template> BubbleDatabase::GetBubblePrefab(BubbleType bubbleType) const {
  const auto found = templates_.find(bubbleType);
  return found == templates_.end() ? nullptr : found->second;
}

}  // namespace shooter
