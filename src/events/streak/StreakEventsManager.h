#pragma once

#include <optional>

#include "events/streak/StreakEventsDatabase.h"
#include "foundation/services/Singleton.h"

namespace game {

// Knows the streak event that the player takes part in, from its introduction on or from when he plays for it
// by the events' list. Its counter stands in the record, where the level moves it. One that has ended stays
// there until the player is told, or plays for the next.
class StreakEventsManager : public engine::Component, public Singleton<StreakEventsManager> {
 public:
  static void CreateInstance(DownloadManager* downloadManager);

  // The running event that the player has joined, or else, in the village, the one that he can join. None
  // while the server's time is unknown.
  static std::optional<StreakEventData> GetActiveEvent();
  // He has joined one that still runs.
  static bool TakesPart();
  // Takes part in the one that runs, from its first step, unless the player's still does. Answers whether it
  // has.
  static bool Join();
  // The player's has ended, and he hasn't been told.
  static bool HasEnded();
  // Forgets the event and its counters, and saves.
  static void CompleteCurrentEvent();
  // One without an id for none.
  static StreakEventData GetNextStreakEventsData(int days);
  // The same, but for one that runs already.
  static StreakEventData GetComingStreakEventsData(int days);

  StreakEventsDatabase database;

 protected:
  void OnCreate() override { BecomeInstance(); }

 private:
  // Running or not; none while the server's time is unknown.
  static std::optional<StreakEventData> Joined();
  static std::optional<StreakEventData> OnOffer();
};

}  // namespace game
