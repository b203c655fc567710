/*
 * Finds the zone of the current area challenge and dresses a popup's head for it, using the config
 * that ConfigOfCurrentZone picks.
 */
#include "events/challenges/ZoneLooks.h"

#include "engine/canvas/ImageView.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeLists.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

AreaChallengeZone CurrentChallengeZone() {
  const auto& challenge = *ActiveAreaChallengeData::challengeData;
  return challenge ? challenge->zone : AreaChallengeZone::Default;
}

void AreaChallengeZoneImagesConfig::Fields(engine::Fields& f) {
  f("zone", zone);
  f("headerTransform", headerTransform);
  f("zoneSprite", zoneSprite);
  f("eventTextKey", eventTextKey);
}

std::string ShowZoneHeader(const std::vector<AreaChallengeZoneImagesConfig>& configs,
                           engine::ImageView* picture) {
  // All headers go off before one is chosen, so that of an earlier zone can't stay on beside the
  // new one. If no config fits, none is shown.
  for (const AreaChallengeZoneImagesConfig& config : configs) SetShown(config.headerTransform, false);
  const AreaChallengeZoneImagesConfig* taken = ConfigOfCurrentZone(configs);
  if (!taken) return {};
  SetShown(taken->headerTransform, true);
  // A zone without a sprite leaves the picture as it is.
  if (picture && taken->zoneSprite) picture->SetOverrideSprite(taken->zoneSprite);
  return taken->eventTextKey;
}

}  // namespace game
