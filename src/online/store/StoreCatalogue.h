#pragma once

#include <vector>

#include "online/store/PlatformStore.h"

namespace online {

// All that our own store sells for this game (Platform/Products.json), priced in the currency of the device's
// region, or in dollars where it has no prices in that. Empty for a game without a STORE_PACKAGE.
std::vector<Product> ReadStoreCatalogue();

}  // namespace online
