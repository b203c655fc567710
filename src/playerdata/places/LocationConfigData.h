#pragma once

#include <optional>
#include <string>
#include <vector>

#include "foundation/collections/int2.h"

namespace game {

// The decorations whose placing completes a location.
struct LocationDecorationSet {
  std::vector<std::string> mandatoryDecorations;

  void Fields(engine::Fields& f) { f("mandatoryDecorations", mandatoryDecorations); }
};

struct LocationWumpleData {
  std::string id;
  int2 tilePos;

  void Fields(engine::Fields& f) {
    f("id", id);
    f("tilePos", tilePos);
  }
};

// What completing a location pays, and what its key villager (main) and each other (extra) give in a harvest.
struct LocationRewardConfig {
  int completionRewardPool = -1;
  int wumpleberriesPerCollectMain = 0;
  int wumpleberriesPerCollectExtra = 0;
  int goldPerCollectMain = 0;
  int goldPerCollectExtra = 0;
  float collectCooldown = 0;  // Hours.
  int maxExtraVuvaved = 0;

  void Fields(engine::Fields& f) {
    f("completionRewardPool", completionRewardPool);
    f("wumpleberriesPerCollectMain", wumpleberriesPerCollectMain);
    f("wumpleberriesPerCollectExtra", wumpleberriesPerCollectExtra);
    f("goldPerCollectMain", goldPerCollectMain);
    f("goldPerCollectExtra", goldPerCollectExtra);
    f("collectCooldown", collectCooldown);
    f("maxExtraVuvaved", maxExtraVuvaved);
  }
};

struct LocationConfigData {
  std::string locationId;
  std::optional<LocationDecorationSet> decorationSet;
  std::optional<LocationWumpleData> keyWumple;    // Comes with the location.
  std::optional<LocationWumpleData> storyWumple;  // Moves there when it is unlocked.
  std::optional<LocationRewardConfig> rewardConfig;

  void Fields(engine::Fields& f) {
    f("locationId", locationId);
    f("decorationSet", decorationSet);
    f("keyWumple", keyWumple);
    f("storyWumple", storyWumple);
    f("rewardConfig", rewardConfig);
  }
};

}  // namespace game
