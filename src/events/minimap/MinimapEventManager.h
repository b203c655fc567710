#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/objects/Component.h"
#include "events/minimap/MinimapEventData.h"
#include "foundation/services/Singleton.h"

namespace game {

// Runs the timed events on the map. None is scheduled yet.
class MinimapEventManager : public engine::Component, public Singleton<MinimapEventManager> {
 public:
  // Null without the manager too.
  static std::shared_ptr<const MinimapEventData> ShownEvent() {
    return Instance() ? Instance()->GetActiveOrUpcomingEvent() : nullptr;
  }

  void RecordLevelWin(int /*levelNumber*/) { wasLastLevelWon = true; }
  void RecordLevelLoss() { wasLastLevelWon = false; }
  // Forgets how the last level ended.
  void ResetLevelWinStatus() { wasLastLevelWon.reset(); }

  // The one that the player is shown; null for none.
  std::shared_ptr<const MinimapEventData> GetActiveOrUpcomingEvent() const { return shownEvent; }
  // Whether a loss sends the player back to its first level.
  bool IsActiveEventRoguelike() const { return isRoguelike; }
  // Whether all its levels are won and its prize is still to be given.
  virtual bool ShouldRewardUserForTheCurrentEvent() const { return false; }
  // The id of a costume, character or decoration; empty for none.
  virtual std::string GetNpcReward(const MinimapEventData&) const { return {}; }
  virtual void CompleteCurrentEvent() { shownEvent.reset(); }
  // Of the player's cohort.
  std::vector<std::shared_ptr<const MinimapEventData>> GetAllMinimapEvents() const { return {}; }

  std::shared_ptr<const MinimapEventData> shownEvent;
  bool isRoguelike = false;
  std::optional<bool> wasLastLevelWon;
};

}  // namespace game
