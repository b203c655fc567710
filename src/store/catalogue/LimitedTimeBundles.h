#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/data/DateTime.h"

namespace game {

struct StoreItemData;

// Which of the bundles run that are sold for a time only, for the coin store and the village alike. All go by
// ServerTime::Now.
class LimitedTimeBundles {
 public:
  using Item = std::shared_ptr<StoreItemData>;

  // It runs, is for this player, and wasn't bought yet.
  static bool IsOnOffer(StoreItemData& bundle);
  // Zero for one that is over.
  static engine::TimeSpan TimeLeft(const StoreItemData& bundle);

  // Shows them in the order of their slots. Where there are some for the first slot and some for the second,
  // each gets one. `show` answers whether the bundle took the next place; returns how many did.
  static int Arrange(std::vector<Item> bundles, const std::function<bool(const Item&)>& show);
};

}  // namespace game
