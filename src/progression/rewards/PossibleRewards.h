#pragma once

#include <span>
#include <string>

namespace game {

struct RewardData;

// The least and the most of each kind that a chest can hold.
struct PossibleRewards {
  int minCoins = 0;
  int maxCoins = 0;
  int minAnyBooster = 0;
  int maxAnyBooster = 0;
  int minUnlimitedHearts = 0;  // Hours.
  int maxUnlimitedHearts = 0;
  bool hasNpc = false;
  int minWumpleberries = 0;
  int maxWumpleberries = 0;

  // When one of these rows is drawn.
  static PossibleRewards Of(std::span<const RewardData* const> rows);
  std::string ToString() const;
  bool operator==(const PossibleRewards&) const = default;
};

}  // namespace game
