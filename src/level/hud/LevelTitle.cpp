/*
 * Builds the title of a level and puts it on a label. TitleOfLevel chooses by the kind of game and
 * leaves events to EventLevelTitle, which works out how many levels remain.
 */
#include "level/hud/LevelTitle.h"

#include <algorithm>

#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "engine/canvas/Text.h"
#include "engine/data/Format.h"
#include "engine/objects/GameObject.h"
#include "events/minimap/MinimapEventManager.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

ENGINE_COMPONENT(LevelTitle);

namespace {

using Initializer = shooter::BaseGameInitializer;

constexpr int kLevelsOfUnknownEvent = 5;

}  // namespace

std::string EventLevelTitle() {
  MinimapEventManager* events = MinimapEventManager::Instance();
  const auto event = events ? events->GetActiveOrUpcomingEvent() : nullptr;
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  // With 5 levels and a progress of 2 this gives 3. A missing record counts as no progress.
  const int levelsLeft = (event ? event->numberOfLevels() : kLevelsOfUnknownEvent) -
                         (record ? record->activeMinimapEventProgress : 0);
  if (levelsLeft == 1) return Localization::GetText("Minimap_PreLevelPopup_1LevelLeft_Header");
  try {
    return engine::Format(Localization::GetText("Minimap_PreLevelPopup_Header"), levelsLeft);
  } catch (const std::exception& problem) {
    LogIt::Error("WumpleLevelInfoPopup", std::string("Format exception : ") + problem.what());
    return {};
  }
}

std::string TitleOfLevel(int levelIndex) {
  if (Initializer::isMinimapGame()) return EventLevelTitle();
  if (Initializer::isInfinityGame()) return Localization::GetText("BrunkosChallenge");
  // Indices start at 0, so 11 reads as 12, while -1 and 0 both read as 1.
  return Localization::GetText("Level") + " " + std::to_string(std::max(levelIndex, 0) + 1);
}

void LevelTitle::RefreshText() {
  if (engine::Text* label = ExpectLabel(*this, nullptr))
    label->SetText(TitleOfLevel(Initializer::LevelIndex()));
}

}  // namespace game
