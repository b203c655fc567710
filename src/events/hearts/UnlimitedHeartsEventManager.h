#pragma once

#include <optional>

#include "events/hearts/UnlimitedHeartsEventDatabase.h"
#include "foundation/services/Singleton.h"

namespace game {

// Knows the hours in which everybody's lives are unlimited.
class UnlimitedHeartsEventManager : public engine::Component, public Singleton<UnlimitedHeartsEventManager> {
 public:
  static void CreateInstance(DownloadManager* downloadManager);

  static std::optional<UnlimitedHeartsEventData> GetCurrentEvent();
  // Lets the player's lives be unlimited from now on, and saves. Nothing unless an event runs that is new to
  // the player.
  static void Join();
  // Whether one has begun so since this was last asked, in whichever run.
  static bool TakeNews();

  UnlimitedHeartsEventDatabase database;

 protected:
  void OnCreate() override { BecomeInstance(); }
};

}  // namespace game
