/*
 * Sums up what a draw of one row can yield, as a least and a most for each kind. Coins, hours and
 * berries are compared entry by entry, so a row without them doesn't lower their least amount. All
 * other goods are first summed within their row and then compared between rows.
 */
#include "progression/rewards/PossibleRewards.h"

#include <algorithm>

#include "content/records/RewardData.h"
#include "engine/data/Format.h"

namespace game {
namespace {

// 0 to 0 until something has been added.
struct Range {
  int low = 0;
  int high = 0;
  bool isSet = false;

  void Add(int lowest, int highest) {
    // The first amount replaces the initial 0, which would otherwise stay the least for good.
    low = isSet ? std::min(low, lowest) : lowest;
    high = isSet ? std::max(high, highest) : highest;
    isSet = true;
  }
};

}  // namespace

PossibleRewards PossibleRewards::Of(std::span<const RewardData* const> rows) {
  Range coins, boosters, hours, berries;
  bool hasNpc = false;
  for (const RewardData* row : rows) {
    int fewestBoosters = 0, mostBoosters = 0;
    for (const BoosterTouple& entry : row->boosters) {
      if (entry.booster == BoosterType::CoinsSingle) {
        coins.Add(entry.Lowest(), entry.Highest());
      } else if (entry.booster == BoosterType::UnlimitedHearts) {
        hours.Add(entry.Lowest(), entry.Highest());
      } else if (entry.booster == BoosterType::WumpleberrySingle) {
        berries.Add(entry.Lowest(), entry.Highest());
      } else if (entry.booster == BoosterType::NPCUnlock) {
        hasNpc = true;
      } else {
        fewestBoosters += entry.Lowest();
        mostBoosters += entry.Highest();
      }
    }
    // Also added for a row without boosters, as that row may be the one drawn. Rows with 3 to 5
    // boosters and with none give 0 to 5.
    boosters.Add(fewestBoosters, mostBoosters);
  }
  return {coins.low,  coins.high, boosters.low, boosters.high, hours.low,
          hours.high, hasNpc,     berries.low,  berries.high};
}

std::string PossibleRewards::ToString() const {
  return engine::Format(
      "[PossibleRewards: minCoins={0}, maxCoins={1}, minAnyBooster={2}, maxAnyBooster={3}, "
      "minUnlimitedHearts={4}, maxUnlimitedHearts={5}, hasNpc={6}, minWumpleberries={7}, "
      "maxWumpleberries={8}]",
      minCoins, maxCoins, minAnyBooster, maxAnyBooster, minUnlimitedHearts, maxUnlimitedHearts, hasNpc,
      minWumpleberries, maxWumpleberries);
}

}  // namespace game
