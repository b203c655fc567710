#pragma once

#include <optional>

#include "events/hearts/UnlimitedHeartsEventDatabase.h"
#include "foundation/services/Singleton.h"

namespace game {

// Knows the hours in which everybody's lives are unlimited. It grants nothing: the village does.
class UnlimitedHeartsEventManager : public engine::Component, public Singleton<UnlimitedHeartsEventManager> {
 public:
  static void CreateInstance(DownloadManager* downloadManager);

  // By the device's clock.
  static std::optional<UnlimitedHeartsEventData> GetCurrentEvent();

  UnlimitedHeartsEventDatabase database;

 protected:
  void OnCreate() override { BecomeInstance(); }
};

}  // namespace game
