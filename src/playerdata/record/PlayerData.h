#pragma once

#include <string>
#include <vector>

#include "engine/data/DateTime.h"

namespace engine {
class Fields;
}

namespace game {

// What a record holds of the player's lives.
struct IHeart {
  int hearts = 0;
  int extraHearts = 0;  // Beyond the limit. They are used first.
  engine::DateTimeOffset heartReplenishStartTime;
  // From the last grant on; older saves don't say from when.
  engine::DateTimeOffset unlimitedHeartsStartTime;
  engine::DateTimeOffset unlimitedHeartsEndTime;
};

struct IPlayerData {
  virtual ~IPlayerData() = default;

  // Decides the form in which the record is stored.
  virtual std::string Version() const = 0;
};

// What the record of any bubble shooter has.
struct PlayerData : IPlayerData, IHeart {
  PlayerData() = default;
  PlayerData(const PlayerData&) = default;
  PlayerData& operator=(const PlayerData&) = default;

  std::string Version() const override { return "0.1"; }

  // The first level has the index -1. A new game begins with -2: none is completed.
  int highestLevelCompletedIndex = -1;
};

}  // namespace game
