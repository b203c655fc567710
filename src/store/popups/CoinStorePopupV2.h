#pragma once

namespace game {

// The coin store. It has no views yet.
class CoinStorePopupV2 {
 public:
  enum class ViewLocation { Normal = 0, BundleId = 1, CoinConversion = 2 };
};

}  // namespace game
