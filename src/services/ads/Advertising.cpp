#include "services/ads/Advertising.h"

namespace game {

// No ads are shown, so there are no rules to read.
void Advertising::OnVEZResourcesUpdated() {}

bool Advertising::ShowAdBanner() {
  return false;
}

}  // namespace game
