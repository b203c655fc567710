#pragma once

#include "engine/base/Event.h"

namespace game {

// When advertisements may be shown.
class Advertising {
 public:
  static inline engine::Event<> BannerRequested;

  static void ShowAdBanner() { BannerRequested(); }
};

}  // namespace game
