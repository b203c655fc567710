#include "services/ads/Advertising.h"

namespace game {

bool Advertising::ShowAdBanner() {
  return false;
}

}  // namespace game
