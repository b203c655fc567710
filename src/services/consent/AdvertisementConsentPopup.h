#pragma once

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

// Asks whether advertisements may suit the player. A marked part of its text is a link.
class AdvertisementConsentPopup : public engine::Component, public Singleton<AdvertisementConsentPopup> {
 public:
  // Its text is new, so its marks have to be read again.
  bool TextDownloaded = false;
};

}  // namespace game
