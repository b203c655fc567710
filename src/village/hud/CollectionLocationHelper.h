#pragma once

#include <string>

namespace game {

class VuvavedSaveService;

class CollectionLocationHelper {
 public:
  // Offers the pack of a new location for some hours of the server's time. The caller saves.
  static void StartLocationSaleIfNoneRunning(const std::string& newLocationIdForSale,
                                             VuvavedSaveService* saveService);
};

}  // namespace game
