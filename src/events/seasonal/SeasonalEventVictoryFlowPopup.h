#pragma once

#include "events/seasonal/SeasonalEventManager.h"
#include "ui/popups/ClosePopup.h"

namespace game {

// After a win: how far it has brought the player in the seasonal event. It has no template yet.
class SeasonalEventVictoryFlowPopup : public ClosePopup {
 public:
  void PopulateData(const ActiveSeasonalEvent&, int /*progressBefore*/, bool /*wasCompleted*/) {}
};

}  // namespace game
