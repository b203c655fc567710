#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/machine/DateTime.h"

namespace game {

// The look of the map.
enum class MinimapEventType {
  None,
  Generic,
  Fall,
  Winter,
  Halloween,
  Long,
  LongSeasonal,
  LongSeasonalValentines,
  LongSummer,
  LongAutumn,
};

// A timed event with a map of its own.
struct MinimapEventData {
  // No event has dates yet.
  std::optional<engine::DateTime> parsedStartTime() const { return std::nullopt; }
  bool isActive() const { return false; }
  // The character or decoration at the end of its map; empty for none.
  const std::string& GetNpcReward() const { return npcReward; }

  MinimapEventType type = MinimapEventType::None;
  int requiredLevel = 0;
  int numberOfLevels = 0;
  std::string ID;
  std::string npcReward;
  std::vector<std::string> levelsFileList;
  std::string eventPreLevelBlurb_id;
  // The content files that it needs, by the role under which its art looks them up: "UIAtlas", "UITxt".
  engine::OrderedMap<std::string, std::string> filesToDownload;
};

}  // namespace game
