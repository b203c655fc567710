#pragma once

#include <memory>
#include <string>

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

class ChooseOneEventController;
class DownloadManager;
struct ChooseOneEventData;
struct RewardData;

// The event in which the player opens one box after another: loads it, says whether it is on, and pays what a
// run has won.
class ChooseOneEventManager : public engine::Component, public Singleton<ChooseOneEventManager> {
 public:
  static void CreateInstance(DownloadManager* downloadManager);
  // Null before the manager is made.
  static ChooseOneEventController* EventController();

  // The remote switch alone.
  static bool IsEnable();
  // It is switched on, can be played, and the player is far enough.
  static bool IsEventActiveAndEnable();
  // The player is in the middle of a run.
  static bool IsRunActive();
  // Null until the download has been settled, one way or the other.
  static const ChooseOneEventData* GetCurrentEvent();

  // Grants and saves what the player has claimed, and then shows it over the popup that is open.
  static void StartRewardCollection(const RewardData& rewardData);
};

}  // namespace game
