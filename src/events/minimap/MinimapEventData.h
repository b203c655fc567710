#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "engine/data/DateTime.h"
#include "events/schedule/EventDates.h"

namespace engine {
class Fields;
}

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
ENGINE_ENUM(MinimapEventType, None, Generic, Fall, Winter, Halloween, Long, LongSeasonal,
            LongSeasonalValentines, LongSummer, LongAutumn);

// What winning one level of the map pays.
struct MinimapRewardCheckpointData {
  static constexpr const char* WUMPLEBERRY_REWARD = "wumpleberry";

  // "{3,wumpleberry,10,20}". One that can't be read is logged.
  static std::optional<MinimapRewardCheckpointData> CreateFromString(std::string_view text);
  // Those that can be read, of several joined by "+". Nothing for an empty text.
  static std::optional<std::vector<MinimapRewardCheckpointData>> CreateListFromString(std::string_view text);
  std::string ToString() const;

  void Fields(engine::Fields& f);

  // The level's number, from 1.
  int levelIndex = -1;
  // Berries, or the name of a chest type.
  std::string rewardId;
  // For berries only.
  int minAmount = 0;
  int maxAmount = 0;
};

// A timed event with a map of its own.
struct MinimapEventData {
  static constexpr const char* DEFAULT_PLAYABLE_WUMPLE_ID = "Default";

  int numberOfLevels() const { return static_cast<int>(levelsFileList.size()); }
  // In UTC; nothing for a text that is no date.
  std::optional<engine::DateTime> parsedStartTime() const;
  std::optional<engine::DateTime> parsedEndTime() const;
  std::string ToString() const;

  void Fields(engine::Fields& f);

  std::string ID;
  // Of the game; empty for any.
  std::string minVersion;
  // Held against the highest completed level index + 1. A maxLevel of 0 is no limit.
  int requiredLevel = 0;
  int maxLevel = 0;
  std::string header_id;
  std::string eventFtueBlurb_id;
  std::string eventPreLevelBlurb_id;
  std::string eventTimeRunningOutBlurb_id;
  std::string facebookWinShare_id;
  std::string facebookWinImage_id;
  std::string startDateTime = kUnsetEventDate;
  std::string endDateTime = kUnsetEventDate;
  // Costumes, characters and decorations: the first that the player lacks is the prize.
  std::vector<std::string> rewardPool;
  std::vector<std::string> levelsFileList;
  int hoursBeforeComingSoon = 0;
  // The content files that it needs, by the role under which its art looks them up: "UIAtlas", "UITxt".
  engine::OrderedMap<std::string, std::string> filesToDownload;
  MinimapEventType type = MinimapEventType::None;
  // A loss sends the player back to the first level.
  bool isRoguelike = true;
  std::string playableWumpleId = DEFAULT_PLAYABLE_WUMPLE_ID;
  std::vector<MinimapRewardCheckpointData> rewardCheckpoints;
  bool showReward = true;
  // By scene, the atlases that it can't open without: file names without ".png" and ".txt".
  engine::OrderedMap<std::string, std::vector<std::string>> loadFilesBeforeSceneLoad;

  // A date is read once. A copy reads it anew, since its text may be changed.
  struct DateCache {
    DateCache() = default;
    DateCache(const DateCache&) noexcept {}
    DateCache& operator=(const DateCache&) { return date.reset(), *this; }
    std::optional<engine::DateTime> Of(const std::string& text) const;

    mutable std::optional<engine::DateTime> date;
  };
  DateCache m_parsedStartTime, m_parsedEndTime;
};

}  // namespace game
