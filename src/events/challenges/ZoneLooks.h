#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/base/Ref.h"

namespace engine {
class GameObject;
class ImageView;
struct Sprite;
}  // namespace engine

namespace game {

enum class AreaChallengeZone;

// That of the current area challenge; Default while there is none.
AreaChallengeZone CurrentChallengeZone();

// The first config of the current zone, else the last Default one, else null.
template <class Config>
const Config* ConfigOfCurrentZone(const std::vector<Config>& configs) {
  const AreaChallengeZone zone = CurrentChallengeZone();
  const Config* fallback = nullptr;
  for (const Config& config : configs) {
    if (config.zone == zone) return &config;
    if (config.zone == AreaChallengeZone{}) fallback = &config;
  }
  return fallback;
}

// How a popup's head looks for one zone.
struct AreaChallengeZoneImagesConfig {
  AreaChallengeZone zone{};
  engine::Ref<engine::GameObject> headerTransform;
  std::shared_ptr<engine::Sprite> zoneSprite;
  std::string eventTextKey;

  void Fields(engine::Fields& f);
};

// Shows the current zone's header and picture. Returns the id of its name, which may be empty.
std::string ShowZoneHeader(const std::vector<AreaChallengeZoneImagesConfig>& configs,
                           engine::ImageView* picture);

}  // namespace game
