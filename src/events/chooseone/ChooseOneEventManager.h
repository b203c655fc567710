#pragma once

#include <memory>
#include <string>

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

class ChooseOneEventController;
template <class T>
class ContentTable;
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
  // Null until the download has been settled, one way or the other, and for an event that can't be played.
  static const ChooseOneEventData* GetCurrentEvent();

  // Grants and saves what the player has claimed, and then shows it over the popup that is open.
  static void StartRewardCollection(const RewardData& rewardData);
  // The same for a run that something has broken off, if there was one. Ends when it has been seen.
  static engine::Routine PayBrokenOffRun();

  // The event, the server's time and the constants are all in.
  bool isInitialized() const;

 private:
  void Init(DownloadManager* downloadManager);
  void OnEventRead();
  void OnDownloadSettled(bool isSuccessful);
  void LoadLocalJsonFile();
  static engine::Routine DownloadEventAtlasCoroutine(std::string sceneName);

  std::shared_ptr<ContentTable<ChooseOneEventData>> table_;
  engine::Ref<DownloadManager> downloads_;
  bool eventDownloaded_ = false;
};

}  // namespace game
