/*
 * Sends one analytics event with the given action and name; the type is fixed, and the level is
 * the last completed plus one, so 12 gives 13.
 */
#include "village/hud/UiInteraction.h"

#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"

namespace game {

void ReportUiInteraction(const std::string& action, const std::string& objectName) {
  Analytics::Custom_Event("uiInteraction",
                          {{"UIAction", action},
                           {"UIName", objectName},
                           {"UIType", "popUp"},
                           {"userLevel", VuvavedSaveService::Record()->lastLevelCompleted + 1}});
}

}  // namespace game
