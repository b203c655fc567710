#pragma once

#include <optional>

#include "events/streak/StreakEventsDatabase.h"
#include "foundation/services/Singleton.h"

namespace game {

// Knows the streak event that the player takes part in. Its counter stands in the record, where the level
// moves it.
class StreakEventsManager : public engine::Component, public Singleton<StreakEventsManager> {
 public:
  static void CreateInstance(DownloadManager* downloadManager);

  // The event that the player has joined; in the village, without one, that which is on offer. Completes one
  // that is over. None while the server's time is unknown.
  static std::optional<StreakEventData> GetActiveEvent();
  // Takes part in the event on offer, from its first step, and saves. False where that is none or the
  // player's own already.
  static bool Join();
  // Forgets the event and its counters, and saves.
  static void CompleteCurrentEvent();
  // One without an id for none.
  static StreakEventData GetNextStreakEventsData(int days);
  // The same, but for one that runs already.
  static StreakEventData GetComingStreakEventsData(int days);

  StreakEventsDatabase database;

 protected:
  void OnCreate() override { BecomeInstance(); }
};

}  // namespace game
