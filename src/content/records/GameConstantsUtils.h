#pragma once

#include <string>
#include <vector>

#include "content/records/BoosterTouple.h"
#include "engine/base/OrderedMap.h"
#include "foundation/logging/CorvaneLog.h"

namespace game {

struct IapResource;
struct StoreItemData;

// Turns what the constants and remote resources say into the game's rewards and boosters.
class GameConstantsUtils {
 public:
  // What a coin pack, or an item of the store, gives besides coins and berries.
  static std::vector<BoosterTouple> CreateBoosterToupleInIapResource(const IapResource& pack);
  static std::vector<BoosterTouple> CreateBoosterToupleInStoreItemData(const StoreItemData& item);

  // By name in any letter case, or by number; None for anything else.
  static BoosterType GetBoosterTypeFromString(std::string_view name);

  // The boosters among a resource's attributes. Throws engine::DataError for one that is there twice.
  static engine::OrderedMap<BoosterType, int> GetBoostersQuantityFromDictionary(
      const engine::OrderedMap<std::string, std::string>& attributes);
  // From "TulipPeachDecor(12), BigLanternDecor". Throws engine::DataError for one that is there twice.
  static engine::OrderedMap<std::string, int> GetDecorationQuantityFromString(std::string_view text);

  // What the catalogue calls a product of the platform's store; false for an empty id. An id of another form
  // stays as it is, with an error in the log.
  static bool TryGetProductIdSuffix(CorvaneLog::Source source, const std::string& productId,
                                    std::string& suffix);
};

}  // namespace game
