#pragma once

#include "engine/objects/Component.h"

namespace game {

// Asks whether advertisements may suit the player. A marked part of its text is a link.
class AdvertisementConsentPopup : public engine::Component {
 public:
  // The open one.
  static inline engine::Ref<AdvertisementConsentPopup> Instance;
  // Its text is new, so its marks have to be read again.
  bool TextDownloaded = false;
};

}  // namespace game
